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

// The decoder of match data. It reads one segment at a time and returns its frames in order:
//
//     lib.initRawData(file), lib.setKickOffTeam(side), lib.reset();
//     lib.readNextFrame(), lib.getFrameData(0, frame);  // until `frame.isLast()`
class GameLib {
public:
    // Throws EndOfData or BadEntry; the previous segment is kept then.
    void initRawData(std::span<const std::uint8_t> file);
    // Appends more of the file, also after initRawData() has thrown, and reads all of it again.
    void addRawData(std::span<const std::uint8_t> more);
    void setKickOffTeam(int side) { turned_ = side > 0; }
    void setCalc3D(bool on) { calc3D_ = on; }  // whether frames contain bones
    void reset() { frame_ = -1; }
    void resetPvp() { reset(); }

    void readNextFrame();
    // Advances the animation, but not the match: players stay in place and finish the motion that they are in.
    void rest(float seconds);
    // Ends the half: from now on, rest() lets the players walk to their benches.
    void dismiss() { dismissedAt_ = restedHere_; }
    // `delta`: interpolation towards the next frame, from 0 to 1.
    void getFrameData(float delta, FrameData& output) const;

private:
    // The precomputed animation state of a player in one frame.
    struct Moment {
        float facing = 0, phase = 0, speed = 0;
        std::int16_t since = 0;  // the frame at which his latest motion started
        Motion motion = Motion::Move;
        bool mirrored = false;
    };
    using Moments = std::array<Moment, playerSlots>;

    void readSegment();
    void precomputeFrames(int slot);
    void markMotions(int slot);
    float desiredFacing(int slot, std::size_t frame, float speed, float heading) const;
    Pose poseOf(int slot, float time) const;
    void walkOff(int slot, FigurePlacement& at, Pose& pose) const;

    std::vector<std::uint8_t> rawData_;
    SegmentFrames frames_;
    std::array<bool, playerSlots> keepers_{};
    std::vector<Moments> moments_;
    int frame_ = -1;
    float rested_ = 0, restedHere_ = 0;  // seconds of rest in total, and on this frame
    std::optional<float> dismissedAt_;   // value of `restedHere_` at the time of dismiss()
    bool turned_ = false, calc3D_ = false;
};

}  // namespace korvale
