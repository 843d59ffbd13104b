#pragma once

#include "data/Goods.h"
#include "server/world/Game.h"

#include <span>
#include <string>

namespace wire {
class MailInfoMsg;
}

namespace korvale::server {

// A letter that nobody has got yet.
wire::MailInfoMsg letterTo(Game& game, Account& account, const std::string& title, const std::string& text,
                           std::span<const GoodsInfo> goods = {});

// Puts a mail into an account's box and tells the client.
void sendMail(Game& game, Account& to, const std::string& title, const std::string& text,
              std::span<const GoodsInfo> goods = {});

}  // namespace korvale::server
