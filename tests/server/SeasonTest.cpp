/*
 * Plays league seasons between TestClients and a Server, and checks that whatever the clients are
 * told agrees: tables, schedules, replays, news, mails, rewards and reports. Each test builds its
 * own Server, so no state passes from one to the next. Time passes only by orders that move the
 * server's clock by seconds, 86400 to a day; 14 days after the start the next season has begun.
 * Clients ask for answers and receive what is sent unasked, while visit reaches into the Game for
 * state that the test must read or rewrite directly. Signing up has to come before the clock is
 * moved, since the phases follow one another in order.
 */
#include "data/Goods.h"
#include "data/league/SuperLeague.h"
#include "data/tables/league/LeagueRewardConfig.h"
#include "protocol/CommandIds.h"
#include "protocol/ObtainSource.h"
#include "runtime/base/Contains.h"
#include "server/TestClient.h"
#include "server/rivals/LeagueLineup.h"
#include "server/rivals/Season.h"
#include "server/rules/Inventory.h"
#include "server/world/Game.h"

#include "kept/season.pb.h"
#include "kept/world.pb.h"
#include "league.pb.h"
#include "match.pb.h"
#include "social.pb.h"
#include "team.pb.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <map>
#include <set>

using namespace korvale;
using namespace korvale::server;

