#pragma once

#include "data/match/FrameData.h"
#include "data/match/Motion.h"
#include "data/match/SegmentData.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace korvale {

// The decoder of match data: it takes a segment at a time and gives one frame after another.
//
//     lib.initRawData(file), lib.setKickOffTeam(side), lib.reset();
//     lib.readNextFrame(), lib.getFrameData(0, frame);  // until `frame.isLast()`
class GameLib {
public:
    // Throws EndOfData or BadEntry; the segment before stays then.
    void initRawData(std::span<const std::uint8_t> file);
    void setKickOffTeam(int side) { turned_ = side > 0; }
    void setCalc3D(bool on) { calc3D_ = on; }  // whether frames carry bones
    void reset() { frame_ = -1; }

    void readNextFrame();
    // Everybody stays at his place for so long, but breathes, and goes on with what he did at the end.
    void rest(float seconds);
    // The half is over: who rests from here on walks to his side's bench meanwhile.
    void dismiss() { dismissedAt_ = restedHere_; }
    // `delta`: how far on the way to the frame that follows, 0 to 1.
    void getFrameData(float delta, FrameData& output) const;

private:
    // A player's moment of the segment, worked out beforehand.
    struct Moment {
        float facing = 0, phase = 0, speed = 0;
        std::int16_t since = 0;  // the frame on which his latest motion began
        Motion motion = Motion::Move;
        bool mirrored = false;
    };
    using Moments = std::array<Moment, playerSlots>;

    void precomputeFrames(int slot);
    void markMotions(int slot);
    float desiredFacing(int slot, std::size_t frame, float speed, float heading) const;
    Pose poseOf(int slot, float time) const;
    void walkOff(int slot, FigurePlacement& at, Pose& pose) const;

    SegmentFrames frames_;
    std::array<bool, playerSlots> keepers_{};
    std::vector<Moments> moments_;
    int frame_ = -1;
    float rested_ = 0, restedHere_ = 0;  // in the segment; on this frame
    std::optional<float> dismissedAt_;   // of that
    bool turned_ = false, calc3D_ = false;
};

}  // namespace korvale
