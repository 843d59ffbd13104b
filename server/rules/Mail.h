#pragma once

#include "data/Goods.h"
#include "server/world/Game.h"

#include <array>
#include <span>
#include <string>

namespace wire {
class MailInfoMsg;
}

namespace korvale::server {

// Creates a mail without sending it.
wire::MailInfoMsg makeMail(Game& game, Account& account, const std::string& title, const std::string& text,
                           std::span<const GoodsInfo> goods = {});

// A recurring mail. Its texts are used in turn; "{}" is replaced by `added`.
struct MailTemplate {
    const char* title;
    std::array<const char*, 3> texts;
};

// Adds a mail to an account's mailbox and notifies the client.
void sendMail(Game& game, Account& to, const MailTemplate& mail, const std::string& added,
              std::span<const GoodsInfo> goods);

}  // namespace korvale::server
