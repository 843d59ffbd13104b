#include "server/rules/Mail.h"

#include "server/features/Feature.h"

#include "social.pb.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace korvale::server {
namespace {

using Letters = google::protobuf::RepeatedPtrField<wire::MailInfoMsg>;

// Reading a mail takes the goods that it brings.
void open(Visit& visit, std::int32_t id) {
    Letters& box = *visit.part<wire::MailListRspMsg>().mutable_mail_infos();
    const auto mail = std::ranges::find(box, id, &wire::MailInfoMsg::mail_id);
    if (mail == box.end()) throw Refusal{errors::MailGone};
    if (mail->is_read()) return;
    mail->set_is_read(true);
    if (mail->accessory().empty()) return;
    std::vector<GoodsInfo> goods;
    for (const auto& entry : nlohmann::json::parse(mail->accessory())) goods.emplace_back(entry);
    Belongings(visit).gain(goods, ObtainSource::SYS_MAIL);
}

const Feature mail([](Replies& on) {
    on.start([](Game& game, Account& account, wire::MailListRspMsg& box) {
        *box.add_mail_infos() = letterTo(game, account, "欢迎加入",
                                         "经理您好：\n球队已经在训练场等您了。随信附上一份见面礼，祝您旗开得胜！",
                                         std::vector{GoodsInfo(goods::Diamonds, 100), GoodsInfo(goods::StarCard, 5)});
    });
    on.request([](Visit& visit, const wire::MailUnreadCountReqMsg&, wire::MailUnreadCountRspMsg& answer) {
        const auto& box = visit.part<wire::MailListRspMsg>().mail_infos();
        answer.set_mail_count(std::int32_t(std::ranges::count(box, false, &wire::MailInfoMsg::is_read)));
    });
    on.request([](Visit& visit, const wire::MailConfirmReqMsg& request, wire::MailConfirmRspMsg&) {
        open(visit, request.mail_id());
    });
    on.request([](Visit& visit, const wire::MailTakeAccessoryReqMsg& request, wire::MailTakeAccessoryRspMsg&) {
        for (const std::int32_t id : request.mail_ids()) open(visit, id);
    });
    on.request([](Visit& visit, const wire::MailRemoveReqMsg& request, wire::MailRemoveRspMsg&) {
        Letters& box = *visit.part<wire::MailListRspMsg>().mutable_mail_infos();
        for (const std::int32_t id : request.mail_ids()) {
            const auto mail = std::ranges::find(box, id, &wire::MailInfoMsg::mail_id);
            if (mail != box.end()) box.erase(mail);
        }
    });
});

}  // namespace

}  // namespace korvale::server
