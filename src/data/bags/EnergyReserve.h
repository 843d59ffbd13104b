#pragma once

#include "data/Model.h"

#include <cstdint>
#include <optional>

namespace korvale {

// The energy of a story match. It is spent when the match starts, and five sixths are refunded if the match is lost.
class EnergyReserve : public Model<EnergyReserve> {
public:
    EnergyReserve();

    // Return false and change nothing if there already is a reservation, or if there is none.
    bool reserve(std::int32_t amount);
    bool settle(bool won);

private:
    std::optional<std::int32_t> reserved_;
};

}  // namespace korvale
