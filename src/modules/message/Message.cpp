/*
 * Shows the chat as a list of messages per channel, with a mark on each channel that has unread
 * ones. The messages and their read state live in ChatMessageData; the panel asks for them when
 * the tab changes or a new set arrives, and appends single messages as they come in. Reading is
 * tied to the scroll position: a channel counts as read when it is shown or its list reaches the
 * end. Sending passes the text to ChatMessageData and adds no row itself.
 */
#include "data/AnalyticsEventId.h"
#include "data/Notifiers.h"
#include "data/ThemeColour.h"
#include "data/UsageNotifier.h"
#include "data/club/UnionData.h"
#include "data/social/ChatMessageData.h"
#include "data/social/FriendData.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextInput.h"
#include "ui/control/ClickSound.h"
#include "ui/control/TabBar.h"
#include "ui/control/TextFieldTool.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpModuleControl.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/DateUtil.h"
#include "ui/util/TextUtil.h"

#include <fmt/format.h>

namespace korvale {
namespace {

constexpr float scarfTop = 40;

// Fits a text to the field and centres it on the scarf. The order matters: textHeight() is right
// only after fitLetters has chosen the letters. With a field 60 high and a text 31 high, y is 40 +
// 14.5 = 54.5; a text higher than the field starts at scarfTop instead of above it.
void write(rt::TextField& field, const std::string& words, std::uint32_t colour) {
    field.setText(words);
    field.setTextColour(colour);
    field.setEllipsis(false);  // to measure the full text
    TextFieldTool::fitLetters(field, field.height(), {{24, 31}, {18, 22}});
    field.setEllipsis(true);
    field.setY(scarfTop + std::max(0.f, (field.height() - field.textHeight()) / 2));
}

// A chat message: the sender on the stand, with the text on a scarf.
class MessageListItem final : public BaseView {
public:
    // The handlers read sender_ at the time of the click, so connecting them once is enough for
    // whichever message show() has set last.
    MessageListItem() : BaseView("assets.message.ListItemSkin") {
        addBtn_.clicked.connect(scope_, [this] { FriendData::instance().addFriend(sender_); });
        clip("head").clicked.connect(scope_, [this](auto&) {
            if (isOwn()) return;
            playClickSound();
            ModuleManager::instance().open(ModuleIds::OtherUserInfoModule, sender_);
        });
    }

    void show(const ChatMessageInfo& message, ListRowState place) {
        // Set first, because isOwn() compares this id below for the text colour and the button.
        sender_ = message.sendID;
        text("nameTxt").setText(message.sendName);
        text("timeTxt").setText(TextUtil::replaceAll(DateUtil::formatTime(message.time), ":", ": "));
        write(text("contentTxt"), message.content, isOwn() ? themeColour("hi") : themeColour("text"));
        part("bg").setVisible(place.index % 2 == 1);
        // The friendship is looked up only here, so MessageControl refreshes the rows when a
        // friend is added or removed.
        addBtn_.setVisible(!isOwn() && !FriendData::instance().isFriend(sender_));
        face_.show(UserInfo::getIconUrl(message.sendIcon));
        vip_.setVisible(message.vipLv > 0);
        // The icon is looked up only for a level above 0; otherwise the picture keeps its old
        // image but is hidden.
        if (message.vipLv > 0) vip_.setImage(rt::library().picture(VipConfig::getVipSmallIcon(message.vipLv)));
    }

    // Unrolls the scarf from its middle.
    void unrollScarf() {
        rt::DisplayObject& scarf = part("scarf");
        scarf.setScale(0.05f, 1);
        rt::tweens().to(holding_, scarf, 0.2, {{rt::Property::ScaleX, 1}});
    }

private:
    bool isOwn() const { return sender_ == UserData::instance().userInfo.id; }

    std::int32_t sender_ = 0;
    HButton addBtn_{clip("addBtn")};
    PictureSlot face_{picture("head/icon")};
    rt::Picture& vip_ = picture("vip");
    rt::Scope holding_;
};

// The chat, with channels for all players, the player's club and requests for help.
class MessageControl final : public PopUpModuleControl {
public:
    explicit MessageControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        tabs_.enlargeTabs({1, 1.2f});
        tabs_.changed.connect(scope_, [this](int) { showChannel(); });
        sendBtn_.clicked.connect(scope_, [this] { send(); });
        input_.submitted.connect(scope_, [this] { send(); });
        messages_.layoutChanged.connect(scope_, [this] { markRead(); });
    }

private:
    void onOpen() override {
        MessageNotifier::e().onAcceptMsg.connect(openScope_,
                                                 [this](const ChatMessageInfo& message) { onMessage(message); });
        MessageNotifier::e().onGetMessages.connect(openScope_, [this] { showChannel(); });
        for (auto* changed : {&FriendNotifier::e().onAddFriendPush, &FriendNotifier::e().onDelFriendPush})
            changed->connect(openScope_, [this](std::int32_t) { messages_.refresh(); });
        tabs_.select(0);
    }

