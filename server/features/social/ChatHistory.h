#pragma once

#include "server/rivals/Clubs.h"

#include "social.pb.h"

#include <cstdint>
#include <string>

// What was said last in the chat: in the world, and in each club.
namespace korvale::server {

using ChatHistory = wire::OffOnlineMessageRspMsg;

struct Speaker {
    std::int32_t id;
    std::string name, icon;
    std::int32_t vipLevel;
};

wire::AcceptMessageInfo messageOf(const Speaker& speaker, const std::string& text, std::int32_t channel,
                                  std::int64_t time);
void keep(ChatHistory& box, const wire::AcceptMessageInfo& info);

// The computer's managers were talking before anybody came.
ChatHistory& worldBox(Game& game);
ChatHistory& clubBox(Game& game, const Clubs& clubs, const wire::ClubMsg& club);

// Who breaks the silence of a club is answered, if the computer has members there.
void scheduleBotReply(Game& game, const ChatHistory& box, std::int32_t clubId);

}  // namespace korvale::server
