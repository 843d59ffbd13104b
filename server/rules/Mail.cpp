/*
 * Builds mails, files them in an account's mailbox and pushes them to the client. sendMail() picks
 * the text by a counter kept per title, lets makeMail() number and fill the mail, and puts one
 * copy in the mailbox and one in the push. makeRoom() runs last, so the new mail counts towards
 * the limit.
 */
#include "server/rules/Mail.h"

#include "server/world/Game.h"

#include "kept/world.pb.h"
#include "social.pb.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <algorithm>

namespace korvale::server {
namespace {

constexpr int maxMails = 100;  // the whole mailbox is sent in one frame

// Goods with srcID 7 and num 3 become [{"count":3,"id":7}]; no goods give an empty string instead
// of "[]".
std::string attachmentOf(std::span<const GoodsInfo> goods) {
    nlohmann::json list = nlohmann::json::array();
    for (const GoodsInfo& entry : goods) list.push_back({{"id", entry.srcID}, {"count", entry.num}});
    return list.empty() ? "" : list.dump();
}

// Deletes the oldest mails, read ones first. Unclaimed goods move to the next mail.
void makeRoom(google::protobuf::RepeatedPtrField<wire::MailInfoMsg>& box) {
    while (box.size() > maxMails) {
        const auto read = std::ranges::find(box, true, &wire::MailInfoMsg::is_read);
        const auto oldest = read == box.end() ? box.begin() : read;
        // A read mail takes its goods with it, only an unread one hands them on. They are copied
        // before erase() destroys the mail.
        std::vector<GoodsInfo> goods = oldest->is_read() ? std::vector<GoodsInfo>() : readGoods(oldest->accessory());
        box.erase(oldest);
        if (goods.empty()) continue;
        // An unread mail goes only when no read one is left, so it was the first, and box[0] is
        // now the next oldest.
        box[0].set_accessory(attachmentOf(mergeGoods(std::move(goods), readGoods(box[0].accessory()))));
    }
}

}  // namespace

wire::MailInfoMsg makeMail(Game& game, Account& account, const std::string& title, const std::string& text,
                           std::span<const GoodsInfo> goods) {
    wire::MailInfoMsg mail;
    // Account::newId() uses the same counter, so mail numbers can have gaps.
    mail.set_mail_id(++account.lastId);
    mail.set_send_name("系统");
    mail.set_send_time(game.now());
    mail.set_title(title);
    mail.set_text(text);
    mail.set_accessory(attachmentOf(goods));
    return mail;
}

void sendMail(Game& game, Account& to, const MailTemplate& mail, const std::string& added,
              std::span<const GoodsInfo> goods) {
    auto& counts = *game.part<kept::LetterCounts>(to).mutable_counts();
    const auto at = std::ranges::find(counts, mail.title, &kept::LetterCount::title);
    kept::LetterCount& count = at == counts.end() ? *counts.Add() : *at;
    count.set_title(mail.title);
    // After three mails with this title, sent is 3, and 3 % 3 picks the first text again.
    const char* text = mail.texts[std::size_t(count.sent()) % mail.texts.size()];
    count.set_sent(count.sent() + 1);

    wire::MailPushRspMsg push;
    auto& box = *game.part<wire::MailListRspMsg>(to).mutable_mail_infos();
    *push.mutable_mail_info() = *box.Add() =
        makeMail(game, to, mail.title, fmt::format(fmt::runtime(text), added), goods);
    makeRoom(box);
    game.push(to, push);
}

}  // namespace korvale::server
