/*
 * Checks the attributes of players and the fight power computed from them against small tables
 * whose results can be worked out by hand. A player's power is the sum of the attributes divided
 * by 100, without the fraction. Levels, stars, medals and gear change a player's own attributes,
 * while formation, tactics and bonds add ratios that depend on the line-up. SetUp loads the tables
 * first, since players and line-ups look up their values there.
 */
#include "data/Markup.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/LineupInfo.h"
#include "data/squad/Outfits.h"
#include "data/tables/Load.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using namespace FightCapacityUtil;

struct FightPowerTest : testing::Test {
    GameTables tables;
    BagData bags;
    LineupInfo lineup{LineupInfo::Kind::Main};

    void SetUp() override {
        // The attributes of player 1 add up to 7900. Players 2 and 3 form the bond, and players 2
        // to 4 have few or no attributes, so that single bonuses stand out in the results.
        load(&PlayerConfig::parseList, "playerses",
             "<p id='1' name='甲' quality='5' famous='1' place='1' clubId='9' speed='1200' capacity='1000' "
             "mentality='1200' power='1200' help='100' inter='600' pass='800' shooting='1200' steal='600'/>"
             "<p id='2' quality='5' place='2' speed='1000' fetterGroupId='1'/><p id='3' quality='4' place='2'/>"
             "<p id='4' quality='4' place='0'/>");
        // Level n needs (n - 1) x 50 experience in total at quality 5, so 500 is exactly enough
        // for level 11.
        std::string levels;
        for (int level = 1; level <= 80; ++level)
            levels += fmt::format("<e playerLevel='{}' qualityS='{}' qualityA='0'/>", level, (level - 1) * 50);
        load(&PlayerConfig::loadExpTable, "e", levels);
        // The initial value of an attribute selects the row with the highest initNum that it
        // reaches, so 1200 grows by 0.058 and 800 by 0.046 of itself per level.
        load(&PlayerConfig::loadAttributeRatios, "a",
             "<a initNum='0' ratio='0.024'/><a initNum='600' ratio='0.04'/><a initNum='800' ratio='0.046'/>"
             "<a initNum='1000' ratio='0.052'/><a initNum='1200' ratio='0.058'/>");
        load(&PlayerConfig::loadStarAttributes, "s", "<s star='1' initAttr='0.5' levelAttr='0.005'/>");
        load(&PlayerConfig::loadEvolveAttributes, "e", "<e quality='5' famous='1' levelAttr='0.04'/>");
        load(&PlayerConfig::loadSurmountAttributes, "s", "<s evolveStar='2' initAttr='0.5' levelAttr='0.005'/>");
        load(&PlayerConfig::loadStageLevels, "s", "<s stageLevel='1' quality='5' maxLevel='80'/>");
        load(&MedalConfig::loadMedals, "medals",
             "<m id='2009006' speed='100'/><m id='2009007'/><m id='2009008'/><m id='2009009'/><m id='2009010'/>"
             "<m id='2009012'/><m id='2009001' power='200'/>");
        load(&FetterConfig::loadFetters, "f", "<f id='1' name='双星' speed='0.5' groups='2-3' hitPlayers='2'/>");
        load(&FormationConfig::loadAdditions, "f",
             "<f id='442' level='1' speed='0.1' shooting='0.01'/>"
             "<f id='442' level='10' help='0.03' inter='0.12' steal='0.06'/>");
        load(&TacticsConfig::loadAdditionPlaces, "tacticsFormations",
             "<t id='1' formationId='442' additionPlace='5,6'/>");
        load(&TacticsConfig::loadUps, "tacticsUps",
             "<t id='1' level='1' consumes='[]' speed='1000' capacity='1000' additionS='0.3' additionF='0.15'/>");
        readTable("f.xml",
                  "<r><formationList><i id='442' codes='[3,4,5,10,11,6,17,14,15,18,19]'/></formationList>"
                  "<formationDesc><i id='5' pos='LM'/></formationDesc></r>",
                  [](const XmlElement& root) { TacticsConfig::load(&TacticsConfig::loadFormationConfig, root); });
        lineup.formID = 442;
        (*lineup.tactics)[1] = {};
    }
    static PlayerPtr player(std::int32_t id, std::int32_t exp = 0) {
        auto made = std::make_shared<PlayerInfo>(id, "#" + std::to_string(id));
        made->rawExp = exp;
        return made;
    }
};

