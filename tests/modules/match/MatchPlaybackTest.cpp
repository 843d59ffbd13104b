/*
 * Plays short generated matches from files and compares the signals of MatchPlayback, collected as
 * words in `news`, with the expected sequence. begin() writes the segments, builds the match from
 * them, connects the signals and starts; until() then runs frames until a condition holds. After
 * the first half the playback waits for startSecondHalf(), so a test that wants the whole match
 * has to call it or skip to the end. The GameLib tests at the end decode a single segment without
 * any playback.
 */
#include "SampleMatch.h"
#include "data/match/GameLib.h"
#include "modules/match/MatchPlayback.h"
#include "runtime/TestRuntime.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"

#include <fmt/format.h>
#include <glm/geometric.hpp>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <optional>

namespace korvale {
namespace {

struct MatchPlaybackTest : testing::Test {
    TestRuntime machine;
    rt::UrlLoader loader{machine.frames};
    // The process id keeps test processes that run at the same time out of each other's files.
    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / fmt::format("match-{}", getpid());
    std::unique_ptr<MatchData> match;
    // Built from `*match` and declared after it, so that it is destroyed first.
    std::optional<MatchPlayback> playback;
    std::vector<std::string> news;

    void SetUp() override { std::filesystem::create_directories(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }

    void begin(const std::vector<SampleMatch::Segment>& segments) {
        MatchTeamData home, away;
        home.kit.clothColor = 0xFFFFFF;
        away.teamId = side::Away;
        match = MatchReplayBuilder::buildFromBattle(home, away, SampleMatch::write(folder, segments));
        playback.emplace(*match);
        // The handlers below copy this lambda, because they are called long after begin() has
        // returned.
        const auto say = [this](std::string what) { news.push_back(std::move(what)); };
        // All signals are connected before load() and start(), so that none can be missed.
        playback->kickedOff.connect(machine.scope, [=](int half) { say(fmt::format("kick-off {}", half)); });
        playback->scored.connect(machine.scope, [=](int side) { say(side == side::Home ? "home" : "away"); });
        playback->halfTime.connect(machine.scope, [=, this] { say(fmt::format("half {}", clock)); });
        // Adds no news of its own; the minute is kept for the text of the half-time entry.
        playback->clockChanged.connect(machine.scope, [this](int minute, int) { clock = minute; });
        playback->broken.connect(machine.scope, [=] { say("broken"); });
        playback->ended.connect(machine.scope, [=] { say("end"); });
        playback->load();
        playback->start();
    }
    int clock = 0;

    // Runs match time faster than real time, and pauses it while files are read on background threads.
    template <class F>
    void until(F holds) {
        // The limit of 20,000 steps, about 11 minutes of match time, lets a stuck playback fail in
        // the following checks instead of hanging the test.
        for (int i = 0; i < 20'000 && !holds(); ++i) {
            rt::stepUntil(machine.frames, [this] { return !machine.frames.hasExternalWork(); });
            machine.run(rt::Seconds(1.0 / 30));
        }
    }
    bool isOver() const { return !news.empty() && news.back() == "end"; }
};

constexpr int home = side::Home, away = side::Away;

TEST_F(MatchPlaybackTest, EmitsTheRecordedEventsInOrder) {
    // The third number is seen from the side that kicks off: {2, away, 1, 120} is a home goal and
    // {2, away, -1, 60} an away goal, which makes 2:1 in the end.
    begin({{1, home, -1, 120}, {1, away, 0, 90}, {2, away, 1, 120}, {2, away, -1, 60}, {2, home, 0, 90}});
    EXPECT_EQ(match->stats.home.goals + match->stats.away.goals, 3);
    until([&] { return news.size() == 3; });
    EXPECT_EQ(news, (std::vector<std::string>{"kick-off 1", "home", "half 46"}));
    playback->startSecondHalf();
    until([&] { return isOver(); });
    EXPECT_EQ(news, (std::vector<std::string>{"kick-off 1", "home", "half 46", "kick-off 2", "home", "away", "end"}));
    EXPECT_EQ(playback->homeScore(), match->stats.home.goals);
    EXPECT_EQ(playback->awayScore(), match->stats.away.goals);
}

// The screen for substitutions may be opened during the celebration of the last goal of a half.
TEST_F(MatchPlaybackTest, HalvesEndAfterAPause) {
    begin({{1, home, -1, 120}, {2, away, -1, 90}});
    const auto pauseAfterGoal = [&](const std::string& goal) {
        until([&] { return news.back() == goal; });
        // Time stands still while this object lives. Twenty seconds bring no further news, and the
        // match goes on when the lambda returns.
        const MatchPlayback::Pause pause = playback->pause();
        machine.run(rt::Seconds(20));
        EXPECT_EQ(news.back(), goal);
    };
    // There must be some news first, since pauseAfterGoal() looks at news.back(), which is
    // undefined for an empty vector.
    until([&] { return !news.empty(); });
    pauseAfterGoal("home");
    until([&] { return news.size() == 3; });
    EXPECT_EQ(news.back(), "half 45");
    playback->startSecondHalf();
    pauseAfterGoal("away");
    // Kick-off, goal and half time, then kick-off, goal and end.
    until([&] { return news.size() == 6; });
    EXPECT_EQ(news.back(), "end");
}

TEST_F(MatchPlaybackTest, GoalsCountBeforeTheCelebrationEnds) {
    begin({{1, home, -1, 120}, {1, away, 0, 90}, {2, away, 0, 90}});
    until([&] { return news.size() == 2; });
    EXPECT_EQ(news.back(), "home");
    EXPECT_FALSE(playback->segment()->finished);
    EXPECT_TRUE(playback->isMoving() && playback->isCheering());
    EXPECT_EQ(playback->segment()->namedPlayerId(), playback->segment()->events.goal()->playerId);
    // The next segment of the same half is recognised by its address, which differs from that of
    // the first one.
    until([&] { return playback->segment()->half == 1 && playback->segment() != match->segments.front().get(); });
    EXPECT_FALSE(playback->isCheering());
    EXPECT_EQ(playback->homeScore(), 1);
}

TEST_F(MatchPlaybackTest, SkippedGoalsAreTakenFromTheRecord) {
    begin({{1, home, -1, 120}, {1, away, 0, 90}, {2, away, 1, 120}, {2, away, -1, 60}, {2, home, 0, 90}});
    for (MatchTeamData* team : {&match->homeTeam, &match->awayTeam})
        for (int i = 0; i < 11; ++i) {
            MatchPlayerData& man = team->players.emplace_back();
            man.name = std::to_string(i);
            man.icon = "face" + man.name;
            man.playerId = 100 + i;
        }
    // Ids start at 100, so 107 is the home player named "7". The away side gets no such list, and
    // its scorer must come from the slot in the segment's statistics.
    match->goalA = {100, 107};
    // One home goal counts as already seen, at 1234 s = 20'34". Skipping must keep it and add just
    // the second one, taken from goalA[1].
    match->stats.homeScorers.emplace_back("seen", "", 1234);
    playback->skipToEnd();
    EXPECT_EQ(playback->homeScore(), 2);
    EXPECT_EQ(playback->awayScore(), 1);
    const MatchData::GoalLists goals = match->goalLists();
    ASSERT_EQ(goals.home.size(), 2);
    ASSERT_EQ(goals.away.size(), 1);
    EXPECT_EQ(goals.home[0].shootTime, "20'34\"");
    EXPECT_EQ(goals.home[1].playerName, "7");
    EXPECT_EQ(goals.home[1].icon, "face7");
    EXPECT_EQ(goals.away[0].playerName, "0");  // found by his slot
    // Times are compared as text, which works here because the minutes have two digits on both
    // sides.
    EXPECT_GT(goals.home[1].shootTime, "45");
    EXPECT_GT(goals.away[0].shootTime, goals.home[1].shootTime);
}

TEST_F(MatchPlaybackTest, EndsOnceAfterErrorsAndSkips) {
    const std::vector<SampleMatch::Segment> plan{{1, home, -1, 90}, {1, away, 0, 90}, {2, away, 0, 90}};
    const struct {
        const char* what;
        // Resizing to 900 bytes leaves fewer than eight frames, as a frame takes 116 bytes: 6 for
        // the ball and 5 for each of 22 players.
        std::function<void(const std::filesystem::path&)> harm;
    } cases[]{
        {"missing", [](const auto& file) { std::filesystem::remove(file); }},
        {"short", [](const auto& file) { std::filesystem::resize_file(file, 900); }},
        {"garbage", [](const auto& file) { std::ofstream(file) << "<html>502</html>"; }},
    };
    for (const auto& fault : cases) {
        SCOPED_TRACE(fault.what);
        news.clear();
        SampleMatch::write(folder, plan);
        begin(plan);
        // The harm is done after begin(), which writes the files anew. It hits the second segment,
        // so the first goal is still reported and then the match breaks off without a second half.
        fault.harm(folder / "s2.bin");
        until([&] { return isOver(); });
        EXPECT_EQ(news, (std::vector<std::string>{"kick-off 1", "home", "broken", "end"}));
    }
    // Frames between the kick-off and the skip, to catch the playback in different states.
    for (const int frames : {0, 20, 100, 190, 260, 330, 500}) {
        SCOPED_TRACE(frames);
        news.clear();
        begin(plan);
        until([&] { return !news.empty(); });
        for (int i = 0; i < frames; ++i) machine.run(rt::Seconds(1.0 / 30));
        playback->skipToEnd();
        // Ten more seconds would reveal a second "end" from something left running.
        machine.run(rt::Seconds(10));
        EXPECT_EQ(std::ranges::count(news, "end"), 1);
        EXPECT_EQ(news.back(), "end");
    }
}

// At frame numbers around 2000, float rounding may already yield the next frame, which doesn't exist after the last
// one.
TEST(GameLib, FreezesAtTheEndOfASegment) {
    GameLib decoder;
    decoder.initRawData(SampleMatch::file({1, side::Home, 0, 2000}));
    decoder.setCalc3D(true);
    decoder.reset();
    FrameData end, beyond;
    while (!end.isLast()) {
        decoder.readNextFrame();
        decoder.getFrameData(0, end);
    }
    // Counted from zero, the last frame is 1999. Floats just below 2000 lie about 0.00012 apart,
    // so 1999 + 0.99999 rounds to 2000, a frame that doesn't exist.
    decoder.getFrameData(0.99999f, beyond);
    EXPECT_NEAR(end.bones(0)[bone::Hips][0].x, beyond.bones(0)[bone::Hips][0].x, 0.05f);
}

TEST(GameLib, PlayersWalkToTheirBenchesAtHalfTime) {
    GameLib decoder;
    decoder.initRawData(SampleMatch::file({1, side::Home, 0, 30}));
    decoder.setCalc3D(true);
    decoder.reset();
    decoder.readNextFrame();
    FrameData before, now;
    decoder.getFrameData(0, before);
    decoder.dismiss();
    // Forty seconds in single frames; the limit on each step's distance catches players who jump
    // instead of walking.
    for (int i = 0; i < 40 * frameRate; ++i) {
        decoder.rest(1.f / frameRate);
        decoder.getFrameData(0, now);
        for (int slot = 0; slot < playerSlots; ++slot)
            ASSERT_LT(glm::distance(now.player(slot), before.player(slot)), 0.15f) << slot;
        // After the swap `before` holds the newest positions, which is why the checks after the
        // loop read it and not `now`.
        std::swap(now, before);
    }
    for (int slot = 0; slot < playerSlots; ++slot) {
        EXPECT_NEAR(before.player(slot).z, -32.5f, 0.2f);
        // Home slots come first and sit on the side of negative x.
        EXPECT_EQ(before.player(slot).x < 0, slot < teamSlots);
    }
    decoder.readNextFrame();  // the next half starts at its own positions
    decoder.getFrameData(0, now);
    EXPECT_GT(now.player(0).z, -30);
}

}  // namespace
}  // namespace korvale
