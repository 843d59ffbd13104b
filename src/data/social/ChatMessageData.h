#pragma once

#include "data/Model.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace wire {
class AcceptMessageInfo;
}

namespace korvale {

// A message of the chat. Nothing in it is markup.
struct ChatMessageInfo {
    static constexpr std::int32_t WORLD = 1, UNION = 2, FRIEND = 4, HELP = 5;
    static constexpr std::int32_t NOTICE = 6;  // scrolls over the screen, is no chat

    // Throws BadEntry for a text that isn't the object which it must be.
    explicit ChatMessageInfo(const wire::AcceptMessageInfo& message);

    std::int32_t type;
    std::int64_t time;
    std::int32_t sendID;
    std::string sendName, sendIcon;
    std::int32_t vipLv;
    std::string content;  // of a notice: its arguments between commas
    std::int32_t noticeType, playNum, priority;
};

// The chat: three channels, each with the time up to which the player has read it.
class ChatMessageData : public Model<ChatMessageData> {
public:
    ChatMessageData();

    static constexpr std::array channels{ChatMessageInfo::WORLD, ChatMessageInfo::UNION, ChatMessageInfo::HELP};

    // The oldest first; empty for what is no channel.
    const std::vector<ChatMessageInfo>& messages(std::int32_t channel) const;
    bool hasUnread() const;
    bool hasUnread(std::int32_t channel) const;
    void markRead(std::int32_t channel);  // all that it holds

    void requestOfflineMessages();
    // Nobody answers; the message comes back to all who read the channel.
    void send(std::int32_t channel, const std::string& text);

private:
    struct Channel {
        std::vector<ChatMessageInfo> messages;
        std::int64_t readUntil = 0;
    };
    void accept(const ChatMessageInfo& message);
    void followClub();                                // its channel is that of the club in which the player is now
    const Channel* find(std::int32_t channel) const;  // null for what is no channel
    Channel* find(std::int32_t channel) { return const_cast<Channel*>(std::as_const(*this).find(channel)); }

    std::array<Channel, channels.size()> channels_;
    std::optional<std::int32_t> club_;  // 0: none; nothing before it is known
};

}  // namespace korvale