namespace {

// Signs the client's club up and expects success. A failed ASSERT leaves only this helper, so the
// calling test goes on and fails later at its own checks.
void signUp(TestClient& client, std::int32_t division, std::int32_t league) {
    wire::PVPLeagueSignReqMsg sign;
    sign.set_type(division);
    sign.set_league_type(league);
    sign.set_team_type(0);
    ASSERT_EQ(client.ask<wire::PVPLeagueSignRspMsg>(sign).err_code(), 0);
}

// Plays a whole season. Tables and bracket must agree with the matches.
TEST(Season, TablesAndBracketAgreeWithTheMatches) {
    Server server;
    server.order("for anna rich");
    TestClient anna{server};
    anna.logIn("anna");
    signUp(anna, 0, 3);
    // The same phase reaches the client by two ways, the league info and the state on entering the
    // game. Each call compares both before it returns the phase.
    const auto phase = [&] {
        const std::int32_t type = anna.ask<wire::CurrentLeagueInfoRspMsg>(wire::CurrentLeagueInfoReqMsg()).type();
        EXPECT_EQ(anna.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()).match_step(), type);
        return type;
    };
    EXPECT_EQ(phase(), -1);
    TestClient beginner{server};
    beginner.logIn("ben");
    EXPECT_EQ(beginner.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()).match_step(), 0) << "still locked";

    // Five days. The phases below are reached after 5, 6 and 13 days, and after 14 the first one
    // returns.
    server.order("clock +432000");
    EXPECT_EQ(phase(), -2);
    // Sums are kept by team_id, which several rows share. Wins can equal losses, and goals scored
    // equal goals conceded, only if the clubs of such a group play among themselves. A match that
    // ends 2:1 adds one win and one loss, and three goals to both sums. Each row touches all four
    // maps, so their keys are equal too.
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

    // The draw can be asked for twice, but the second answer must repeat the first group instead
    // of drawing again.
    const auto draw = anna.ask<wire::PVPLeagueDrawRspMsg>(wire::PVPLeagueDrawReqMsg());
    EXPECT_EQ(draw.err_code(), 0);
    EXPECT_EQ(anna.ask<wire::PVPLeagueDrawRspMsg>(wire::PVPLeagueDrawReqMsg()).group(), draw.group());
    server.order("clock +86400");
    EXPECT_EQ(phase(), -3);
    // Three and a half days, half of the cup week. The other half follows after the news have been
    // read.
    server.order("clock +302400");
    // The news begin with the account's own tie.
    const auto news = anna.ask<wire::PVPLeagueObtainNewsRspMsg>(wire::PVPLeagueObtainNewsReqMsg());
    ASSERT_GT(news.msgs_size(), 4);
    EXPECT_NE(news.msgs(0).content().find("anna"), std::string::npos) << news.msgs(0).content();
    // The count is compared with the one read before the first like. If it was 4, both answers
    // must say 5, since a second like by the same account doesn't count.
    wire::PVPLeagueAgreeNewsReqMsg like;
    like.set_id(news.msgs(0).id());
    for (const char* time : {"first", "again"})
        EXPECT_EQ(anna.ask<wire::PVPLeagueAgreeNewsRspMsg>(like).goods(), news.msgs(0).goods() + 1) << time;
    server.order("clock +302400");
    EXPECT_EQ(phase(), -9);

    // The clubs of each round are the winners of the one before.
    std::map<std::pair<int, int>, std::set<std::string>> through, there;
    const auto bracket = anna.ask<wire::PVPLeagueCupRecordRspMsg>(wire::PVPLeagueCupRecordReqMsg());
    for (const auto& tie : bracket.records()) {
        // One number decides a tie: goals weigh 100, penalties 1. A 2:1 gives 100, and a 1:1 with
        // 4:5 on penalties gives -1. Penalties therefore matter only when the goals are level, as
        // long as their difference stays below 100. Zero would mean a tie without a winner.
        const int ahead = 100 * (tie.self_goal() - tie.right_goal()) + tie.self_penalty() - tie.target_penalty();
        EXPECT_NE(ahead, 0);
        // The winners go into one map and both clubs into the other, under the same key of
        // division and round. Sets are used because the order of ties within a round is of no
        // interest.
        through[{tie.jobs(), tie.league_type()}].insert(ahead > 0 ? tie.self_name() : tie.target_name());
        there[{tie.jobs(), tie.league_type()}].insert({tie.self_name(), tie.target_name()});
    }
    // Two divisions with two cups of four rounds each, numbered 7 to 10 and 11 to 14, make 16
    // keys. Each cup allows three comparisons, for example the winners of 7 with the clubs of 8.
    // Round 10 isn't compared with 11, where another cup begins.
    ASSERT_EQ(there.size(), 16);
    for (const int jobs : {0, 1})
        for (const int first : {7, 11})
            for (int round = first; round < first + 3; ++round)
                EXPECT_EQ((through[{jobs, round}]), (there[{jobs, round + 1}])) << round;

    // Ties of other clubs can be replayed, even after 600 further matches, and end as in the bracket.
    server.visit([](Game& game) {
        // Raising the last id has the effect of 600 more matches on the numbering, without playing
        // them.
        auto& count = game.world<kept::MatchCount>();
        count.set_last_id(count.last_id() + 600);
    });
    const auto final = std::ranges::find_if(bracket.records(), [](const auto& tie) {
        return tie.jobs() == 1 && tie.league_type() == SuperLeague::ChampionsFinal;
    });
    ASSERT_NE(final, bracket.records().end());
    wire::BattleProcessReqMsg watchFinal;
    watchFinal.set_battle_id(final->battle_id());
    const auto seen = anna.ask<wire::BattleProcessRspMsg>(watchFinal);
    // The left side of the replay is the home side of the bracket, so its goal list must be as
    // long as self_goal. Each goal is one entry.
    EXPECT_EQ(seen.left_user().user_id(), final->self_id());
    EXPECT_EQ(seen.goal_a_size(), final->self_goal());
    EXPECT_EQ(seen.goal_b_size(), final->right_goal());

    // So can all own matches.
    const auto matches = anna.ask<wire::PVPLeagueRecordRspMsg>(wire::PVPLeagueRecordReqMsg());
    // Ten matches were counted in the league above, so a longer list shows that others are
    // recorded as well.
    EXPECT_GT(matches.records_size(), 10);
    for (const auto& match : matches.records()) {
        wire::BattleProcessReqMsg watch;
        watch.set_battle_id(match.battle_id());
        const auto record = anna.ask<wire::BattleProcessRspMsg>(watch);
        // The client's club may be on either side of a replay, whereas self_goal is seen from the
        // club itself. The goal lists are swapped accordingly before they are compared.
        const bool left = record.left_user().user_id() == match.self_id();
        EXPECT_EQ(left ? record.goal_a_size() : record.goal_b_size(), match.self_goal()) << match.target_name();
        EXPECT_EQ(left ? record.goal_b_size() : record.goal_a_size(), match.right_goal()) << match.target_name();
    }
    server.order("clock +86400");
    EXPECT_EQ(phase(), -1);
}

