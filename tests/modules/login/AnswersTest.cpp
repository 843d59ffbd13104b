/*
 * Checks the parts of the login that need neither a connection nor a screen: reading the Base64
 * answers of the account check and the notice, choosing the login buttons and limiting role names.
 */
#include "modules/login/AccountCheck.h"
#include "modules/login/GameNotice.h"
#include "modules/login/LoginControl.h"
#include "modules/login/RoleNames.h"
#include "runtime/base/Base64.h"
#include "runtime/base/Utf8.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(AccountCheck, ParsesTheAnswer) {
    // Numbers and strings are accepted for both fields. An error code alone is a complete answer,
    // but a success without an account is unreadable, and so is JSON that wasn't encoded as
    // Base64.
    const struct {
        std::string body;
        std::int32_t errCode;
        std::string account;
    } cases[] = {
        {rt::toBase64(R"({"errCode":0,"account":"t1"})"), 0, "t1"},
        {rt::toBase64(R"({"errCode":"0","account":42})"), 0, "42"},
        {rt::toBase64(R"({"errCode":3})"), 3, ""},
        {rt::toBase64(R"({"errCode":0})"), AccountCheck::unreadable, ""},
        {rt::toBase64(R"({"account":"t1"})"), AccountCheck::unreadable, ""},
        {rt::toBase64("<html>"), AccountCheck::unreadable, ""},
        {R"({"errCode":0,"account":"t1"})", AccountCheck::unreadable, ""},
        {"", AccountCheck::unreadable, ""},
    };
    for (const auto& c : cases) {
        const AccountCheck check = AccountCheck::read(c.body);
        EXPECT_EQ(check.errCode, c.errCode) << c.body;
        EXPECT_EQ(check.account, c.account) << c.body;
    }
}

TEST(GameNotice, KeepsTheParagraphsInOrder) {
    const auto notice = GameNoticeInfo::read(rt::toBase64(
        R"({"id":3,"version":"1.2","describes":[{"title":"一","content":"甲"},{"title":"二"},{"content":"丙"}]})"));
    EXPECT_EQ(notice.id, 3);
    EXPECT_EQ(notice.version, "1.2");
    // A paragraph that lacks its title or its content still counts.
    ASSERT_EQ(notice.updateInfos.size(), 3u);
    EXPECT_EQ(notice.updateInfos[0].content, "甲");
    EXPECT_EQ(notice.updateInfos[1].title, "二");
    // Each text is encoded first, so the failure lies in the JSON or its structure and not in the
    // Base64.
    for (const char* broken : {"", "not base64!", "[1]", R"({"describes":{"title":"x"}})", R"({"describes":"x"})"})
        EXPECT_TRUE(GameNoticeInfo::read(rt::toBase64(broken)).updateInfos.empty()) << broken;
}

TEST(LoginButtons, DependOnTheChannel) {
    ChannelConfig channel;
    EXPECT_EQ(LoginButtons::of(false, true, channel), (LoginButtons{.ownAccount = true}));
    EXPECT_EQ(LoginButtons::of(true, true, channel), (LoginButtons{.enterGame = true, .changeAccount = true}));
    // Without the game's own accounts, the platform asks for the account after the button is pressed.
    EXPECT_EQ(LoginButtons::of(false, false, channel), LoginButtons{.enterGame = true});
    // QQ and WeChat buttons take the place of the enter button until an account is known, and then
    // the enter button is back alone.
    channel.isQQLogin = channel.isWXLogin = true;
    channel.enableSwitchAccount = false;
    EXPECT_EQ(LoginButtons::of(false, false, channel), (LoginButtons{.qq = true, .weChat = true}));
    EXPECT_EQ(LoginButtons::of(true, false, channel), LoginButtons{.enterGame = true});
}

TEST(RoleNames, HaveALimitedLength) {
    // The names are random, so a single one would prove little.
    for (int i = 0; i < 2000; ++i) {
        const std::string name = randomRoleName();
        EXPECT_TRUE(name[0] >= 'A' && name[0] <= 'Z') << name;
        const std::size_t letters = rt::utf8::length(name);
        EXPECT_TRUE(rt::utf8::valid(name) && letters >= 2 && letters <= 5) << name;
    }
    // Fourteen Latin letters fit, but only seven Chinese characters, which take 21 bytes in UTF-8.
    // A longer name is cut to seven characters in both cases, so 15 letters become 7 and not 14.
    EXPECT_EQ(fitNameLength("Abcdefghijklmn"), "Abcdefghijklmn");
    EXPECT_EQ(fitNameLength("Abcdefghijklmno"), "Abcdefg");
    EXPECT_EQ(fitNameLength("一二三四五六七"), "一二三四五六七");
    EXPECT_EQ(fitNameLength("一二三四五六七八"), "一二三四五六七");
}

}  // namespace
}  // namespace korvale
