#include "server/rules/Mail.h"

#include "server/features/Feature.h"

#include "social.pb.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <vector>

// The mailbox. Reading a mail takes the goods that it brings.
namespace korvale::server {
namespace {

using Letters = google::protobuf::RepeatedPtrField<wire::MailInfoMsg>;

Letters& boxOf(Visit& visit) {
    return *visit.part<wire::MailListRspMsg>().mutable_mail_infos();
}

void welcome(Game& game, Account& account, wire::MailListRspMsg& box) {
    *box.add_mail_infos() =
        letterTo(game, account, "欢迎加入",
                 "经理：\n训练场的灯给你留着，更衣室的钥匙压在门垫下面。见面礼不多，先拿去签人。\n——助理小柯",
                 std::vector{GoodsInfo(goods::Diamonds, 100), GoodsInfo(goods::StarCard, 5)});
}

void countUnread(Visit& visit, const wire::MailUnreadCountReqMsg&, wire::MailUnreadCountRspMsg& answer) {
    answer.set_mail_count(std::int32_t(std::ranges::count(boxOf(visit), false, &wire::MailInfoMsg::is_read)));
}

// Reads a mail; what it brings comes to the rest.
void open(Letters& box, std::int32_t id, std::vector<GoodsInfo>& brought) {
    const auto mail = std::ranges::find(box, id, &wire::MailInfoMsg::mail_id);
    if (mail == box.end()) throw Refusal{errors::MailGone};
    if (mail->is_read()) return;
    mail->set_is_read(true);
    for (const GoodsInfo& goods : readGoods(mail->accessory())) {
        const auto same = std::ranges::find_if(
            brought, [&](const GoodsInfo& other) { return other.srcID == goods.srcID && other.level == goods.level; });
        same == brought.end() ? brought.push_back(goods) : void(same->num += goods.num);
    }
}

template <class Ids>
void take(Visit& visit, const Ids& ids) {
    std::vector<GoodsInfo> brought;
    for (const std::int32_t id : ids) open(boxOf(visit), id, brought);
    if (!brought.empty()) Belongings(visit).gain(brought, ObtainSource::SYS_MAIL);
}

void throwAway(Visit& visit, const wire::MailRemoveReqMsg& request) {
    Letters& box = boxOf(visit);
    for (const std::int32_t id : request.mail_ids()) {
        const auto mail = std::ranges::find(box, id, &wire::MailInfoMsg::mail_id);
        if (mail != box.end()) box.erase(mail);
    }
}

const Feature mail([](Replies& on) {
    on.start(welcome);
    on.request(countUnread);
    on.request(
        [](Visit& visit, const wire::MailConfirmReqMsg& request) { take(visit, std::array{request.mail_id()}); });
    on.request([](Visit& visit, const wire::MailTakeAccessoryReqMsg& request) { take(visit, request.mail_ids()); });
    on.request(throwAway);
});

}  // namespace
}  // namespace korvale::server
