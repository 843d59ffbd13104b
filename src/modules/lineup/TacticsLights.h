#pragma once

#include "modules/lineup/TacticsFit.h"
#include "ui/pitch/PitchPoints.h"

#include <memory>
#include <vector>

namespace korvale {

// Lights on the pitch that show a tactic, in front of each player it favours: lanes for attacks, walls for defences.
// The light is broken if the player doesn't meet the requirements.
class TacticsLights {
public:
    explicit TacticsLights(rt::Clip& holder);

    void show(const TacticsLook& look, const FormationLayout::Slots<PlayerPtr>& players);

private:
    enum class Kind { Lane = 1, LongLane, Wall, Broken };
    struct Light {
        std::size_t slot;
        Kind kind;
        friend bool operator==(const Light&, const Light&) = default;
    };
    // Sorted from the back of the formation to the front.
    std::vector<Light> lightsOf(const TacticsLook& look, const FormationLayout::Slots<PlayerPtr>& players) const;
    void arrange();
    void grow(BaseView& light, int row);

    rt::Clip& holder_;
    rt::Point size_;  // of the pitch, without the lights
    float growth_ = 1;
    const PitchPoints points_;
    std::int32_t formID_ = 0, tacticsId_ = 0;
    std::vector<Light> lights_;
    std::vector<std::unique_ptr<BaseView>> shown_, fading_;
    rt::Scope scope_, moving_;
};

}  // namespace korvale
