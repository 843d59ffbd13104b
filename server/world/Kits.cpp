#include "server/world/Kits.h"

#include "data/tables/squad/ManualConfig.h"

#include <algorithm>
#include <cmath>

namespace korvale::server {
namespace {

struct Colour {
    double red, green, blue;

    explicit Colour(std::uint32_t rgb) : red(rgb >> 16 & 255), green(rgb >> 8 & 255), blue(rgb & 255) {}
    Colour(const Colour& one, const Colour& other)  // the mean
        : red((one.red + other.red) / 2), green((one.green + other.green) / 2), blue((one.blue + other.blue) / 2) {}
};

// Compares colours as seen with red-green blindness, which merges red and green into one brightness.
bool areAlike(const Colour& one, const Colour& other) {
    constexpr double minDistance = 80;
    const double yellow = (one.red - other.red + 2 * (one.green - other.green)) / 3, blue = one.blue - other.blue;
    return std::sqrt(1.5 * yellow * yellow + blue * blue) < minDistance;
}

// Returns the colour of a shirt from afar, where stripes, hoops and halves blur.
Colour blurredShirt(const PlayerClothVo& kit) {
    const Colour shirt(kit.clothColor);
    const bool blurs = kit.stripeIndex == "2" || kit.stripeIndex == "3" || kit.stripeIndex == "5";
    return blurs ? Colour(shirt, Colour(kit.stripeColor)) : shirt;
}

// Whether players of one team could be taken for players or the goalkeeper of the other.
bool areAlike(const PlayerClothVo& one, const PlayerClothVo& other) {
    const Colour shirt(one.clothColor), otherShirt(other.clothColor);
    return areAlike(shirt, otherShirt) || areAlike(blurredShirt(one), blurredShirt(other)) ||
           areAlike(shirt, Colour(other.gkClothColor)) || areAlike(Colour(one.gkClothColor), otherShirt);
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
    const PlayerClothVo& hosts = kits.getCloth(home);
    constexpr std::int32_t white = 1, blue = 0;
    for (const std::int32_t kit : {guests, white, blue})
        if (!areAlike(hosts, kits.getCloth(kit))) return kit;
    return white;
}

}  // namespace korvale::server
