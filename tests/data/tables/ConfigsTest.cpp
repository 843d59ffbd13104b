/*
 * Cross-checks the game's data, so that a bad edit of a table fails with the file or row named.
 * Some tests walk the raw XML of all files through eachFile() and eachElement(); the others query
 * typed tables, which the suite loads once and shares. holds() links the two by looking up raw ids
 * in the loaded tables. ASSERT mostly guards a pointer that is used next, while EXPECT lets a test
 * go on and list further bad rows.
 */
#include "data/Functions.h"
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/reading/RowReader.h"
#include "data/tables/squad/FormationLayout.h"
#include "runtime/base/Contains.h"
#include "runtime/base/SourceFolder.h"
#include "runtime/base/Utf8.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <tuple>

// Checks the game's own tables: references between tables, and the rows and limits that the screens need.
namespace korvale {
namespace {

const std::filesystem::path configs = rt::sourceFolder() + "/configs";

struct ConfigsTest : testing::Test {
    // Static, so that the free function holds() can reach it too. It is null outside the suite's
    // set-up and tear-down.
    static inline std::unique_ptr<GameTables> tables;

    static void SetUpTestSuite() {
        tables = std::make_unique<GameTables>();
        ConfigLoader loader;
        // The ASSERT_EQ leaves only the lambda, not the set-up function.
        loader.loadAll(tablesInFolder(configs), [](const std::string& error) { ASSERT_EQ(error, ""); });
    }
    static void TearDownTestSuite() { tables.reset(); }

    // The highest manager level. LevelsRiseAndCoverEveryManagerLevel compares it with the
    // experience table, so both must change together.
    static constexpr std::int32_t topLevel() { return 80; }
    static const PlayerConfigInfo* player(std::int32_t id) { return tables->players.getPlayerConfig(id); }

