/*
 * Checks the rules for putting a squad together: filling and improving formations, bonds between
 * players, bench slots, and the bonuses of formations and tactics. Lineups are plain lists of
 * candidates with a player id, a position and a power, and results are indexes into the field
 * followed by the free players. The configuration tests load a few rows and then ask for the
 * values derived from them.
 */
#include "data/tables/Load.h"
#include "data/tables/squad/FormationLayout.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace korvale {
namespace {

using testing::ElementsAre;
using Squad = std::vector<LineupCandidate>;

// A 4-4-2 of players 1 to 11, all of power 100.
Squad field442() {
    Squad field;
    for (const std::int32_t pos : *FormationLayout::getPositions(442))
        field.push_back({std::int32_t(field.size()) + 1, pos, 100});
    return field;
}

TEST(FormationLayout, CountsCopiesOfAPlayerOnceWhenFillingAFormation) {
    const Squad field = field442();
    const Squad bench{{20, FormationLayout::CM, 90}};
    // 4-5-1 needs one more central midfielder than the field has. The one on the bench does not
    // fill the gap, but the id still blocks a free copy of the same player. Power plays no part,
    // as a free player with 10 is enough.
    const struct {
        Squad free;
        bool fills451;
    } cases[] = {{{}, false},
                 {{{30, FormationLayout::CM, 10}}, true},
                 {{{20, FormationLayout::CM, 10}}, false},  // already on the bench
                 {{{3, FormationLayout::CM, 10}}, false},   // already on the field
                 {{{30, FormationLayout::CB, 10}}, false}};
    for (const auto& c : cases) EXPECT_EQ(FormationLayout::canFillFormation(451, field, c.free, bench), c.fills451);
    // Copies of the same player count once.
    const Squad copies{{30, FormationLayout::CF, 1}, {30, FormationLayout::CF, 1}};
    EXPECT_FALSE(FormationLayout::canFillFormation(343, std::span(field).subspan(1), copies, {}));
}

TEST(FormationLayout, ImprovesALineupSlotBySlot) {
    Squad field = field442();
    field[3].power = 50;  // a weak midfielder
    // No result means that nothing can be improved: 40 is weaker than the 50 in the slot. In the
    // next check 60 would be stronger, but that player already sits on the bench.
    EXPECT_FALSE(FormationLayout::bestLineup(442, field, Squad{{30, FormationLayout::CM, 40}}, {}));
    EXPECT_FALSE(FormationLayout::bestLineup(442, field, Squad{{30, FormationLayout::CM, 60}},
                                             Squad{{30, FormationLayout::CM, 60}}));

    // Player 5 would be the strongest but is on the field already, so player 30 with 70 is taken.
    // The free players are numbered after the eleven on the field, which makes the second of them
    // 11 + 1 = 12.
    const Squad free{{31, FormationLayout::CM, 60}, {30, FormationLayout::CM, 70}, {5, FormationLayout::CM, 99}};
    const auto best = FormationLayout::bestLineup(442, field, free, {});
    ASSERT_TRUE(best);
    EXPECT_THAT(*best, ElementsAre(0, 1, 2, 12, 4, 5, 6, 7, 8, 9, 10));
}

TEST(FormationLayout, FillsANewFormationWithTheStrongestPlayers) {
    const Squad field = field442();
    const Squad free{{30, FormationLayout::CM, 50}, {31, FormationLayout::CM, 200}, {31, FormationLayout::CM, 300}};
    const auto lineup = FormationLayout::newLineup(451, field, free, {});
    ASSERT_TRUE(lineup);
    // Index 13 is the third free player, the copy with 300. The weaker copy with 200 is left out
    // although it beats everyone on the field, because a player may appear once.
    EXPECT_THAT(*lineup, ElementsAre(0, 13, 2, 3, 4, 5, 6, 7, 8, 9, 10));
    EXPECT_FALSE(FormationLayout::newLineup(343, field, free, {}));  // a forward is missing
}

TEST(FetterConfig, CompletesBondsOfPlayersInTheLineup) {
    FetterConfig config;
    load(&FetterConfig::loadFetters, "f",
         "<f id='1' groups='5004-5001' hitPlayers='5001' pass='0.5'/>"
         "<f id='2' groups='5001-5002' hitPlayers='5001-5002' speed='0.1'/>");
    const auto ids = [](const auto& fetters) {
        std::vector<std::int32_t> ids;
        for (const FetterVo* fetter : fetters) ids.push_back(fetter->id);
        return ids;
    };
    // Player 5004 belongs to bond 1 but is not among its hitPlayers, so the stricter question
    // finds nothing.
    EXPECT_THAT(ids(config.getPlayerFetters(5004)), ElementsAre(1));
    EXPECT_THAT(ids(config.getPlayerFetters(5004, true)), ElementsAre());
    // Bonds follow the order of the players asked for, and a bond shared by two of them is listed
    // once: 5002 brings bond 2, then 5001 adds bond 1.
    EXPECT_THAT(ids(config.getFettersOf(std::array{5002, 5001})), ElementsAre(2, 1));

    const FetterVo& first = *config.getFetter(1);
    std::vector<std::int32_t> missing;
    // The members are sorted, although the row names 5004 first.
    EXPECT_THAT(first.groups, ElementsAre(5001, 5004));
    EXPECT_FALSE(first.isComplete(std::array{5001}, &missing));
    EXPECT_THAT(missing, ElementsAre(5004));
    // Further players in the lineup do no harm.
    EXPECT_TRUE(first.isComplete(std::array{5001, 5004, 7}));
    // The colour is written in hexadecimal without leading zeros, and the share of 0.5 becomes
    // 50%.
    EXPECT_THAT(first.getBonusTexts(0xff), ElementsAre("<font color='#ff'>传球</font>+50%"));
}

TEST(FetterConfig, OpensBenchSlotsByManagerLevel) {
    FetterConfig config;
    load(&FetterConfig::loadOpenConditions, "f",
         "<f level='1' count='1'/><f level='25' count='3'/><f level='15' count='2'/>");
    // The row with the highest level not above the manager's decides: 14 still has one slot, 15
    // has two, and 90 keeps the three of level 25. Below the first row nothing is open.
    const std::pair<std::int32_t, std::int32_t> cases[] = {{0, 0}, {1, 1}, {14, 1}, {15, 2}, {25, 3}, {90, 3}};
    for (const auto& [level, open] : cases) EXPECT_EQ(config.getBenchOpenCount(level), open) << level;
    // Slots count from 0, so slot 1 is the second one and opens with the row of count 2.
    EXPECT_EQ(config.getBenchOpenLevel(1), 15);
    EXPECT_THROW(load(&FetterConfig::loadOpenConditions, "f", "<f level='1' count='0'/>"), TableError);
}

TEST(FormationConfig, MergesRowsForTheSameFormation) {
    FormationConfig config;
    load(&FormationConfig::loadRestrains, "f",
         "<f id='442' level='1' restrainTarget='532,541' steal='0.03' help='0.03'/>"
         "<f id='433' level='1' restrainTarget='352' pass='0.05'/><f id='433' level='1' restrainTarget='343' "
         "speed='0.01'/>");
    const FormationRestrainVo& one = *config.getRestrain(442, 1);
    EXPECT_THAT(one.targets, ElementsAre(532, 541));
    // A formation with a single row has its attributes in the second list.
    EXPECT_THAT(one.secondKeys, ElementsAre(Attr::Steal, Attr::Help));
    EXPECT_EQ(one.percent, 3);
    const FormationRestrainVo& two = *config.getRestrain(433, 1);
    EXPECT_THAT(two.targets, ElementsAre(352, 343));
    // With two rows the first one fills the first list and the later one the second. The targets
    // are joined, and the percentage is the 0.05 of the first row, not the 0.01 of the later one.
    EXPECT_THAT(two.firstKeys, ElementsAre(Attr::Pass));
    EXPECT_THAT(two.secondKeys, ElementsAre(Attr::Speed));
    EXPECT_EQ(two.percent, 5);
}

TEST(TacticsConfig, ListsThresholdsInTheOrderOfTheRow) {
    TacticsConfig config;
    load(&TacticsConfig::loadUps, "tacticsUps",
         "<t id='1' level='2' speed='1000' pass='0' capacity='900' consumes=''/>");
    const auto& thresholds = config.getUp(1, 2)->thresholds;
    // The zero for pass sets no threshold, so speed and capacity remain, in the order of the row.
    ASSERT_EQ(thresholds.size(), 2u);
    EXPECT_EQ(thresholds[0].attribute, Attr::Speed);
    EXPECT_EQ(thresholds[1].value, 900);
    EXPECT_EQ(config.getUp(1, 3), nullptr);
    EXPECT_TRUE(config.getAdditionPlaces(1, 442).empty());
}

TEST(TacticsConfig, RaisesThePositionsThatATacticsFavours) {
    GameTables tables;
    load(&TacticsConfig::loadAdditionPlaces, "tacticsFormations", "<t id='1' formationId='442' additionPlace='5,6'/>");
    load(&TacticsConfig::loadUps, "tacticsUps",
         "<t id='1' level='1' consumes='[]' speed='1000' pass='800' additionS='0.3' additionF='0.15'/>");
    // This table has two lists under its root, which the loading helper can't produce, so the text
    // is written out in full.
    readTable("f.xml", "<r><formationList><i id='442' codes='[3,5,6]'/></formationList><formationDesc/></r>",
              [](const XmlElement& root) { TacticsConfig::load(&TacticsConfig::loadFormationConfig, root); });
    AttrSet<double> swift, slow;
    swift[Attr::Speed] = slow[Attr::Speed] = 1000;
    // Swift meets both thresholds exactly, and slow misses the one for pass by a single point.
    swift[Attr::Pass] = 800, slow[Attr::Pass] = 799;

    const auto bonus = [](std::int32_t level, std::size_t slot, const AttrSet<double>& player) {
        return TacticsConfig::instance().getBonus(1, level, 442, slot, player);
    };
    // Slots are positions in the codes 3, 5, 6, counted from 0. Slots 1 and 2 lead to codes 5 and
    // 6, which the tactics favours, while slot 0 leads to 3 and gets no bonus.
    ASSERT_TRUE(bonus(1, 1, swift) && bonus(1, 2, slow));
    EXPECT_TRUE(bonus(1, 1, swift)->fits);
    EXPECT_EQ(bonus(1, 1, swift)->share, 0.3);
    EXPECT_FALSE(bonus(1, 2, slow)->fits);
    // A player who misses a threshold still gets a bonus, the smaller share from additionF.
    EXPECT_EQ(bonus(1, 2, slow)->share, 0.15);
    EXPECT_FALSE(bonus(1, 0, swift)) << "position without a bonus";
    EXPECT_FALSE(bonus(1, 3, swift)) << "unknown slot";
    EXPECT_FALSE(bonus(9, 1, swift)) << "unknown level";
}

}  // namespace
}  // namespace korvale
