#pragma once

#include "data/match/Measures.h"

namespace korvale {

// The zone of a position on the pitch, in metres from its centre: x along it, y across.
struct PitchZone {
    static constexpr double HALFWIDTH = pitch::halfLength, HALFHEIGHT = pitch::halfWidth;
    static constexpr double areaLine = pitch::areaLine, wingLine = pitch::areaHalfWidth;

    enum class Band { Outside, UpperWing, LowerWing, Centre };
    Band band = Band::Outside;
    int end = 0;  // -1: near the left goal line, 1: near the right one

    PitchZone() = default;
    PitchZone(double x, double y) {
        if (x < -HALFWIDTH || x > HALFWIDTH || y < -HALFHEIGHT || y > HALFHEIGHT) return;
        band = y >= wingLine ? Band::UpperWing : y <= -wingLine ? Band::LowerWing : Band::Centre;
        end = x <= -areaLine ? -1 : x >= areaLine ? 1 : 0;
    }

    bool isOut() const { return band == Band::Outside; }
    bool inWing() const { return band == Band::UpperWing || band == Band::LowerWing; }
    bool inCorner(int goal) const { return inWing() && end == goal; }  // beside the penalty area
    bool inPenaltyArea(int goal) const { return band == Band::Centre && end == goal; }
    bool inMiddle() const { return band == Band::Centre && end == 0; }
};

}  // namespace korvale
