/*
 * Tests the game world on complete servers, mostly from the inside: visit hands the test the Game,
 * where it moves the clock, plays matches or changes accounts. Where messages matter, a TestClient
 * logs in over the network as well. Handlers registered here for every server note what they ran,
 * and when, in one shared list, which a test clears before the part it wants to check. Tests of
 * restarts build two servers in turn on one state file.
 */
#include "server/TestClient.h"
#include "server/features/Feature.h"
#include "server/rivals/Managers.h"
#include "server/rivals/Opponents.h"
#include "server/rivals/StarMissions.h"
#include "server/rules/Growth.h"
#include "server/rules/Limits.h"
#include "server/rules/Notify.h"
#include "server/rules/Power.h"
#include "server/world/Drops.h"

#include "club.pb.h"
#include "kept/world.pb.h"
#include "social.pb.h"
#include "team.pb.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>

using namespace korvale;
using namespace korvale::server;
using std::chrono::milliseconds;

namespace {

// Times are in milliseconds, while days such as those from today() are whole numbers.
constexpr std::int64_t hour = 3'600'000, oneDay = 24 * hour;

// An event that the server has run, and its time.
struct FiredEvent {
    // The number of a bell, the name of an account on a new day, or a fixed word.
    std::string what;
    std::int64_t time;
    friend bool operator==(const FiredEvent&, const FiredEvent&) = default;
};
// Global because the handlers below are registered before any test exists that could own the list.
std::vector<FiredEvent> fired;

// Constructed during static initialisation, so the handlers are known before the first server
// starts.
const Feature testEvents([](HandlerRegistry& on) {
    on.event("bell", [](Game& game, std::int32_t number) { fired.push_back({std::to_string(number), game.now()}); });
    // Changes the world before it fails, so that a test can see whether the change is undone.
    on.event("broken bell", [](Game& game, std::int32_t) {
        game.world<wire::OneTimeRspMsg>().set_msg(7);
        throw Refusal{errors::Fault};
    });
    on.every(Recurrence::daily(5), [](Game& game) { fired.push_back({"morning", game.now()}); });
    on.newDay([](Game& game, Account& account) { fired.push_back({account.name, game.now()}); });
});

// Gives each test a new server. The server is constructed before SetUp runs, so events from its
// start are cleared as well.
class World : public testing::Test {
protected:
    void SetUp() override { fired.clear(); }

    Server server;
};

}  // namespace

TEST(HandlerRegistry, RefusesSecondHandlers) {
    HandlerRegistry on;
    const auto start = [](Game&, Account&, wire::OneTimeRspMsg&) {};
    const auto sign = [](RequestContext&, const wire::SignReqMsg&) {};
    // The empty handler for the bell still takes the name, so the second one is refused like the
    // others.
    on.start(start), on.request(sign), on.event("bell", {});
    EXPECT_THROW(on.start(start), std::logic_error);
    EXPECT_THROW(on.request(sign), std::logic_error);
    EXPECT_THROW(on.event("bell", {}), std::logic_error);
}

TEST_F(World, ClockJumpRunsMissedEventsInOrder) {
    TestClient anna(server), bert(server);
    bert.logIn("bert");
    server.order("for bert train 1");  // disconnects the client
    anna.logIn("anna");
    server.visit([](Game& game) {
        // Finds the next week's first day and the midnight that begins the Sunday before it. If
        // today has weekday 3, day is today + 5.
        const std::int64_t day = game.today() + 8 - weekdayOf(game.today()), sunday = startOfDay(day) - oneDay;
        // Brings the clock to Sunday noon first; whatever runs on the way there is cleared and
        // doesn't disturb the comparison.
        game.scheduler.set(sunday + 12 * hour);
        fired.clear();
        const std::int32_t before = game.world<wire::OneTimeRspMsg>().msg();
        // Scheduled out of order on purpose: the 37th hour before the 13th. The events have to run
        // by time, not in the order of these calls.
        game.scheduler.scheduleAt(sunday + 37 * hour, "bell", 2);
        game.scheduler.scheduleAt(sunday + 13 * hour, "bell", 1);
        game.scheduler.scheduleAt(sunday + 14 * hour, "broken bell");
        game.scheduler.scheduleAt(sunday + 90 * hour, "bell", 3);
        // The jump goes from Sunday 12:00 to Tuesday 02:00. It passes two midnights but only one 5
        // o'clock, Monday's, and the bell at hour 90 stays pending.
        game.scheduler.set(sunday + 50 * hour);
        // Each event sees its own due time as now, not the end of the jump. The broken bell at
        // hour 14 doesn't stop the later ones. Bert is missing because the new day is run for
        // connected accounts, and the order has disconnected him.
        EXPECT_EQ(fired, (std::vector<FiredEvent>{{"1", sunday + 13 * hour},
                                                  {"anna", startOfDay(day)},
                                                  {"morning", startOfDay(day) + 5 * hour},
                                                  {"2", sunday + 37 * hour},
                                                  {"anna", startOfDay(day + 1)}}));
        EXPECT_EQ(game.world<wire::OneTimeRspMsg>().msg(), before);  // the failed event was rolled back
        game.scheduler.set(sunday + 3000 * oneDay);                  // recurring events run only for the last 40 days
        // Two recurring events on about 40 days make some 80 entries, added to the five above and
        // the bell that was pending. Catching up on all 3000 days would make thousands.
        EXPECT_LT(fired.size(), 100u);
    });
}

