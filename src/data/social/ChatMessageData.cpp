/*
 * Keeps the latest messages of each chat channel, merged from live pushes and from the list of
 * messages missed while offline, and tells the screens about them. Both ways parse the text as
 * JSON in ChatMessageInfo, which reads the names that send() writes. Notices are turned into text
 * and passed on without being stored. What has been read is a time per channel in the device's
 * settings, compared with the times of the messages. A change of club empties the club's channel
 * and loads it anew.
 */
#include "data/social/ChatMessageData.h"

#include "data/Entries.h"
#include "data/Json.h"
#include "data/Notifiers.h"
#include "data/club/UnionData.h"
#include "data/device/AppDataManager.h"
#include "data/tables/texts/RollNoticeConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"

#include "social.pb.h"

#include <algorithm>
#include <iterator>
#include <ranges>
#include <utility>

namespace korvale {
namespace {

// Other clients interpret received texts as markup.
std::string escapeBrackets(const std::string& text) {
    std::string safe;
    for (const char c : text) {
        if (c == '<')
            safe += "&lt;";
        else if (c == '>')
            safe += "&gt;";
        else
            safe += c;
    }
    return safe;
}

std::string unescapeBrackets(std::string text) {
    // Both entities are 4 characters long, which is the length replaced. The search goes on behind
    // the inserted bracket.
    for (const auto& [entity, bracket] : {std::pair("&lt;", "<"), std::pair("&gt;", ">")})
        for (std::size_t at = 0; (at = text.find(entity, at)) != std::string::npos; ++at) text.replace(at, 4, bracket);
    return text;
}

// The key of the player's settings on this device.
std::string readUntilKey(std::int32_t channel) {
    return fmt::format("chatReadUntil{}", channel);
}

std::int64_t readUntil(std::int32_t channel) {
    const nlohmann::json& time = jsonMember(AppDataManager::instance().settings, readUntilKey(channel).c_str());
    // A channel that was never read has no such number; with 0, all its messages from others count
    // as unread.
    return time.is_number() ? time.get<std::int64_t>() : 0;
}

}  // namespace

ChatMessageInfo::ChatMessageInfo(const wire::AcceptMessageInfo& message)
    : type(message.message_type()), time(message.send_time()) {
    const auto said = parseJson(message.message());
    // The exception leaves the constructor, so a message that can't be read never reaches a
    // channel.
    if (!said.is_object()) throw BadEntry("the text of a message is no JSON object");
    const auto number = [&](const char* name) { return jsonInt(jsonMember(said, name)); };
    const auto text = [&](const char* name) { return jsonText(jsonMember(said, name)); };
    sendID = number("sendId");
    sendName = text("sendName");
    sendIcon = std::to_string(number("sendIcon"));  // a number, because it becomes part of a path
    // The sender's own client wrote this level, so it is brought into the range that the table
    // knows.
    vipLv = std::clamp(number("vipLv"), 0, VipConfig::instance().maxVipLevel());
    content = type == NOTICE ? text("text") : unescapeBrackets(text("text"));
    noticeType = number("noticeType");
    playNum = number("playNum");
    priority = number("priority");
}

void ChatMessageData::Channel::dropOldMessages() {
    // New messages are added at the end, so the front holds the oldest ones: with 3 too many, the
    // first 3 go.
    if (messages.size() > maxMessages) messages.erase(messages.begin(), messages.end() - std::ptrdiff_t(maxMessages));
}

ChatMessageData::ChatMessageData() {
    net().on<wire::AcceptMessageRspMsg>(scope_, [this](const wire::AcceptMessageRspMsg& push) {
        readEntry(push.message_info(),
                  [this](const wire::AcceptMessageInfo& entry) { accept(ChatMessageInfo(entry)); });
    });
    UnionNotifier::e().onGetUnionInitData.connect(scope_, [this](bool) { followClub(); });
    UnionNotifier::e().onSelfExitUnionSuccess.connect(scope_, [this] { followClub(); });
}

ChatMessageData::~ChatMessageData() {
    // A save that still waits is bound to scope_ and would be lost with this object, so it is done
    // here.
    if (!saving_.expired()) AppDataManager::instance().save();
}

void ChatMessageData::followClub() {
    const UnionDetailInfo* club = UnionData::exists() ? UnionData::instance().info() : nullptr;
    // An empty club_ means that no club data has been seen yet, and 0 means no club. From club 7
    // to club 9 the old messages are cleared and the new ones requested; from 7 to 0 they are
    // cleared and the screens told at once. A repeated signal for the same club changes nothing.
    const std::optional<std::int32_t> before = std::exchange(club_, club ? club->id : 0);
    if (!before || before == club_) return;  // after the log-in all channels are requested anyway
    if (before != 0) find(ChatMessageInfo::UNION)->messages.clear();
    if (club_ != 0) return requestOfflineMessages();
    MessageNotifier::e().onGetMessages.emit();
}

void ChatMessageData::accept(const ChatMessageInfo& message) {
    if (message.type == ChatMessageInfo::NOTICE) {
        std::vector<std::string> args;
        // The content of a notice is a list of arguments for its template, separated by commas, so
        // an argument can't contain a comma itself.
        for (const auto part : std::views::split(message.content, ',')) args.emplace_back(part.begin(), part.end());
        const std::string notice = RollNoticeConfig::instance().getNotice(message.noticeType, args);
        if (!notice.empty()) MessageNotifier::e().onNotice.emit(notice, message.playNum, message.priority);
    } else if (Channel* channel = find(message.type)) {
        channel->messages.push_back(message);
        channel->dropOldMessages();
        MessageNotifier::e().onAcceptMsg.emit(message);
    }
}

const std::vector<ChatMessageInfo>& ChatMessageData::messages(std::int32_t channel) const {
    // Static, so that an unknown channel can return a reference too.
    static const std::vector<ChatMessageInfo> none;
    const Channel* found = find(channel);
    return found ? found->messages : none;
}

bool ChatMessageData::hasUnread(std::int32_t channel) const {
    const Channel* found = find(channel);
    if (!found || found->messages.empty()) return false;
    return std::ranges::any_of(found->messages, [until = readUntil(channel)](const ChatMessageInfo& message) {
        // A message with exactly the stored time counts as read, since that time was taken from
        // the last message shown. The player's own messages never count as unread.
        return message.time > until && message.sendID != UserData::instance().userInfo.id;
    });
}

bool ChatMessageData::hasUnread() const {
    return std::ranges::any_of(channels, [this](std::int32_t channel) { return hasUnread(channel); });
}

void ChatMessageData::markRead(std::int32_t channel) {
    Channel* found = find(channel);
    if (!found || found->messages.empty()) return;
    AppDataManager::instance().settings[readUntilKey(channel)] = found->messages.back().time;
    // While the player reads a busy channel, the file is written once a second.
    constexpr rt::Millis saveDelay{1000};
    // The setting above changes at once, so hasUnread() is right immediately; only the file waits.
    // Further calls within that second find the timer running and share its save.
    if (saving_.expired()) saving_ = rt::frames().after(scope_, saveDelay, [] { AppDataManager::instance().save(); });
    MessageNotifier::e().onReadMsg.emit(channel);
}

void ChatMessageData::requestOfflineMessages() {
    ask(wire::OffOnlineMessageReqMsg(), [this](const wire::OffOnlineMessageRspMsg& answer) {
        readEntries(answer.message_infos(), [this](const wire::AcceptMessageInfo& entry) {
            ChatMessageInfo message(entry);
            Channel* channel = find(message.type);
            const auto isThere = [&](const ChatMessageInfo& other) {
                return other.time == message.time && other.sendID == message.sendID && other.content == message.content;
            };
            // A message may have come as a push before this answer. It counts as the same one if
            // time, sender and text all agree, and isn't added twice.
            if (channel && std::ranges::none_of(channel->messages, isThere))
                channel->messages.push_back(std::move(message));
        });
        for (Channel& channel : channels_) {
            // Sorting comes before dropping, because the missed messages were appended behind
            // newer pushes and the wrong ones would be dropped. Messages with equal times keep
            // their order.
            std::ranges::stable_sort(channel.messages, {}, &ChatMessageInfo::time);
            channel.dropOldMessages();
        }
        MessageNotifier::e().onGetMessages.emit();
    });
}

void ChatMessageData::send(std::int32_t channel, const std::string& text) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    const nlohmann::json said{{"sendId", user.id},
                              {"sendIcon", user.icon},
                              {"sendName", user.name},
                              {"vipLv", user.vipLv()},
                              {"text", escapeBrackets(text)}};
    wire::SendMessageReqMsg request;
    wire::SendMessageInfo& message = *request.mutable_message_info();
    message.set_message_type(channel);
    message.set_message(said.dump());
    message.set_accept_id(-1);
    message.set_version("0.0.1");
    // The message isn't added to the channel here. It appears in messages() only when the server
    // delivers it, as a push or in the offline list.
    net().send(request);
}

const ChatMessageData::Channel* ChatMessageData::find(std::int32_t channel) const {
    // The position in `channels` is also the index in channels_. An unknown channel gives the
    // position behind the last one, and so null.
    const auto place = std::ranges::find(channels, channel) - channels.begin();
    return place < std::ssize(channels) ? &channels_[std::size_t(place)] : nullptr;
}

}  // namespace korvale
