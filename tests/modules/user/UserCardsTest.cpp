/*
 * Checks three small user panels against fixed texts. The recovery view gets a count and a start
 * time and must show the time left, which then runs down with the simulated frames. The equipment
 * panel reads its attributes from tables that the test loads itself, and the name check is a plain
 * function without a panel.
 */
#include "data/device/TestDevice.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/Load.h"
#include "data/user/ServerClock.h"
#include "modules/user/ChangeNamePanel.h"
#include "modules/user/EquipReplacePanel.h"
#include "modules/user/RecoveryView.h"
#include "runtime/net/UrlLoader.h"
#include "ui/TestHud.h"
#include "ui/image/ImageCache.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

// The first row is one point short of 120. An energy point takes 360 seconds, so 100 seconds after
// the start 260 are left, shown as 00: 04: 20. An empty stamina reserve needs 24 points in 6
// hours, or 15 minutes each. A count above the cap, such as 133, is treated as full.
TEST(RecoveryView, ShowsTheTimeUntilAReserveIsFull) {
    TestHud game;
    BaseView card("assets.SelfUserInfoPanelSkin");
    const struct {
        const Reserve& reserve;
        std::int32_t count;
        std::int64_t age;  // since the recovery has started, in milliseconds
        const char *counted, *label, *time, *later;
    } cases[] = {{energyReserve, 119, 100'000, "119/ 120", "全部体力恢复时间:", "00: 04: 20", "00: 04: 19"},
                 {energyReserve, 119, 360'000, "119/ 120", "全部体力恢复时间:", "00: 00: 00", "00: 00: 00"},
                 {energyReserve, 133, 0, "133/ 120", "当前体力已恢复满", "", ""},
                 {staminaReserve, 0, 0, "0/ 24", "全部耐力恢复时间:", "06: 00: 00", "05: 59: 59"},
                 {staminaReserve, 24, 5'000, "24/ 24", "当前耐力已恢复满", "", ""}};
    for (const auto& c : cases) {
        const std::string parts = c.reserve.parts;
        RecoveryView view(card, c.reserve);
        // If this first countdown went on, it would write into the same text as the second one.
        view.show(c.reserve.cap - 1, ServerClock::time());  // its countdown must be stopped
        view.show(c.count, ServerClock::time() - c.age);
        EXPECT_EQ(card.text(parts + "Txt").text(), c.counted);
        EXPECT_EQ(card.text(parts + "LabelTxt").text(), c.label);
        EXPECT_EQ(card.text(parts + "CDTxt").text(), c.time) << c.counted;
        // Slightly more than a second lets the countdown tick exactly once.
        game.run(rt::Seconds(1.1));
        EXPECT_EQ(card.text(parts + "CDTxt").text(), c.later) << c.counted;
    }
}

TEST(EquipReplacePanel, ListsTheAttributesOfThePiece) {
    TestHud game;
    rt::UrlLoader loader{game.frames};
    TestDevice device;
    GameTables tables;
    ImageCache images;
    load(&PlayerConfig::parseList, "playerses", "<p id='1' name='甲'/>");
    load(&EquipConfig::parseEquips, "playerEquips", "<e id='7' place='4' shooting='120' power='45'/>");
    PlayerInfo player(1);
    player.setEquip(4, std::make_shared<PlayerEquipInfo>("shoes", 7));
    EquipReplacePanel panel;
    panel.show(player, 4);
    EXPECT_EQ(panel.text("descTxt").text(), "射门+120\n力量+45");
    // Nothing is worn at place 1, so the text of the previous piece has to be cleared.
    panel.show(player, 1);
    EXPECT_EQ(panel.text("descTxt").text(), "");
}

// A null result means that the name is valid. Length is counted in characters, not bytes: 14
// Chinese characters pass although they take 42 bytes in UTF-8, while 15 digits are too long.
TEST(ChangeNamePanel, InvalidNamesGetAnErrorText) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "请输入新名字"}, {"曙光", ""}, {"曙光竞技曙光竞技曙光竞技曙光", ""}, {"123456789012345", "名字过长"}};
    for (const auto& [name, fault] : cases) {
        const char* found = ChangeNamePanel::errorText(name);
        EXPECT_STREQ(found ? found : "", fault) << name;
    }
}

}  // namespace
}  // namespace korvale
