#include "data/ErrorCodes.h"
#include "data/league/SuperLeague.h"
#include "server/TestClient.h"
#include "server/world/Game.h"

#include "kept/season.pb.h"
#include "kept/world.pb.h"
#include "league.pb.h"
#include "match.pb.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace korvale;
using namespace korvale::server;

namespace {

// Tables and bracket say the same as the matches, from the sign-up to the champion.
TEST(Season, goesFromTheSignUpToTheCups) {
    Server server;
    server.order("for anna rich");
    TestClient anna{server};
    anna.logIn("anna");
    wire::PVPLeagueSignReqMsg sign;
    sign.set_type(0);
    sign.set_league_type(3);
    sign.set_team_type(0);
    ASSERT_EQ(anna.ask<wire::PVPLeagueSignRspMsg>(sign).err_code(), 0);
    const auto phase = [&] { return anna.ask<wire::CurrentLeagueInfoRspMsg>(wire::CurrentLeagueInfoReqMsg()).type(); };
    EXPECT_EQ(phase(), -1);

    server.order("clock +432000");
    EXPECT_EQ(phase(), -2);
    std::map<int, int> won, lost, scored, against;
    const auto tables = anna.ask<wire::PVPLeagueScoreRankRspMsg>(wire::PVPLeagueScoreRankReqMsg());
    for (const auto& row : tables.teams()) {
        won[row.team_id()] += row.win(), lost[row.team_id()] += row.loss();
        scored[row.team_id()] += row.gs(), against[row.team_id()] += row.ga();
    }
    EXPECT_EQ(won, lost);
    EXPECT_EQ(scored, against);
    const auto own = anna.ask<wire::PVPLeagueFiveInfoRspMsg>(wire::PVPLeagueFiveInfoReqMsg());
    EXPECT_EQ(own.win() + own.draw() + own.loss(), 10);
    for (const auto& match : own.teams()) EXPECT_EQ(match.statu(), -1) << match.target_name();

    const auto draw = anna.ask<wire::PVPLeagueDrawRspMsg>(wire::PVPLeagueDrawReqMsg());
    EXPECT_EQ(draw.err_code(), 0);
    EXPECT_EQ(anna.ask<wire::PVPLeagueDrawRspMsg>(wire::PVPLeagueDrawReqMsg()).group(), draw.group());
    server.order("clock +86400");
    EXPECT_EQ(phase(), -3);
    server.order("clock +604800");
    EXPECT_EQ(phase(), -9);

    // Whoever stands in a round has won in the one before.
    std::map<std::pair<int, int>, std::set<std::string>> through, there;
    const auto bracket = anna.ask<wire::PVPLeagueCupRecordRspMsg>(wire::PVPLeagueCupRecordReqMsg());
    for (const auto& tie : bracket.records()) {
        const int ahead = 100 * (tie.self_goal() - tie.right_goal()) + tie.self_penalty() - tie.target_penalty();
        EXPECT_NE(ahead, 0);
        through[{tie.jobs(), tie.league_type()}].insert(ahead > 0 ? tie.self_name() : tie.target_name());
        there[{tie.jobs(), tie.league_type()}].insert({tie.self_name(), tie.target_name()});
    }
    ASSERT_EQ(there.size(), 16);
    for (const int jobs : {0, 1})
        for (const int first : {7, 11})
            for (int round = first; round < first + 3; ++round)
                EXPECT_EQ((through[{jobs, round}]), (there[{jobs, round + 1}])) << round;

    // Ties of others can be watched, and end as the bracket says.
    const auto final = std::ranges::find_if(bracket.records(), [](const auto& tie) { return tie.league_type() == 10; });
    ASSERT_NE(final, bracket.records().end());
    wire::BattleProcessReqMsg watchFinal;
    watchFinal.set_battle_id(final->battle_id());
    const auto seen = anna.ask<wire::BattleProcessRspMsg>(watchFinal);
    EXPECT_EQ(seen.left_user().user_id(), final->self_id());
    EXPECT_EQ(seen.goal_a_size(), final->self_goal());
    EXPECT_EQ(seen.goal_b_size(), final->right_goal());

    // Every own match can be watched again, however many others were played since, and shows the result of the tables.
    server.visit([](Game& game) {
        auto& count = game.world<kept::MatchCount>();
        count.set_last_id(count.last_id() + 600);
    });
    const auto matches = anna.ask<wire::PVPLeagueRecordRspMsg>(wire::PVPLeagueRecordReqMsg());
    EXPECT_GT(matches.records_size(), 10);
    for (const auto& match : matches.records()) {
        wire::BattleProcessReqMsg watch;
        watch.set_battle_id(match.battle_id());
        const auto record = anna.ask<wire::BattleProcessRspMsg>(watch);
        const bool left = record.left_user().user_id() == match.self_id();
        EXPECT_EQ(left ? record.goal_a_size() : record.goal_b_size(), match.self_goal()) << match.target_name();
        EXPECT_EQ(left ? record.goal_b_size() : record.goal_a_size(), match.right_goal()) << match.target_name();
    }
    server.order("clock +86400");
    EXPECT_EQ(phase(), -1);
}

// The beaten finalist comes back when the next season has begun.
TEST(Season, honoursWaitForTheirManager) {
    Server server;
    TestClient anna{server};
    anna.logIn("anna");
    wire::PVPLeagueSignReqMsg sign;
    sign.set_type(1);
    sign.set_league_type(2);
    sign.set_team_type(0);
    ASSERT_EQ(anna.ask<wire::PVPLeagueSignRspMsg>(sign).err_code(), 0);
    server.order("clock +1036800");
    server.visit([](Game& game) {
        const std::int32_t id = game.accounts.byName("anna")->id;
        auto& season = game.world<kept::Season>();
        const auto final = std::ranges::find_if(*season.mutable_fixtures(), [](const kept::Fixture& match) {
            return match.division() == 1 && match.competition() == SuperLeague::CupFinal;
        });
        ASSERT_NE(final, season.mutable_fixtures()->end());
        final->set_away(id);
        final->set_played(true);
        final->set_home_goals(2);
        final->set_away_goals(1);
        const auto club = std::ranges::find_if(*season.mutable_entrants(),
                                               [id](const auto& entry) { return entry.team().user_id() == id; });
        club->set_stage(SuperLeague::CupFinal);
    });
    server.order("clock +259200");

    const auto report = anna.ask<wire::PVPLeagueResultInfoRspMsg>(wire::PVPLeagueResultInfoReqMsg());
    EXPECT_EQ(report.cup_match_result().ranking(), 2);
    EXPECT_EQ(report.cup_match_result().job(), 1);
    EXPECT_EQ(report.cup_match_result().league_type(), SuperLeague::CupFinal);
    const auto place = anna.receive<wire::CurrentLeagueInfoRspMsg>();
    EXPECT_EQ(place.type(), std::int32_t(LeaguePhase::SignUp));
    EXPECT_EQ(place.league_type(), -1);
    EXPECT_FALSE(anna.ask<wire::PVPLeagueResultInfoRspMsg>(wire::PVPLeagueResultInfoReqMsg()).has_cup_match_result());
}

}  // namespace
