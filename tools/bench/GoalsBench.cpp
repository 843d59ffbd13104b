/*
 * Plays simulated matches and follows each goal as the client would show it. GoalCounts turns a
 * segment with a goal into the client's MatchSegment, decodes it frame by frame and moves the
 * camera along. At the end it looks whose name is shown and where the scorer appears on the
 * screen. The sums are printed as shares of all goals.
 */
#include "data/match/MatchSegment.h"
#include "data/tables/squad/TacticsConfig.h"
#include "render3d/Camera.h"
#include "runtime/display/Geometry.h"
#include "server/match/Files.h"
#include "tools/bench/Bench.h"

#include <array>

// Counts whose name the client shows after a goal, and where the cheering scorer stands on a 16:9 screen.
namespace korvale::bench {
namespace {
namespace simulation = server::match;

constexpr int matchesCounted = 100;
constexpr std::array formations{442, 451, 433, 343, 352, 541, 532};
constexpr float aspect = 16.f / 9;

// In design units, from the skins of the goal's word and the scorer's banner.
constexpr rt::Rect word{360, 64, 562, 160}, banner{0, 552, 830, 132}, screen{0, 0, 1280, 720};

struct GoalCounts {
    double goals = 0, scorerNamed = 0, opponentNamed = 0, behindWord = 0, behindBanner = 0, outside = 0;

    void watch(const simulation::Record& record) {
        for (const simulation::Segment& segment : record.segments) {
            const simulation::SegmentPlan& plan = segment.stretch;
            // Segments without a goal must be left out here, because watchGoal() uses the goal
            // event without checking that there is one.
            if (!plan.goal) continue;
            const simulation::Teams& teams = record.terms.teams;
            // The simulation's segment is put into the form the client reads. The simulation
            // counts halves from 0 and the client's segment from 1, hence the added one.
            MatchSegment shown({.url = {},
                                .statsText = simulation::statisticsText(segment, teams),
                                .frameCount = segment.frameCount,
                                .kickOffTeam = plan.kickOff == simulation::homeSide ? side::Home : side::Away,
                                .half = plan.half + 1,
                                .halfFrames = record.frameCount(plan.half)});
            shown.setRawData(simulation::segmentFile(segment, teams));
            watchGoal(shown);
        }
    }

private:
    void watchGoal(MatchSegment& segment) {
        MatchDecoder decoder;
        segment.initRawData(decoder);
        decoder.lib.setCalc3D(false);
        MatchCameraControl camera(aspect);
        camera.followView();
        // The camera is updated before the first step to another frame, so the opening frame
        // counts too. The loop ends when nextFrame() has no further frame.
        do camera.update(1.0 / frameRate, &segment.ballPos);
        while (segment.nextFrame(decoder));
        // The last frame is shown for some seconds.
        for (int i = 0; i < frameRate; ++i) camera.update(1.0 / frameRate, &segment.ballPos);

        ++goals;
        const std::size_t scorer = std::size_t(segment.events.goal()->playerId);
        const int named = segment.namedPlayerId();
        scorerNamed += named == int(scorer);
        // A negative id means that no name is shown. It must be ruled out before the id serves as
        // an index.
        opponentNamed += named >= 0 && segment.playerTeamIds[std::size_t(named)] != segment.playerTeamIds[scorer];
        constexpr float chest = 0.9f;
        const glm::vec3 at = segment.playerPos[scorer];
        const glm::vec2 seen = camera.project({at.x, -chest, at.z});
        // Maps the camera's range of -1 to 1 to design units and turns y over, since the screen
        // counts downwards. A point seen at (0, 0.5) lands at (640, 180), which is inside the
        // word's rectangle.
        const rt::Point place{(seen.x + 1) / 2 * screen.width, (1 - seen.y) / 2 * screen.height};
        behindWord += word.contains(place);
        behindBanner += banner.contains(place);
        outside += !screen.contains(place);
    }
};

const Area goals("goals on the screen", [] {
    const TacticsConfig noTables;  // the players' positions don't matter
    GoalCounts counts;
    for (int number = 1; number <= matchesCounted; ++number) {
        simulation::MatchSetup terms{.seed = std::uint32_t(number), .teams = {}};
        // The two sides take formations three places apart in the list of seven. In match 1, side
        // 0 gets index 1, which is 451, and side 1 gets index 4, which is 352.
        for (const int side : {simulation::homeSide, simulation::awaySide})
            terms.teams[std::size_t(side)].formation = formations[std::size_t(number + 3 * side) % formations.size()];
        counts.watch(play(terms));
    }
    const auto share = [&](const char* what, double part) { print(what, 100 * part / counts.goals, "%"); };
    share("the scorer's name is shown", counts.scorerNamed);
    share("an opponent's name is shown", counts.opponentNamed);
    share("the scorer cheers behind the word", counts.behindWord);
    share("the scorer cheers behind the banner", counts.behindBanner);
    share("the scorer cheers outside the picture", counts.outside);
});

}  // namespace
}  // namespace korvale::bench
