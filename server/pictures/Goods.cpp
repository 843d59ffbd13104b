#include "server/pictures/Elements.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

// Pictures of goods, by their icon numbers in the tables.
namespace korvale::server {
namespace {

constexpr std::string_view light = "#F4F7FA", turf = "#2BD98A", gold = "#FFC63A", silver = "#D5E0E8",
                           bronze = "#D08C5B", sky = "#57B8F2", violet = "#BE7BF5", red = "#FF5C70", leaf = "#8ED24A",
                           orange = "#FF9A76", wood = "#9C671A";

struct Thing {
    std::string_view icon;  // the icon's number or its first digits
    std::string_view part, first, second{};
};

constexpr std::string_view careerCups = "200801";  // followed by the chapter's number

constexpr Thing things[] = {
    {"1080001", "goods.brand", sky, gold},  // pieces of contracts: poster, contract, photo, pen and cup
    {"1080002", "goods.paper", sky, gold},
    {"1080003", "goods.photo", sky, gold},
    {"1080004", "goods.pen", gold, light},
    {"1080005", "icon.cup", gold, wood},
    {"2000001", "goods.bottle", sky, sky},        // large energy drink
    {"2000002", "goods.bottle", leaf, leaf},      // energy drink
    {"2000003", "goods.sachet", orange, orange},  // stamina, large
    {"2000004", "goods.sachet", gold, wood},      // stamina
    {"2000006", "goods.ticket.1", leaf, light},   // scouts, four grades
    {"2000007", "goods.ticket.2", sky, light},
    {"2000008", "goods.ticket.3", violet, light},
    {"2000009", "goods.ticket.4", gold, light},
    {"2000011", "goods.purse", wood, gold},
    {"2000013", "goods.chest", wood, gold},         // of coins
    {"2000014", "goods.chest", bronze, "#7A3B1E"},  // of equipment
    {"2000015", "goods.chest", gold, wood},
    {"2000016", "goods.chest", "#5B7183", silver},  // locked
    {"2000017", "goods.key", gold, wood},
    {"2000054", "goods.piece", gold, light},            // fits every player
    {"2000057", "goods.card", light, gold},             // raises a star
    {"2000058", "goods.rise", turf, light},             // raises a stage
    {"2000059", "goods.ticket.ladder", red, light},     // ladder
    {"2000061", "icon.tactic", light, turf},            // formations
    {"2000073", "goods.book", sky, light},              // training
    {"2000077", "goods.book", turf, light},             // tactics
    {"2000081", "goods.ticket.cup", "#5B7183", light},  // continental cup, from the first round to the final
    {"2000082", "goods.ticket.cup", "#0E7C7B", light},
    {"2000083", "goods.ticket.cup", "#3459AC", light},
    {"2000084", "goods.ticket.cup", "#7A3FB0", light},
    {"2000085", "goods.ticket.cup", "#3459AC", gold},
    {"2000093", "goods.piece", "#94A9B9", silver},  // scraps of equipment
    {"2000094", "goods.seal", silver, light},
    {"2000095", "goods.seal", gold, light},
    {"2010001", "kit.shirt.2", "#0E1A3C", "#45C8FF"},  // kits, in the colours that are worn
    {"2010002", "kit.shirt.2", "#D13A48", "#F9C23C"},
    {"2010003", "kit.shirt.2", "#12573B", "#F2C94C"},
    {"2010004", "kit.shirt.2", "#2B2B33", "#FF6B35"},
    {"2010005", "kit.shirt.2", "#7B2FF7", "#F107A3"},
    {"2010006", "kit.shirt.2", "#F9D423", "#1B1B1B"},
    {"9000001", "icon.gem", "#66D9FF", light},
    {"9000002", "icon.coin", gold, gold},
    {"9000003", "icon.energy", "#8FE36A", light},
    {"9000004", "icon.scout", light, turf},
    {"9000005", "icon.rank", light, turf},
    {"9000006", "icon.event", sky, light},
    {"9000007", "icon.master", gold, light},
    {"9000008", "icon.task", light, turf},
    {"9000013", "icon.stamina", orange, light},
    {"9000014", "icon.union", light, turf},
    {"9000015", "icon.sign", light, gold},
    {"9000016", "goods.paper", light, gold},
    {"9000017", "goods.paper", light, turf},
};

// Experience cards and universal cards, by their player ids.
constexpr Thing cards[] = {{"6010", "goods.experience.small", leaf, light},
                           {"6001", "goods.experience", leaf, light},
                           {"7001", "goods.experience", sky, light},
                           {"8001", "goods.experience", violet, light},
                           {"9001", "goods.experience", gold, light},
                           {"9010", "goods.card", silver, violet},
                           {"9020", "goods.card", leaf, light},
                           {"9030", "goods.card", sky, light},
                           {"9040", "goods.card", violet, light},
                           {"9050", "goods.card", gold, light}};

// Colour and logo of each sponsor's advertising board.
constexpr Thing sponsors[] = {{"3052001", "brand.drop", "#1D8FC6"},    {"3052002", "brand.bowl", "#C8402F"},
                              {"3052003", "brand.bicycle", "#E8801A"}, {"3053001", "brand.mountain", "#2F7D4A"},
                              {"3053002", "brand.star", "#22406E"},    {"3053003", "brand.bolt", "#C99A00"},
                              {"3054001", "brand.wings", "#2F86B8"},   {"3054002", "brand.pillars", "#55677A"},
                              {"3054003", "brand.screen", "#7A3FB0"},  {"3055001", "brand.road", "#0E7C7B"},
                              {"3055002", "brand.sail", "#22406E"},    {"3055003", "brand.orbit", "#5B2A86"}};

// Shape and colours of equipment, by quality.
struct Cut {
    std::string_view shape, first, second;
};
constexpr std::array qualities{Cut{".1", "#8A9BAA", light}, Cut{".1", "#C4CFD8", "#5B7183"},
                               Cut{".2", leaf, light},      Cut{".2", sky, light},
                               Cut{".3", violet, light},    Cut{".3", gold, "#FFF6D6"}};

std::size_t digit(std::string_view icon, std::size_t fromEnd) {
    if (icon.size() < fromEnd) return 0;
    const char c = icon[icon.size() - fromEnd];
    return c >= '0' && c <= '9' ? std::size_t(c - '0') : 0;
}

constexpr std::array countries{"france", "germany", "italy", "spain", "england"};

// Returns the part that the trophy cabinet shows for a cup of the super league, or nothing for other goods.
std::string leagueCup(std::string_view icon) {
    if (icon.size() != 7) return "";
    const std::size_t number = digit(icon, 2) * 10 + digit(icon, 1);
    if (icon.starts_with("2005") &&
        number > 0)  // champions: five semi-professional leagues, then the professional ones
        return fmt::format("trophy.{}.{}", countries[(number - 1) % countries.size()],
                           number > countries.size() ? "gold" : "silver");
    if (icon.starts_with("2006")) return number % 2 == 1 ? "trophy.plate" : "trophy.bowl";
    if (icon.starts_with("2007")) return "trophy.shield";
    if (icon == "2008005") return "trophy.globe";
    if (icon.starts_with("200800")) return number > 2 ? "trophy.gold" : "trophy.silver";
    return "";
}

// Draws a medal as in the trophy cabinet: silver and gold ones of the countries, then those of the best player.
std::string medal(std::string_view icon) {
    const std::size_t number = digit(icon, 2) * 10 + digit(icon, 1);
    const bool isMvp = number > 2 * countries.size();
    const bool isGold = isMvp ? number % 2 == 0 : number > countries.size();
    const std::string_view ribbon = isMvp ? "mvp" : countries[(number - 1) % countries.size()];
    return "<g transform='translate(7.8 16) scale(0.27)'>" + use(fmt::format("ribbon.{}", ribbon)) +
           use(isGold ? "disc.gold" : "disc.silver") +
           (isMvp ? use("cup.ball", "", "", "transform='translate(32 34) scale(1.17)'")
                  : use("disc.star", isGold ? "#FFF7D6" : "#FFFFFF")) +
           "</g>";
}

std::string small(const std::string& cup) {
    return "<g transform='translate(6.2 3) scale(0.178)'>" + cup + "</g>";
}

}  // namespace

std::string cup(std::string_view chapter) {
    constexpr std::array<std::string_view, 8> cups{"trophy.gold",  "trophy.silver", "trophy.gold",      "trophy.north",
                                                   "trophy.peaks", "trophy.crown",  "trophy.continent", "trophy.stars"};
    return use(cups[(digit(chapter, 1) + cups.size() - 1) % cups.size()]);
}

std::string thing(std::string_view icon) {
    if (icon.starts_with(careerCups)) return small(cup(icon.substr(careerCups.size())));
    if (const std::string part = leagueCup(icon); !part.empty()) return small(use(part));
    if (icon.starts_with("20090")) return medal(icon);
    if (const auto* sponsor = std::ranges::find(sponsors, icon, &Thing::icon); sponsor != std::end(sponsors))
        return use("goods.board", sponsor->first) + use(sponsor->part, light);
    const auto row = std::ranges::find_if(things, [&](const Thing& t) { return icon.starts_with(t.icon); });
    if (row != std::end(things)) return use(row->part, row->first, row->second);
    return use("icon.gift", light, turf);
}

std::string card(std::string_view icon) {
    const auto* row = std::ranges::find(cards, icon, &Thing::icon);
    return row == std::end(cards) ? "" : use(row->part, row->first, row->second);
}

// The icon's last digit is the equipment slot, the one before it the quality.
std::string equipment(std::string_view icon) {
    constexpr std::array<std::string_view, 4> pieces{"kit.boot", "kit.glove", "kit.shirt", "kit.knee"};
    const Cut& cut = qualities[digit(icon, 2) % qualities.size()];
    return use(std::string(pieces[digit(icon, 1) % pieces.size()]).append(cut.shape), cut.first, cut.second);
}

}  // namespace korvale::server
