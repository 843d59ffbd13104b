/*
 * Holds the mailbox: a count of unread mails and, once requested, the list itself. Pushes update
 * both, and the answers to confirming, taking and removing change the listed mails. A mail's read
 * flag also decides whether its goods can still be taken, so markRead() settles both at once.
 */
#include "data/social/MailData.h"

#include "data/Entries.h"
#include "data/Notifiers.h"
#include "runtime/base/Contains.h"

#include "social.pb.h"

#include <algorithm>
#include <functional>

namespace korvale {
namespace {

constexpr std::int32_t allMails = 9999;

// std::invoke lets `holds` be a data member such as isRead or a method such as hasGoodsToTake().
std::vector<std::int32_t> mailsWhere(const std::vector<MailInfo>& mails, auto holds) {
    std::vector<std::int32_t> ids;
    for (const MailInfo& mail : mails)
        if (std::invoke(holds, mail)) ids.push_back(mail.id);
    return ids;
}

// The predicate refers to `ids` without copying them, so it mustn't outlive the vector.
auto isAmong(const std::vector<std::int32_t>& ids) {
    return [&ids](const MailInfo& mail) { return rt::contains(ids, mail.id); };
}

}  // namespace

MailInfo::MailInfo(const wire::MailInfoMsg& message)
    : id(message.mail_id()),
      title(message.title()),
      content(message.text()),
      date(message.send_time()),
      isRead(message.is_read()),
      items(readGoods(message.accessory())) {}

MailData::MailData() {
    net().on<wire::MailUnreadCountRspMsg>(
        scope_, [this](const wire::MailUnreadCountRspMsg& push) { unread = push.mail_count(); });
    net().on<wire::MailPushRspMsg>(scope_, [this](const wire::MailPushRspMsg& push) {
        const MailInfo mail(push.mail_info());
        // Before loading, the mail is only counted, as requestMails() will fetch the whole list.
        // Inserting at the front keeps the newest first.
        if (loaded_) mails_.insert(mails_.begin(), mail);
        ++unread;
        MailNotifier::e().onAddMail.emit(mail);
    });
}

std::vector<std::int32_t> MailData::readMailIds() const {
    return mailsWhere(mails_, &MailInfo::isRead);
}

std::vector<std::int32_t> MailData::takeableMailIds() const {
    return mailsWhere(mails_, &MailInfo::hasGoodsToTake);
}

void MailData::requestUnreadCount(Done done) {
    // The handler is empty because the constructor's handler for the same message stores the
    // count.
    ask(
        wire::MailUnreadCountReqMsg(), [](const wire::MailUnreadCountRspMsg&) {}, std::move(done));
}

void MailData::requestMails(Done done) {
    wire::MailListReqMsg request;
    request.set_start_index(0);
    request.set_end_index(allMails);
    ask(request,
        [this](const wire::MailListRspMsg& answer) {
            mails_ = readAll<MailInfo>(answer.mail_infos());
            // Mails with equal dates keep the order in which the server sent them.
            std::ranges::stable_sort(mails_, std::greater{}, &MailInfo::date);
            loaded_ = true;
        },
        std::move(done), {.errorBox = !ProtocolManager::instance().isInBackground()});
}

void MailData::confirm(std::int32_t id, Done done) {
    wire::MailConfirmReqMsg request;
    request.set_mail_id(id);
    ask(
        request, [this, id](const wire::MailConfirmRspMsg&) { markRead({id}); }, std::move(done));
}

void MailData::takeAllGoods(Done done) {
    // The same ids are sent and later marked, so a mail that arrives in between keeps its goods.
    const auto ids = takeableMailIds();
    if (ids.empty()) return refuse("没有未领取的附件", done);
    wire::MailTakeAccessoryReqMsg request;
    request.mutable_mail_ids()->Assign(ids.begin(), ids.end());
    ask(
        request, [this, ids](const wire::MailTakeAccessoryRspMsg&) { markRead(ids); }, std::move(done));
}

void MailData::removeReadMails(Done done) {
    // Unread mails are left out, and with them those whose goods haven't been taken.
    const auto ids = readMailIds();
    if (ids.empty()) return refuse("没有已读邮件", done);
    wire::MailRemoveReqMsg request;
    request.mutable_mail_ids()->Assign(ids.begin(), ids.end());
    ask(
        request, [this, ids](const wire::MailRemoveRspMsg&) { std::erase_if(mails_, isAmong(ids)); }, std::move(done));
}

void MailData::markRead(const std::vector<std::int32_t>& ids) {
    for (MailInfo& mail : mails_)
        if (isAmong(ids)(mail)) mail.isRead = true;
}

}  // namespace korvale
