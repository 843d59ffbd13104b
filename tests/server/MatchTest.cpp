/*
 * Plays simulated matches from fixed seeds and checks them both as the server keeps them and as
 * the client reads them. Segments are written to the client's file format and statistics text,
 * parsed with the client's readers and compared with the counts in the record. Further tests look
 * at the decoded skeletons of diving keepers, at the mean position under different attitudes, and
 * at a substitution made over the protocol while a match is being watched.
 */
#include "data/match/GameLib.h"
#include "data/match/SegmentData.h"
#include "data/match/SegmentEvents.h"
#include "runtime/base/Bytes.h"
#include "server/TestClient.h"
#include "server/features/Feature.h"
#include "server/match/Files.h"
#include "server/match/Record.h"
#include "server/rivals/Opponents.h"

#include "match.pb.h"

#include <glm/geometric.hpp>
#include <glm/vec2.hpp>
#include <gtest/gtest.h>

#include <array>
#include <cmath>

using namespace korvale;
using namespace korvale::server;

namespace {

constexpr std::array formations{442, 451, 433, 343, 352, 541, 532};

// The seed picks both formations, and the shift by 3 keeps them different: seed 5 gives
// formations[5] = 541 at home and formations[8 % 7] = 451 away. The power multiplies the home
// side's strength only, so 3 means 3000 against 1000.
match::MatchSetup terms(std::uint32_t seed, double power = 1) {
    return {.seed = seed,
            .teams = {{{.formation = formations[seed % 7], .strength = 1000 * power},
                       {.formation = formations[(seed + 3) % 7], .strength = 1000}}}};
}

int sideFor(int side) {  // the client's number for a side
    return side == match::homeSide ? -1 : 1;
}

// Reads a segment as the client does. Its statistics must be those that the server counted, and the movements of ball
// and keeper must be plausible.
void checkSegment(const match::Segment& segment, const match::Teams& teams) {
    rt::Bytes file(match::segmentFile(segment, teams));
    // The header has to be read before the frames, as both are taken one after the other from the
    // same bytes.
    const SegmentHeader header = SegmentHeader::read(file);
    const SegmentFrames frames = SegmentFrames::read(file);
    const match::SegmentPlan& stretch = segment.stretch;
    // Seen from the side that kicks off: -1 if it scores, 1 if the other side does, and 0 without
    // a goal.
    EXPECT_EQ(header.goal, !stretch.goal ? 0 : stretch.attack == stretch.kickOff ? -1 : 1);
    EXPECT_EQ(header.frameCount, int(frames.size()));
    EXPECT_EQ(header.frameCount % 3, 0);
    EXPECT_EQ(header.slots[10].position, "GK");
    // Half a pitch of 105 by 68 metres, with 10 cm to spare.
    for (std::size_t f = 0; f < frames.size(); ++f)
        for (const SegmentFrames::Player& player : frames.players[f])
            ASSERT_TRUE(std::abs(player.x) < 52.6 && std::abs(player.z) < 34.1);
    // A ball beyond 57.5 is accepted only while it is higher than 0.5.
    for (const SegmentFrames::Ball& ball : frames.balls)
        ASSERT_TRUE(std::abs(ball.x) < 57.5 || ball.height > 0.5);  // stays inside the boards
    const int end = int(frames.size()) - 1;
    const auto toBall = [&](std::size_t slot, int frame) {  // from the player
        const SegmentFrames::Player& at = frames.players[std::size_t(frame)][slot];
        const SegmentFrames::Ball& ball = frames.balls[std::size_t(frame)];
        return glm::vec2(ball.x - at.x, ball.z - at.z);
    };
    if (stretch.goal) {
        // The side that kicks off plays towards positive x. Multiplying x by this sign lets the
        // checks below treat both directions alike.
        const float towards = stretch.attack == stretch.kickOff ? 1 : -1;
        EXPECT_GT(frames.balls.back().x * towards, 52.5);  // in the net
        // Half the width of a goal, which is 7.32 m.
        EXPECT_LT(std::abs(frames.balls.back().z), 3.66);
        for (const SegmentFrames::Ball& ball : frames.balls)
            EXPECT_TRUE(ball.x * towards < 52.5 || ball.height < 2.44);  // below the crossbar
        const std::size_t beaten = std::size_t(match::keeperOf(match::otherSide(stretch.attack)));
        EXPECT_GT(glm::length(toBall(beaten, end)), 2);
        // Starts at the last event, so the whole flight of the ball into the net is covered; the
        // last frame has the stricter check above.
        for (int frame = segment.events.back().frame; frame < end; ++frame)
            EXPECT_GT(glm::length(toBall(beaten, frame)), 0.2);  // doesn't pass through the keeper
    } else if (const match::Event& save = segment.events.back(); save.is(match::Event::Pass)) {
        // A segment without a goal that ends with a pass ends in the hands of the keeper, who is
        // the man of that last event.
        const std::size_t keeper = std::size_t(save.slot);
        EXPECT_LT(glm::length(toBall(keeper, end)), 1.4);  // held by the keeper
        EXPECT_LT(frames.balls.back().height, 1.1);
        // Counted from the end, the events are the shot, the catch and the keeper's pass, so at
        // least three must exist.
        const int caught = segment.events.end()[-2].frame, shot = segment.events.end()[-3].frame;
        const auto dives = [&](const SegmentFrames::Players& men) { return men[keeper].motion == int(Motion::Dive); };
        // A diving keeper may reach the ball in other ways, so its direction is checked only if he
        // never dives in this segment.
        if (std::ranges::none_of(frames.players, dives)) {
            // The direction from the keeper to the ball just before the shot, with length 1. The
            // product below is therefore a distance along it: the ball may be at most 0.3 behind
            // him just before the catch.
            const auto way = glm::normalize(toBall(keeper, shot - 1));
            EXPECT_GT(glm::dot(toBall(keeper, caught - 1), way), -0.3);  // not caught behind the keeper's back
        }
    }

    // The text is parsed with the length of the segment and the side that kicks off, in the
    // client's numbering of sides.
    SegmentEvents events(match::statisticsText(segment, teams), header.frameCount, sideFor(stretch.kickOff));
    for (const int side : {match::homeSide, match::awaySide}) {
        const SideStats& read = events.stats.of(sideFor(side));
        const match::Counts& counted = segment.counts[std::size_t(side)];
        EXPECT_EQ(read.goals, int(stretch.goal && stretch.attack == side));
        EXPECT_EQ(read.shoots, counted.shots);
        EXPECT_EQ(read.shootsOnTarget, counted.onTarget);
        EXPECT_EQ(read.intercepts, counted.won);
        EXPECT_EQ(read.passes, counted.passes);
    }
    ASSERT_EQ(events.kicks.size(), segment.events.size());
    // Starting at -1 admits a kick in frame 0. After that the frames must strictly rise, so two
    // kicks can't share one.
    int last = -1;
    for (const KickEvent& kick : events.kicks) {
        EXPECT_GT(kick.frame, last);
        EXPECT_LT(kick.frame, header.frameCount);
        last = kick.frame;
        if (!kick.is(KickEvent::Shoot)) continue;
        // The event belongs to the frame in which the ball leaves, because its speed there sets the volume.
        const auto speedAt = [&](int frame) {
            // The way covered since the previous frame, along the ground only, times the frame
            // rate gives the speed per second. A shot in frame 0 would have no previous frame.
            const SegmentFrames::Ball &from = frames.balls[std::size_t(frame - 1)],
                                      &to = frames.balls[std::size_t(frame)];
            return std::hypot(to.x - from.x, to.z - from.z) * float(frameRate);
        };
        EXPECT_GT(speedAt(kick.frame), 9);
    }
    // Without a goal, goal() has to be null; with one, the scorer must belong to the attacking
    // side.
    EXPECT_EQ(events.goal() != nullptr, stretch.goal);
    if (const KickEvent* goal = events.goal()) {
        EXPECT_EQ(match::sideOf(goal->playerId), stretch.attack);
    }
}

}  // namespace

