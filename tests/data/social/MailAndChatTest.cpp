/*
 * Feeds server messages to the mail and chat models and checks what they keep. The mail test
 * interleaves pushes with pending requests, because an answer may only change the mails its
 * request was about. The chat tests cover sorting, limits and read marks for each channel, then
 * the cleaning of received data and the escaping of sent text.
 */
#include "data/ModelTest.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/device/TestDevice.h"
#include "data/social/ChatMessageData.h"
#include "data/social/MailData.h"
#include "data/user/UserData.h"

#include "social.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct MailDataTest : ModelTest {
    MailData mails;
};

TEST_F(MailDataTest, AnswersOnlyAffectTheRequestedMails) {
    serverSends<wire::MailPushRspMsg>("mail_info { mail_id: 1 }");
    // A push raises the unread count but doesn't stand in for the list, which counts as loaded
    // only after it was requested.
    EXPECT_FALSE(mails.isLoaded());
    EXPECT_EQ(mails.unread, 1);

    mails.requestMails();
    // Mails are sorted by send_time, newest first: 2, 3, 1. The accessory of mail 2 isn't JSON, so
    // the mail stays in the list but has nothing to take.
    serverSends<wire::MailListRspMsg>(R"(
        mail_infos { mail_id: 1 send_time: 100 accessory: '[{"id":2000057,"count":3}]' }
        mail_infos { mail_id: 2 send_time: 300 accessory: 'spoilt' }
        mail_infos { mail_id: 3 send_time: 200 is_read: true })");
    EXPECT_EQ(mails.mails().front().id, 2);
    EXPECT_THAT(mails.takeableMailIds(), ElementsAre(1));
    EXPECT_EQ(mails.mails().back().items.front().num, 3u);

    // Mail 4 arrives between the request and its answer. Its goods weren't part of the request, so
    // they must remain takeable.
    mails.takeAllGoods();
    serverSends<wire::MailPushRspMsg>(R"(mail_info { mail_id: 4 accessory: '[{"id":2000057}]' })");
    serverSends<wire::MailTakeAccessoryRspMsg>();
    EXPECT_THAT(mails.takeableMailIds(), ElementsAre(4));

    // Mail 4 is still unread when the removal is requested and becomes read before the removal is
    // answered. Removing whatever is read at that moment would delete it by mistake.
    mails.removeReadMails();
    mails.confirm(4);
    serverSends<wire::MailConfirmRspMsg>();
    serverSends<wire::MailRemoveRspMsg>();
    EXPECT_THAT(mails.readMailIds(), ElementsAre(4));
}

struct ChatTest : ModelTest {
    TestDevice device;
    BagData bags;
    UserData user;
    ChatMessageData chat;

    // The text is put between single quotes for the protobuf parser, so it must not contain any
    // itself. JSON with double quotes is fine.
    static std::string message(int channel, int time, const std::string& said = "{}") {
        return fmt::format("message_type: {} send_time: {} message: '{}'", channel, time, said);
    }
    void SetUp() override {
        ModelTest::SetUp();
        // Level 1 is the highest VIP level in this table, which is the limit that a sender's level
        // is cut to below.
        load(&VipConfig::init, "vips", "<vip vipLevel='0'/><vip vipLevel='1' vipExp='10'/>");
        user.userInfo.id = 12;
    }
};

TEST_F(ChatTest, SeparatesChannelsAndSkipsInvalidMessages) {
    chat.requestOfflineMessages();
    std::string all;
    // Channel 1 gets its messages in the wrong order and must sort them by time. The other two are
    // invalid and must not leave an unread mark either, or hasUnread() would stay true after
    // channel 1 is read.
    for (const std::string& one : {message(1, 2000), message(1, 1000), message(2, 10, "no object"), message(9, 10)})
        all += "message_infos { " + one + " } ";
    serverSends<wire::OffOnlineMessageRspMsg>(all);
    ASSERT_EQ(chat.messages(1).size(), 2u);
    EXPECT_EQ(chat.messages(1).front().time, 1000);
    EXPECT_THAT(chat.messages(2), IsEmpty());

    EXPECT_TRUE(chat.hasUnread());
    chat.markRead(1);
    EXPECT_FALSE(chat.hasUnread());
    serverSends<wire::AcceptMessageRspMsg>("message_info { " + message(5, 1) + " }");
    EXPECT_FALSE(chat.hasUnread(1));
    EXPECT_TRUE(chat.hasUnread(5));
}

