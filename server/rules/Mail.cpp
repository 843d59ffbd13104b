#include "server/rules/Mail.h"

#include "server/world/Game.h"

#include "social.pb.h"

#include <nlohmann/json.hpp>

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

void sendMail(Game& game, Account& to, const std::string& title, const std::string& text,
              std::span<const GoodsInfo> goods) {
    wire::MailPushRspMsg news;
    *news.mutable_mail_info() = *game.part<wire::MailListRspMsg>(to).add_mail_infos() =
        letterTo(game, to, title, text, goods);
    game.push(to, news);
}

}  // namespace korvale::server
