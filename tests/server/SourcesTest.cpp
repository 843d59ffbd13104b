/*
 * Checks the game's tables against each other, so that the goods the game points players to can
 * really be won. Each test starts a server for its drop tables and compares them with the
 * configuration tables, without any client. A drop counts only if its ratio is above zero.
 */
#include "data/tables/GameTables.h"
#include "server/Server.h"
#include "server/world/Game.h"

#include <gtest/gtest.h>

#include <set>

using namespace korvale;
using namespace korvale::server;

namespace {

// Tells whether a club's entry in the named drop table can yield the goods. An entry with ratio 0
// is listed but never falls, so it doesn't count.
bool drops(const Game& game, const char* table, std::int32_t club, std::int32_t goods) {
    return std::ranges::any_of(game.drops.of(table, club),
                               [goods](const Drop& drop) { return drop.id == goods && drop.ratio > 0; });
}

}  // namespace

TEST(Sources, ListedClubsDropThePlayersPieces) {
    Server server;
    server.visit([](Game& game) {
        for (const ChipConfigInfo& pieces : ChipConfig::instance().chips()) {
            const PlayerWayVo* way = PlayerWayConfig::instance().map().find(pieces.playerID);
            // Ends the whole check at the first piece without an entry, since the pointer is used
            // right below.
            ASSERT_TRUE(way) << pieces.playerID;
            // Catches a piece with no places, or only places without a club, for which the loop
            // would check nothing and pass.
            bool falls = false;
            for (const PlayerWayVo::Place& place : way->places()) {
                if (place.clubId == 0) continue;
                EXPECT_TRUE(drops(game, "league", place.clubId, pieces.srcID)) << pieces.playerID;
                falls = true;
            }
            EXPECT_TRUE(falls) << pieces.playerID;
        }
    });
}

TEST(Sources, PromisedGoodsCanBeWon) {
    Server server;
    server.visit([](Game& game) {
        // Collects all that can be won, from drops and from star awards, before the promised goods
        // are looked up.
        std::set<std::int32_t> won;
        // The id is passed as a pointer to a member because the club types name it differently.
        const auto add = [&](const char* table, const auto& clubs, auto id) {
            for (const auto& club : clubs)
                for (const Drop& drop : game.drops.of(table, club.*id))
                    if (drop.ratio > 0) won.insert(drop.id);
        };
        for (const LeagueVo& league : LeagueConfig::instance().leagues()) {
            add("league", league.clubs, &LeagueClubVo::clubId);
            // The most stars that a player can have in this league. With 30 possible stars, an
            // award for 30 counts and one for 31 doesn't.
            std::int32_t stars = 0;
            for (const LeagueClubVo& club : league.clubs) stars += club.maxStars();
            const LeagueStarAwardVo* awards = LeagueStarAwardConfig::instance().getStarAward(league.leagueId);
            ASSERT_TRUE(awards) << league.leagueId;
            for (const auto& tier : awards->tiers)
                if (tier.starCount <= stars)
                    for (const GoodsInfo& goods : tier.awards) won.insert(goods.srcID);
        }
        add("excellent", ExcellentConfig::instance().getExcellents(), &ExcellentClubVo::id);
        add("king", KingConfig::instance().getKingClubs(), &KingClubVo::id);
        add("topbattle", TopBattleConfig::instance().topClubs(), &KingClubVo::id);
        // Both ends of a range are included, so a single item has the same first and last id.
        const struct {
            const char* what;
            std::int32_t first, last;
        } promised[] = {{"tickets of the journey", 2000081, 2000085},
                        {"kits", 2010001, 2010006},
                        {"cups", 2008014, 2008018},
                        {"medals of the best", 2009011, 2009012},
                        {"a card of experience", 6010, 6010}};
        for (const auto& [what, first, last] : promised)
            for (std::int32_t id = first; id <= last; ++id) EXPECT_TRUE(won.contains(id)) << what << ": " << id;
    });
}

TEST(Sources, UnlockedMatchesHaveASourceOfTickets) {
    Server server;
    server.visit([](Game& game) {
        for (const EquipmentMatchVo& match : EquipmentMatchConfig::instance().getMatches()) {
            // One club is enough, but its level must not be above that of the match: for a match
            // of level 20, a club of level 25 is no help. Only the first item of the match's cost
            // is looked at, so each match needs at least one.
            bool found = false;
            for (const LeagueVo& league : LeagueConfig::instance().leagues())
                for (const LeagueClubVo& club : league.clubs)
                    found |=
                        club.level <= match.level && drops(game, "league", club.clubId, match.consumeEnergy.front().id);
            EXPECT_TRUE(found) << match.name;
        }
    });
}