TEST_F(FightPowerTest, PlayerPowerUsesTruncatedAttributes) {
    const PlayerPtr striker = player(1);
    // 7900 / 100 = 79.
    EXPECT_EQ(playerFightPower(*striker, lineup), 79);
    striker->rawExp = 500;
    EXPECT_EQ(striker->lv(), 11);
    // Level 11 is ten steps above level 1: 1200 x 0.058 x 10 = 696 and 100 x 0.024 x 10 = 24. The
    // gains add up to 4176, so the power becomes (7900 + 4176) / 100 = 120.
    EXPECT_EQ(truncated(striker->levelProp()), (PlayerProperty{{696, 368, 696, 24, 240, 240, 520, 696, 696}}));
    EXPECT_EQ(playerFightPower(*striker, lineup), 120);

    // Medals count for players in the line-up and for copies of them. Attributes include them for field players only.
    bags.medalBag.addItem(2009006);
    EXPECT_EQ(playerFightPower(*striker, lineup), 120);
    lineup.benchPlayers = {striker};
    const PlayerInfo beginner(1, "another card");
    // The medal's 100 turns 12076 into 12176. The beginner has the same table id and counts as a
    // copy, going from 7900 to 8000, but player 2 isn't in the line-up and stays at 10.
    EXPECT_EQ(playerFightPower(*striker, lineup), 121);
    EXPECT_EQ(playerFightPower(beginner, lineup), 80);
    EXPECT_EQ(playerFightPower(*player(2), lineup), 10);
    EXPECT_EQ(lineup.ownProp(*striker), striker->noMedalBaseProp());
    lineup.players[0] = striker;
    EXPECT_EQ(lineup.ownProp(*striker)[Attr::Speed] - striker->noMedalBaseProp()[Attr::Speed], 100);
    EXPECT_EQ(lineup.ownProp(beginner)[Attr::Speed] - beginner.noMedalBaseProp()[Attr::Speed], 100);
}

TEST_F(FightPowerTest, UpgradesRaiseAttributes) {
    const PlayerPtr striker = player(1);
    EXPECT_EQ(striker->starProp(), PlayerProperty{});
    striker->star = 1;
    // 1200 x 0.5. The share for levels adds nothing at level 1.
    EXPECT_EQ(striker->starProp()[Attr::Speed], 600);
    striker->rawExp = 5000;
    EXPECT_EQ(striker->lv(), 50);  // the maximum of the stage
    // The experience is cut along with the level: level 50 needs 49 x 50 = 2450. The rest isn't
    // lost, since the next stage turns the same 5000 into level 80.
    EXPECT_EQ(striker->exp(), 2450);
    striker->stage = 1;
    EXPECT_EQ(striker->lv(), 80);
    EXPECT_EQ(striker->stageProp()[Attr::Speed], 600);
    // A fixed level takes precedence over the experience. With ten steps, the first evolution
    // gives 1200 x 0.04 x 10 = 480. The second adds 1200 x (0.5 + 0.005 x 10) = 660.
    striker->fixedLevel = 11;
    striker->evolve = 1;
    EXPECT_DOUBLE_EQ(striker->evolveProp()[Attr::Speed], 480);
    striker->evolve = 2;
    EXPECT_DOUBLE_EQ(striker->evolveProp()[Attr::Speed], 1140);
    EXPECT_EQ(player(4, 5000)->lv(), 1);  // an experience card
}