TEST(MatchSimulation, ClientReadsTheCountedStatistics) {
    Server tables;
    tables.visit([](Game&) {
        // With seven formations, 21 seeds use each home formation three times. Every third seed
        // makes the home side three times as strong, and those seven seeds again cover each
        // formation once, since 3 and 7 have no common divisor.
        for (std::uint32_t seed = 1; seed <= 21; ++seed) {
            SCOPED_TRACE(seed);
            const match::Record record = match::play(terms(seed, seed % 3 == 0 ? 3 : 1));
            // No half has the number -1, so the first segment counts as the start of a half and
            // the home side is expected to kick off.
            int half = -1, kickOff = match::homeSide;
            for (const match::Segment& segment : record.segments) {
                if (segment.stretch.half != half)
                    kickOff = (half = segment.stretch.half) == 0 ? match::homeSide : match::awaySide;
                EXPECT_EQ(segment.stretch.kickOff, kickOff);
                // The side that conceded kicks off next; 1 - attack swaps the sides 0 and 1.
                // Without a goal the expected side stays as it is until the half changes.
                if (segment.stretch.goal) kickOff = 1 - segment.stretch.attack;
                checkSegment(segment, record.terms.teams);
            }
            EXPECT_EQ(half, 1);
            EXPECT_FALSE(record.segments.back().stretch.goal);
        }
    });
}

