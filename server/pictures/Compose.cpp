/*
 * Turns a picture path into an SVG drawing with a design size and a view box. compose() strips the
 * extension, finds the matching prefix in `kinds` and hands the rest of the path to that entry's
 * draw function, which returns elements built from the part library. Names seed SeededRandom, so a
 * club without a kit gets its look from its name alone; kits, emblems and numbered badges take
 * precedence over the drawn values.
 */
#include "runtime/base/Numbers.h"
#include "server/pictures/Elements.h"
#include "server/pictures/Pictures.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

namespace korvale::server {
namespace {

constexpr std::array<Colours, 8> clubs{{{"#D13A48", "#D8DCE0"},
                                        {"#1D4FA0", "#FFC63A"},
                                        {"#F4F7FA", "#1D4FA0"},
                                        {"#14161C", "#F4F7FA"},
                                        {"#0E6E46", "#FFC63A"},
                                        {"#5B2A86", "#F4F7FA"},
                                        {"#F4F7FA", "#15A566"},
                                        {"#6CB8E6", "#F4F7FA"}}};

// The values index `fields` in crest() and also come from random draws, so the enumerators and
// that array must keep the same order.
enum Field : std::size_t { Stripes, Halves, Chief, Chevron };
enum Sign : std::size_t { Star, Ball, Letter };

std::string crest(const Colours& club, std::size_t field, std::size_t sign) {
    constexpr std::array<std::string_view, 4> fields{"crest.stripes", "crest.halves", "crest.chief", "crest.chevron"};
    std::string s = use("crest.edge") + use("crest.ground", club.first) + use(fields[field], club.second);
    if (sign == Ball) return s + use("ball", "", "", "transform='translate(28 27) scale(0.84)'");
    // The symbol is golden, unless a club colour is golden, too.
    const auto has = [&](std::string_view colour) { return club.first == colour || club.second == colour; };
    // Compares the exact text: #1D4FA0 with #FFC63A gives a #F4F7FA sign, and a club with both
    // #FFC63A and #F4F7FA gets #14161C.
    const char* colour = !has("#FFC63A") ? "#FFC63A" : !has("#F4F7FA") ? "#F4F7FA" : "#14161C";
    // A sign value of 3, which crestOf() can draw, has no enumerator and becomes a star.
    return s + use(sign == Letter ? "letter" : "star", colour);
}

// The crests of the collection's clubs, from club 9901.
struct Emblem {
    Field field;
    Sign sign;
};
constexpr std::int64_t firstEmblem = 9901;
// The entry at index i belongs to club 9901 + i, so the 21 entries reach up to 9921. Inserting one
// shifts the emblems of the clubs after it.
constexpr std::array emblems{Emblem{Chevron, Star}, Emblem{Halves, Ball},  Emblem{Chevron, Ball}, Emblem{Halves, Star},
                             Emblem{Chief, Star},   Emblem{Chief, Ball},   Emblem{Chief, Ball},   Emblem{Chevron, Star},
                             Emblem{Halves, Ball},  Emblem{Chevron, Ball}, Emblem{Halves, Star},  Emblem{Halves, Star},
                             Emblem{Chief, Ball},   Emblem{Stripes, Star}, Emblem{Stripes, Star}, Emblem{Chief, Ball},
                             Emblem{Halves, Ball},  Emblem{Chevron, Ball}, Emblem{Stripes, Star}, Emblem{Chevron, Ball},
                             Emblem{Halves, Ball}};

// Whether a colour is too similar to the golden signs.
bool isGolden(const std::string& colour) {
    constexpr std::uint32_t gold = 0xFFC63A;
    constexpr int minDistance = 60;
    const std::uint32_t value = rt::colourValue(colour).value_or(0);
    int squares = 0;
    for (const int shift : {16, 8, 0}) {
        const int difference = int(value >> shift & 255) - int(gold >> shift & 255);
        squares += difference * difference;
    }
    // Comparing squares avoids a root. For #E0B050 the differences are -31, -22 and 22, so 1929 is
    // below 3600 and the colour counts as golden.
    return squares < minDistance * minDistance;
}

std::string crestOf(std::string_view name, const PictureTables& tables) {
    SeededRandom random(name);
    const Colours colours = clubColours(random);
    // Drawn before the kit lookup, because a club with a kit but no emblem still uses these and
    // takes just its colours from the kit.
    std::size_t field = random.nextBelow(4);
    std::size_t sign = field == Stripes ? Star : random.nextBelow(4);  // on stripes only a star fits
    const auto kit = tables.kits.find(name);
    if (kit == tables.kits.end()) return crest(colours, field, sign);

    const auto& [shirt, stripes, pattern] = kit->second;
    // Below 9901 the difference is negative and wraps to a huge size_t, so one comparison excludes
    // both ends: 9902 gives index 1, a ball on halves, and 9922 gives 21, no emblem.
    const auto emblem = std::size_t(rt::parseInt(name).value_or(0) - firstEmblem);
    if (emblem < emblems.size()) {
        field = emblems[emblem].field, sign = emblems[emblem].sign;
    } else if (isGolden(shirt) || isGolden(stripes)) {
        // crest() avoids gold only for the exact colour, so a star could vanish on a similar
        // shade. The ball does not depend on that choice, but is not put on stripes here.
        sign = Ball;
        if (field == Stripes) field = Chevron;
    }
    return crest({shirt, stripes}, field, sign);
}

// The emblem of a managers' club: "lm0" to "lm9". The last one has another seed, because it would look like "lm2".
std::string unionEmblem(std::string_view name, const PictureTables& tables) {
    return crestOf(name == "lm9" ? "lm18" : name, tables);
}

// The badges that new clubs can choose, by number.
struct Badge {
    int number;
    Colours colours;
    Field field;
    Sign sign;
};
constexpr std::array badges{
    Badge{1, {"#1D4FA0", "#FFC63A"}, Halves, Star},    Badge{2, {"#F4F7FA", "#D13A48"}, Chevron, Star},
    Badge{3, {"#14161C", "#D13A48"}, Chevron, Ball},   Badge{4, {"#D13A48", "#14161C"}, Halves, Star},
    Badge{5, {"#F4F7FA", "#1D4FA0"}, Chief, Ball},     Badge{6, {"#1D4FA0", "#F4F7FA"}, Halves, Ball},
    Badge{7, {"#0E6E46", "#FFC63A"}, Halves, Ball},    Badge{8, {"#14161C", "#F4F7FA"}, Stripes, Star},
    Badge{9, {"#5B2A86", "#F4F7FA"}, Chevron, Letter}, Badge{10, {"#6CB8E6", "#F4F7FA"}, Chief, Star},
    Badge{11, {"#D13A48", "#F4F7FA"}, Stripes, Star},  Badge{12, {"#15A566", "#F4F7FA"}, Chevron, Ball},
    Badge{13, {"#14161C", "#FFC63A"}, Chief, Ball},    Badge{14, {"#F4F7FA", "#15A566"}, Stripes, Star},
    Badge{18, {"#1D4FA0", "#D13A48"}, Halves, Letter}, Badge{19, {"#5B2A86", "#6CB8E6"}, Halves, Ball}};

// Gives null for an unknown number and for text that is no number: that reads as 0, which no badge
// has. The pointer goes into the static table, so it stays valid.
const Badge* findBadge(std::string_view name) {
    const auto at = std::ranges::find(badges, rt::parseInt(name).value_or(0), &Badge::number);
    return at == badges.end() ? nullptr : &*at;
}

// An empty result tells the callers that the name is no badge number, and they draw a face
// instead.
std::string badge(std::string_view name) {
    const Badge* chosen = findBadge(name);
    return chosen ? crest(chosen->colours, chosen->field, chosen->sign) : "";
}

// A manager's round avatar: a club badge or a face.
std::string avatar(std::string_view name) {
    const std::string disc =
        "<circle cx='48' cy='48' r='48' fill='#2BD98A'/>"
        "<circle cx='48' cy='48' r='44' fill='#050C14'/>"
        "<circle cx='48' cy='48' r='41.3' fill='#2A6F8F'/>";
    // A crest is 96 units wide: 96 * 0.66 is about 63.4, and 16.3 on both sides centres it on the
    // disc.
    if (const std::string own = badge(name); !own.empty())
        return disc + "<g transform='translate(16.3 16.3) scale(0.66)'>" + own + "</g>";
    // The clip is on the outer group, so its circle is not scaled with the face. The face becomes
    // 96 * 0.861, about 82.6 units wide, the diameter of the inner disc.
    return disc +
           "<clipPath id='disc'><circle cx='48' cy='48' r='41.3'/></clipPath>"
           "<g clip-path='url(#disc)'><g transform='translate(6.7 8.7) scale(0.861)'>" +
           face(name, {}) + "</g></g>";
}

std::string largePortrait(std::string_view name) {
    const std::string own = badge(name);
    return own.empty() ? face(name, {}) : own;
}

// A manager's badge, or a face in a square frame.
std::string portrait(std::string_view name) {
    if (const std::string own = badge(name); !own.empty()) return own;
    return "<rect x='1.5' y='1.5' width='93' height='93' rx='9' fill='#2A6F8F' stroke='#2BD98A' stroke-width='3'/>"
           "<clipPath id='frame'><rect x='3' y='3' width='90' height='90' rx='8'/></clipPath>"
           "<g clip-path='url(#frame)'>" +
           face(name, {}) + "</g>";
}

// A screen's background. Names ending in "blur" give a blurred and darkened one; the sharp scene below it fills the
// edges, where the filter fades to transparent.
std::string backdrop(std::string_view name) {
    const bool blurred = name.ends_with("blur");
    const std::string scene = use(name.starts_with("main") || name.starts_with("login") ? "stadium"
                                  : name == "union"                                     ? "street"
                                  : name == "unionpk"                                   ? "field.red"
                                                                                        : "field");
    if (!blurred) return scene;
    // The filter region is the scene's bounding box. Scaling by 1.1 makes it 1408 by 792, and
    // shifting it by half the surplus, 64 and 36, centres it and moves the faded edges outwards.
    return scene +
           "<filter id='soft' x='0' y='0' width='1' height='1' color-interpolation-filters='sRGB'>"
           "<feGaussianBlur stdDeviation='14'/></filter>"
           "<g filter='url(#soft)' transform='translate(-64 -36) scale(1.1)'>" +
           scene + "</g><rect width='1280' height='720' fill='#050C14' fill-opacity='0.5'/>";
}

// Draws a player by picture number: "4005", "laugh/4005" with a mood, or "laugh.7/4005" in the colours of user badge 7.
std::string footballer(std::string_view picture, const PictureTables& tables) {
    const std::size_t slash = picture.find('/');
    const std::string_view number = slash == picture.npos ? picture : picture.substr(slash + 1);
    const auto at = tables.footballers.find(number);
    Footballer player = at == tables.footballers.end() ? Footballer{} : at->second;
    if (slash != picture.npos) {
        const std::string_view mood = picture.substr(0, slash);
        // For "laugh.7" the dot is at 5, so the mood is "laugh" and the badge "7". Without a dot
        // both min() calls stop at the end: the mood is the whole text and the badge is empty.
        const std::size_t dot = std::min(mood.find('.'), mood.size());
        player.mood = mood.substr(0, dot);
        player.badge = mood.substr(std::min(dot + 1, mood.size()));
    }
    const auto kit = tables.kits.find(std::to_string(player.club));
    return face(number, player, kit == tables.kits.end() ? nullptr : &kit->second);
}

// A drawing that needs no tables.
template <std::string (*draw)(std::string_view name)>
std::string alone(std::string_view name, const PictureTables&) {
    return draw(name);
}

// `folder` is a path prefix and may end inside a file name: "imgAssets/userIcon/big7" leaves the
// name "7". A longer prefix must stand before a shorter one that it starts with.
struct Kind {
    std::string_view folder;
    int width, height;
    std::string_view box;
    std::string (*draw)(std::string_view name, const PictureTables& tables);
};

// The first matching prefix applies. Sizes are design sizes.
constexpr Kind kinds[] = {
    {"imgAssets/player/userIcon/", 96, 96, "0 0 96 96", crestOf},
    {"imgAssets/player/big/", 264, 364, "0 -36.4 96 132.4", footballer},
    {"imgAssets/player/mood/", 411, 450, "-12.5 -36.4 121 132.4", footballer},
    {"imgAssets/player/", 121, 97, "-12.5 -4 121 97", footballer},
    {"imgAssets/nbPlayer/", 400, 400, "0 0 96 96", footballer},
    {"imgAssets/userIcon/large/big", 240, 240, "0 0 96 96", alone<largePortrait>},
    {"imgAssets/userIcon/big", 240, 240, "0 0 96 96", alone<portrait>},
    {"imgAssets/userIcon/", 80, 80, "-5.33 -5.33 106.66 106.66", alone<avatar>},  // leaves a margin for a mark
    {"imgAssets/club/", 96, 96, "0 0 96 96", crestOf},
    {"imgAssets/union/", 96, 96, "0 0 96 96", unionEmblem},
    {"imgAssets/league/", 200, 236, "0 0 200 236", alone<cup>},
    {"imgAssets/items/big/", 264, 264, "0 0 48 48", alone<thing>},
    {"imgAssets/equip/big/", 264, 264, "0 0 48 48", alone<equipment>},
    {"imgAssets/items/", 97, 97, "0 0 48 48", alone<thing>},
    {"imgAssets/equip/", 97, 97, "0 0 48 48", alone<equipment>},
};

}  // namespace

Colours clubColours(SeededRandom& club) {
    return club.pick(clubs);
}

Colours badgeColours(std::string_view name) {
    if (const Badge* chosen = findBadge(name)) return chosen->colours;
    SeededRandom random(name);
    return clubColours(random);
}

// `part` is an element id in the library. Empty colours become #F4F7FA and #2BD98A. `more` is
// inserted as it is, so it must consist of complete attributes.
std::string use(std::string_view part, std::string_view first, std::string_view second, std::string_view more) {
    return fmt::format("<use href='#{}' fill='{}' color='{}' {}/>", part, first.empty() ? "#F4F7FA" : first,
                       second.empty() ? "#2BD98A" : second, more);
}

Drawing compose(std::string_view path, const PictureTables& tables) {
    // Cuts at the last dot, so "laugh.7/4005.png" keeps its badge. Such a path needs its
    // extension, or the cut would fall at the dot in the mood.
    const std::string_view stem = path.substr(0, path.rfind('.'));
    constexpr std::string_view players = "imgAssets/player/";
    // Cards share the folder of the players, so they are tried first. An empty result means that
    // the name is no card.
    if (stem.starts_with(players))
        if (std::string drawn = card(stem.substr(players.size())); !drawn.empty())
            return {97, 97, "0 0 48 48", std::move(drawn)};
    for (const Kind& kind : kinds) {
        // A bare prefix leaves no name to draw and skips its entry, though a shorter prefix
        // further down may still match.
        if (!stem.starts_with(kind.folder) || stem.size() == kind.folder.size()) continue;
        const std::string_view name = stem.substr(kind.folder.size());
        return {kind.width, kind.height, std::string(kind.box), kind.draw(name, tables)};
    }
    if (stem.starts_with("imgAssets/bg/"))
        return {1280, 720, "0 0 1280 720", backdrop(stem.substr(stem.rfind('/') + 1))};
    return {};
}

}  // namespace korvale::server
