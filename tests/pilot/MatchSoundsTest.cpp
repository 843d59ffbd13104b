/*
 * Plays a newbie match through the whole client and checks which sounds survive a suspension. The
 * script logs in and waits for the team introduction, where the reference count of the crowd sound
 * is taken as the baseline. Later counts are compared with it, once during the match and once
 * after the match has been skipped to its end.
 */
#include "data/device/SoundManager.h"
#include "data/user/NewbieStep.h"
#include "modules/match/MatchGame.h"
#include "pilot/TestHome.h"
#include "runtime/files/Package.h"
#include "runtime/skin/Library.h"
#include "tools/pilot/Pilot.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace korvale::pilot {
namespace {

TEST(MatchSounds, CrowdReturnsWithTheClientAndMusicWithTheFarewell) {
    TestHome home;
    Pilot pilot{{.storage = home.path, .shots = {}, .package = rt::builtPackage()}};
    pilot.run(fmt::format("server newbie {}", NewbieStepEnum::FirstHalf));
    pilot.run(R"(click GameNoticePanel/closeBtn
type mcLogin/txtAccount anna
type mcLogin/txtPassWord secret
click mcLogin/btnLogin
gone loginReg
click btnLogin
wait TeamIntroReport)");
    const rt::SoundPtr crowd = rt::library().sound("Sound_Game_Bg1");
    // Has to be read before the crowd starts, or a playing instance would be part of the baseline.
    const long silent = crowd.use_count();  // each playing instance holds one more reference
    const auto playing = [&] {
        SoundManager::instance().playClick();  // releases the sounds that have ended
        return crowd.use_count() - silent;
    };
    pilot.run("suspend 2\nwait MatchHeadInfo\nseconds 4");
    EXPECT_EQ(playing(), 1);
    // A second suspension must neither lose the crowd nor start it twice.
    pilot.run("suspend 2\nseconds 3");
    EXPECT_EQ(playing(), 1);
    EXPECT_FALSE(SoundManager::instance().musicPlaying());

    MatchGame::instance().skipToEnd();
    pilot.run("suspend 1\nexpect GuideMessageView/*/txtMessage1 可惜*\nseconds 3");
    EXPECT_EQ(playing(), 0);
    EXPECT_TRUE(SoundManager::instance().musicPlaying());
}

}  // namespace
}  // namespace korvale::pilot
