#include "server/world/Kits.h"

#include "data/tables/squad/ManualConfig.h"

#include <algorithm>
#include <cmath>

namespace korvale::server {
namespace {

// Compares colours by their perceived distance (weighted RGB).
bool areAlike(std::uint32_t one, std::uint32_t other) {
    constexpr double minDistance = 150;
    const auto difference = [=](int shift) { return double(one >> shift & 255) - double(other >> shift & 255); };
    const double red = difference(16), green = difference(8), blue = difference(0);
    const double redness = double((one >> 16 & 255) + (other >> 16 & 255)) / 512;
    return std::sqrt((2 + redness) * red * red + 4 * green * green + (3 - redness) * blue * blue) < minDistance;
}

}  // namespace

std::int32_t kitOfClub(std::string_view name) {
    const std::vector<ManualVo>& clubs = ManualConfig::instance().manuals();
    if (clubs.empty()) return 0;
    const auto own = std::ranges::find(clubs, name, &ManualVo::name);
    if (own != clubs.end()) return own->id;
    std::uint32_t number = 0;
    for (const char letter : name) number = number * 31 + std::uint8_t(letter);
    return clubs[number % clubs.size()].id;
}

std::int32_t guestsKit(std::int32_t home, std::int32_t guests) {
    const PlayerClothConfig& kits = PlayerClothConfig::instance();
    const std::uint32_t shirt = kits.getCloth(home).clothColor;
    constexpr std::int32_t white = 1, blue = 0;
    for (const std::int32_t kit : {guests, white, blue})
        if (!areAlike(shirt, kits.getCloth(kit).clothColor)) return kit;
    return white;
}

}  // namespace korvale::server
