#pragma once

#include "data/match/PitchZone.h"
#include "runtime/base/Signal.h"

#include <cstddef>
#include <cstdint>

namespace korvale {

class MatchSegment;
struct KickEvent;

// Events for the commentary.
enum class MatchEvent : std::uint8_t {
    carryBallLongTime,
    carryBallLongTime1,
    carryBallLongTime2,
    kick,
    offSide,
    foul,
    longShoot,
    headShoot,
    shoot,
    goal,
    shootOnCrossbar,
    shootOnPost,
    shootOnTarget,
    assist,
    cornerKick,
    intercept,
    save,
    longPassOtherSide,
    clearKick,
    longPassToWing,
    longPassToPenaltyArea,
    longPassForward,
    longPass,
    shortPassesInMid,
    passToPenaltyArea,
    passBackGK,
    passBack,
    passSuccess,
    shootOut,
    shootOut1,
    shootOut2,
    shootOut3,
    shootOut4,
    outGateKick,
    outCornerKick,
    outThrowIn,
    enterBottom,
    enterWing,
    breakToPenaltyArea
};

// Detects these events in the touches and positions of a segment while it is played.
class MatchEventAnalyzer {
public:
    explicit MatchEventAnalyzer(MatchSegment& segment) : segment_(segment) {}

    rt::Signal<MatchEvent, int> happened;  // with the slot of the player

    void update(int frame);  // call it for each frame, after the positions have been read

private:
    const KickEvent& current() const;
    const KickEvent* next() const;
    int sideOf(const KickEvent& kick) const;
    bool isKeeper(const KickEvent& kick) const;
    int nextIn(int frame) const;  // frames until the next touch; 0 if there is none

    void report(MatchEvent event);
    void followCarrier(int frame);
    void classify();
    void classifyShot();
    void classifyPass();
    bool longPass(const KickEvent& to);
    bool shortPass(const KickEvent& to);
    bool followsTeamMate() const;
    bool goesIntoArea() const;
    int possessionFrames() const;
    bool isOffSide(const KickEvent& receiver) const;
    void watchBall();
    void watchCarrier();

    MatchSegment& segment_;
    std::size_t currentIndex_ = 0, nextIndex_ = 0;
    PitchZone from_, to_;  // of the current touch and the next one
    int ballOwner_ = -1;
    bool out_ = false, goalSeen_ = false, offSide_ = false, foulPending_ = false;
};

}  // namespace korvale
