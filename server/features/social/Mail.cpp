#include "server/rules/Mail.h"

#include "server/features/Feature.h"

#include "social.pb.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace korvale::server {
namespace {

using Letters = google::protobuf::RepeatedPtrField<wire::MailInfoMsg>;

wire::MailInfoMsg& add(Game& game, Account& account, Letters& box, const std::string& title, const std::string& text,
                       std::span<const GoodsInfo> goods) {
    nlohmann::json list = nlohmann::json::array();
    for (const GoodsInfo& entry : goods) list.push_back({{"id", entry.srcID}, {"count", entry.num}});
    wire::MailInfoMsg& mail = *box.Add();
    mail.set_mail_id(++account.lastId);
    mail.set_send_name("系统");
    mail.set_send_time(game.now());
    mail.set_title(title);
    mail.set_text(text);
    if (!list.empty()) mail.set_accessory(list.dump());
    return mail;
}

// Reading a mail takes the goods that it brings.
void open(Visit& visit, std::int32_t id) {
    Letters& box = *visit.part<wire::MailListRspMsg>().mutable_mail_infos();
    const auto mail = std::ranges::find(box, id, &wire::MailInfoMsg::mail_id);
    if (mail == box.end()) throw Refusal{kMailGone};
    if (mail->is_read()) return;
    mail->set_is_read(true);
    if (mail->accessory().empty()) return;
    std::vector<GoodsInfo> goods;
    for (const auto& entry : nlohmann::json::parse(mail->accessory())) goods.emplace_back(entry);
    Belongings(visit).gain(goods, ObtainSource::SYS_MAIL);
}

const Feature mail([](Replies& on) {
    on.start([](Game& game, Account& account, wire::MailListRspMsg& box) {
        add(game, account, *box.mutable_mail_infos(), "欢迎加入",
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

void sendMail(Game& game, Account& to, const std::string& title, const std::string& text,
              std::span<const GoodsInfo> goods) {
    wire::MailPushRspMsg news;
    *news.mutable_mail_info() =
        add(game, to, *game.part<wire::MailListRspMsg>(to).mutable_mail_infos(), title, text, goods);
    game.push(to, news);
}

}  // namespace korvale::server
