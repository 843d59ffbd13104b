/*
 * Checks the player's squad in a session that starts from a snapshot with valid and damaged
 * entries. Most tests call enter() to load it, then send a request through outcomeOf and compare
 * the line-ups, the free players and the goods after the answer. The notifiers write to one list,
 * news, so a test sees both what was announced and in which order. The super league has a line-up
 * of its own beside the main one, and several tests check that a change reaches the right one.
 */
#include "data/Account.h"
#include "data/Entries.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"
#include "data/squad/Outfits.h"

#include "team.pb.h"

#include <gmock/gmock.h>

#include <limits>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct FormationDataTest : AccountTest {
    std::vector<std::string> news;

    void SetUp() override {
        AccountTest::SetUp();
        load(&PlayerConfig::parseList, "playerses",
             "<p id='1' name='甲' quality='3' place='1' speed='100' fetterGroupId='1'/>"
             "<p id='2' quality='5' place='2' speed='1000'/><p id='9010' quality='4'/>");
        // The bond needs players 1 and 2 together but only helps player 1.
        load(&FetterConfig::loadFetters, "f", "<f id='1' name='双星' speed='0.5' groups='1-2' hitPlayers='1'/>");
        load(&LanguageConfig::loadTable, "items", "<i id='2022008' message='{0}获得{1}'/>");
        load(&FormationConfig::loadUpConsumes, "formationUpConsumes",
             "<f level='2' consume='[{\"id\":9000002,\"count\":300}]'/>");
        load(&TacticsConfig::loadUnlocks, "tacticsUnLocks", "<t id='3' consumes='[{\"id\":9000002,\"count\":50}]'/>");
        load(&MedalConfig::loadMedals, "medals", "<m id='2009001' speed='5000'/>");
    }
    static void add(wire::EnterGameRspMsg& state, const std::string& id, std::int32_t srcID) {
        wire::Player& player = *state.add_players();
        player.set_id(id);
        player.set_srcid(srcID);
    }
    // Damaged entries are mixed in on purpose: a player of an unknown kind, line-up ids without a
    // player, gear at an impossible position and a negative formation level. Loading has to skip
    // them and keep the rest.
    FormationData& enter() {
        wire::EnterGameRspMsg state;
        add(state, "a", 1);
        add(state, "b", 2);
        add(state, "x", 77);  // not in any table
        wire::AdditionInfo& gear = *state.mutable_players(0)->add_equips();
        gear.set_id("shoes");
        // With the smallest integer, even subtracting one from the position would overflow, so the
        // range must be checked before any arithmetic.
        gear.set_pos(std::numeric_limits<std::int32_t>::min());
        add(state, "c", 2);
        add(state, "card", 9010);
        state.mutable_lineup()->set_form_id(442);
        for (const char* id : {"a", "lost"}) state.mutable_lineup()->add_players(id);
        state.mutable_lineup()->add_substitution_players("lost");
        wire::FormInfo& formation = *state.add_format();
        formation.set_id(442);
        formation.set_lv(1);
        wire::FormInfo& damaged = *state.add_format();
        damaged.set_id(451);
        damaged.set_lv(-1);
        wire::ItemInfo& euro = *state.add_prop_bag();
        euro.set_id(goods::Euro);
        euro.set_num(1000);
        session.emplace(state);

        // The handlers are connected after the session is built, so that news holds nothing from
        // loading.
        const auto note = [this](std::string text) { news.push_back(std::move(text)); };
        TipNotifier::e().onTip.connect(scope, note);
        LineupNotifier::e().onFightPower.connect(
            scope, [note](auto&, int before, int now) { note(fmt::format("{} to {}", before, now)); });
        LineupNotifier::e().onFormationUp.connect(scope, [note](int id) { note(fmt::format("{} up", id)); });
        return FormationData::instance();
    }
    static std::vector<std::string> ids(const std::vector<PlayerPtr>& players) {
        std::vector<std::string> all;
        for (const PlayerPtr& player : players) all.push_back(player->id);
        return all;
    }
};

