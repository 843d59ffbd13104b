/*
 * Holds one segment of a match and plays it frame by frame. setRawData() reads the file and takes
 * sides, positions and duration from its header; initRawData() then hands the bytes to the
 * caller's decoder and reads the first frame, and nextFrame() goes on until the last. Each frame
 * updates the ball's motion, the players' places and who has the ball before the analyzer looks
 * for events.
 */
#include "data/match/MatchSegment.h"

#include "runtime/base/Bytes.h"

#include <cmath>
#include <utility>

namespace korvale {
namespace {

constexpr float rollPerMetre = 150;       // degrees per metre
constexpr int controlDistance = 2;        // metres
constexpr float maxControlHeight = 2.6f;  // a higher ball isn't under anybody's control

// Two position codes of this formation are swapped.
std::string corrected(const std::string& position, const std::string& formation) {
    if (formation != "343") return position;
    return position == "LWB" ? "CFC" : position == "CFC" ? "LWB" : position;
}

}  // namespace

MatchSegment::MatchSegment(Plan plan)
    : url(std::move(plan.url)),
      events(plan.statsText, plan.frameCount, plan.kickOffTeam),
      half(plan.half),
      halfFrames(plan.halfFrames),
      kickOffTeam(plan.kickOffTeam),
      frameCount(plan.frameCount) {}

void MatchSegment::setRawData(std::vector<std::uint8_t> file) {
    rt::Bytes bytes(file);
    const SegmentHeader header = SegmentHeader::read(bytes);
    // If one of the two reads throws, no member has changed yet.
    SegmentFrames::read(bytes);
    goalSide = header.goal;
    frameCount = header.frameCount / 3 * 3;
    // With 198 of 900 frames this is 9.9, rounded up to 10 minutes. Rounding up also keeps a short
    // segment from getting 0, which stands for a file that isn't loaded.
    duration = int(std::ceil(double(halfMinutes) * frameCount / std::max(halfFrames, frameCount)));
    for (int i = 0; i < playerSlots; ++i) {
        const SegmentHeader::Slot& slot = header.slots[i];
        playerTeamIds[i] = slot.side;
        playerPositions[i] = corrected(slot.position, slot.side < 0 ? header.kickOffFormation : header.otherFormation);
    }
    rawData_ = std::move(file);
}

bool MatchSegment::isInGoal() const {
    const KickEvent* shot = events.goal();
    return scorer() != 0 && shot && frame > shot->frame && std::abs(ballPos.x) > PitchZone::HALFWIDTH;
}

int MatchSegment::namedPlayerId() const {
    if (isInGoal()) return events.goal()->hasPlayer() ? events.goal()->playerId : -1;
    return -ballPos.y < maxControlHeight ? ballControlPlayerId : -1;
}

// Call it once after setRawData(): it converts the sides in place, and with a kickOffTeam of 1 a
// second call would swap them back.
void MatchSegment::initRawData(MatchDecoder& decoder) {
    // In the file, -1 is the side that kicks off.
    for (int& team : playerTeamIds) team = team < 0 ? kickOffTeam : -kickOffTeam;
    decoder.lib.setCalc3D(true);
    decoder.lib.initRawData(rawData_);
    decoder.lib.setKickOffTeam(kickOffTeam);
    decoder.lib.reset();
    readFrame(decoder);
}

bool MatchSegment::nextFrame(MatchDecoder& decoder) {
    // The call that reads the last frame still returns true; the one after it returns false.
    if (finished) return false;
    readFrame(decoder);
    return true;
}

void MatchSegment::readFrame(MatchDecoder& decoder) {
    decoder.lib.readNextFrame();
    decoder.lib.getFrameData(0, decoder.frame);
    finished = decoder.frame.isLast();
    const glm::vec3 place = decoder.frame.ball();
    const glm::vec3 step = place - (frame == 0 ? glm::vec3(0) : ballPos);
    // ballDelta still holds the previous frame's step here, so this must come before its update
    // below.
    ballSpeedChange = std::hypot(step.x - ballDelta.x, step.z - ballDelta.z);
    prevBallPos = frame == 0 ? place : ballPos;
    ballPos = place;
    if (frame > 0) {
        ballDelta = step;
        ballSpinX -= step.z * rollPerMetre;
        // A step of 0.2 metres along x adds 30 degrees.
        ballSpinZ += step.x * rollPerMetre;
    }
    for (int i = 0; i < playerSlots; ++i) playerPos[i] = decoder.frame.player(i);
    findControl();
    // Needs this frame's positions and its number, so it comes after them and before the
    // increment.
    analyzer.update(frame);
    ++frame;
}

// Distances are compared in whole metres. If both sides are equally near, nobody has the ball.
void MatchSegment::findControl() {
    int home = 9999, away = 9999;
    for (int i = 0; i < playerSlots; ++i) {
        const float distance = std::abs(ballPos.x - playerPos[i].x) + std::abs(ballPos.z - playerPos[i].z);
        const bool isHome = playerTeamIds[i] == side::Home;
        int& best = isHome ? home : away;
        // The best distance is cut to whole metres: after a player at 3.7, one at 3.2 is passed
        // over and one at 2.9 wins.
        if (distance >= float(best)) continue;
        best = int(distance);
        (isHome ? ballNearestPlayerAId : ballNearestPlayerBId) = i;
    }
    possessionSide = home < away && home < controlDistance   ? side::Home
                     : away < home && away < controlDistance ? side::Away
                                                             : 0;
    ballControlPlayerId = possessionSide == 0            ? -1
                          : possessionSide == side::Home ? ballNearestPlayerAId
                                                         : ballNearestPlayerBId;
}

}  // namespace korvale
