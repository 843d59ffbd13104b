#pragma once

#include "data/Model.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace wire {
class AcceptMessageInfo;
}

namespace korvale {

// A chat message. Its fields are plain text without markup.
struct ChatMessageInfo {
    static constexpr std::int32_t WORLD = 1, UNION = 2, FRIEND = 4, HELP = 5;
    static constexpr std::int32_t NOTICE = 6;  // a scrolling notice, not part of the chat

    // Throws BadEntry if the message text isn't a JSON object.
    explicit ChatMessageInfo(const wire::AcceptMessageInfo& message);

    std::int32_t type;
    std::int64_t time;
    std::int32_t sendID;
    std::string sendName, sendIcon;
    std::int32_t vipLv;
    std::string content;  // arguments of a notice, separated by commas
    std::int32_t noticeType, playNum, priority;
};

// The chat: three channels with their messages. The device stores the time up to which the player has read each.
class ChatMessageData : public Model<ChatMessageData> {
public:
    ChatMessageData();
    ~ChatMessageData();

    static constexpr std::array channels{ChatMessageInfo::WORLD, ChatMessageInfo::UNION, ChatMessageInfo::HELP};

    static constexpr std::size_t maxMessages = 300;  // of each channel; the oldest are dropped

    // The oldest first; empty for an unknown channel.
    const std::vector<ChatMessageInfo>& messages(std::int32_t channel) const;
    bool hasUnread() const;
    bool hasUnread(std::int32_t channel) const;  // the player's own messages don't count
    void markRead(std::int32_t channel);         // marks all its messages

    void requestOfflineMessages();
    // Has no answer: the server sends the message to all readers of the channel, including the sender.
    void send(std::int32_t channel, const std::string& text);

private:
    struct Channel {
        void dropOldMessages();
        std::vector<ChatMessageInfo> messages;
    };
    void accept(const ChatMessageInfo& message);
    void followClub();  // after a change of clubs, replaces the messages of the club channel
    const Channel* find(std::int32_t channel) const;  // null for an unknown channel
    Channel* find(std::int32_t channel) { return const_cast<Channel*>(std::as_const(*this).find(channel)); }

    std::array<Channel, channels.size()> channels_;
    std::weak_ptr<rt::Cancellable> saving_;  // exists while read times aren't saved
    std::optional<std::int32_t> club_;       // id, 0: no club; empty until loaded
};

}  // namespace korvale