TEST_F(FormationDataTest, SkipsInvalidEntriesOfTheSnapshot) {
    FormationData& squad = enter();
    EXPECT_EQ(squad.formationLevel(451), 0);
    // Quality 5 comes before quality 3, and the experience card is kept in a list of its own.
    EXPECT_THAT(ids(squad.players()), ElementsAre("b", "c", "a"));
    EXPECT_THAT(ids(squad.expCards()), ElementsAre("card"));
    EXPECT_THAT(ids(squad.lineup().fieldAndBenchPlayers()), ElementsAre("a"));
    EXPECT_EQ(squad.formationLevel(442), 1);
    EXPECT_EQ(squad.formationLevel(352), 0);
    EXPECT_THAT(ids(squad.expCardsFor()), ElementsAre("card"));
    EXPECT_THAT(squad.expCardsFor(5, 0), IsEmpty());
    // An id may be used only once, for players and experience cards alike.
    EXPECT_THROW(squad.addPlayer(std::make_shared<PlayerInfo>(1, "b")), BadEntry);
    EXPECT_THROW(squad.addPlayer(std::make_shared<PlayerInfo>(9010, "card")), BadEntry);
    EXPECT_EQ(FormationData::formationName(442), "4-4-2");
    // The digits of the id are joined with the separator. 361 isn't a known formation and gives an
    // empty name.
    EXPECT_EQ(FormationData::formationName(352, " "), "3 5 2");
    EXPECT_EQ(FormationData::formationName(361), "");
}

TEST_F(FormationDataTest, TrainedPlayersMoveUp) {
    FormationData& squad = enter();
    const PlayerPtr trained = squad.findPlayer("c");
    // Both "b" and "c" are player 2, so the level decides their order. It is set directly on the
    // player here, and playerChanged makes the squad sort again.
    trained->fixedLevel = 10;
    squad.playerChanged(trained);
    EXPECT_THAT(ids(squad.players()), ElementsAre("c", "b", "a"));
}

TEST_F(FormationDataTest, LineupChangesWhenTheServerAccepts) {
    FormationData& squad = enter();
    FormationLayout::Slots<PlayerPtr> field{squad.findPlayer("b"), squad.findPlayer("a")};
    const auto save = [&](Done done) { squad.changeLineup(field, {squad.findPlayer("c")}, 352, done, false, 5); };
    // A refused request must leave the line-up as it was and announce nothing, so the change may
    // only be applied once the answer is a success.
    refusal = 111;
    EXPECT_EQ(outcomeOf(save), Outcome::refusal(111));
    EXPECT_EQ(squad.lineup().formID, 442);
    EXPECT_THAT(news, IsEmpty());

    refusal = 0;
    squad.lineup().tacticsId = 2;
    EXPECT_EQ(outcomeOf(save), Outcome::success());
    EXPECT_EQ(squad.lineup().formID, 352);
    // The main line-up keeps its tactics although the call passes 5. The new super league line-up
    // below does take the 5.
    EXPECT_EQ(squad.lineup().tacticsId, 2);
    // Before, only "a" plays: 100 / 100 = 1. Afterwards "b" gives 1000, "a" gives 100 x 1.5 with
    // the bond, and "c" on the bench gives 1000 x 0.3. That is 1450, so 14. The bond is announced
    // before the power.
    EXPECT_THAT(news, ElementsAre("甲获得双星", "1 to 14"));
    EXPECT_THAT(squad.freePlayers(), IsEmpty());

    // The super league line-up is created by its first save.
    EXPECT_EQ(squad.superLeagueLineup(), nullptr);
    field[0] = nullptr;
    EXPECT_EQ(outcomeOf([&](Done done) { squad.changeLineup(field, {}, 442, done, true, 5); }), Outcome::success());
    ASSERT_TRUE(squad.superLeagueLineup());
    EXPECT_EQ(squad.superLeagueLineup()->tacticsId, 5);
    // The second flag asks about the super league, where only "a" plays, so "b" and "c" are free
    // although the main line-up uses both.
    EXPECT_THAT(ids(squad.freePlayers(false, true)), ElementsAre("b", "c"));

    // A change of both line-ups is only reported for the main one. The next change of the other one includes it.
    news.clear();
    BagData::instance().gain(GoodsKind::Medal, 2009001);
    EXPECT_EQ(news.size(), 1u);
    EXPECT_EQ(outcomeOf([&](Done done) { squad.changeLineup(field, {squad.findPlayer("c")}, 442, done, true, 5); }),
              Outcome::success());
    // The old value is still the 1 from before the medal, which shows that the silent rise wasn't
    // dropped.
    EXPECT_THAT(news.back(), testing::StartsWith("1 to "));
}

TEST_F(FormationDataTest, FormationUpgradesApplyToBothLineups) {
    FormationData& squad = enter();
    const FormationLayout::Slots<PlayerPtr> field{squad.findPlayer("a")};
    // This save creates the super league line-up, which the upgrade must then reach as well.
    EXPECT_EQ(outcomeOf([&](Done done) { squad.changeLineup(field, {}, 442, done, true, 5); }), Outcome::success());
    EXPECT_EQ(outcomeOf([&](Done done) { squad.upgradeFormation(442, done); }), Outcome::success());
    EXPECT_EQ(squad.lineup().formLv, 2);
    EXPECT_EQ(squad.superLeagueLineup()->formLv, 2);
}

