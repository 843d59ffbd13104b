#pragma once

#include "data/Model.h"

#include <cstdint>
#include <optional>

namespace korvale {

// The energy of a story match: taken when it starts, before the server has settled it, and given back but for a sixth
// when it is lost.
class EnergyReserve : public Model<EnergyReserve> {
public:
    // False, and nothing changes, when a match is open already, or when none is.
    bool reserve(std::int32_t amount);
    bool settle(bool won);

private:
    std::optional<std::int32_t> reserved_;
};

}  // namespace korvale
