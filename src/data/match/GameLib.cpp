/*
 * Turns the recorded frames of a match into positions and poses for any time between two frames.
 * Reading a segment first marks the players' motions, then works out facing, step phase and speed
 * frame by frame, since a facing depends on the one before. Playback steps with readNextFrame(),
 * and getFrameData() mixes that frame with the next one without changing any state of its own. The
 * time passed to rest() keeps figures moving while the frame stands still, and drives their walk
 * to the benches once dismissedAt_ is set.
 */
#include "data/match/GameLib.h"

#include "runtime/base/Bytes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace korvale {
namespace {

constexpr float frameTime = 1.f / frameRate;
constexpr float pi = std::numbers::pi_v<float>;
constexpr float turnStep = 12 * pi / 180;                   // maximum rotation per frame
constexpr float looksAtBall = 2.6f, keeperLooksAtBall = 4;  // slower players look at the ball
constexpr float eyeHeight = 1.8f;                           // height of the position that is reported for a player
constexpr int kickLeaves = 6;                               // frames from the start of a kick until the ball leaves
constexpr int diverRises = 57;                              // frames from the start of a dive until the keeper gets up
constexpr float gravity = 9.81f;

float between(float from, float to) {  // the signed difference between two angles, at most half a turn
    return std::remainder(to - from, 2 * pi);
}
// Turns the shorter way round: from 3.0 to -3.0 the difference is about 0.28, not -6, so with
// `most` at 0.2 the result is 3.2. Results aren't wrapped to one turn.
float turnedTo(float to, float from, float most) {
    return from + std::clamp(between(from, to), -most, most);
}

}  // namespace

void GameLib::initRawData(std::span<const std::uint8_t> file) {
    rawData_.assign(file.begin(), file.end());
    readSegment();
}

void GameLib::addRawData(std::span<const std::uint8_t> more) {
    rawData_.insert(rawData_.end(), more.begin(), more.end());
    // Reads everything again from the start, as motions and speeds near the old end depend on the
    // frames that follow.
    readSegment();
}

void GameLib::readSegment() {
    rt::Bytes bytes(rawData_);
    const SegmentHeader header = SegmentHeader::read(bytes);
    frames_ = SegmentFrames::read(bytes);
    // Clears the marks of an earlier reading; markMotions() only sets them.
    moments_.assign(frames_.size(), {});
    for (int slot = 0; slot < playerSlots; ++slot) {
        // Needed before precomputeFrames(), which also relies on the motions from markMotions().
        keepers_[slot] = header.slots[slot].position == FormationConst::keeper;
        markMotions(slot);
        precomputeFrames(slot);
    }
    reset();
}

// Each motion lasts for its full duration, whether the data mark one frame of it or all.
void GameLib::markMotions(int slot) {
    std::uint8_t before = 0;
    for (std::size_t i = 0; i < frames_.size(); ++i) {
        const SegmentFrames::Player& player = frames_.players[i][slot];
        // Only a change of value starts a motion: 0, 5, 5, 0 starts one, at the first 5.
        const bool begins = player.motion != before && player.motion > 0 && player.motion <= int(lastMotion);
        before = player.motion;
        if (!begins) continue;
        const auto motion = Motion(player.motion);
        // The motion is marked some frames early so that it can blend in, but never before frame
        // 0.
        const std::size_t lead = std::min(i, std::size_t(motionBlendIn(motion) / frameTime));
        const float length = motionDuration(motion);
        // A motion without a finite duration lasts to the end of the segment.
        const std::size_t end =
            std::isfinite(length) ? std::min(frames_.size(), i + std::size_t(length / frameTime)) : frames_.size();
        // A later motion overwrites the rest of an earlier one. In the lead-in, `since` lies ahead
        // of the frame, which gives poseOf() a negative time.
        for (std::size_t k = i - lead; k < end; ++k) {
            moments_[k][slot].motion = motion;
            moments_[k][slot].since = std::int16_t(i);
        }
    }
}

