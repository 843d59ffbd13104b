#include "modules/match/MatchSoundPlayer.h"
#include "runtime/Machine.h"
#include "runtime/files/Zip.h"
#include "runtime/skin/Library.h"
#include "runtime/sound/Tone.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(MatchSoundPlayer, TheCrowdDrawsBreathBetweenScreams) {
    Machine machine;
    rt::Sounds sounds(rt::Sounds::Output::None, machine.frames);
    rt::Library library;
    const std::filesystem::path zip =
        std::filesystem::path(testing::TempDir()) / fmt::format("screams-{}.zip", getpid());
    const rt::Data tone = rt::test::toneFile(60);
    library.load("gameSound", rt::zipOf(zip, {{"Sound_Game_Scream.wav", {tone.begin(), tone.end()}}}));
    std::filesystem::remove(zip);
    const rt::SoundPtr scream = library.sound("Sound_Game_Scream");
    const long silent = scream.use_count();  // each time that it plays it is held once more

    MatchSoundPlayer player;
    MatchSegment segment({});
    segment.ballPos = {35, 0, 5};
    const struct { int seconds, least, most; } rounds[]{{3, 1, 1}, {30, 5, 9}};
    for (const auto& round : rounds) {
        for (int frame = 0; frame < 30 * round.seconds; ++frame) {
            segment.possessionSide =
                frame % 5 == 0 ? 0 : side::Home;  // he loses the ball for a moment, again and again
            player.updateFrame(segment);
            machine.run(rt::Millis(33));  // a frame
        }
        EXPECT_GE(scream.use_count() - silent, round.least) << round.seconds;
        EXPECT_LE(scream.use_count() - silent, round.most) << round.seconds;
    }
}

}  // namespace
}  // namespace korvale