// The finalist logs in after the next season has begun.
TEST(Season, ReportIsSentAfterAnAbsence) {
    Server server;
    TestClient anna{server};
    anna.logIn("anna");
    signUp(anna, 1, 2);
    // Twelve days, which is still within the season. The three days added below lead past its end
    // after 14.
    server.order("clock +1036800");
    server.visit([](Game& game) {
        const std::int32_t id = game.accounts.byName("anna")->id;
        // The final is rewritten rather than played, so that its outcome is certain: anna is the
        // away side and loses 1:2, which makes her second. Her entry needs the matching stage as
        // well, since fixture and entrant are kept separately.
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
    // After the report the server sends the league info unasked. It already belongs to the new
    // season, for which anna hasn't signed up, hence the league type of -1.
    const auto place = anna.receive<wire::CurrentLeagueInfoRspMsg>();
    EXPECT_EQ(place.type(), std::int32_t(LeaguePhase::SignUp));
    EXPECT_EQ(place.league_type(), -1);
    // Within one connection the report is given once. The next test shows when it is repeated.
    EXPECT_FALSE(anna.ask<wire::PVPLeagueResultInfoRspMsg>(wire::PVPLeagueResultInfoReqMsg()).has_cup_match_result());
}

// The report is put straight into the account's Honours, so no season has to be played. Having
// been sent isn't enough to remove it: it comes back on each new connection until the client asks
// for the league info some time after receiving it.
TEST(Season, UnconfirmedReportIsSentAgain) {
    Server server;
    TestClient anna{server};
    anna.logIn("anna");
    server.visit([](Game& game) {
        auto& report = *game.part<kept::Honours>(*game.accounts.byName("anna")).add_reports();
        report.set_err_code(0);
        report.mutable_pvp_match_result()->set_ranking(3);
    });
    // Each call starts with a new connection and a new log-in, because a report already sent on
    // the same connection wouldn't be repeated.
    const auto comesBack = [&] {
        anna.reconnect();
        anna.logIn("anna");
        return anna.ask<wire::PVPLeagueResultInfoRspMsg>(wire::PVPLeagueResultInfoReqMsg()).has_pvp_match_result();
    };
    EXPECT_TRUE(comesBack());
    EXPECT_TRUE(comesBack()) << "the report isn't confirmed yet";
    server.order("clock +5");
    anna.ask<wire::CurrentLeagueInfoRspMsg>(wire::CurrentLeagueInfoReqMsg());
    EXPECT_FALSE(comesBack());
}

// Looks up what one match is worth. The result has the sign that resultOf gives: positive for a
// win, 0 for a draw, negative for a loss. The amount is taken from the first award of the entry.
std::int32_t euroFor(Server& server, bool home, int result) {
    std::int32_t euro = 0;
    server.visit([&](Game&) {
        const auto* award = LeagueAllRewardConfig::instance().getAllReward(0, 0, home, result);
        euro = std::int32_t(award->awards.front().num);
    });
    return euro;
}

// Adds up the euro in a mail's attachment, a JSON list of goods. With 300 euro and two other goods
// in the list the result is 300. Text that isn't JSON makes the parser throw.
std::int32_t euroIn(const std::string& accessory) {
    std::int32_t euro = 0;
    for (const auto& goods : nlohmann::json::parse(accessory))
        if (goods["id"] == goods::Euro) euro += goods["count"].get<std::int32_t>();
    return euro;
}

// Adds the scorers that the replay of a match names for the client's side. They must be on the pitch.
void countScorers(TestClient& client, const wire::LeagueRecord& match, std::int32_t substitute,
                  std::map<std::int32_t, int>& goals) {
    wire::BattleProcessReqMsg watch;
    watch.set_battle_id(match.battle_id());
    const auto record = client.ask<wire::BattleProcessRspMsg>(watch);
    // The replay's left side needn't be the client's. Comparing the user id first decides which
    // goal list and which line-up are read, and both must come from the same side.
    const bool left = record.left_user().user_id() == match.self_id();
    for (const std::int32_t player : left ? record.goal_a() : record.goal_b()) {
        EXPECT_TRUE(player == substitute ||
                    rt::contains((left ? record.left_user() : record.right_user()).player_info(), player,
                                 &wire::PlayerIdInfo::player_id));
        // A player who scores twice is named twice, so the map ends up with his number of goals.
        // It isn't cleared here, which lets the caller add up several matches.
        ++goals[player];
    }
}

// The sum over all tactics is enough where a test only needs to know how much was gained, not by
// which tactics.
std::int32_t masteryOf(TestClient& client) {
    std::int32_t sum = 0;
    const auto mastery = client.ask<wire::TacticsMasteryRspMsg>(wire::TacticsMasteryReqMsg());
    for (const auto& tactics : mastery.tactics_infos()) sum += tactics.mastery();
    return sum;
}

// Two players' clubs meet in a league, whose other matches run without them. Records, schedule, tables, news, mails and
// reports must agree.
TEST(Season, RecordsTablesNewsAndMailsAgree) {
    Server server;
    server.order("for anna rich");
    std::map<std::string, TestClient> clients;
    std::map<std::string, std::int32_t> ids, mastery, earned, ranks;
    for (const char* name : {"anna", "ben"}) {
        // The client is built inside the map, and references to entries of a std::map stay valid
        // when others are added. That is why anna can be taken by reference below.
        TestClient& client = clients.try_emplace(name, server).first->second;
        client.logIn(name);
        ids[name] = client.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()).user().user_id();
        // Mastery is noted before any league match, so that only the gain is compared later.
        mastery[name] = masteryOf(client);
        signUp(client, 0, 3);
    }
    server.visit([](Game& game) {  // anna's league line-up has another forward than the main one
        Account& account = *game.accounts.byName("anna");
        const auto& main = game.part<wire::EnterGameRspMsg>(account).lineup();
        auto& players = *game.part<wire::GetSuperLeagueFormationInfoRspMsg>(account).mutable_online_player();
        players = main.players();
        players[0] = main.substitution_players(0);
    });
    TestClient& anna = clients.at("anna");
    server.order("clock +172800");
    EXPECT_EQ(anna.ask<wire::PVPLeagueObtainNewsRspMsg>(wire::PVPLeagueObtainNewsReqMsg()).msgs_size(), 3);

    // anna, the stronger one, starts their match herself and is rewarded at once.
    const auto schedule = [](TestClient& client) {
        // Returns the whole answer by value. The list of matches is copied from it below, which
        // keeps the iterator to the match valid after the answer is gone.
        return client.ask<wire::PVPLeagueFiveInfoRspMsg>(wire::PVPLeagueFiveInfoReqMsg());
    };
    const auto matches = schedule(anna).teams();
    const auto match = std::ranges::find(matches, ids["ben"], &wire::FiveInfo::target_id);
    ASSERT_NE(match, matches.end());
    // Days count from 1, so a match on day 1 needs no wait and one on day 3 needs two days. After
    // the match the clock moves on by 4 minus the day. Both moves always add up to three days, and
    // with the two before them the season is five days old when the tables are compared.
    server.order(fmt::format("clock +{}", 86400 * (match->day() - 1)));
    wire::PVPLeaguePreChallengeReqMsg challenge;
    challenge.set_type(SuperLeague::League);
    challenge.set_t_id(ids["ben"]);
    const auto played = anna.ask<wire::PVPLeaguePreChallengeRspMsg>(challenge);
    const auto gain = anna.receive<wire::ObtainRspMsg>();
    EXPECT_TRUE(ObtainSource::isMatch(gain.source_id()));
    // This prize is paid at once and not by mail. It is the starting value to which the prizes in
    // her mails are added.
    earned["anna"] = gain.items(0).count();
    // The challenger is recorded as the home side, which can substitute.
    wire::BattleProcessReqMsg watch;
    watch.set_battle_id(played.battle_id());
    const auto record = anna.ask<wire::BattleProcessRspMsg>(watch);
    EXPECT_EQ(record.left_user().user_id(), ids["anna"]);
    ASSERT_FALSE(record.goal_a().empty());
    // Her first scorer is replaced before his goals, which are then those of the substitute.
    std::int32_t substitute = 0;
    wire::SubstituteReqMsg change;
    // Replays name players by srcid, while line-ups and the substitution use the id of the owned
    // player, so the scorer is looked up among her players first. The spare must play in the same
    // position and must not be in the league line-up already, or he couldn't come on.
    server.visit([&](Game& game) {
        Account& account = *game.accounts.byName("anna");
        const auto& state = game.part<wire::EnterGameRspMsg>(account);
        const auto& eleven = game.part<wire::GetSuperLeagueFormationInfoRspMsg>(account).online_player();
        const auto posOf = [](const wire::Player& player) {
            return PlayerConfig::instance().getPlayerConfig(player.srcid())->pos;
        };
        const wire::Player& scorer = *std::ranges::find(state.players(), record.goal_a(0), &wire::Player::srcid);
        const auto spare = std::ranges::find_if(state.players(), [&](const wire::Player& player) {
            return posOf(player) == posOf(scorer) && !rt::contains(eleven, player.id());
        });
        substitute = spare->srcid();
        change.add_up_player_ids(spare->id());
        change.add_down_player_ids(scorer.id());
    });
    EXPECT_EQ(anna.ask<wire::SubstituteRspMsg>(change).err_code(), 0);
    // The opponent is notified.
    while (clients.at("ben").receive<wire::broadCastRspMsg>().type() != SuperLeague::Results) {
    }

    // The day of the draw, on which the tables are final.
    server.order(fmt::format("clock +{}", 86400 * (4 - match->day())));
    for (auto& [name, client] : clients) {
        SCOPED_TRACE(name);
        // All totals are rebuilt from the client's list of matches alone. Schedule, table,
        // scorers, mastery and prizes are then compared with them, so one wrong source shows up as
        // a difference.
        int won = 0, drawn = 0, lost = 0, goals = 0, against = 0, due = 0, practised = 0;
        std::vector<int> form;
        std::map<std::int32_t, int> replayed, counted;  // goals by player
        const auto records = client.ask<wire::PVPLeagueRecordRspMsg>(wire::PVPLeagueRecordReqMsg());
        for (const auto& record : records.records()) {
            countScorers(client, record, substitute, replayed);
            // The match between the two clients trains only anna's tactics, as she started it. In
            // their other matches the home side is the one that trains. Each such match is worth
            // 50 points of mastery, so four of them add 200.
            const bool isOwnMatch = record.target_id() == ids["anna"] || record.target_id() == ids["ben"];
            practised += isOwnMatch ? name == "anna" : record.is_home();
            const int result = resultOf(record.self_goal(), record.right_goal());
            ++(result > 0 ? won : result == 0 ? drawn : lost);
            goals += record.self_goal(), against += record.right_goal();
            due += euroFor(server, record.is_home(), result);
            form.push_back(result);
            // Only ben's list gets past this line. He was on the right side, so the scores are
            // crossed. They are those anna was told before the substitution: changing the scorer
            // must leave the result as it was.
            if (record.target_id() != ids["anna"]) continue;
            EXPECT_EQ(record.self_goal(), played.right_score());
            EXPECT_EQ(record.right_goal(), played.left_score());
        }
        // Keeps the last five results, in the order of the list. It needs at least five matches,
        // because an iterator before the beginning would be invalid.
        form.erase(form.begin(), form.end() - 5);
        EXPECT_EQ(masteryOf(client), mastery[name] + 50 * practised);
        // Entries without goals are left out, since a replay names only players who scored. A
        // scorer who lost his goals to the substitute may thus remain with 0 without spoiling the
        // comparison.
        server.visit([&, id = ids[name]](Game& game) {
            for (const kept::Scorer& scorer : game.world<kept::Season>().scorers())
                if (scorer.team() == id && scorer.goals() > 0) counted[scorer.player()] = scorer.goals();
        });
        EXPECT_EQ(replayed, counted);
        // The substitute's goals belong to anna's club alone and mustn't turn up among ben's
        // scorers.
        EXPECT_EQ(counted.contains(substitute), name == "anna");

        const auto own = schedule(client);
        EXPECT_EQ((std::array{own.win(), own.draw(), own.loss()}), (std::array{won, drawn, lost}));
        EXPECT_EQ((std::vector<int>{own.recent().begin(), own.recent().end()}), form);

        const auto tables = client.ask<wire::PVPLeagueScoreRankRspMsg>(wire::PVPLeagueScoreRankReqMsg());
        const auto row = std::ranges::find(tables.teams(), name, &wire::TeamScore::name);
        ASSERT_NE(row, tables.teams().end());
        EXPECT_EQ((std::array{row->rank(), row->win(), row->draw(), row->loss(), row->gs(), row->ga()}),
                  (std::array{own.rank(), won, drawn, lost, goals, against}));
        EXPECT_EQ((std::vector<int>{row->recent().begin(), row->recent().end()}), form);

        ranks[name] = own.rank();
        // The place as news and mails spell it, for example 第2名 for the second.
        const std::string place = fmt::format("第{}名", own.rank());
        const auto news = client.ask<wire::PVPLeagueObtainNewsRspMsg>(wire::PVPLeagueObtainNewsReqMsg());
        ASSERT_FALSE(news.msgs().empty());
        EXPECT_NE(news.msgs(0).content().find(name), std::string::npos) << news.msgs(0).content();
        EXPECT_NE(news.msgs(0).content().find(place), std::string::npos) << news.msgs(0).content();

        const auto mails = client.ask<wire::MailListRspMsg>(wire::MailListReqMsg()).mail_infos();
        // The mail at the end of the league has one of two titles, depending on whether the club
        // is champion.
        const auto over = std::ranges::find_if(
            mails, [](const auto& mail) { return mail.title() == "联赛收官" || mail.title() == "我们是冠军"; });
        ASSERT_NE(over, mails.end());
        EXPECT_NE(over->text().find(place), std::string::npos) << over->text();
        server.visit([&](Game& game) {
            // Places 1 to 4 bring a cup, which must be the first of the attached goods. The text
            // speaks of the cup competition (杯赛) only to clubs that go on to it without having won
            // a cup here. Third place thus means a cup and no such sentence.
            const bool hasCup = own.rank() <= 4, isQualified = Season(game).find(ids[name])->stage() != 0;
            EXPECT_EQ(kindOf(readGoods(over->accessory()).front().srcID) == GoodsKind::Cup, hasCup);
            EXPECT_EQ(over->text().find("杯赛") != std::string::npos, isQualified && !hasCup) << over->text();
        });
        // Prizes are spread over several mails of the same title. Together with the one paid at
        // once they must make up exactly what the reward table says for all matches.
        for (const auto& mail : mails)
            if (mail.title() == "今天的比赛奖金") earned[name] += euroIn(mail.accessory());
        EXPECT_EQ(earned[name], due);
    }

    // Both are offline until the next season, and then get their reports.
    const auto scorers = anna.ask<wire::PVPLeaguePlayerRankRspMsg>(wire::PVPLeaguePlayerRankReqMsg());
    // Read now, while the ranking is still that of the season to which the reports will refer.
    const wire::PVPPlayer best = scorers.shoot_players(0);
    for (auto& [name, client] : clients) client.reconnect();
    // Nine more days make 14 in all, so the next season has begun. Both clients were disconnected
    // first and can't receive the report before they log in again.
    server.order("clock +777600");
    for (auto& [name, client] : clients) {
        SCOPED_TRACE(name);
        client.logIn(name);
        const auto report = client.ask<wire::PVPLeagueResultInfoRspMsg>(wire::PVPLeagueResultInfoReqMsg());
        // Only the first four places are reported. Place 3 is expected as 3 and place 7 as 0,
        // which is also what protobuf returns for a part that isn't set.
        EXPECT_EQ(report.pvp_match_result().ranking(), ranks[name] <= 4 ? ranks[name] : 0);
        EXPECT_EQ(report.pvp_match_shoot_rank().pid(), best.team() == name ? best.src_id() : 0);
    }
}

// Both sides find a qualifier in their lists of matches.
TEST(Season, QualifiersAreRecordedForBothSides) {
    Server server;
    TestClient anna{server}, ben{server};
    anna.logIn("anna");
    ben.logIn("ben");
    wire::PVPLeaguePreChallengeReqMsg challenge;
    challenge.set_type(SuperLeague::Qualifier);
    // No sign-up is needed for a qualifier, and the opponent only has to be an account. His id
    // comes from his own state.
    challenge.set_t_id(ben.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()).user().user_id());
    const auto played = anna.ask<wire::PVPLeaguePreChallengeRspMsg>(challenge);
    for (TestClient* client : {&anna, &ben}) {
        const auto records = client->ask<wire::PVPLeagueRecordRspMsg>(wire::PVPLeagueRecordReqMsg());
        ASSERT_EQ(records.records_size(), 1);
        const bool home = client == &anna;
        EXPECT_EQ(records.records(0).is_home(), home);
        // Each list shows the match from its owner's side. If anna, the challenger and home side,
        // wins 2:1, her record says 2 and ben's says 1, but both lead to the same replay.
        EXPECT_EQ(records.records(0).self_goal(), home ? played.left_score() : played.right_score());
        EXPECT_EQ(records.records(0).battle_id(), played.battle_id());
    }
}