    // The players of a computer-controlled team must match the positions of their formation. Their faces
    // differ from each other, and from those of other footballers whom the user can own.
    static void checkEleven(const std::string& who, const std::string& formation,
                            std::span<const std::int32_t> players) {
        // The formation is a number kept as text; std::stoi throws on other text, which fails the
        // test. The ASSERTs below leave only this helper, so the caller goes on with the next
        // team.
        const auto* positions = FormationLayout::getPositions(std::stoi(formation));
        ASSERT_TRUE(positions) << who << ": formation " << formation;
        ASSERT_EQ(players.size(), positions->size()) << who;
        std::set<std::string> names, faces;
        for (std::size_t slot = 0; slot < players.size(); ++slot) {
            const NpcPlayerVo* npc = tables->npcPlayers.getNpcPlayer(players[slot]);
            ASSERT_TRUE(npc) << who << ": no player " << players[slot];
            // The order of the list matters: the player at index 3 must have the place that the
            // formation gives to slot 3.
            EXPECT_EQ(npc->place, (*positions)[slot]) << who << ": " << npc->name;
            EXPECT_TRUE(names.insert(npc->name).second) << who << ": " << npc->name << " is fielded twice";
            EXPECT_TRUE(faces.insert(npc->icon).second) << who << ": " << npc->name;
            // A face may be shared with a footballer from the players' table only if srcId says
            // that both are the same person.
            const auto owned = std::ranges::find(tables->players.players(), npc->icon, &PlayerConfigInfo::icon);
            EXPECT_TRUE(owned == tables->players.players().end() || owned->configId == npc->srcId) << npc->name;
        }
    }
};

// Visits the element itself first and then its descendants, in document order.
void eachElement(const XmlElement& element, const std::function<void(const XmlElement&)>& visit) {
    visit(element);
    for (const XmlElement& child : element.children()) eachElement(child, visit);
}

// Rereads each file of the folder, so the folder may hold nothing but tables: readTable() throws
// on a document that isn't one, and that ends the test.
void eachFile(const std::function<void(const std::string& file, const XmlElement& root)>& visit) {
    for (const auto& entry : std::filesystem::directory_iterator(configs)) {
        std::ifstream in(entry.path());
        const std::string text(std::istreambuf_iterator<char>(in), {});
        const std::string file = entry.path().filename();
        readTable(file, text, [&](const XmlElement& root) { visit(file, root); });
    }
}

// Tells whether an id exists in the table that belongs to its kind. Three kinds share the item
// table, so an id found for one of them is found for the others too.
bool holds(GoodsKind kind, std::int32_t id) {
    const GameTables& tables = *ConfigsTest::tables;
    switch (kind) {
        case GoodsKind::Item:
        case GoodsKind::Base:
        case GoodsKind::Cup:
            return tables.items.getItemConfig(id);
        case GoodsKind::Equip:
            return tables.equips.getConfig(id);
        case GoodsKind::PlayerChip:
            return tables.chips.getChipConfig(id);
        case GoodsKind::Player:
            return tables.players.getPlayerConfig(id);
        case GoodsKind::AdChip:
            return tables.adCards.getAdChip(id);
        case GoodsKind::AdCard:
            return tables.adCards.getAdCard(id);
        case GoodsKind::Medal:
            return tables.medals.getMedal(id);
    }
    // Reached only by a value that is none of the enumerators. As the switch has no default,
    // compilers can warn when a new kind lacks a case.
    return false;
}

TEST_F(ConfigsTest, GoodsEntriesReferToExistingGoods) {
    int entries = 0;
    eachFile([&](const std::string& file, const XmlElement& root) {
        eachElement(root, [&](const XmlElement& row) {
            for (const pugi::xml_attribute& attribute : row.attributes()) {
                // Lists of goods are JSON inside attributes and are recognised by their first two
                // characters. Shorter values are simply skipped, as substr() returns what there
                // is, and so is an empty list "[]".
                if (std::string_view(attribute.value()).substr(0, 2) != "[{") continue;
                // Malformed JSON throws here and fails the test.
                for (const auto& entry : nlohmann::json::parse(attribute.value())) {
                    ++entries;
                    const std::int32_t id = jsonInt(jsonMember(entry, "id"));
                    const std::int32_t kind = jsonInt(jsonMember(entry, "itemType"));
                    // The range is checked before the conversion, so holds() only gets numbers
                    // from 0 to 8.
                    EXPECT_TRUE(kind >= 0 && kind <= 8 && holds(GoodsKind(kind), id))
                        << file << ", " << attribute.name() << ": no goods " << id << " of kind " << kind;
                    EXPECT_NO_THROW(PropConfigUtil::getIconUrl(id)) << file;
                }
            }
        });
    });
    // Guards against passing without having checked anything, for example if the lists were
    // written in another way and no longer recognised above.
    EXPECT_GT(entries, 1000);
}

TEST_F(ConfigsTest, MarkupIsWellFormed) {
    // Counts occurrences by searching again from one character after each hit. Neither of the two
    // tags can overlap itself, so none is counted twice.
    const auto count = [](std::string_view text, std::string_view part) {
        int found = 0;
        for (std::size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++found;
        return found;
    };
    eachFile([&](const std::string& file, const XmlElement& root) {
        eachElement(root, [&](const XmlElement& row) {
            // An opening tag counts only if it starts with a quoted colour. A text like "<font
            // size='3'>a</font>" therefore fails with 0 against 1, just like a tag that is never
            // closed.
            for (const pugi::xml_attribute& attribute : row.attributes())
                EXPECT_EQ(count(attribute.value(), "<font color='#"), count(attribute.value(), "</font>"))
                    << file << ": " << attribute.value();
        });
    });
}

TEST_F(ConfigsTest, IdsAreUnique) {
    eachFile([&](const std::string& file, const XmlElement& root) {
        for (const XmlElement& list : root.children()) {
            // Made anew for each list, so two lists of a file may use the same id. Some tables
            // have several rows per id, told apart by the other attributes: id 3 at level 1 and id
            // 3 at level 2 are different keys. An attribute that a row lacks counts as empty text.
            std::set<std::tuple<std::string, std::string, std::string, std::string>> keys;
            // Rows without an id are left out, since they would all collide.
            for (const XmlElement& row : list.children())
                if (const std::string id = row.attribute("id").value(); !id.empty()) {
                    const bool fresh =
                        keys.emplace(id, row.attribute("level").value(), row.attribute("formationId").value(),
                                     row.attribute("restrainTarget").value())
                            .second;
                    EXPECT_TRUE(fresh) << file << ", " << list.name() << ": id " << id << " is used twice";
                }
        }
    });
}

TEST_F(ConfigsTest, PlayersAndBondsReferToEachOther) {
    std::set<std::string> names;
    for (const PlayerConfigInfo& each : tables->players.players()) {
        EXPECT_TRUE(names.insert(each.name).second) << each.name << " is defined twice";
        // Rows with pos 0 are exempt, as in the growth tests, which don't pick them as footballers
        // either.
        if (each.pos != 0 && each.quality == 5) {
            EXPECT_TRUE(tables->chips.getChipByPlayer(each.configId)) << each.name << " can't be recruited";
            EXPECT_GT(tables->players.getEvolveCost(5, each.famous).playerCount, 0) << each.name;
        }
        // Bonds are stored on both sides. This loop goes from the footballer to the bond and the
        // next one goes back, so an entry that was added on one side only is found either way.
        for (const std::int32_t id : each.fetterGroupId) {
            const FetterVo* fetter = tables->fetters.getFetter(id);
            ASSERT_TRUE(fetter) << each.name << ": no bond " << id;
            EXPECT_TRUE(fetter->isGroupPlayer(each.configId)) << each.name << " isn't in bond " << id;
        }
    }
    for (const FetterVo& fetter : tables->fetters.fetters()) {
        for (const std::int32_t id : fetter.groups) {
            ASSERT_TRUE(player(id)) << fetter.name << ": no player " << id;
            EXPECT_NE(std::ranges::find(player(id)->fetterGroupId, fetter.id), player(id)->fetterGroupId.end())
                << player(id)->name << " doesn't list bond " << fetter.id;
        }
        // These players must be a subset of the bond's group.
        for (const std::int32_t id : fetter.hitPlayers) EXPECT_TRUE(fetter.isGroupPlayer(id)) << fetter.id;
    }
    for (const ChipConfigInfo& chip : tables->chips.chips())
        EXPECT_TRUE(player(chip.playerID)) << "chip " << chip.srcID;
    for (const PlayerSignVo& sign : tables->playerSigns.entries()) EXPECT_TRUE(player(sign.id)) << sign.name;
    for (const PlayerNameSoundVo& sound : tables->sounds.playerNameSounds()) EXPECT_TRUE(player(sound.playerId));
}

TEST_F(ConfigsTest, FormationsCanBeFilledWithPlayersOfEachGrade) {
    std::map<std::pair<std::int32_t, std::int32_t>, int> found;  // by grade and position
    for (const PlayerConfigInfo& each : tables->players.players()) ++found[{each.quality, each.pos}];
    // A combination that is absent from the table is created with 0 by the map and so fails, too.
    // The extra parentheses keep the macro from splitting its argument at the comma within the
    // braces.
    for (std::int32_t quality = 1; quality <= 5; ++quality)
        for (const std::int32_t pos :
             {FormationLayout::CF, FormationLayout::CM, FormationLayout::CB, FormationLayout::GK})
            EXPECT_GE((found[{quality, pos}]), 5) << FormationLayout::getPosName(pos) << " of grade " << quality;
    for (const std::int32_t formation : FormationLayout::getFormationIds()) {
        const FormationCodesVo* codes = tables->tactics.getFormationCodes(formation);
        ASSERT_TRUE(codes && codes->codes.size() == FormationLayout::slotCount) << formation;
        // The codes name places on the pitch, one for each slot, and each needs its row in the
        // tactics table.
        for (const std::int32_t code : codes->codes) EXPECT_TRUE(tables->tactics.getPlace(code)) << "place " << code;
        for (std::int32_t level = 1; level <= FormationConfig::FORM_MAX_LV; ++level) {
            EXPECT_TRUE(tables->formations.getAddition(formation, level)) << formation << ", level " << level;
            const FormationRestrainVo* restrain = tables->formations.getRestrain(formation, level);
            // The null check comes first, so a missing row fails the assertion instead of
            // crashing.
            ASSERT_TRUE(restrain && restrain->targets.size() == 2) << formation;
            for (const std::int32_t target : restrain->targets) EXPECT_TRUE(FormationLayout::getPositions(target));
            // Level 1 is the start and must have no cost, while each level from 2 to the maximum
            // must have one. The comparison checks both directions.
            EXPECT_EQ(tables->formations.getUpConsume(level) != nullptr, level > 1) << "cost of level " << level;
        }
        for (const TacticsUnlockVo& tactics : tables->tactics.getUnlocks()) {
            // A bonus for a place that the formation lacks would never apply, so all four places
            // must be among its codes.
            const auto& places = tables->tactics.getAdditionPlaces(tactics.id, formation);
            EXPECT_EQ(places.size(), 4u) << tactics.tacticsName;
            for (const std::int32_t place : places)
                EXPECT_NE(std::ranges::find(codes->codes, place), codes->codes.end())
                    << tactics.tacticsName << " gives a bonus to position " << place << ", which " << formation
                    << " doesn't have";
        }
    }
    for (const TacticsUnlockVo& tactics : tables->tactics.getUnlocks())
        for (std::int32_t level = 1; level <= 10; ++level) {
            // Each tactic needs a row for all ten levels, with two thresholds in each.
            const TacticsUpVo* up = tables->tactics.getUp(tactics.id, level);
            EXPECT_TRUE(up && up->thresholds.size() == 2) << tactics.tacticsName << ", level " << level;
        }
}

// Panels have space for a fixed number of attributes.
TEST_F(ConfigsTest, BonusesFitTheirPanels) {
    for (const AdCardVo& card : tables->adCards.getAdCards()) EXPECT_EQ(card.bonuses.size(), 3u) << card.name;
    for (const EquipConfigInfo& equip : tables->equips.equips())
        EXPECT_EQ(std::ranges::count_if(equip.attributes.values, [](int value) { return value > 0; }), 3) << equip.name;
    for (const std::int32_t formation : FormationLayout::getFormationIds())
        for (std::int32_t level = 1; level <= FormationConfig::FORM_MAX_LV; ++level) {
            // A copy, because sorting a reference would reorder the ratios in the tables that the
            // other tests share.
            auto ratios = tables->formations.getAddition(formation, level)->ratios.values;
            std::ranges::sort(ratios);
            // In a sorted group of three, equal ends mean three equal values. 2 2 2 5 5 5 9 9 9
            // passes, while 2 2 3 at the start fails for group 0. So the nine ratios consist of
            // three values, each used three times.
            for (const std::size_t group : {0, 3, 6})
                EXPECT_EQ(ratios[group], ratios[group + 2]) << formation << ", level " << level;
        }
    for (const TacticsUnlockVo& tactics : tables->tactics.getUnlocks())
        EXPECT_NO_THROW(tables->items.getConsumeText(tactics.consumes)) << tactics.tacticsName;
}

TEST_F(ConfigsTest, ExclusiveEquipmentRefersToExistingPlayers) {
    // Club ids are gathered from the footballers, so a bonus for a club without any footballer is
    // reported.
    std::set<std::int32_t> clubs;
    for (const PlayerConfigInfo& each : tables->players.players()) clubs.insert(each.clubId);
    for (const EquipConfigInfo& equip : tables->equips.equips())
        for (const ExclusiveKind kind : {ExclusiveKind::Place, ExclusiveKind::Club, ExclusiveKind::Player}) {
            // Zero means that the equipment isn't exclusive in this respect.
            if (equip.exclusiveId(kind) == 0) continue;
            const EquipExclusiveVo* bonus = tables->equipExclusives.getExclusive(kind, equip.exclusiveId(kind));
            ASSERT_TRUE(bonus) << equip.name;
            // What favours refers to depends on the kind: a footballer's id, a club's id or a
            // position.
            EXPECT_TRUE(kind == ExclusiveKind::Player ? player(bonus->favours) != nullptr
                        : kind == ExclusiveKind::Club ? clubs.contains(bonus->favours)
                                                      : FormationLayout::getPosName(bonus->favours) != nullptr)
                << equip.name << " favours " << bonus->favours;
        }
    // A chip that no card consumes would be of no use to its owner.
    for (const AdChipVo& chip : tables->adCards.getAdChips())
        EXPECT_TRUE(tables->adCards.getAdCardByConsume(chip.id)) << chip.name << " belongs to no card";
}

TEST_F(ConfigsTest, OpponentsHaveValidLineups) {
    ASSERT_EQ(tables->leagues.leagues().size(), 8u);
    // Both values carry over from league to league. Club ids must rise through all leagues, while
    // strength is compared only between the last clubs of successive leagues.
    std::int32_t lastClub = 0, lastPower = 0;
    for (const LeagueVo& league : tables->leagues.leagues()) {
        EXPECT_EQ(league.clubs.size(), 10u) << league.leagueName;
        const LeagueStarAwardVo* stars = tables->leagueStarAwards.getStarAward(league.leagueId);
        ASSERT_TRUE(stars) << league.leagueName;
        for (std::int32_t tier = 1; tier <= 3; ++tier)
            EXPECT_FALSE(stars->getAwards(tier).empty()) << league.leagueName;
        // The third award must be within reach: it can't ask for more stars than the league has to
        // give.
        EXPECT_LE(stars->getStarCount(3), league.starTotal()) << league.leagueName;
        for (const LeagueClubVo& club : league.clubs) {
            checkEleven(club.clubName, club.formation, club.playerList);
            EXPECT_GT(club.clubId, lastClub) << club.clubName;
            EXPECT_LE(club.level, topLevel()) << club.clubName;
            lastClub = club.clubId;
        }
        EXPECT_GT(league.clubs.back().fightingCapacity, lastPower) << league.leagueName;
        lastPower = league.clubs.back().fightingCapacity;
    }
    // An elite club is unlocked when the player reaches the chapter after its own.
    EXPECT_LT(tables->excellents.getExcellents().size(), tables->leagues.leagues().size());
    for (const ExcellentClubVo& club : tables->excellents.getExcellents()) {
        checkEleven(club.name, club.formation, club.playerList);
        // The club's playerId must be one of those in its own line-up.
        EXPECT_NE(std::ranges::find(club.playerList, club.playerId), club.playerList.end()) << club.name;
    }
    for (const KingClubVo& club : tables->kings.getKingClubs()) checkEleven(club.name, club.formation, club.playerList);
    for (const KingClubVo& club : tables->topBattles.topClubs())
        checkEleven(club.name, club.formation, club.playerList);
    // The first match for equipment must be available as soon as its screen is unlocked.
    const std::int32_t opener = tables->moduleOpens.getOpenRecord(functions::journey)->copyId;
    // The first row is taken as the first match, so the order of the table matters. Its level is
    // compared with that of the league club that opens the function.
    EXPECT_LE(tables->equipmentMatches.getMatches().front().level, tables->leagues.getClub(opener)->level);
    // These matches are checked only for a known formation and for existing equipment among the
    // awards they announce.
    for (const EquipmentMatchVo& match : tables->equipmentMatches.getMatches()) {
        EXPECT_TRUE(FormationLayout::getPositions(std::stoi(match.formation))) << match.name;
        for (const std::int32_t id : match.awardTips)
            EXPECT_TRUE(tables->equips.getConfig(id)) << match.name << ": " << id;
    }
}

TEST_F(ConfigsTest, LevelsRiseAndCoverEveryManagerLevel) {
    // Checks a round trip: the value at which a level starts must lead back to the same level. If
    // levels 4 and 5 both started at 300, levelOf(300) could return only one of them, and the
    // other would fail.
    const auto rises = [](const LevelTable& levels, std::int32_t first) {
        for (std::int32_t level = first + 1; level <= levels.topLevel(); ++level)
            if (levels.levelOf(levels.valueAt(level)) != level) return false;
        // A table with just its first level would skip the loop and pass, so at least one more is
        // required.
        return levels.topLevel() > first;
    };
    // VIP levels begin at 0, the others at 1.
    EXPECT_TRUE(rises(tables->userExp.levels(), 1));
    EXPECT_TRUE(rises(tables->vips.vipExpTable(), 0));
    EXPECT_TRUE(rises(tables->clubs.levels(), 1));
    for (std::int32_t quality = 1; quality <= 5; ++quality) EXPECT_TRUE(rises(tables->players.getExpTable(quality), 1));

    ASSERT_EQ(tables->userExp.levels().topLevel(), topLevel());
    for (std::int32_t level = 1; level <= topLevel(); ++level) {
        EXPECT_TRUE(tables->equipRefineLevels.getLevelCaps(level)) << level;
        // The top level may lack an award, as no level follows it.
        EXPECT_TRUE(level == topLevel() || tables->userExp.getLevelUpAward(level)) << level;
        if (level == 1) continue;
        for (const std::string& id : tables->moduleOpens.getLevelTipIds(level)) {
            EXPECT_TRUE(tables->moduleOpens.getOpenRecord(id)) << "level " << level << ": no function " << id;
            EXPECT_NE(ModuleOpenConfig::getFunctionIcon(id), "") << id;
        }
    }
    // Only qualities 4 and 5 can gain stars and stages. Steps 0 to 4 lead to five stars, so each
    // needs a cost. The stage ends at 3, so steps 0 to 2 need a cost and steps 3 and 4 mustn't
    // have one.
    for (const std::int32_t quality : {4, 5})
        for (std::int32_t step = 0; step < 5; ++step) {
            EXPECT_GT(tables->players.getStarCost(quality, step).items, 0);
            EXPECT_EQ(tables->players.getStageCost(quality, step).items > 0, step < 3);
        }
}

TEST_F(ConfigsTest, FunctionsAndTasksReferToExistingClubs) {
    // A copyId of 0 means that no club is involved; the same holds for params and clubId below.
    for (const ModuleOpenVo& function : tables->moduleOpens.functions())
        EXPECT_TRUE(function.copyId == 0 || tables->leagues.getClub(function.copyId)) << function.desc;
    for (const MissionVo& mission : tables->missions.missions()) {
        EXPECT_TRUE(mission.params == 0 || tables->leagues.getClub(mission.params)) << mission.name;
        // A task's button opens copies, matches, scouts, the line-up or the club; type 13 needs an unlock text instead.
        const bool leads = std::set({1, 2, 3, 4, 7}).contains(mission.parentType);
        EXPECT_TRUE(mission.childType == 13 ? !mission.conditionDesc.empty() : leads) << mission.name;
    }
    for (const PlayerWayVo& way : tables->playerWays.map()) {
        // The table mixes footballers and items, so an id may belong to either.
        EXPECT_TRUE(player(way.id) || holds(GoodsKind::Item, way.id)) << way.id;
        for (const PlayerWayVo::Place& place : way.places()) {
            EXPECT_TRUE(tables->moduleOpens.getOpenRecord(place.functionId)) << way.id << ": " << place.functionId;
            EXPECT_TRUE(place.clubId == 0 || tables->leagues.getClub(place.clubId)) << way.id << ": " << place.clubId;
        }
    }
}

TEST_F(ConfigsTest, HandbookCanBeCompleted) {
    bool first = false;
    for (const ManualVo& manual : tables->manuals.manuals()) {
        first = first || manual.id == 9909;  // the handbook's initial page
        EXPECT_LE(manual.players.size(), 32u) << manual.name;
        for (const std::int32_t id : manual.players) EXPECT_TRUE(player(id)) << manual.name << ": no player " << id;
        for (std::size_t step = 0; step < manual.finish.size(); ++step) {
            // A step that asks for more players than the page has could never be completed.
            // std::ssize keeps the comparison signed, since finish can be negative.
            EXPECT_LE(manual.finish[step], std::ssize(manual.players)) << manual.name;
            // Steps must rise strictly, so a negative one can only stand before the others.
            EXPECT_TRUE(step == 0 || manual.finish[step] > manual.finish[step - 1]) << manual.name;
            // A negative step has no award and each other step has one. Awards are matched by
            // index, so award needs as many entries as finish.
            EXPECT_EQ(manual.award[step].empty(), manual.finish[step] < 0) << manual.name;
        }
    }
    EXPECT_TRUE(first);
}

TEST_F(ConfigsTest, GuideTextsExist) {
    for (const GuideMessageVo& line : tables->guideMessages.messages()) {
        // Zero ends a dialogue; other values must lead to an existing line.
        EXPECT_TRUE(line.next == 0 || tables->guideMessages.getMessage(line.next)) << "dialogue " << line.id;
        const bool timed = rt::contains(line.type, GuideMessageVo::TIME_HIDE);
        // A line that hides by itself needs a positive time to do so.
        EXPECT_TRUE(!timed || line.overTime > 0) << "dialogue " << line.id;
        EXPECT_TRUE(line.boxType != 2 || line.head == 2)
            << "dialogue " << line.id << ": the compact box shows portrait 2";
    }
    for (const std::int32_t id : guideIds) EXPECT_TRUE(tables->language.has(id)) << id;
}

// The shortest minute of the first match lasts half a second. A glyph is 28 units wide, the screen 1280.
TEST_F(ConfigsTest, ShoutsInTheSameRowDontCoverEachOther) {
    // Times are in seconds from the start of the match.
    struct Shout {
        double entered = 0, left = 0;  // when the whole line has entered the screen, and when it has left it
    };
    // Keyed by row. A row that hasn't been used yet starts with zeros, so its first shout passes.
    std::map<std::int32_t, Shout> before;
    for (std::int32_t minute = 0; minute <= 90; ++minute) {
        const auto* talks = tables->guideMessages.getFightTalks(minute);
        if (!talks) continue;
        for (const GuideFightTalkVo& talk : *talks) {
            // Takes the words between the first '>' and the last '<': "<font
            // color='#ff0000'>Go!</font>" gives "Go!". In a text without tags, npos + 1 wraps to 0
            // and the whole text is used.
            const std::size_t text = talk.message.find('>') + 1;
            const std::string words = talk.message.substr(text, talk.message.rfind('<') - text);
            // The width is a share of the screen, so ten glyphs give 280 / 1280 = 0.21875.
            // Characters are counted, not bytes, as a Chinese one takes three bytes in UTF-8.
            const double start = minute * 0.5, width = double(rt::utf8::length(words)) * 28 / 1280;
            Shout& last = before[talk.site];
            // speed is the time to cross one screen width. Ten glyphs at minute 10 with speed 4
            // start at 5, have entered at 5.875 and have left at 9.875. The next shout in the row
            // may start from 5.875 on. With speed 2 it must wait until 7.875, because its front
            // would otherwise reach the far edge before the first has left. Motion is even, so
            // checking both edges covers everything between them.
            EXPECT_GE(start, last.entered) << words;
            EXPECT_GE(start + talk.speed, last.left) << words << " overtakes the line before it";
            last = {start + talk.speed * width, start + talk.speed * (1 + width)};
        }
    }
}

TEST_F(ConfigsTest, PricesAndRewardsCoverEveryCase) {
    // Pairs each kind of purchase with the VIP field that limits it, so the loop below can treat
    // all four alike.
    const std::tuple<std::int32_t, std::int32_t VipVo::*, const char*> resets[] = {
        {TimeBuyVo::VIP_TIME_BUY_EXCELLENT, &VipVo::resetExcellentClubCount, "elite copy"},
        {TimeBuyVo::VIP_TIME_BUY_KING, &VipVo::resetKingClubCount, "king's feast"},
        {TimeBuyVo::VIP_TIME_BUY_TOPJJ, &VipVo::resetTopJJCCount, "peak duel"},
        {TimeBuyVo::VIP_TIME_BUY_SHENGYA, &VipVo::resetnewclub, "career stage"}};
    // Starts at 0, so users without VIP status are covered.
    for (std::int32_t level = 0; level <= tables->vips.maxVipLevel(); ++level) {
        const VipVo& vip = *tables->vips.getVip(level);
        EXPECT_TRUE(tables->vips.getPrivilegeText(level)) << level;
        // Each permitted purchase needs a price: a limit of 3 requires rows 1, 2 and 3, and a
        // limit of 0 requires none.
        for (const auto& [kind, limit, name] : resets)
            for (std::int32_t n = 1; n <= vip.*limit; ++n)
                EXPECT_TRUE(tables->vips.getTimeBuy(kind, n)) << name << " " << n;
    }
    for (std::int32_t league = 0; league < 5; ++league)
        for (std::int32_t jobs = 0; jobs < 2; ++jobs)
            for (std::int32_t rank = 1; rank <= 4; ++rank) {
                // All 40 combinations need a row with at least three rewards.
                const LeagueRewardVo* reward = tables->leagueRewards.getReward(league, jobs, rank);
                EXPECT_TRUE(reward && reward->rewardInfo.size() >= 3) << league << " " << jobs << " " << rank;
            }
    // Eleven stages with three results each make 33 rows; stages 1 to 4 aren't required.
    for (const std::int32_t stage : {0, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14})
        for (const std::int32_t result : {-1, 0, 1})
            EXPECT_TRUE(tables->leagueAllRewards.getAllReward(1, stage, 1, result)) << stage << " " << result;
    // Each currency must map to an error code that has an entry in the table.
    for (const std::int32_t currency :
         {goods::Diamonds, goods::Euro, goods::Energy, goods::ScoutScore, goods::LadderScore, goods::Stamina,
          goods::UnionContribution, goods::ContractGold, goods::TransferGold})
        EXPECT_TRUE(tables->errorCodes.dic().find(ErrorCodeConfig::errorCodeOfCurrency(currency))) << currency;
    // The thresholds exist both in the code and in the table, and must agree for each of the four
    // chests.
    for (const std::int32_t chest : {0, 1, 2, 3})
        EXPECT_EQ(tables->clubs.getContributionAward(chest)->contribution,
                  ClubConfig::getAwardThresholds()[std::size_t(chest)]);
}

}  // namespace
}  // namespace korvale