TEST_F(FightPowerTest, GearRaisesAttributes) {
    load(&EquipConfig::parseEquips, "playerEquips",
         "<e id='7' place='4' capacity='2800' exclusivePlayer='1' exclusiveClub='2'/>");
    load(&EquipStrengthenConfig::loadTable, "playerEquips", "<e id='7' att='0.07'/>");
    load(&EquipExclusiveConfig::loadExclusivePlayers, "equipPlayers",
         "<e id='1' name='战靴' player='1' capacity='0.5'/>");
    load(&EquipExclusiveConfig::loadExclusiveClubs, "equipClubs", "<e id='2' club='8' capacity='1'/>");
    load(&AdCardConfig::parseAdCards, "adCards", "<c id='8' consume='[]' speed='0.015' steal='0.01'/>");
    load(&EquipStrengthenConfig::loadAdCardTable, "adCards", "<c id='8' att='0.002' base='200' attRefine='10'/>");

    const PlayerPtr striker = player(1), other = player(2);
    std::vector<std::string> tips;
    rt::Scope scope;
    TipNotifier::e().onTip.connect(scope, [&](const std::string& tip) { tips.push_back(tip); });
    const auto boots = std::make_shared<PlayerEquipInfo>("b", 7, 3);
    other->setEquip(4, boots);
    other->setEquip(5, boots);
    // Level 3 is two steps above the first: 2800 x (1 + 2 x 0.07) = 3192. Slot 5 adds nothing, and
    // there is no tip because player 2 isn't the one the boots belong to.
    EXPECT_EQ(other->equipProp()[Attr::Capacity], 3192);
    EXPECT_TRUE(tips.empty());
    striker->setEquip(4, boots);
    // The exclusive bonus for player 1 gives 3192 x 1.5. The one for club 8 doesn't apply to a
    // player of club 9.
    EXPECT_EQ(striker->equipProp()[Attr::Capacity], 4788);
    EXPECT_THAT(tips, testing::ElementsAre("战靴" + colorText(" 专属装备已激活", themeColour("text"))));

    striker->cards = {std::make_shared<AdCardItemInfo>("c", 8, 2, 1), std::make_shared<AdCardItemInfo>("d", 8)};
    // The ratios are 0.015 + 0.002 for the card at level 2 and 0.015 for the other. Each card also
    // gives a base of 200, and the refinement of the first one adds 10.
    EXPECT_DOUBLE_EQ(striker->cardRatioProp()[Attr::Speed], 0.032);
    EXPECT_EQ(striker->cardBaseProp()[Attr::Speed], 410);

    lineup.players[0] = striker;
    // The parts must add up to the total, as each part is cut to a whole number and could
    // otherwise lose a point.
    EXPECT_EQ(fieldBaseFightPower(lineup) + formationFightPower(lineup) + tacticsFightPower(lineup) +
                  fetterFightPower(lineup) + benchFightPower(lineup),
              countFightPower(lineup));
}

TEST_F(FightPowerTest, ShownGearValuesHaveNoRoundingErrors) {
    load(&EquipConfig::parseEquips, "playerEquips", "<e id='7' place='4' capacity='100'/>");
    load(&EquipStrengthenConfig::loadTable, "playerEquips", "<e id='7' att='0.15' attRefine='0.15'/>");
    const GearPiece boots(std::make_shared<PlayerEquipInfo>("b", 7, 2, 6));
    const GearValue value = boots.values(nullptr).at(0);
    EXPECT_EQ(value.main, 115);  // 100 x 1.15 is slightly less
    // 100 x 0.15 x 6.
    EXPECT_EQ(value.refined, 90);
}