// Other clubs collect points while the client does nothing. The leader must stay below what a
// client could reach by winning five matches a day from the first round to the rest day, or the
// table couldn't be won. If those days were four apart, that would be 20 victories.
TEST(Season, QualifiersCanBeWon) {
    Server server;
    TestClient anna{server};
    anna.logIn("anna");
    server.order(fmt::format("clock +{}", 86400 * (Season::restDay - 1)));
    const auto ranks = anna.ask<wire::PVPLeaguePreRankListInfoRspMsg>(wire::PVPLeaguePreRankListInfoReqMsg());
    constexpr int victories = 5 * (Season::restDay - Season::firstRound);
    EXPECT_LT(ranks.teams(0).score(), SuperLeague::pointsForVictory * victories);
}

TEST(Season, LeagueMatchesTrainTheTacticsOfTheLeagueLineup) {
    Server server;
    server.order("for anna rich");
    TestClient anna{server};
    anna.logIn("anna");
    const auto mastery = [&] {
        return anna.ask<wire::TacticsMasteryRspMsg>(wire::TacticsMasteryReqMsg()).tactics_infos();
    };
    const auto lineup = [&] {
        return anna.ask<wire::GetSuperLeagueFormationInfoRspMsg>(wire::GetSuperLeagueFormationInfoReqMsg());
    };
    const auto before = mastery();
    // Changes the tactics of the main line-up only. As no league line-up has been saved yet, the
    // league must show the same tactics.
    wire::LineupTacticsChangeReqMsg use;
    use.set_id(before[1].id());
    anna.ask<wire::LineupTacticsChangeRspMsg>(use);
    EXPECT_EQ(lineup().tactics_id(), before[1].id()) << "follows the main line-up until it is saved";

    const auto main = lineup();
    // The same players and formation are saved for the league, with third tactics. From here on
    // the two line-ups differ in their tactics, which shows whose are trained.
    wire::FormationPlayerReqMsg own;
    for (const std::string& id : main.online_player()) own.add_player_ids()->set_player_id(id);
    own.set_formation_id(main.formation_id());
    own.set_tactics_id(before[2].id());
    anna.send(own, RequestCmd::SUPER_LEAGUE_FORMATION_PLAYERS_REQ);
    ASSERT_TRUE(anna.receive(RequestCmd::SUPER_LEAGUE_FORMATION_PLAYERS_REQ));
    wire::PVPLeaguePreChallengeReqMsg challenge;
    challenge.set_type(SuperLeague::Qualifier);
    challenge.set_t_id(1);
    ASSERT_EQ(anna.ask<wire::PVPLeaguePreChallengeRspMsg>(challenge).err_code(), 0);
    const auto after = mastery();
    // Tactics are compared by position in the list. The third, used in the league, gains 50; the
    // second, still used by the main line-up, gains nothing.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(after[i].mastery() - before[i].mastery(), i == 2 ? 50 : 0) << i;
}

