/*
 * Feeds match events to a MatchCommentary and compares the clips it speaks, in order, with the
 * expected names. The fixture supplies the clip source and the random value, so a test sets
 * `chance` and `now`, reports events with tell() and reads the outcome through said(), which moves
 * the reporter and the machine on frame by frame. The reporter remembers what it has said, so
 * rounds that share a reporter are separated by beginSegment().
 */
#include "data/tables/Load.h"
#include "data/tables/texts/SoundConfigData.h"
#include "modules/match/MatchCommentary.h"
#include "runtime/TestRuntime.h"
#include "runtime/sound/Tone.h"

#include <gtest/gtest.h>

#include <optional>

namespace korvale {
namespace {

using E = MatchEvent;

// Each clip lasts a second; `chance` replaces the random numbers.
struct Commentary : testing::Test {
    // Declared before `sounds`, which is constructed from its frames.
    TestRuntime machine;
    rt::Sounds sounds{rt::Sounds::Output::None, machine.frames};
    SoundConfigData tables;
    std::map<std::string, rt::SoundPtr, std::less<>> clips;
    double chance = 0;
    std::optional<MatchCommentary> reporter;
    MatchCommentary::Moment now{.minute = 5};

    void SetUp() override {
        load(&SoundConfigData::loadOtherSounds, "otherSounds", R"(
            <o id="shoot" count="1"/><o id="intercept" count="2"/><o id="passSuccess" count="1"/>
            <o id="clearKick" count="1"/><o id="assist" count="1"/><o id="goal_1" count="1"/><o id="goal_2" count="1"/>
            <o id="time44_21" count="1"/><o id="headSucess" count="4"/>
            <o id="offSide" count="2147483647"/>)");
        load(&SoundConfigData::loadPlayerNameSounds, "playerNameSounds",
             R"(<p playerId="7" common="1" excitement="0"/>)");
        reporter.emplace(
            MatchCommentary::Source{[this](std::string_view clip) {
                                        // try_emplace keeps the first tone made for a name, so
                                        // asking again returns the same sound.
                                        return clips.try_emplace(std::string(clip), rt::test::tone(1)).first->second;
                                    },
                                    [this] { return chance; }});
        step();
    }
    void step(int frames = 1) {
        for (int i = 0; i < frames; ++i) reporter->update(now), machine.run(rt::Seconds(1.0 / 30));
    }
    // Returns the clips played from now on, until none is left.
    std::string said() {
        std::string all;
        // 100 steps of 1/30 s are about 3.3 s, enough for three clips in a row. A clip stays
        // current for some 30 steps, so it is added just once, when the text doesn't already end
        // with it; a clip repeated directly after itself would not show up twice.
        for (int i = 0; i < 100; ++i) {
            step();
            const std::string clip = reporter->currentClip();
            if (!clip.empty() && !all.ends_with(clip)) all += (all.empty() ? "" : " ") + clip;
        }
        return all;
    }
};

TEST_F(Commentary, PlaysTheMostUrgentClips) {
    // In the second case intercept_1 is already playing and clearKick waits, until the equally
    // urgent assist takes its place.
    const struct {
        const char* what;
        std::vector<E> events;
        std::string said;
    } cases[] = {
        {"one after another", {E::intercept, E::clearKick}, "intercept_1 clearKick_1"},
        {"equally urgent: the later one", {E::intercept, E::clearKick, E::assist}, "intercept_1 assist_1"},
        {"less urgent than the waiting one", {E::intercept, E::assist, E::clearKick}, "intercept_1 assist_1"},
        {"a shot interrupts", {E::intercept, E::clearKick, E::shoot}, "shoot_1"},
        {"no clips for this event", {E::save}, ""},
        {"a wrong number of clips", {E::offSide}, "offSide_1"},
        {"each goal has its own", {E::goal, E::goal}, "goal_1_1 goal_2_1"},
    };
    for (const auto& round : cases) {
        SCOPED_TRACE(round.what);
        reporter->beginSegment();
        for (const E event : round.events) reporter->tell(event, 3, 1);
        EXPECT_EQ(said(), round.said);
    }
}

TEST_F(Commentary, RepeatsNoClipWithinASegment) {
    reporter->tell(E::shoot, 3, 1);
    EXPECT_EQ(said(), "shoot_1");
    reporter->tell(E::shoot, 3, 1);
    EXPECT_EQ(said(), "");
    reporter->beginSegment();
    reporter->tell(E::shoot, 3, 1);
    EXPECT_EQ(said(), "shoot_1");
}

TEST_F(Commentary, CallsPlayersByTheirNames) {
    chance = 0.6;
    reporter->tell(E::shoot, 3, 7);
    // The name replaces shoot_1, which therefore is still unsaid when player 8, who has no row in
    // the name table, shoots next.
    EXPECT_EQ(said(), "playerName_7");
    reporter->tell(E::shoot, 3, 8);
    EXPECT_EQ(said(), "shoot_1");
}

TEST_F(Commentary, RemarksOnTheScoreBeforeHalfTime) {
    chance = 0.6;
    // No event is told here: said() passes `now` to update(), and that alone triggers the remark.
    // The score 1:2 finds the row ending in 21, while 1:4 has no row and stays silent.
    now = {.minute = 46, .half = 1, .homeScore = 1, .awayScore = 2, .halfLength = 47};
    EXPECT_EQ(said(), "time44_21_1");
    reporter->beginSegment();
    now.awayScore = 4;
    EXPECT_EQ(said(), "");
}

}  // namespace
}  // namespace korvale
