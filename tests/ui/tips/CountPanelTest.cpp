/*
 * Asks for a count of goods to sell, works the stepper and buttons by their paths in the skin, and
 * checks the price and when the panel closes. Confirming hands the count to a callback whose
 * result decides whether the panel may close. A second part asks twice in a row to see which scope
 * the panel follows.
 */
#include "data/Goods.h"
#include "data/device/TestDevice.h"
#include "data/tables/Load.h"
#include "runtime/net/UrlLoader.h"
#include "ui/TestHud.h"
#include "ui/image/ImageCache.h"
#include "ui/tips/CountPanel.h"

#include <gmock/gmock.h>

using namespace korvale;

TEST(CountPanel, StaysOpenUntilTheCountIsAccepted) {
    TestHud game;
    rt::UrlLoader loader{game.frames};
    TestDevice device;
    GameTables tables;
    ImageCache images;
    CountPanel panel;
    load(&ItemConfig::parseList, "i", "<i id='2001' name='饮料'/><i id='9000002' name='欧元'/>");

    std::vector<int> confirmed;
    // The callback records the count and refuses 1, so the first confirmation leaves the panel
    // open; 7, the most allowed, is accepted. At 10 apiece the price goes from 10 to 70.
    CountPanel::ask(game.scope,
                    {.action = "出售",
                     .goods = 2001,
                     .most = 7,
                     .currency = goods::Euro,
                     .price = [](int count) { return count * 10; }},
                    [&](int count) { return confirmed.push_back(count), count > 1; });
    game.run(rt::Seconds(1));
    const auto part = [&](const std::string& path) {
        return game.director.getLayer(layer::pop).findPath("CountPanelSkin/" + path);
    };
    const auto touch = [&](const std::string& path) { game.touch(*part(path)), game.run(rt::Seconds(1)); };
    const auto price = [&] { return dynamic_cast<rt::TextField&>(*part("price/priceTxt")).text(); };
    EXPECT_EQ(price(), "10");
    touch("confirmBtn");
    touch("stepper/numAddMaxBtn");
    EXPECT_EQ(price(), "70");
    touch("confirmBtn");
    EXPECT_THAT(confirmed, testing::ElementsAre(1, 7));
    EXPECT_TRUE(game.popLayer.openPanels().empty());

    // It closes with the scope of the latest question.
    rt::Scope earlier;
    for (rt::Scope* scope : {&earlier, &game.scope}) CountPanel::ask(*scope, {.goods = 2001}, [](int) { return true; });
    for (rt::Scope* scope : {&earlier, &game.scope}) {
        scope->end();
        game.run(rt::Seconds(1));
        // Ending the earlier scope must leave the panel open, as the second question has replaced
        // the first; only the second pass expects it closed.
        EXPECT_EQ(game.popLayer.openPanels().empty(), scope == &game.scope);
    }
}
