#pragma once

#include "data/Goods.h"
#include "server/world/Game.h"

#include <array>
#include <span>
#include <string>
#include <vector>

namespace wire {
class MailInfoMsg;
}

namespace korvale::server {

// A letter that nobody has got yet.
wire::MailInfoMsg makeMail(Game& game, Account& account, const std::string& title, const std::string& text,
                           std::span<const GoodsInfo> goods = {});

// A letter that comes again and again. Its texts take turns; "{}" in them stands for what the occasion adds.
struct MailTemplate {
    const char* title;
    std::array<const char*, 3> texts;
};

// Puts a letter into an account's box and tells the client.
void sendMail(Game& game, Account& to, const MailTemplate& letter, const std::string& added,
              std::span<const GoodsInfo> goods);

}  // namespace korvale::server