TEST(MatchSimulation, KeepersLieStillAfterADive) {
    Server tables;
    tables.visit([](Game&) {
        int dives = 0;
        for (std::uint32_t seed = 1; seed <= 7; ++seed) {
            const match::Record record = match::play(terms(seed));
            for (const match::Segment& segment : record.segments) {
                const int keeper = match::keeperOf(match::otherSide(segment.stretch.attack));
                const auto dive = std::ranges::find_if(segment.frames, [&](const match::Frame& frame) {
                    return frame.men[std::size_t(keeper)].motion == Motion::Dive;
                });
                // Looks 22 frames after the first frame of the dive, and again 20 frames later. A
                // dive at frame 100 compares 122 with 142, so the segment must have more than 142
                // frames. Without a dive the search gives the end, and the index lies past the
                // frames.
                const int lies = int(dive - segment.frames.begin()) + 22;
                if (lies + 20 >= segment.frameCount) continue;
                ++dives;
                GameLib decoder;
                decoder.setCalc3D(true);
                decoder.initRawData(match::segmentFile(segment, record.terms.teams));
                // The decoder only steps forwards, so each call begins anew and reads frame + 1
                // frames to arrive at the wanted index.
                const auto lieAt = [&](int frame) {  // from the hips to the head
                    decoder.reset();
                    for (int i = 0; i <= frame; ++i) decoder.readNextFrame();
                    FrameData data;
                    decoder.getFrameData(0, data);
                    const Bones bones = data.bones(keeper);
                    // The points stand to the left of the bones as row vectors, with 1 as the
                    // fourth component so that the bones' translation counts.
                    return glm::normalize(glm::vec4(0, 1.7f, 0, 1) * bones[bone::Head] -
                                          glm::vec4(0, 1, 0, 1) * bones[bone::Hips]);
                };
                // A product of two unit vectors above 0.99 allows a turn of about 8 degrees
                // between the two moments.
                EXPECT_GT(glm::dot(lieAt(lies), lieAt(lies + 20)), 0.99f) << seed;
            }
        }
        // Guards against a test that passes because hardly any segment was long enough to be
        // compared.
        EXPECT_GT(dives, 5);
    });
}

TEST(MatchSimulation, DefendingTeamsStandDeeper) {
    const auto meanPosition = [](match::Attitude attitude) {  // of the home side, in cm towards the other goal
        double sum = 0, count = 0;
        for (std::uint32_t seed = 1; seed <= 20; ++seed) {
            match::MatchSetup setup = terms(seed);
            // Only the home side's attitude differs between the two calls; seeds, formations and
            // strengths are the same, so the means can be compared.
            setup.teams[match::homeSide].attitude = attitude;
            for (const match::Segment& segment : match::play(setup).segments)
                for (const match::Frame& frame : segment.frames)
                    for (const int slot : match::fieldOf(match::homeSide)) {
                        const int x = frame.men[std::size_t(slot)].x;
                        // Positive x points towards the goal that the side kicking off attacks.
                        // When the away side kicks off, the home side's x is turned round: -500
                        // counts as 500.
                        sum += segment.stretch.kickOff == match::homeSide ? x : -x;
                        ++count;
                    }
        }
        return sum / count;
    };
    // The defending team must stand at least one metre deeper on average.
    EXPECT_LT(meanPosition(match::Attitude::Defending), meanPosition(match::Attitude::Attacking) - 100);
}

