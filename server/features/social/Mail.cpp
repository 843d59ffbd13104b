/*
 * Gives new mailboxes a welcome mail, counts unread mails, and claims or deletes mails on request.
 * The read flag carries all the state: an unread mail still holds its goods, a read one has been
 * claimed. Confirming one mail and taking several both end in take, which sets the flag and hands
 * over the goods.
 */
#include "server/rules/Mail.h"

#include "server/features/Feature.h"

#include "social.pb.h"

#include <algorithm>
#include <array>
#include <vector>

// The mailbox. Reading a mail claims its goods.
namespace korvale::server {
namespace {

using Mails = google::protobuf::RepeatedPtrField<wire::MailInfoMsg>;

Mails& boxOf(RequestContext& context) {
    return *context.part<wire::MailListRspMsg>().mutable_mail_infos();
}

void welcome(Game& game, Account& account, wire::MailListRspMsg& box) {
    *box.add_mail_infos() =
        makeMail(game, account, "欢迎加入",
                 "经理：\n训练场的灯给你留着，更衣室的钥匙压在门垫下面。见面礼不多，先拿去签人。\n——助理小柯",
                 std::vector{GoodsInfo(goods::Diamonds, 100), GoodsInfo(goods::StarCard, 5)});
}

void countUnread(RequestContext& context, const wire::MailUnreadCountReqMsg&, wire::MailUnreadCountRspMsg& answer) {
    answer.set_mail_count(std::int32_t(std::ranges::count(boxOf(context), false, &wire::MailInfoMsg::is_read)));
}

// Marks mails as read and claims their goods. Skips mails that no longer exist.
template <class Ids>
void take(RequestContext& context, const Ids& ids) {
    // Goods of several mails are merged and gained in one go, so two mails with 100 diamonds each
    // lead to a single gain.
    std::vector<GoodsInfo> brought;
    // Walks the box and not the ids, so an id that is listed twice still claims its mail once.
    for (wire::MailInfoMsg& mail : boxOf(context)) {
        if (mail.is_read() || !std::ranges::count(ids, mail.mail_id())) continue;
        mail.set_is_read(true);
        brought = mergeGoods(std::move(brought), readGoods(mail.accessory()));
    }
    if (!brought.empty()) Inventory(context).gain(brought, ObtainSource::SYS_MAIL);
}

// Unlike a request for several mails, this one is refused if the mail is gone. A mail that was
// read before passes, but brings nothing.
void confirm(RequestContext& context, const wire::MailConfirmReqMsg& request) {
    if (!std::ranges::count(boxOf(context), request.mail_id(), &wire::MailInfoMsg::mail_id))
        throw Refusal{errors::MailGone};
    take(context, std::array{request.mail_id()});
}

// Deletes only read mails, because others may contain goods.
void throwAway(RequestContext& context, const wire::MailRemoveReqMsg& request) {
    Mails& box = boxOf(context);
    for (const std::int32_t id : request.mail_ids()) {
        // Searched anew for each id, because erasing shifts the entries behind it. Unknown and
        // unread mails are passed over without an error.
        const auto mail = std::ranges::find(box, id, &wire::MailInfoMsg::mail_id);
        if (mail != box.end() && mail->is_read()) box.erase(mail);
    }
}

const Feature mail([](HandlerRegistry& on) {
    on.start(welcome);
    on.request(countUnread);
    on.request(confirm);
    on.request([](RequestContext& context, const wire::MailTakeAccessoryReqMsg& request) {
        take(context, request.mail_ids());
    });
    on.request(throwAway);
});

}  // namespace
}  // namespace korvale::server
