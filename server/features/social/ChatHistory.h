#pragma once

#include "server/rivals/Clubs.h"

#include "social.pb.h"

#include <cstdint>
#include <string>

// The latest chat messages, of the world and of each club.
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

// An empty history is first filled with messages of bots.
ChatHistory& worldBox(Game& game);
ChatHistory& clubBox(Game& game, const Clubs& clubs, const wire::ClubMsg& club);

// Schedules a reply from one of the club's bots when its chat has been silent for 5 minutes.
void scheduleBotReply(Game& game, const ChatHistory& box, std::int32_t clubId);

}  // namespace korvale::server