    // A negative selection, meaning no tab, counts as the first channel, which keeps the index in
    // range.
    std::int32_t channel() const { return ChatMessageData::channels[std::size_t(std::max(tabs_.selected(), 0))]; }

    // Loads the selected channel again and jumps to its newest message. It marks the channel as
    // read before showMarks(), so the mark of the open tab goes out at once.
    void showChannel() {
        ChatMessageData::instance().markRead(channel());
        // The club channel has its own text for a player without a club; the other channels just
        // say that it is quiet.
        const bool outside = channel() == ChatMessageInfo::UNION && !UnionData::instance().info();
        text("listHolder/empty/txt").setText(outside ? "加入联盟后，这里就热闹了" : "看台上还很安静");
        messages_.setData(ChatMessageData::instance().messages(channel()));
        // An empty list would give the index -1.
        if (messages_.count() > 0) messages_.scrollToIndex(messages_.count() - 1);
        showMarks();
    }
    // Messages count as read when the list is scrolled to its end.
    void markRead() {
        // While the player reads older messages further up, new ones stay unread and the mark
        // stays on.
        if (!messages_.isAtEnd() || !ChatMessageData::instance().hasUnread(channel())) return;
        ChatMessageData::instance().markRead(channel());
        showMarks();
    }
    // Mark i belongs to entry i of ChatMessageData::channels, the same order in which channel()
    // reads the tabs.
    void showMarks() {
        for (std::size_t i = 0; i < ChatMessageData::channels.size(); ++i)
            part(fmt::format("mark{}", i))
                .setVisible(ChatMessageData::instance().hasUnread(ChatMessageData::channels[i]));
    }

    // Scrolls to the new message only if the list is at its end or the message is the player's own.
    void onMessage(const ChatMessageInfo& message) {
        if (message.type == channel()) {
            // Asked before the message is added, since the list may no longer be at its end
            // afterwards. The reload below needs `follows` too, as it jumps to the end: with a
            // maximum of 50 messages, say, it happens at 100 rows, but not while the player is
            // reading further up.
            const bool follows = messages_.isAtEnd() || message.sendID == UserData::instance().userInfo.id;
            // Reloads the channel now and then, so that an open list doesn't grow forever.
            if (follows && messages_.count() >= 2 * int(ChatMessageData::maxMessages)) return showChannel();
            messages_.add(message, -1, follows);
            // The new message is the last one. There may be no row for it, and then nothing
            // unrolls.
            if (MessageListItem* row = messages_.rowAt(messages_.count() - 1)) row->unrollScarf();
        }
        // Comes before the marks, so that a message seen at the end of the list doesn't leave one.
        // A message for another channel changes nothing but the marks.
        markRead();
        showMarks();
    }

    // Blank input is ignored. The club check returns before the field is cleared, so the player
    // keeps the text that wasn't sent.
    void send() {
        const std::string words = TextUtil::trim(input_.text());
        if (words.empty()) return;
        if (channel() == ChatMessageInfo::UNION && !UnionData::instance().info())
            return SimpleTips::showTips("您未加入联盟");
        // Requests for help aren't counted; whatever is neither help nor the world channel counts
        // as club chat.
        if (channel() != ChatMessageInfo::HELP)
            UsageNotifier::e().onEvent.emit(
                channel() == ChatMessageInfo::WORLD ? AnalyticsEventId::CHAT_WORLD : AnalyticsEventId::CHAT_UNION, "");
        ChatMessageData::instance().send(channel(), words);
        input_.setText("");
    }

    TabBar tabs_{clip("tab")};
    rt::TextInput& input_ = input("inputTxt");
    HButton sendBtn_{clip("sendBtn")};
    ScrollList<MessageListItem, ChatMessageInfo,
               [](const ChatMessageInfo& message) { return std::pair(message.time, message.sendID); }>
        messages_{
            clip("listHolder"),
            {.selectable = false},
            [](MessageListItem& row, const ChatMessageInfo& message, ListRowState place) { row.show(message, place); }};
};

// Constructed during static initialisation, which registers the class under this name without a
// call from elsewhere.
const ModuleClass<MessageControl> message("MessageControl");

}  // namespace
}  // namespace korvale