TEST_F(FormationDataTest, FreePlayersCanExcludeCopies) {
    FormationData& squad = enter();
    squad.lineup().players[1] = squad.findPlayer("b");
    // "c" is another card of the player on the field. It is free by itself but is left out when
    // copies are excluded. Passing "b" as the player to be replaced makes its copy available
    // again, as both wouldn't play at once.
    EXPECT_THAT(ids(squad.freePlayers()), ElementsAre("c"));
    EXPECT_THAT(squad.freePlayers(true), IsEmpty());
    EXPECT_THAT(ids(squad.freePlayers(true, false, squad.findPlayer("b").get())), ElementsAre("c"));
}

TEST_F(FormationDataTest, UpgradesApplyTheirCosts) {
    FormationData& squad = enter();
    // The table has a cost for level 2 only, so the first level of 352 takes nothing, and it isn't
    // announced in news either. The upgrade of 442 takes 300 of the 1000 euros.
    EXPECT_EQ(outcomeOf([&](Done done) { squad.upgradeFormation(352, done); }),
              Outcome::success());  // not the current formation
    EXPECT_EQ(outcomeOf([&](Done done) { squad.upgradeFormation(442, done); }), Outcome::success());
    EXPECT_EQ(squad.lineup().formLv, 2);
    EXPECT_EQ(BagData::instance().propBag.euro(), 700);
    EXPECT_EQ(outcomeOf([&](Done done) { squad.unlockTactics(3, done); }), Outcome::success());
    EXPECT_EQ(squad.lineup().getTactics(3)->lv, 1);
    EXPECT_EQ(BagData::instance().propBag.euro(), 650);
    EXPECT_THAT(news, ElementsAre("442 up"));

    news.clear();
    BagData::instance().gain(GoodsKind::Medal, 2009001);
    // The medal raises the speed of "a" from 100 to 5100.
    EXPECT_THAT(news, ElementsAre("1 to 51"));
    // An experience card can't get stars, a player can.
    EXPECT_FALSE(squad.setStar("card", 2));
    EXPECT_TRUE(squad.setStar("a", 2));
}

TEST_F(FormationDataTest, OnlyChangesOfSingleEquipmentOmitTheTypeOfGear) {
    const PlayerPtr player = enter().findPlayer("a");
    using Kind = Outfits::Kind;
    const auto type = [&](auto change) {
        EXPECT_TRUE(outcomeOf(change).succeeded());
        const auto& request = dynamic_cast<const wire::PlayerAdditionGoodsReqMsg&>(*asked);
        // An unset field would read as its default value, so -1 keeps it apart from the 0 that is
        // sent explicitly for changes of several pieces.
        return request.has_msg_type() ? request.msg_type() : -1;
    };
    Outfits& outfits = Outfits::instance();
    EXPECT_EQ(type([&](Done done) { outfits.change(Kind::Equip, player, {1, "", ""}, done); }), -1);
    EXPECT_EQ(type([&](Done done) { outfits.changeAll(Kind::Equip, player, {{1, "", ""}}, done); }), 0);
    EXPECT_EQ(type([&](Done done) { outfits.change(Kind::AdCard, player, {1, "", ""}, done); }), 1);
}

TEST_F(FormationDataTest, SuperLeagueHasItsOwnLineupAndCondition) {
    FormationData& squad = enter();
    wire::GetSuperLeagueFormationInfoRspMsg answer;
    answer.set_formation_id(442);
    answer.set_formation_level(3);
    wire::PlayersVitInfo& vit = *answer.add_player_vit_info();
    vit.set_uid("b");
    vit.set_vit(20);
    peer.send(183, wire::GetSuperLeagueFormationInfoRspMsg(answer));  // without players there is no line-up
    answer.add_online_player("b");
    peer.send(183, wire::GetSuperLeagueFormationInfoRspMsg(answer));
    ASSERT_TRUE(until([&] { return squad.superLeagueLineup(); }));
    EXPECT_EQ(squad.findPlayer("b")->vit, 20);
    EXPECT_EQ(squad.superLeagueLineup()->formLv, 3);
    // In the super league the condition counts: 20 gives the factor 0.4, so 1000 x 0.4 / 100 = 4.
    EXPECT_EQ(squad.superLeagueLineup()->fightPower(), 4);
    EXPECT_EQ(squad.lineup().fightPower(), 1);

    // Line-ups that the server changes aren't reported as gains.
    answer.set_online_player(0, "a");
    peer.send(183, std::move(answer));
    // The message arrives later, so the test waits until player 1 is in the line-up. Without this
    // wait, an empty news list would prove nothing.
    ASSERT_TRUE(until([&] { return squad.superLeagueLineup()->containsSrcID(1); }));
    EXPECT_THAT(news, IsEmpty());
}

}  // namespace
}  // namespace korvale
