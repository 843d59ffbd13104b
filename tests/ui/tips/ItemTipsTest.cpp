/*
 * Loads small tables from inline XML and checks the text and the view that describe an item. The
 * first test covers the text for players, items and equipment. The second checks which parts of
 * the view are visible when a caller brings its own description.
 */
#include "data/device/TestDevice.h"
#include "data/tables/Load.h"
#include "runtime/net/UrlLoader.h"
#include "ui/TestHud.h"
#include "ui/image/ImageCache.h"
#include "ui/tips/ItemTips.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(ItemTips, DescribeGoodsOfEachKind) {
    GameTables tables;
    load(&PlayerConfig::parseList, "p", "<p id='5001' name='林峰' describe='球队的大脑。'/>");
    load(&ItemConfig::parseList, "i", "<i id='2001' describe='恢复体力。'/>");
    load(&EquipConfig::parseEquips, "e",
         "<e id='31' shooting='120' power='45'/>"
         "<e id='32' shooting='1' pass='2' power='3' help='4'/>");

    // Equipment lists its attributes three to a line, so the fourth of item 32 starts a new one.
    // Item 31 has no pass or help, and these get no entry. An id found in none of the tables gives
    // an empty text.
    const std::pair<std::int32_t, const char*> cases[] = {
        {5001, "\n球队的大脑。"},
        {2001, "\n恢复体力。"},
        {31, "\n    射门:120            力量:45        "},
        {32, "\n    射门:1              传球:2              力量:3          \n    扑救:4          "},
        {99, ""}};
    for (const auto& [id, text] : cases) EXPECT_EQ(ItemTips::describeProp(id), text) << id;
}

TEST(ItemTips, ADescriptionReplacesTheAttributes) {
    TestHud game;
    TestDevice device;
    rt::UrlLoader loader{game.frames};
    ImageCache images;
    GameTables tables;
    load(&EquipConfig::parseEquips, "e", "<e id='31' shooting='120' power='45'/>");
    ItemTips tips;
    ItemTips::show(31);
    // This reference is also used after the second show, so the view has to be kept and refilled,
    // not rebuilt.
    const rt::Container& tip = *game.director.getLayer(layer::pop).findAs<rt::Container>("ItemDescView");
    EXPECT_TRUE(tip.find("value1")->visible());
    ItemTips::show(31, {.description = "为新秀打造"});
    EXPECT_FALSE(tip.find("value1")->visible());
    EXPECT_TRUE(tip.find("ground")->visible());
}