TEST_F(ChatTest, ReadMessagesStayReadOnThisDevice) {
    const auto arrives = [&](int time, int sender) {
        serverSends<wire::AcceptMessageRspMsg>("message_info { " +
                                               message(1, time, fmt::format(R"({{"sendId":{}}})", sender)) + " }");
    };
    device.appData.init(12);
    arrives(1000, 7);
    chat.markRead(1);
    // Moving the clock and running a frame gives delayed work its turn before the data is
    // initialised again for the same user.
    clock.leap += std::chrono::seconds(2);
    frames.step();
    device.appData.init(12);  // the next log-in
    EXPECT_FALSE(chat.hasUnread());
    arrives(2000, 12);
    EXPECT_FALSE(chat.hasUnread()) << "the player's own message";
    // The player's own message at 4000 is the newest, but it must not hide the unread one of
    // player 7 at 3000.
    arrives(3000, 7);
    arrives(4000, 12);
    EXPECT_TRUE(chat.hasUnread());
}

TEST_F(ChatTest, KeepsTheNewestMessagesOfEachChannel) {
    constexpr int most = int(ChatMessageData::maxMessages);
    std::string all = "message_infos { " + message(2, 1) + " } ";
    // Times run from most + 5 down to 1, and the live message adds most + 6. Keeping the newest
    // ones leaves 7 to most + 6, which is exactly most messages. Channel 2 keeps its old message
    // because the limit applies to each channel separately.
    for (int time = most + 5; time > 0; --time) all += "message_infos { " + message(1, time) + " } ";
    chat.requestOfflineMessages();
    serverSends<wire::OffOnlineMessageRspMsg>(all);
    serverSends<wire::AcceptMessageRspMsg>("message_info { " + message(1, most + 6) + " }");
    ASSERT_EQ(chat.messages(1).size(), std::size_t(most));
    EXPECT_EQ(chat.messages(1).front().time, 7);
    EXPECT_EQ(chat.messages(1).back().time, most + 6);
    EXPECT_EQ(chat.messages(2).size(), 1u);
}

TEST_F(ChatTest, InvalidMessagesThrowNoException) {
    int faults = 0;
    rt::setExceptionHandler([&](const std::string&, const std::source_location&) { ++faults; });
    serverSends<wire::AcceptMessageRspMsg>("message_info { " + message(1, 1, "plain text") + " }");
    // The handler refers to the local variable faults, so it must be taken out before the test
    // returns.
    rt::setExceptionHandler({});
    EXPECT_EQ(faults, 0);
    EXPECT_THAT(chat.messages(1), IsEmpty());
}

TEST_F(ChatTest, SanitisesTheSendersData) {
    serverSends<wire::AcceptMessageRspMsg>(
        "message_info { " +
        message(1, 1, R"({"sendId":7,"sendIcon":"../3","sendName":"<b>","vipLv":99,"text":"a &lt; b"})") + " }");
    // An icon that isn't a plain id falls back to "0", VIP level 99 is cut to 1, and entities in
    // the text are decoded.
    const ChatMessageInfo& said = chat.messages(1).front();
    EXPECT_EQ(said.sendIcon, "0");
    EXPECT_EQ(said.vipLv, 1);
    EXPECT_EQ(said.content, "a < b");
}

TEST_F(ChatTest, NoticesAreNotChatMessages) {
    // The text of a notice holds the values for the template, separated by commas. They are
    // escaped, so a player's "<i>" can't act as markup. The handler appends playNum, hence the "2"
    // at the end.
    load(&RollNoticeConfig::loadNotices, "notices", "<n id='3' content='{0} beat {1}'/>");
    std::vector<std::string> notices;
    MessageNotifier::e().onNotice.connect(scope, [&](const std::string& text, std::int32_t times, std::int32_t) {
        notices.push_back(text + std::to_string(times));
    });
    serverSends<wire::AcceptMessageRspMsg>("message_info { " +
                                           message(6, 1, R"({"text":"<i>,B","noticeType":3,"playNum":2})") + " }");
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_THAT(notices.front(), testing::HasSubstr("&lt;i&gt;"));
    EXPECT_THAT(notices.front(), testing::EndsWith("2"));
    EXPECT_FALSE(chat.hasUnread());
}

TEST_F(ChatTest, SendsTheUsersData) {
    user.userInfo.name = "甲";
    chat.send(2, "1 < 2");
    // The message is JSON inside a protobuf string, so its quotes are printed with backslashes.
    // The id comes from the user data set in SetUp.
    EXPECT_THAT(request(), testing::AllOf(testing::HasSubstr("message_type: 2"), testing::HasSubstr("1 &lt; 2"),
                                          testing::HasSubstr(R"(\"sendId\":12)")));
}

}  // namespace
}  // namespace korvale
