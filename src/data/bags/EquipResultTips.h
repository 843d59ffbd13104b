#pragma once

#include "data/Model.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

struct GearInfo;

// Strengthening, refining and rebirth of what players wear. Answers change the pieces, take what they cost out of the
// bags and say so in a tip.
class EquipResultTips : public Model<EquipResultTips> {
public:
    enum class Gear { Equip, AdCard };
    using Ids = std::vector<std::string>;  // of pieces

    // Once or five times for one piece; 0 times: all pieces of a player, as far as they go.
    void requestStrengthen(Gear gear, std::int32_t times, const Ids& ids, Done done = {});
    void requestRefine(Gear gear, std::int32_t times, const Ids& ids, Done done = {});
    void reset(const Ids& equips, const Ids& adCards, Done done = {});

private:
    template <class Answer>
    void bookLevels(const Answer& answer, bool refined);
    void bookReset(Gear gear, const std::string& id);
};

}  // namespace korvale