TEST_F(FightPowerTest, LineupPowerIncludesBonuses) {
    // Index 2 refers to the third code of the formation, 5, which formationDesc calls "LM" and the
    // tactics lists as one of its places.
    lineup.players[2] = player(2);  // at "LM", where the tactics gives a bonus
    EXPECT_EQ(lineup.posName(*lineup.players[2]), "LM");
    // Speed 1000 x (1 + formation 0.1 + tactics 0.15)
    EXPECT_EQ(countFightPower(lineup), 12);
    EXPECT_EQ(fieldBaseFightPower(lineup), 10);
    EXPECT_EQ(formationFightPower(lineup), 1);
    EXPECT_EQ(tacticsFightPower(lineup), 1);
    EXPECT_EQ(fetterFightPower(lineup), 0);
    EXPECT_THAT(lineup.activeFetters(), testing::IsEmpty());

    lineup.benchPlayers = {player(3)};  // completes a bond
    EXPECT_EQ(lineup.activeFetters().size(), 1u);
    // The bond adds 1000 x 0.5 for player 2 only, as hitPlayers names no one else. The total is
    // 1000 x (1 + 0.1 + 0.15 + 0.5) = 1750, so 17.
    EXPECT_EQ(fetterFightPower(lineup), 5);
    EXPECT_EQ(countFightPower(lineup), 17);
    EXPECT_DOUBLE_EQ(lineup.bonusProp(*lineup.players[2])[Attr::Speed], 0.75);
    // On the bench only the formation's bonus applies, as player 3 has no place for the tactics
    // and isn't named by the bond.
    EXPECT_DOUBLE_EQ(lineup.bonusProp(*lineup.benchPlayers[0])[Attr::Speed], 0.1);
    PlayerInfo outside = *player(2);  // another card of the same player
    outside.id = "outside";
    // Bonuses depend on the id of the card, unlike medals, which count for copies too.
    EXPECT_EQ(lineup.bonusProp(outside), PlayerProperty{});

    lineup.players[2]->vit = 139;
    // Condition 139 gives the factor 0.9, and 1750 x 0.9 = 1575. Without the flag the condition is
    // ignored.
    EXPECT_EQ(leagueFightPower(lineup, true), 15);
    EXPECT_EQ(leagueFightPower(lineup), 17);
    EXPECT_EQ(formationBonusPercent(lineup, attackAttributes), 0);
    EXPECT_EQ(formationBonusPercent(lineup, playAttributes), 3);
    lineup.formLv = 10;
    // The percentage is the mean of three attributes: (3 + 12 + 6) / 3 = 7. At level 1 the single
    // 10 % for speed gives 3, and 1 % for shooting gives 0.
    EXPECT_EQ(formationBonusPercent(lineup, defenceAttributes), 7);
}

TEST_F(FightPowerTest, TiredAndBenchPlayersCountLess) {
    // Tests both sides of the limits at 140 and 20. Values outside the usual range keep the
    // factors 1 and 0.3.
    const std::pair<int, double> factors[] = {{150, 1}, {140, 1}, {139, 0.9}, {20, 0.4}, {19, 0.3}, {-50, 0.3}};
    for (const auto& [vit, factor] : factors) EXPECT_EQ(conditionFactor(vit), factor) << vit;
    lineup.benchPlayers = {player(1), nullptr};
    // Bench players count for 30 %: 7900 x 0.3 = 2370. Condition 0 multiplies this by 0.3 again,
    // which gives 711. The empty place is skipped.
    EXPECT_EQ(benchFightPower(lineup), 23);
    lineup.benchPlayers[0]->vit = 0;
    EXPECT_EQ(benchFightPower(lineup, true), 7);
}

TEST_F(FightPowerTest, MedalsRaiseAllPlayers) {
    for (const int id : {2009006, 2009007, 2009008, 2009009, 2009010}) bags.medalBag.addItem(id);
    bags.medalBag.addItem(2009001, 2);
    EXPECT_EQ(PlayerInfo::medalProp()[Attr::Speed], 100);
    // Two copies of a medal count twice, 2 x 200.
    EXPECT_EQ(PlayerInfo::medalProp()[Attr::Power], 400);
    bags.medalBag.addItem(2009012);
    // The row of 2009012 has no attributes. The extra 2000 is a bonus that appears when this medal
    // joins the other five.
    EXPECT_EQ(PlayerInfo::medalProp()[Attr::Speed], 2100);
    EXPECT_EQ(bags.medalBag.getMedals(MedalBag::Kind::Silver).size(), 1u);
}

}  // namespace
}  // namespace korvale
