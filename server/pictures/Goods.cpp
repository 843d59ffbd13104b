#include "server/pictures/Elements.h"

#include <algorithm>
#include <array>

// Pictures of things, by the numbers under which the tables name them.
namespace korvale::server {
namespace {

constexpr std::string_view kLight = "#F4F7FA", kTurf = "#2BD98A", kGold = "#FFC63A", kSilver = "#D5E0E8",
                           kBronze = "#D08C5B", kSky = "#57B8F2", kViolet = "#BE7BF5", kRed = "#FF5C70",
                           kLeaf = "#8ED24A", kOrange = "#FF9A76", kWood = "#9C671A";

struct Thing {
    std::string_view icon;  // or what it begins with
    std::string_view part, first, second{};
};

constexpr Thing kThings[] = {
    {"2000001", "goods.bottle", kSky, kSky},        // large energy drink
    {"2000002", "goods.bottle", kLeaf, kLeaf},      // energy drink
    {"2000003", "goods.sachet", kOrange, kOrange},  // stamina, large
    {"2000004", "goods.sachet", kGold, kWood},      // stamina
    {"2000006", "goods.ticket", kLeaf, kLight},     // scouts, four grades
    {"2000007", "goods.ticket", kSky, kLight},
    {"2000008", "goods.ticket", kViolet, kLight},
    {"2000009", "goods.ticket", kGold, kLight},
    {"2000011", "icon.coin", kGold, kGold},          // a purse
    {"2000013", "goods.chest", kWood, kGold},        // of coins
    {"2000014", "goods.chest", kBronze, "#7A3B1E"},  // of equipment
    {"2000015", "goods.chest", kGold, kWood},
    {"2000016", "goods.chest", "#5B7183", kSilver},  // locked
    {"2000017", "goods.key", kGold, kWood},
    {"2000054", "goods.piece", kGold, kLight},       // fits every player
    {"2000057", "goods.card", kLight, kGold},        // raises a star
    {"2000058", "goods.rise", kTurf, kLight},        // raises a stage
    {"2000059", "goods.ticket", kRed, kLight},       // ladder
    {"2000061", "icon.tactic", kLight, kTurf},       // formations
    {"2000073", "goods.book", kSky, kLight},         // training
    {"2000077", "goods.book", kTurf, kLight},        // tactics
    {"200008", "goods.ticket", "#3459AC", kGold},    // continental cup
    {"2000093", "goods.piece", "#5B7183", kSilver},  // scraps of equipment
    {"2000094", "goods.seal", kSilver, kLight},
    {"2000095", "goods.seal", kGold, kLight},
    {"2005", "icon.cup", kGold, kWood},  // first, second and third places, then the others
    {"2006", "icon.cup", kSilver, "#5B7183"},
    {"2007", "icon.cup", kBronze, "#7A3B1E"},
    {"2008", "icon.cup", kGold, kRed},
    {"2009006", "goods.medal", kGold, kRed},
    {"2009007", "goods.medal", kGold, kRed},
    {"2009008", "goods.medal", kGold, kRed},
    {"2009009", "goods.medal", kGold, kRed},
    {"2009010", "goods.medal", kGold, kRed},
    {"2009012", "goods.medal", kGold, kRed},
    {"20090", "goods.medal", kSilver, kSky},
    {"2010001", "kit.shirt", "#123A6B", kSky},  // kits
    {"2010002", "kit.shirt", "#D13A48", kGold},
    {"2010003", "kit.shirt", "#0E6E46", kLeaf},
    {"2010004", "kit.shirt", "#14161C", kRed},
    {"2010005", "kit.shirt", "#5B2A86", "#FF6AD5"},
    {"2010006", "kit.shirt", kGold, "#14161C"},
    {"9000001", "icon.gem", "#66D9FF", kLight},
    {"9000002", "icon.coin", kGold, kGold},
    {"9000003", "icon.energy", "#8FE36A", kLight},
    {"9000004", "icon.scout", kLight, kTurf},
    {"9000005", "icon.rank", kLight, kTurf},
    {"9000006", "icon.event", kSky, kLight},
    {"9000007", "icon.master", kGold, kLight},
    {"9000008", "icon.task", kLight, kTurf},
    {"9000013", "icon.stamina", kOrange, kLight},
    {"9000014", "icon.union", kLight, kTurf},
    {"9000015", "icon.sign", kLight, kGold},
    {"9000016", "goods.paper", kLight, kGold},
    {"9000017", "goods.paper", kLight, kTurf},
};

// Each sponsor has a colour and a sign for his board at the touchline.
constexpr Thing kSponsors[] = {{"3052001", "brand.drop", "#1D8FC6"},    {"3052002", "brand.bowl", "#C8402F"},
                               {"3052003", "brand.bicycle", "#E8801A"}, {"3053001", "brand.mountain", "#2F7D4A"},
                               {"3053002", "brand.star", "#22406E"},    {"3053003", "brand.bolt", "#C99A00"},
                               {"3054001", "brand.wings", "#2F86B8"},   {"3054002", "brand.pillars", "#55677A"},
                               {"3054003", "brand.screen", "#7A3FB0"},  {"3055001", "brand.sunrise", "#C8402F"},
                               {"3055002", "brand.sail", "#22406E"},    {"3055003", "brand.orbit", "#5B2A86"}};

constexpr std::array kQuality{std::string_view("#8A9BAA"), kSilver, kLeaf, kSky, kViolet, kGold};

std::size_t digit(std::string_view icon, std::size_t fromEnd) {
    if (icon.size() < fromEnd) return 0;
    const char c = icon[icon.size() - fromEnd];
    return c >= '0' && c <= '9' ? std::size_t(c - '0') : 0;
}

}  // namespace

std::string thing(std::string_view icon) {
    if (const auto* sponsor = std::ranges::find(kSponsors, icon, &Thing::icon); sponsor != std::end(kSponsors))
        return use("goods.board", sponsor->first) + use(sponsor->part, kLight);
    const auto row = std::ranges::find_if(kThings, [&](const Thing& t) { return icon.starts_with(t.icon); });
    if (row != std::end(kThings)) return use(row->part, row->first, row->second);
    if (icon.starts_with("108")) {  // the three things that make a sponsor's contract
        constexpr std::array<std::string_view, 3> kPieces{"goods.photo", "goods.brand", "goods.paper"};
        return use(kPieces[digit(icon, 1) % 3], kSky, kGold);
    }
    return use("icon.gift", kLight, kTurf);
}

// The last digit names the place where it is worn, the one before it the quality.
std::string equipment(std::string_view icon) {
    constexpr std::array<std::string_view, 5> kPieces{"kit.shorts", "kit.glove", "kit.shirt", "kit.guard", "kit.boot"};
    return use(kPieces[digit(icon, 1) % kPieces.size()], kQuality[digit(icon, 2) % kQuality.size()],
               digit(icon, 2) == 1 ? "#5B7183" : kLight);
}

}  // namespace korvale::server
