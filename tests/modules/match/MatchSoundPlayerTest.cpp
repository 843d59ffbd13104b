/*
 * Drives MatchSoundPlayer frame by frame with a segment whose ball is held still at one spot, and
 * finds out indirectly what is playing: by the references to a sound, or by the channels that are
 * left. The one-minute sounds outlast the runs, so a started sound doesn't vanish from the count
 * by itself.
 */
#include "modules/match/MatchSoundPlayer.h"
#include "runtime/TestRuntime.h"
#include "runtime/files/Zip.h"
#include "runtime/skin/Library.h"
#include "runtime/sound/Tone.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace korvale {
namespace {

// With long sounds, so that each one plays until it is stopped.
struct MatchSoundPlayerTest : testing::Test {
    MatchSoundPlayerTest() {
        // The sounds reach the library through a real zip file, which can be deleted as soon as
        // load() has returned.
        const std::filesystem::path zip =
            std::filesystem::path(testing::TempDir()) / fmt::format("stadium-{}.zip", getpid());
        const rt::Data tone = rt::test::toneFile(60);
        const std::string file(tone.begin(), tone.end());
        library.load("gameSound", rt::zipOf(zip, {{"Sound_Game_Scream.wav", file}, {"Sound_Game_Goal1.wav", file}}));
        std::filesystem::remove(zip);
    }

    TestRuntime machine;
    rt::Sounds sounds{rt::Sounds::Output::None, machine.frames};
    rt::Library library;
};

TEST_F(MatchSoundPlayerTest, ScreamsAreSeparatedByPauses) {
    const rt::SoundPtr scream = library.sound("Sound_Game_Scream");
    const long silent = scream.use_count();  // each playing instance holds one more reference

    MatchSoundPlayer player;
    MatchSegment segment({});
    segment.ballPos = {35, 0, 5};
    // The counts add up over both rounds: 33 seconds are shorter than one sound, so the scream of
    // the first round is still among the 5 to 9 of the second.
    const struct { int seconds, least, most; } rounds[]{{3, 1, 1}, {30, 5, 9}};
    for (const auto& round : rounds) {
        for (int frame = 0; frame < 30 * round.seconds; ++frame) {
            // Possession drops out in one frame of five. If each return started a scream, three
            // seconds would yield far more than the one allowed.
            segment.possessionSide = frame % 5 == 0 ? 0 : side::Home;  // loses the ball briefly, again and again
            player.updateFrame(segment);
            machine.run(rt::Millis(33));  // a frame
        }
        EXPECT_GE(scream.use_count() - silent, round.least) << round.seconds;
        EXPECT_LE(scream.use_count() - silent, round.most) << round.seconds;
    }
}

TEST_F(MatchSoundPlayerTest, StopAllEndsTheCheering) {
    const rt::SoundPtr other = rt::test::tone(1);
    // Fills the mixer until it refuses another sound; the number of accepted ones is the number of
    // free channels.
    const auto free = [&] {
        std::size_t count = 0;
        while (sounds.play(other)) ++count;
        machine.run(rt::Millis(1100));  // until they have ended
        return count;
    };
    auto player = std::make_unique<MatchSoundPlayer>();
    MatchSegment segment({});
    segment.ballPos = {35, 0, 5};
    segment.possessionSide = side::Home;
    player->updateFrame(segment);
    player->playGoalCheer();
    player->stopAll();
    machine.run(rt::Millis(2100));
    // Two channels stay taken as long as the player exists, even after stopAll(). Destroying it
    // gives them back.
    EXPECT_EQ(free(), rt::Sounds::maxChannels - 2);
    player.reset();
    machine.run(rt::Millis(2100));
    EXPECT_EQ(free(), rt::Sounds::maxChannels);
}

}  // namespace
}  // namespace korvale