TEST(MatchSimulation, SubstituteScoresTheRemainingGoals) {
    Server server;
    server.order("for anna rich");
    TestClient anna(server);
    anna.logIn("anna");
    wire::BattleProcessReqMsg watch;
    wire::SubstituteReqMsg change;
    std::int32_t substitute = 0;
    server.visit([&](Game& game) {
        Account& own = *game.accounts.byName("anna");
        // Plays the match directly in the server, where the result with its scorers can be seen.
        // The client later asks for the same battle by its id.
        const Result result = game.battles.play(sideOf(game, own), sideOf(game, *game.accounts.byId(1)));
        watch.set_battle_id(result.battleId);
        // Replaces the first scorer by a substitute of the same position.
        auto& state = game.part<wire::EnterGameRspMsg>(own);
        // Leads from a player's own id to his entry in the tables, because the scorers are listed
        // by configId while the lineup holds own ids. The id must belong to a player of this
        // account.
        const auto whoIs = [&](const std::string& id) {
            return PlayerConfig::instance().getPlayerConfig(findPlayer(state, id)->srcid());
        };
        const auto& eleven = state.lineup().players();
        // Needs a goal by the home side, otherwise at(0) throws.
        const std::string& down = *std::ranges::find(eleven, result.home.scorers.at(0),
                                                     [&](const std::string& id) { return whoIs(id)->configId; });
        const auto& bench = state.lineup().substitution_players();
        const std::string& up =
            *std::ranges::find(bench, whoIs(down)->pos, [&](const std::string& id) { return whoIs(id)->pos; });
        change.add_down_player_ids(down);
        change.add_up_player_ids(up);
        substitute = whoIs(up)->configId;
    });
    EXPECT_EQ(anna.ask<wire::SubstituteRspMsg>(change).err_code(), errors::MatchIsOver);  // it isn't watched yet

    const auto record = anna.ask<wire::BattleProcessRspMsg>(watch);
    // The URL field holds JSON whose battleJson is itself a string of JSON, hence two parses.
    const auto course =
        nlohmann::json::parse(nlohmann::json::parse(record.battle_url()).at("battleJson").get<std::string>());
    const std::string base = course.at("baseUrl").get<std::string>();
    // Cuts off scheme and host, as the test's client takes only a path.
    const std::string folder = base.substr(base.find("/battle"));
    httplib::Client http = TestClient::http(server);
    EXPECT_EQ(http.Get(folder + "/1.bin")->status, 200);
    EXPECT_EQ(http.Get(folder + "/99.bin")->status, 404);

    // New tactics at half-time are accepted, but the client has already loaded the second half.
    wire::ChallengeTacticsReqMsg tactics;
    tactics.set_tacitcs_id(8);  // defensive
    EXPECT_EQ(anna.ask<wire::ChallengeTacticsRspMsg>(tactics).err_code(), 0);
    // Compares the serialised bytes, which covers each field of the record at once.
    EXPECT_EQ(anna.ask<wire::BattleProcessRspMsg>(watch).SerializeAsString(), record.SerializeAsString());

    EXPECT_EQ(anna.ask<wire::SubstituteRspMsg>(change).left_time(), 2);
    EXPECT_EQ(anna.ask<wire::SubstituteRspMsg>(change).err_code(), errors::LineupIncomplete);  // already on the pitch
    const auto changed = anna.ask<wire::BattleProcessRspMsg>(watch);
    // The number of goals stays; only who scored them may change.
    EXPECT_EQ(changed.goal_a_size(), record.goal_a_size());
    EXPECT_EQ(changed.goal_a(0), substitute);  // the substitute scores instead

    // Ends the match with an answer for the eleven players, after which a change is refused once
    // more.
    wire::UpdatePlayerStatusReqMsg end;
    end.set_type(1);
    EXPECT_EQ(anna.ask<wire::UpdatePlayerStatusRspMsg>(end).players_size(), 11);
    EXPECT_EQ(anna.ask<wire::SubstituteRspMsg>(change).err_code(), errors::MatchIsOver);
}