TEST(Season, TiredTeamRecoversWhileItsManagerIsAway) {
    Server server;
    server.order("for anna rich");
    // The client is a temporary and disconnects at the end of this statement, so the manager is
    // away during the rest of the test.
    TestClient(server).logIn("anna");
    // Applies a change and measures the side's strength within the same visit, so that nothing
    // else happens to the account in between.
    const auto strength = [&](auto change) {
        double result = 0;
        server.visit([&](Game& game) {
            Account& account = *game.accounts.byName("anna");
            change(game, account);
            result = leagueSideOf(game, account).strength;
        });
        return result;
    };
    const auto nothing = [](Game&, Account&) {};
    const double rested = strength(nothing);
    EXPECT_LT(strength([](Game& game, Account& account) {
                  for (int match = 0; match < 14; ++match) tire(game, account);
              }),
              rested / 2);
    server.order("clock +86400");
    // The account's last day still lies in the past, so it wasn't a log-in that restored the team.
    // Recovery has to be complete, as the strength must be exactly the rested one.
    EXPECT_EQ(strength([](Game& game, Account& account) { EXPECT_LT(account.lastDay, game.today()); }), rested);
}

// The power shown in the league is that of the league line-up.
TEST(Season, CurrentMatchShowsThePowerOfTheLeagueLineup) {
    Server server;
    server.order("for anna rich");
    TestClient anna{server};
    anna.logIn("anna");
    signUp(anna, 0, 3);
    server.order("clock +172800");
    const auto power = [&] {
        return anna.ask<wire::PVPLeagueCurrentMatchRspMsg>(wire::PVPLeagueCurrentMatchReqMsg()).self_fight();
    };
    const std::int32_t before = power();
    const auto lineup = anna.ask<wire::GetSuperLeagueFormationInfoRspMsg>(wire::GetSuperLeagueFormationInfoReqMsg());
    // Without substitutes the line-up saved below would be the same as before, and the power
    // couldn't drop.
    ASSERT_FALSE(lineup.substitution_player().empty());
    wire::FormationPlayerReqMsg withoutBench;
    for (const std::string& id : lineup.online_player()) withoutBench.add_player_ids()->set_player_id(id);
    withoutBench.set_formation_id(lineup.formation_id());
    withoutBench.set_tactics_id(lineup.tactics_id());
    anna.send(withoutBench, RequestCmd::SUPER_LEAGUE_FORMATION_PLAYERS_REQ);
    ASSERT_TRUE(anna.receive(RequestCmd::SUPER_LEAGUE_FORMATION_PLAYERS_REQ));
    const std::int32_t alone = power();
    EXPECT_LT(alone, before);

    // The formation is raised by a request that doesn't mention the league, yet the league's power
    // must grow with it.
    wire::FormationUpReqMsg raise;
    raise.set_formation_id(lineup.formation_id());
    ASSERT_EQ(anna.ask<wire::FormationUpRspMsg>(raise).err_code(), 0);
    EXPECT_GT(power(), alone);
    const auto raised = anna.ask<wire::GetSuperLeagueFormationInfoRspMsg>(wire::GetSuperLeagueFormationInfoReqMsg());
    EXPECT_EQ(raised.formation_level(), lineup.formation_level() + 1) << "the client computes the same power";
}

}  // namespace
