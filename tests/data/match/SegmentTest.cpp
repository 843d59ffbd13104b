/*
 * Decodes generated sample matches and checks the goals, kick-offs, poses and stoppage time
 * derived from them. A segment gets its statistics on construction and its file by setRawData();
 * initRawData() then prepares the decoder, and nextFrame() advances both until the file ends. The
 * last two tests use the decoder library and the timer directly.
 */
#include "data/Entries.h"
#include "data/match/GameTimer.h"
#include "data/match/MatchSegment.h"
#include "modules/match/SampleMatch.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

MatchSegment segmentOf(const SampleMatch::Segment& sample, int halfFrames = 0) {
    return MatchSegment({.url = {},
                         .statsText = SampleMatch::stats(sample),
                         .kickOffTeam = sample.kickOff,
                         .half = sample.half,
                         .halfFrames = halfFrames});
}

TEST(MatchSegment, ConvertsKickOffSidesToHomeAndAway) {
    // A goal of -1 is scored by the side that kicks off, 1 by the other side and 0 by nobody. So
    // after an away kick-off with -1, the away side scores and home kicks off next. Without a
    // goal, the kick-off stays where it was.
    const struct {
        int kickOff, goal, homeGoals, awayGoals, next, scorer;
    } cases[]{{side::Home, -1, 1, 0, side::Away, side::Home},
              {side::Home, 1, 0, 1, side::Home, side::Away},
              {side::Away, -1, 0, 1, side::Home, side::Away},
              {side::Away, 0, 0, 0, side::Away, 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.kickOff << " " << c.goal);
        const SampleMatch::Segment sample{1, c.kickOff, c.goal, 90};
        MatchSegment segment = segmentOf(sample);
        const SegmentStats& stats = segment.events.stats;
        EXPECT_EQ(stats.home.goals, c.homeGoals);
        EXPECT_EQ(stats.away.goals, c.awayGoals);
        EXPECT_EQ(stats.kickOffTeam, c.next);
        segment.setRawData(SampleMatch::file(sample));
        EXPECT_EQ(segment.scorer(), c.scorer);

        MatchDecoder decoder;
        segment.initRawData(decoder);
        while (segment.nextFrame(decoder)) {
        }
        EXPECT_EQ(segment.frame, 90);
        EXPECT_EQ(segment.playerTeamIds[0], side::Home);
        // The team with the kick-off attacks; home plays towards positive x.
        EXPECT_GT(-c.kickOff * segment.ballPos.x, 30);
    }
}

TEST(MatchSegment, FeetStayOnTheGround) {
    const SampleMatch::Segment sample{1, side::Home, -1, 120};
    MatchSegment segment = segmentOf(sample);
    segment.setRawData(SampleMatch::file(sample));
    MatchDecoder decoder;
    segment.initRawData(decoder);
    while (segment.nextFrame(decoder))
        for (int slot = 0; slot < playerSlots; ++slot) {
            const Bones bones = decoder.frame.bones(slot);
            float lowest = 9;
            for (const float forward : {-0.08f, 0.145f}) {  // heel and ball of the foot
                // The 1 in the last place applies the translation of the bone, and the vector
                // stands on the left because the matrices expect rows. y points down, so the
                // height is -y.
                const glm::vec3 left = glm::vec4(forward, 0, legAside, 1) * bones[bone::LeftFoot];
                const glm::vec3 right = glm::vec4(forward, 0, -legAside, 1) * bones[bone::RightFoot];
                lowest = std::min({lowest, -left.y, -right.y});
            }
            ASSERT_GT(lowest, -0.02f) << "slot " << slot << ", frame " << segment.frame;
            ASSERT_LT(lowest, 1.1f) << "slot " << slot << ", frame " << segment.frame;
        }
}

TEST(GameLib, AddedDataCompletesASegment) {
    const std::vector<std::uint8_t> file = SampleMatch::file({1, side::Home, 0, 90});
    const std::span whole(file);
    GameLib decoder;
    // The decoder keeps these 1000 bytes despite the exception, and addRawData() appends the rest.
    EXPECT_THROW(decoder.initRawData(whole.first(1000)), BadEntry);
    decoder.addRawData(whole.subspan(1000));
    decoder.resetPvp();
    FrameData frame;
    int frames = 0;
    // Nothing has been read into the frame before the first pass, so isLast() isn't asked then.
    // The last frame is counted, too.
    for (; frames == 0 || !frame.isLast(); ++frames) {
        decoder.readNextFrame();
        decoder.getFrameData(0, frame);
    }
    EXPECT_EQ(frames, 90);
}

TEST(GameTimer, EstimatesStoppageTimeFromLoadedAndMissingSegments) {
    std::vector<std::unique_ptr<MatchSegment>> half;
    for (int i = 0; i < 3; ++i)
        half.push_back(std::make_unique<MatchSegment>(
            MatchSegment::Plan{.url = {}, .statsText = {}, .half = 1, .halfFrames = 2700}));
    const auto read = [&](std::size_t i, int frames, int minutes) {
        half[i]->frameCount = frames;
        half[i]->duration = minutes;
    };
    read(0, 999, 17);
    read(1, 999, 17);
    // The two loaded segments take 34 minutes for 1998 of 2700 frames. At this pace the missing
    // 702 frames add about 12, which makes 46 minutes, 1 more than the 45 of a half. The second
    // call shows that estimating doesn't change the result.
    EXPECT_EQ(GameTimer::stoppageTime(half, 1), 1);
    EXPECT_EQ(GameTimer::stoppageTime(half, 1), 1);
    read(2, 702, 14);
    // Now the real lengths count: 17 + 17 + 14 = 48, which is 3 over 45.
    EXPECT_EQ(GameTimer::stoppageTime(half, 1), 3);
}

}  // namespace
}  // namespace korvale
