/*
 * Plays refining, strengthening and resetting of gear against a scripted peer. SetUp puts one
 * piece of equipment, one card and the currencies into the bags of a new session. Each step goes
 * through answer, which installs the peer's reply, sends the request and waits for its outcome.
 * The test then reads levels and balances from the bags. Notifications and tip texts land in one
 * list, so the last check covers their order too.
 */
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/bags/EquipResultTips.h"
#include "data/session/Session.h"
#include "data/tables/Load.h"
#include "engine/TimerManager.h"
#include "protocol/TestServer.h"

#include "account.pb.h"
#include "team.pb.h"

#include <gmock/gmock.h>

#include <optional>

namespace korvale {
namespace {

struct GearUpgrades : ConnectedTest {
    GameTables tables;
    TimerManager timers{clock};
    std::optional<Session> session;
    std::vector<std::string> tips;

    void SetUp() override {
        ConnectedTest::SetUp();
        load(&EquipConfig::parseEquips, "e", "<e id='31' quality='3'/>");
        load(&EquipStrengthenConfig::loadTable, "playerEquips",
             "<e id='31' refineMaxLevel='10' refineDebrisType='73' refineBaseDebris='5' refineIncrDebris='2.5'/>");
        load(&AdCardConfig::parseAdCards, "adCards", "<a id='41' quality='2' consume='[]'/>");
        load(&RecycleConfig::loadRebornEquips, "items",
             "<r type='1' quality='3' level='2' counttype='9000001' count='20'/>");
        // The bags used below belong to the session, so it has to be opened first.
        session.emplace(wire::EnterGameRspMsg());
        BagData& bags = BagData::instance();
        bags.gain(std::make_shared<PlayerEquipInfo>("boots", 31, 1, 0));
        bags.gain(std::make_shared<AdCardItemInfo>("card", 41, 1, 0));
        bags.itemBag.addItem(73, 100);
        bags.propBag.addItem(goods::Euro, 1000);
        bags.propBag.addItem(goods::Diamonds, 100);
        TipNotifier::e().onTip.connect(scope, [this](const std::string& text) { tips.push_back(text); });
        auto& news = AdCardEquipNotifier::e();
        news.onUpdateEquipDYLevel.connect(scope, [this] { tips.push_back("stronger"); });
        news.onRefineEquipDYLevel.connect(scope, [this] { tips.push_back("refined"); });
        news.onResetEquipDY.connect(scope, [this] { tips.push_back("reborn"); });
    }
    // Answers the next request, and waits until the answer is applied.
    template <class Answer, class Ask>
    Outcome answer(int code, Answer message, Ask ask) {
        // Reacts only to the expected code and sends a copy, so the message can be sent again. The
        // handler refers to this call's message, and each call installs its own before asking.
        peer.received = [&, code](PackageIn& request) {
            if (request.code() == code) peer.send(code, Answer(message));
        };
        // Stays empty until the callback runs, which tells a missing answer apart from a failed
        // one. In that case the wait fails the test and the function returns noAnswer instead of
        // reading an empty value.
        std::optional<Outcome> outcome;
        ask([&](Outcome result) { outcome = result; });
        EXPECT_TRUE(until([&] { return outcome.has_value(); }));
        return outcome.value_or(Outcome::noAnswer());
    }
};

TEST_F(GearUpgrades, AnswersChangeThePiecesAndApplyTheCosts) {
    wire::RefineLevelRspMsg refined;
    refined.set_euro(300);
    refined.set_flag(0);
    // The bag has no piece called "lost". It comes first to show that an unknown id is skipped and
    // the pieces after it are still updated.
    for (const char* id : {"lost", "boots"}) {
        wire::EquipInfo& piece = *refined.add_equip_info();
        piece.set_uuids(id);
        piece.set_level(4);
        piece.set_refine_level(2);
    }
    EquipResultTips& upgrades = EquipResultTips::instance();
    using Gear = EquipResultTips::Gear;
    EXPECT_EQ(answer(187, refined, [&](Done done) { upgrades.requestRefine(Gear::Equip, 1, {"boots"}, done); }),
              Outcome::success());
    const BagData& bags = BagData::instance();
    EXPECT_EQ(bags.playerEquipBag.getItem("boots")->refineLevel, 2);
    // The 7 pieces taken are the base of 5 plus one increment of 2.5, without the fraction.
    EXPECT_EQ(bags.getItemNum(73), 93u);
    EXPECT_EQ(bags.propBag.euro(), 700);

    // The message still carries new levels and a price of 300. With an error code none of it may
    // be applied, so the balance stays at 700 and no tip is added.
    refined.set_err_code(102);
    EXPECT_EQ(answer(187, refined, [&](Done done) { upgrades.requestRefine(Gear::Equip, 1, {"boots"}, done); }),
              Outcome::refusal(102));
    EXPECT_EQ(bags.propBag.euro(), 700);

    wire::UpdateLevelRspMsg stronger;
    // The flag is 1 for the card, where the equipment above had 0.
    stronger.set_flag(1);
    wire::EquipInfo& card = *stronger.add_equip_info();
    card.set_uuids("card");
    card.set_level(6);
    answer(186, stronger, [&](Done done) { upgrades.requestStrengthen(Gear::AdCard, 5, {"card"}, done); });
    EXPECT_EQ(bags.adCardBag.getItem("card")->level, 6);

    wire::EquipResetRspMsg reborn;
    for (const char* id : {"lost", "boots"}) reborn.add_uuids(id);
    // Cards have their own list in this answer, separate from the equipment.
    reborn.add_uuids_ad("card");
    answer(188, reborn, [&](Done done) { upgrades.reset({"boots"}, {"card"}, done); });
    // The answer contains only ids, so the client itself sets level 1 and refine level 0.
    EXPECT_EQ(bags.playerEquipBag.getItem("boots")->level, 1);
    EXPECT_EQ(bags.playerEquipBag.getItem("boots")->refineLevel, 0);
    EXPECT_EQ(bags.adCardBag.getItem("card")->level, 1);
    // The table row costs 20 diamonds, and 100 - 20 = 80 shows that it was charged once for the
    // whole reset.
    EXPECT_EQ(bags.propBag.gold(), 80);
    // Each notification comes before its tip text, and the refused refinement appears nowhere.
    EXPECT_THAT(tips, testing::ElementsAre("refined", "精炼成功!", "stronger", "强化成功!", "reborn", "装备重生成功!"));
}

}  // namespace
}  // namespace korvale