void GameLib::precomputeFrames(int slot) {
    const std::size_t last = frames_.size() - 1;
    const auto at = [&](std::size_t i) -> const SegmentFrames::Player& { return frames_.players[i][slot]; };
    constexpr std::size_t around = 2;  // frames before and after, used to measure the speed
    // The offset by slot keeps the players from running in step.
    float phase = float(slot) * 0.37f, facing = 0;
    for (std::size_t i = 0; i <= last; ++i) {
        // The window shrinks at both ends: frame 10 is measured over 8 to 12, frame 0 over 0 to 2.
        // The speed is therefore divided by the actual number of frames.
        const std::size_t from = i < around ? 0 : i - around, to = std::min(last, i + around);
        const float dx = at(to).x - at(from).x, dz = at(to).z - at(from).z;
        const float speed = to > from ? std::hypot(dx, dz) / (float(to - from) * frameTime) : 0;
        const float wanted = desiredFacing(slot, i, speed, std::atan2(dz, dx));
        // The first frame has no predecessor and takes the wanted direction at once. After that, a
        // quarter turn needs 8 frames at 12 degrees each.
        facing = i == 0 ? wanted : turnedTo(wanted, facing, turnStep);
        // Running more than 108 degrees away from the facing plays the steps in reverse. At 0.3 or
        // slower, the heading means too little to decide this.
        const bool backwards = speed > 0.3f && std::abs(between(facing, std::atan2(dz, dx))) > pi * 0.6f;
        phase += (backwards ? -1.f : 1.f) * speed * frameTime / stepCycle(speed);

        Moment& moment = moments_[i][slot];
        moment.facing = facing;
        moment.phase = phase;
        moment.speed = speed;
        if (moment.motion == Motion::Dive) {
            // The side of a dive follows from where the ball is 12 frames after its start, seen
            // from the keeper's place at the start.
            const std::size_t since = std::size_t(moment.since), later = std::min(last, since + 12);
            const float x = frames_.balls[later].x - at(since).x, z = frames_.balls[later].z - at(since).z;
            // In the lead-in, the facing at `since` isn't computed yet, so the frame's own is
            // used.
            const float look = moments_[std::min(since, i)][slot].facing;
            // The part of the way that is across the line of sight: with a look of 0, a ball at z
            // = -2 mirrors the dive, one at z = 2 doesn't.
            moment.mirrored = -std::sin(look) * x + std::cos(look) * z < 0;
        }
    }
}

// The direction in which a player looks: at the ball, along his run, or to where he plays the ball.
float GameLib::desiredFacing(int slot, std::size_t frame, float speed, float heading) const {
    // The motion is known for all frames by now, but the facing only for those before `frame`.
    const Moment& moment = moments_[frame][slot];
    const auto& ball = frames_.balls;
    const std::size_t last = frames_.size() - 1, since = std::size_t(moment.since);
    // A diving keeper can't turn.
    if (moment.motion == Motion::Dive && frame > since && frame < since + diverRises)
        return moments_[frame - 1][slot].facing;
    if ((moment.motion == Motion::Kick || moment.motion == Motion::Header) && frame < since + 14) {
        // The kicker looks where the ball goes, measured over the 4 frames after it leaves. If it
        // hardly moves in them, the rules below apply.
        const std::size_t leaves = std::min(last, since + kickLeaves), later = std::min(last, leaves + 4);
        const float x = ball[later].x - ball[leaves].x, z = ball[later].z - ball[leaves].z;
        if (std::hypot(x, z) > 0.3f) return std::atan2(z, x);
    }
    if (speed > (keepers_[slot] ? keeperLooksAtBall : looksAtBall)) return heading;
    const SegmentFrames::Player& self = frames_.players[frame][slot];
    return std::atan2(ball[frame].z - self.z, ball[frame].x - self.x);
}

void GameLib::readNextFrame() {
    // Stays on the last frame once that is reached.
    frame_ = std::min(frame_ + 1, int(frames_.size()) - 1);
    restedHere_ = 0;
    dismissedAt_.reset();
}

void GameLib::rest(float seconds) {
    // rested_ runs on across frames for the idle movement; restedHere_ starts again with each
    // frame.
    rested_ += seconds;
    restedHere_ += seconds;
}

