#include "server/rules/Mail.h"

#include "server/world/Game.h"

#include "kept/world.pb.h"
#include "social.pb.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <algorithm>

namespace korvale::server {

wire::MailInfoMsg letterTo(Game& game, Account& account, const std::string& title, const std::string& text,
                           std::span<const GoodsInfo> goods) {
    nlohmann::json list = nlohmann::json::array();
    for (const GoodsInfo& entry : goods) list.push_back({{"id", entry.srcID}, {"count", entry.num}});
    wire::MailInfoMsg mail;
    mail.set_mail_id(++account.lastId);
    mail.set_send_name("系统");
    mail.set_send_time(game.now());
    mail.set_title(title);
    mail.set_text(text);
    if (!list.empty()) mail.set_accessory(list.dump());
    return mail;
}

void sendMail(Game& game, Account& to, const Letter& letter, const std::string& added,
              std::span<const GoodsInfo> goods) {
    auto& counts = *game.part<kept::LetterCounts>(to).mutable_counts();
    const auto at = std::ranges::find(counts, letter.title, &kept::LetterCount::title);
    kept::LetterCount& count = at == counts.end() ? *counts.Add() : *at;
    count.set_title(letter.title);
    const char* text = letter.texts[std::size_t(count.sent()) % letter.texts.size()];
    count.set_sent(count.sent() + 1);

    wire::MailPushRspMsg news;
    *news.mutable_mail_info() = *game.part<wire::MailListRspMsg>(to).add_mail_infos() =
        letterTo(game, to, letter.title, fmt::format(fmt::runtime(text), added), goods);
    game.push(to, news);
}

}  // namespace korvale::server
