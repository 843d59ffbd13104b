#pragma once

#include "data/Model.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

struct GearInfo;

// Strengthens, refines and resets equipment and endorsement cards. The answers change the gear, apply the costs and
// show a tip.
class EquipResultTips : public Model<EquipResultTips> {
public:
    enum class Gear { Equip, AdCard };
    using Ids = std::vector<std::string>;  // unique ids of gear

    // `times`: 1 or 5 for one piece; 0 raises all gear of a player as far as possible.
    void requestStrengthen(Gear gear, std::int32_t times, const Ids& ids, Done done = {});
    void requestRefine(Gear gear, std::int32_t times, const Ids& ids, Done done = {});
    void reset(const Ids& equips, const Ids& adCards, Done done = {});

private:
    template <class Answer>
    void applyLevels(const Answer& answer, bool refined);
    void applyReset(Gear gear, const std::string& id);
};

}  // namespace korvale