// `time` is in frames.
Pose GameLib::poseOf(int slot, float time) const {
    // Rounding may already have reached the next frame.
    const std::size_t last = frames_.size() - 1, i = std::min(std::size_t(time), last), next = std::min(i + 1, last);
    const Moment &a = moments_[i][slot], &b = moments_[next][slot];
    // For a time of 7.25, i is 7 and the share 0.25.
    const float share = time - float(i);
    const float seconds = time * frameTime;
    // Computed even during a motion, as motionPose() needs it as well.
    const Pose run = runPose(std::lerp(a.phase, b.phase, share), std::lerp(a.speed, b.speed, share),
                             seconds + rested_ + float(slot) * 0.7f);
    if (a.motion == Motion::Move) return run;
    // Only on the last frame does resting carry a motion on; elsewhere it stands still with the
    // play.
    const float since = seconds - float(a.since) * frameTime + (next == i ? restedHere_ : 0);
    if (!a.mirrored) return motionPose(a.motion, since, run);
    // The run is mirrored before and the result after, so the motion changes sides while the run
    // keeps its own.
    return motionPose(a.motion, since, run.mirrored()).mirrored();
}

// The benches stand on both sides of the halfway line, on the camera's side.
void GameLib::walkOff(int slot, FigurePlacement& at, Pose& pose) const {
    constexpr float pace = 2.8f, turning = 6, nearLine = -32.5f, firstSeat = 4, nextSeat = 1.2f, starts = 0.12f;
    // Players leave one after the other: slot 2 starts 0.24 seconds after slot 0.
    const float time = restedHere_ - *dismissedAt_ - starts * float(slot % 7);
    // Slot 2 gets the seat at 4 + 2 * 1.2 = 6.4 from the halfway line.
    const float seat = firstSeat + nextSeat * float(slot % teamSlots);
    const float x = (slot < teamSlots ? -seat : seat) - at.x, z = nearLine - at.z, way = std::hypot(x, z);
    if (time <= 0 || way < 0.1f) return;
    // For a way of 14, the player arrives after 5 seconds; at 6 seconds, `gone` is 14 and `there`
    // is 1.
    const float gone = std::min(pace * time, way), there = std::max(time - way / pace, 0.f);
    at.x += x * gone / way;
    at.z += z * gone / way;
    // He first turns towards his way and, only after arriving, to face the pitch: until then
    // `there` is 0 and the outer call changes nothing.
    at.facing = turnedTo(pi / 2, turnedTo(std::atan2(z, x), at.facing, turning * time), turning * there);
    // The steps fade out within a third of a second after the arrival.
    const float speed = pace * std::max(1 - 3 * there, 0.f);
    pose = Pose::mix(pose, runPose(gone / stepCycle(pace), speed, rested_), std::min(2 * time, 1.f));
}

void GameLib::getFrameData(float delta, FrameData& output) const {
    // Before the first readNextFrame() there is nothing to write.
    if (frame_ < 0) return;
    const std::size_t i = std::size_t(frame_), next = std::min(i + 1, frames_.size() - 1);
    // Changing ends is half a turn about the centre: x and z change sign, and pi is added to the
    // facing.
    const float turn = turned_ ? -1.f : 1.f;
    const auto mixed = [&](float a, float b) { return std::lerp(a, b, delta); };
    output.setLast(next == i);
    const SegmentFrames::Ball &ball = frames_.balls[i], &later = frames_.balls[next];
    // A keeper who walks off drops the ball.
    const float falls = dismissedAt_ ? gravity / 2 * std::pow(restedHere_ - *dismissedAt_, 2.f) : 0;
    // The ball stops falling at its radius, or at its recorded height if that is lower. Half a
    // second after the dismissal it has fallen about 1.23.
    const float high = mixed(ball.height, later.height), height = std::max(high - falls, std::min(high, ballRadius));
    // Heights are negative in the output, for the players as well.
    output.setBall({turn * mixed(ball.x, later.x), -height, turn * mixed(ball.z, later.z)});
    for (int slot = 0; slot < playerSlots; ++slot) {
        const SegmentFrames::Player &player = frames_.players[i][slot], &then = frames_.players[next][slot];
        const Moment &now = moments_[i][slot], &soon = moments_[next][slot];
        // The facing is mixed through between(), so it passes the jump from pi to -pi the short
        // way.
        FigurePlacement at{turn * mixed(player.x, then.x), turn * mixed(player.z, then.z),
                           now.facing + between(now.facing, soon.facing) * delta + (turned_ ? pi : 0)};
        Pose pose = calc3D_ ? poseOf(slot, float(i) + delta) : Pose();
        // Works on the turned position, so a team's bench stays on the same side whether or not
        // the ends are changed.
        if (dismissedAt_) walkOff(slot, at, pose);
        output.setPlayer(slot, {at.x, -eyeHeight, at.z});
        if (calc3D_) output.setBones(slot, placeBones(pose, at));
    }
}

}  // namespace korvale