TEST(WorldState, RestartRunsMissedEvents) {
    Server::Options options;
    // The process id keeps test runs that share the temporary folder apart.
    options.state = std::filesystem::temp_directory_path() / fmt::format("korvale-world-test-{}.json", getpid());
    std::filesystem::remove(options.state);
    std::int64_t due = 0;
    {
        Server server(options);
        server.visit([&](Game& game) {
            game.scheduler.set(game.now() - hour);  // the next server starts with the system's clock, an hour later
            // Half an hour ahead for this server, but already half an hour past for the next.
            due = game.now() + hour / 2;
            game.scheduler.scheduleAt(due, "bell", 5);
        });
    }
    fired.clear();
    Server server(options);
    // The bell must ring once, with its due time and not the time of the restart. Other events may
    // have been missed in the same hour, so the whole list isn't compared.
    server.visit([&](Game&) { EXPECT_EQ(std::ranges::count(fired, FiredEvent{"5", due}), 1); });
    std::filesystem::remove(options.state);
}

// If the clock ran back, energy, shops and seasons would be delayed.
TEST(WorldState, ClockDoesntRunBackAfterARestart) {
    Server::Options options;
    options.state = std::filesystem::temp_directory_path() / fmt::format("korvale-clock-test-{}.json", getpid());
    std::filesystem::remove(options.state);
    std::int64_t before = 0;
    {
        Server server(options);
        server.order("clock +432000");
        server.visit([&](Game& game) { before = game.now(); });
    }
    Server server(options);
    // The tolerance of a minute covers the time that the restart itself takes.
    server.visit([&](Game& game) { EXPECT_NEAR(double(game.now()), double(before), 60'000); });
    server.order("clock 2024-05-01T12:00:00");  // orders can set it back
    // The expected value is that noon in UTC, in milliseconds.
    server.visit([&](Game& game) { EXPECT_NEAR(double(game.now()), 1714564800e3, 60'000); });
    std::filesystem::remove(options.state);
}

// The server that uses the port may use the same file.
TEST(WorldState, ServerWithoutAFreePortSavesNothing) {
    Server running;
    Server::Options options;
    options.state = std::filesystem::temp_directory_path() / fmt::format("korvale-port-test-{}.json", getpid());
    // Asking for a port that is already taken makes the constructor throw.
    options.httpPort = running.httpPort();
    EXPECT_THROW(Server refused(options), std::runtime_error);
    EXPECT_FALSE(std::filesystem::exists(options.state));
}

TEST(WorldState, FailedSavesAreRetried) {
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("korvale-full-{}", getpid());
    // A plain file stands where the folder should be, so the state can't be written below it.
    std::ofstream{folder} << "no folder";
    std::vector<std::function<void()>> later;
    // Timers are collected instead of started. The test decides when each one runs, and the delay
    // is ignored.
    Game game({rt::sourceFolder() + "/configs", folder / "state.json"},
              [&](std::int64_t, std::function<void()> f) { later.push_back(std::move(f)); });
    // Drops what the constructor scheduled, so that what follows comes from the transaction alone.
    later.clear();
    // Even an empty transaction schedules a save.
    game.transact([] {});
    for (int i = 0; i < 3; ++i) {
        ASSERT_EQ(later.size(), 1u);
        // The list is emptied before the call, because the failing save adds its retry to it while
        // running. Each failure must leave exactly one retry.
        std::exchange(later, {}).front()();
    }
    // With the file gone, the next retry can create the folder and the state, and then schedules
    // nothing more.
    std::filesystem::remove(folder);
    std::exchange(later, {}).front()();
    EXPECT_TRUE(std::filesystem::exists(folder / "state.json"));
    EXPECT_TRUE(later.empty());
    std::filesystem::remove_all(folder);
}

TEST_F(World, RolledBackTransactionSendsNothing) {
    TestClient anna(server);
    anna.logIn("anna");
    wire::BuddyRemovePushMsg push;
    push.set_target_id(3);
    server.visit([&](Game& game) {
        Account& account = *game.accounts.byName("anna");
        // The exception passes through transact, which undoes the change to the account and drops
        // the push.
        EXPECT_THROW(game.transact([&] {
            game.part<wire::OneTimeRspMsg>(account).set_msg(5);
            game.push(account, push);
            throw Refusal{errors::Fault};
        }),
                     Refusal);
        EXPECT_NE(game.part<wire::OneTimeRspMsg>(account).msg(), 5);
    });
    // A message that must not come costs the full timeout, hence the short one.
    EXPECT_FALSE(anna.receive(CommandTable::answerIds(*push.GetDescriptor()).front(), milliseconds(50)));
}

TEST_F(World, QueuesMessagesForOfflineAccounts) {
    wire::BuddyRemovePushMsg push;
    push.set_target_id(3);
    // The account is created here and has no connection yet, so the message has to wait in the
    // account.
    server.visit([&](Game& game) { notify(game, game.accounts.findOrCreate("anna"), push); });
    TestClient anna(server);
    anna.logIn("anna");
    // Entering the game, not the log-in, delivers the queue.
    anna.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg());
    EXPECT_EQ(anna.receive<wire::BuddyRemovePushMsg>().target_id(), 3);
    // Entering again shows that the queue was emptied by the first delivery.
    anna.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg());
    EXPECT_FALSE(anna.receive(CommandTable::answerIds(*push.GetDescriptor()).front(), milliseconds(50)));
}

TEST_F(World, BotsAreTheSameInEachWorldAndGrow) {
    // Lists names and powers from the strongest down, so equal lists mean the same bots in the
    // same ranks.
    const auto powers = [](Server& of) {
        std::vector<std::pair<std::string, int>> all;
        of.visit([&](Game& game) {
            for (const Manager& manager : Managers(game).strongest()) all.emplace_back(manager.name, manager.power);
        });
        return all;
    };
    const auto first = powers(server);
    // No player has logged in, so the ranking consists of bots alone.
    ASSERT_EQ(first.size(), std::size_t(botCount));
    EXPECT_GT(first.front().second, 5 * first.back().second);
    constexpr std::size_t near = 10;  // there is a beatable rival within this many ranks above
    // For a manager with power 1000, the one ten ranks higher must stay below 1600.
    for (std::size_t i = near; i < first.size(); ++i) EXPECT_LT(first[i - near].second, 1.6 * first[i].second) << i;
    Server other;
    EXPECT_EQ(powers(other), first);

    server.visit([](Game& game) { game.scheduler.set(game.now() + 30 * oneDay); });
    const auto later = powers(server);
    // Compares the same rank, which another bot may hold by now.
    EXPECT_GT(later[100].second, first[100].second);
    constexpr std::ptrdiff_t beginners = 45;  // newcomers can always beat them
    // The last 45 entries must keep their names, powers and order while the others grow.
    EXPECT_TRUE(std::equal(first.end() - beginners, first.end(), later.end() - beginners));

    server.visit([&](Game& game) {
        Account& middle = *game.accounts.byId(100);
        const int power = Managers(game).describe(middle).power;
        for (const Manager& rival : Managers(game).similarInPower(middle, 5)) {
            EXPECT_NE(rival.id, 100);
            // With a power of 1000, rivals must lie between 501 and 1499.
            EXPECT_LT(std::abs(rival.power - power), power / 2);
        }
    });
}

TEST_F(World, BotsGrowStrongerOverAYear) {
    server.visit([](Game& game) {
        Account& rival = *game.accounts.byId(2);
        auto& state = game.part<wire::EnterGameRspMsg>(rival);
        std::int32_t before = 0;
        for (const int days : {0, 90, 180, 270, 360}) {
            // Moving the first day back makes the world older without running the clock through a
            // year of events.
            game.world<kept::World>().set_first_day(game.today() - days);
            trainBot(game, rival, state);
            // At least about 5 % more each quarter: from 1000, the next value must exceed 1050. In
            // the first round before is 0, so any positive power will do.
            EXPECT_GT(powerOf(state), before * 21 / 20) << days;
            before = powerOf(state);
        }
    });
}

TEST_F(World, MatchIdDeterminesTheResult) {
    const auto play = [](Game& game) {
        return game.battles.play(sideOf(game, *game.accounts.byId(1)), sideOf(game, *game.accounts.byId(2)));
    };
    // Both worlds are new and have played no match, so their match numbers advance together.
    Server other;
    server.visit([&](Game& game) {
        other.visit([&](Game& twin) {
            for (int i = 0; i < 20; ++i) {
                const Result result = play(game), again = play(twin);
                EXPECT_EQ(result.home.scorers, again.home.scorers);
                // There is one scorer for each goal, so the list's length is the score.
                EXPECT_EQ(int(result.away.scorers.size()), result.away.goals);
                EXPECT_GE(result.home.onTarget, result.home.goals);
                ASSERT_TRUE(game.battles.find(result.battleId));
                EXPECT_EQ(game.battles.find(result.battleId)->goal_a_size(), result.home.goals);
            }
        });
        // Skips ahead instead of playing hundreds of matches. The loop has used numbers 1 to 20,
        // and the next match gets 520. Match 20 is still found at 519 but not at 520, so the
        // newest 500 are kept.
        game.world<kept::MatchCount>().set_last_id(519);
        EXPECT_TRUE(game.battles.find("20"));
        EXPECT_EQ(play(game).battleId, "520");
        EXPECT_FALSE(game.battles.find("20"));  // only the newest are kept
        EXPECT_FALSE(game.battles.find("521"));
    });
}

TEST_F(World, QuickScoresMatchTheReplay) {
    server.visit([](Game& game) {
        const Side home = sideOf(game, *game.accounts.byId(1)), away = sideOf(game, *game.accounts.byId(2));
        for (int i = 0; i < 10; ++i) {
            // Gives a score without a replay; the match looked up under the same id has to arrive
            // at the same goals.
            const Result result = simulateScore(game, home, away);
            const auto replay = game.battles.find(result.battleId);
            ASSERT_TRUE(replay);
            EXPECT_EQ(replay->goal_a_size(), result.home.goals);
            EXPECT_EQ(replay->goal_b_size(), result.away.goals);
        }
    });
}

TEST_F(World, StarMissionsAreJudgedByTheResult) {
    server.visit([](Game&) {
        // A home win by 3 to 1, with one goal before half-time and 55 % possession.
        Result result{"1", {.goals = 3, .firstHalfGoals = 1, .possession = 55, .onTarget = 5}, {.goals = 1}, false};
        // The mission texts carry markup around the amount, as in the league tables.
        const auto holds = [&](const char* mission) { return isFulfilled(mission, result); };
        EXPECT_EQ(holds("打进<font color='#FBE102'>3球</font>"), true);
        EXPECT_EQ(holds("净胜对手<font color='#FBE102'>2球</font>"), true);
        EXPECT_EQ(holds("净胜对手<font color='#FBE102'>3球</font>"), false);
        // The text asks for more than 55 %, so exactly 55 isn't enough.
        EXPECT_EQ(holds("控球率超过<font color='#FBE102'>55%</font>"), false);
        EXPECT_EQ(holds("全场<font color='#FBE102'>零失球</font>"), false);
        for (const LeagueVo& league : LeagueConfig::instance().leagues())
            for (const LeagueClubVo& club : league.clubs) {
                for (const std::string& mission : {club.mession1, club.mession2, club.mession3})
                    EXPECT_TRUE(mission.empty() || isFulfilled(mission, result)) << mission;
                EXPECT_GE(starsOf(club, result), 1);
            }
        // Now the match is a 1:1 draw, and without a win there are no stars.
        result.home.goals = 1;
        EXPECT_EQ(starsOf(LeagueConfig::instance().leagues().front().clubs.front(), result), 0);
    });
}

TEST_F(World, DropsFollowTheTables) {
    server.visit([](Game& game) {
        const auto club = game.drops.of("league", 101);
        ASSERT_EQ(club.size(), 6u);  // two certain drops, four random ones
        int drinks = 0;
        for (int i = 0; i < 1000; ++i) {
            const auto won = rollEach(club, game.random);
            // The two certain drops come first in each roll, so they can be checked by position.
            EXPECT_EQ(won.at(0).srcID, goods::UserExp);
            EXPECT_EQ(won.at(1).num, 1600u);
            drinks += int(std::ranges::count(won, 2000073, &GoodsInfo::srcID));
        }
        // One such item is expected in two rolls on average. The wide margin keeps chance from
        // failing the test.
        EXPECT_NEAR(drinks, 500, 100);
        const Drop king = game.drops.of("king", 13000)[0];
        EXPECT_LT(king.least, king.most);
        // The last field is the weight: 0 against 10, so item 2 must be chosen each time.
        const std::vector<Drop> wheel{{1, 1, 1, 0}, {2, 1, 1, 10}};
        for (int i = 0; i < 20; ++i) EXPECT_EQ(rollOne(wheel, game.random).srcID, 2);
    });
}

TEST_F(World, DailyLimitsResetTheNextDay) {
    TestClient anna(server);
    anna.logIn("anna");
    server.visit([](Game& game) {
        game.act(*game.accounts.byName("anna"), [](RequestContext& context) {
            DailyLimit spins(context, "spins");
            // Uses 2 of 3. Two more would make 4 and are refused, as is a negative amount, and
            // neither refusal changes the count.
            spins.use(3, 2);
            EXPECT_THROW(spins.use(3, 2), Refusal);
            EXPECT_THROW(spins.use(3, -1), Refusal);
            EXPECT_EQ(spins.used(), 2);
            EXPECT_EQ(DailyLimit(context, "eggs").used(), 0);
            context.game.scheduler.set(context.game.now() + oneDay);
            // The same object now reports 0, so the day is compared when the count is read, not
            // when the object is made.
            EXPECT_EQ(spins.used(), 0);
        });
    });
}

TEST_F(World, RichOrderFillsTheAccount) {
    // The order works before the first log-in and creates the account. The first password used
    // then becomes the account's own, which is why the other one is refused.
    server.order("for anna rich");
    TestClient anna(server);
    EXPECT_EQ(anna.logIn("anna", "first").newbie_step(), 120);
    EXPECT_FALSE(TestClient::check(server, "anna", "other").contains("account"));
    const auto state = anna.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg());
    server.visit([&](Game&) { EXPECT_EQ(levelOf(state), 80); });  // needs the game tables
    ASSERT_EQ(state.lineup().players_size(), 11);

    // The server accepts the line-up, and worn equipment is in the bag.
    wire::FormationPlayerReqMsg lineup;
    lineup.set_formation_id(state.lineup().form_id());
    for (const std::string& id : state.lineup().players()) lineup.add_player_ids()->set_player_id(id);
    *lineup.mutable_fetter_player_ids() = state.lineup().substitution_players();
    EXPECT_EQ(anna.ask<wire::FormationPlayerRspMsg>(lineup).err_code(), 0);
    // Takes the first player of the line-up, who has to be among the account's players for the
    // next lines.
    const auto star = std::ranges::find(state.players(), state.lineup().players(0), &wire::Player::id);
    EXPECT_EQ(star->equips_size(), 4);
    for (const auto& worn : star->equips())
        EXPECT_EQ(std::ranges::count(state.equip_bag(), worn.id(), &wire::AdditionInfo::id), 1);
    EXPECT_EQ(anna.ask<wire::ClubInfoRspMsg>(wire::ClubInfoReqMsg()).err_code(), 0);

    server.order("quietly for anna give 9000002 5");
    // Something obtained quietly is still sent, but with a source for which no reward panel is
    // shown.
    EXPECT_FALSE(ObtainSource::hasRewardPanel(anna.receive<wire::ObtainRspMsg>().source_id()));
    // Comes last because this order disconnects the client.
    server.order("for anna train 30");
    EXPECT_TRUE(anna.closed());
}

TEST(WorldClock, TimersFollowTheInjectedClock) {
    // Atomic because the server reads the clock from its own thread. It is declared before the
    // server, which uses it until its end.
    std::atomic<std::int64_t> time = oneDay;
    Server::Options options;
    options.clock = [&] { return time.load(); };
    Server server(options);
    fired.clear();
    server.visit([](Game& game) { game.scheduler.after(1000, [&] { fired.push_back({"due", game.now()}); }); });
    // The list is checked before each advance: it must be empty at 0 and at 999 ms, and the timer
    // must run at exactly 1000.
    for (const std::int64_t passed : {999, 1}) {
        EXPECT_EQ(fired, std::vector<FiredEvent>());
        time += passed;
        server.visit([](Game& game) { game.scheduler.runDue(); });
    }
    EXPECT_EQ(fired, (std::vector<FiredEvent>{{"due", oneDay + 1000}}));
}
