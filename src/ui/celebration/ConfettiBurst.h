#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Scope.h"
#include "runtime/display/DisplayObject.h"

#include <vector>

namespace korvale {

struct CelebrationLight;

// Confetti that bursts from one or two points and sinks below the screen. Drawn as a single object, in design units.
class ConfettiBurst final : public rt::DisplayObject {
public:
    void burst(rt::Point left, rt::Point right, int bits, const CelebrationLight& light);
    void clear();

    rt::Rect localBounds() const override { return {}; }

protected:
    void paint(rt::Painter& painter) override;

private:
    struct Bit {
        rt::Point from, to;  // start and end of the burst
        float sinks, sways, turns, phase;
        float size, rotation;
        rt::Colour colour;
    };
    void step();
    float fallenTo(const Bit& bit) const;

    std::vector<Bit> bits_;
    rt::Nanos begun_{0};
    float seconds_ = 0;  // since begun_
    rt::Scope flying_;
};

}  // namespace korvale
