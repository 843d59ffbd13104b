/*
 * Builds a face as layered SVG elements. Features makes the random draws for a picture number;
 * face() then replaces the mood if the player's data name a known one, takes the pose from quality
 * and position, and stacks the layers from back to front: poster outline, hair behind the body,
 * shirt, head. The shirt is seeded separately with the club or badge, so that team-mates match
 * although their faces differ. The pose supplies the transforms and offsets that keep neck, head
 * and features together.
 */
#include "data/tables/squad/FormationLayout.h"
#include "server/pictures/Elements.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

// Composes faces from the parts of people.svg.
namespace korvale::server {
namespace {

// Indexed by the skin of PlayerFace. The first colour fills the head, the second its shading, the
// neck and the ear on the right.
constexpr std::array<Colours, PlayerFace::skins> skins{{{"#F6CFAE", "#DDA27C"},
                                                        {"#EBB78F", "#CC8E66"},
                                                        {"#D39A6C", "#AE7449"},
                                                        {"#A96E48", "#83502F"},
                                                        {"#7C4B31", "#5A3320"},
                                                        {"#5C3826", "#3F2417"}}};

struct HairColours {
    std::string_view hair, beard, brows;
};
constexpr std::array<HairColours, PlayerFace::hairs> hairColours{{{"#17110F", "#1B1412", "#17110F"},
                                                                  {"#35211A", "#3A241C", "#2A1912"},
                                                                  {"#5E3A22", "#5E3A22", "#452915"},
                                                                  {"#A2481F", "#9A441D", "#7A3413"},
                                                                  {"#E0B050", "#C8963A", "#9C7124"},
                                                                  {"#F0DDA6", "#C9AC6E", "#A88A4E"},
                                                                  {"#6E747B", "#6A7078", "#4C5157"}}};
// The names complete part ids, as in "hair.crop". Their order must follow the cut numbers of
// PlayerFace, because the same number is also compared with Bald, Long, Hawk, Bun and Crop.
constexpr std::array<std::string_view, PlayerFace::cuts> cuts{"side", "crop", "curls", "quiff",  "afro",  "long",
                                                              "bun",  "hawk", "bald",  "fringe", "locks", "slick"};

// Vertical offset and angle (degrees) of an eyebrow; the right one is mirrored.
struct Brow {
    // The y axis of SVG points down, so a positive `lower` moves the brow down. A positive angle
    // lowers its inner end to a frown, as in `grim` with 1.2 and 10.
    double lower, turned;
};
struct Mood {
    std::string_view leftEye, rightEye, mouth;
    Brow left, right;
};
constexpr Mood calm{"open", "open", "line", {0, 0}, {0, 0}}, warm{"open", "open", "smile", {-.6, -5}, {-.6, -5}},
    grin{"open", "open", "grin", {-1, -3}, {-1, -3}}, laugh{"shut", "shut", "grin", {-1.6, -6}, {-1.6, -6}},
    wink{"open", "wink", "smirk", {-1.4, -4}, {1.2, 6}}, cool{"down", "down", "smirk", {-1.2, -4}, {.4, 2}},
    grim{"narrow", "narrow", "grim", {1.2, 10}, {1.2, 10}}, effort{"narrow", "narrow", "teeth", {1.2, 13}, {1.2, 13}},
    shout{"narrow", "narrow", "shout", {1.4, 15}, {1.4, 15}}, awe{"wide", "wide", "oh", {-3, -8}, {-3, -8}},
    reads{"down", "down", "line", {-.4, 0}, {-.4, 0}};

Mood moodOf(std::int32_t position, SeededRandom& random) {
    switch (position) {
        case FormationLayout::CF:
            return random.pick(std::array{cool, wink, grin, shout});
        case FormationLayout::CM:
            return random.pick(std::array{calm, warm, laugh, cool});
        case FormationLayout::CB:
            return random.pick(std::array{grim, effort, calm});
        case FormationLayout::GK:
            return random.pick(std::array{shout, awe, grim});
        default:
            return random.pick(std::array{calm, warm});
    }
}

// Finds a mood by its name in the picture's path.
const Mood* findMood(std::string_view name) {
    // An unknown or empty name gives null, and face() keeps the random mood. "poster" uses `grin`
    // and also makes face() add the outline.
    constexpr std::array<std::pair<std::string_view, const Mood*>, 5> moods{
        {{"warm", &warm}, {"reads", &reads}, {"laugh", &laugh}, {"grim", &grim}, {"poster", &grin}}};
    const auto at = std::ranges::find(moods, name, &std::pair<std::string_view, const Mood*>::first);
    return at == moods.end() ? nullptr : at->second;
}

// A posture. In `turned`, the player looks to the left and shows one ear.
struct Pose {
    std::string_view name, neck, head, shadow;
    double eyes, mouth, nose;  // horizontal offsets
};
// The head transforms scale around the point (48, 60), which `broad` moves to (48, 58.6) and
// `turned` to (46.4, 59). An empty transform changes nothing.
constexpr Pose level{"level", "", "", "M48,60L100,60L100,100L52,100Z", 0, 0, 0},
    broad{"broad",
          "translate(0 -0.7)",
          "translate(48 58.6) scale(1.03) translate(-48 -60)",
          "M48,60L100,60L100,100L52,100Z",
          0,
          0,
          0},
    turned{"turned",
           "translate(-0.96 -0.5)",
           "translate(46.4 59) rotate(-3) scale(1.1) translate(-48 -60)",
           "M60,60L100,60L100,100L58,100Z",
           -2.6,
           -2.8,
           -3.8};

// Returns a reference to one of the three constants, because ears() and face() recognise `turned`
// by its address. A copy would fail that test.
const Pose& poseOf(const Footballer& player) {
    constexpr std::int32_t purple = 4, gold = 5;
    if (player.quality >= gold) return turned;
    const bool defends = player.position == FormationLayout::CB || player.position == FormationLayout::GK;
    // Quality 3 gives `broad` for a CB or GK and `level` for a CF. From quality 5 up, the position
    // no longer matters.
    return player.quality == purple || defends ? broad : level;
}

// Repeated entries make a beard more likely.
std::string_view beardOf(const PlayerFace& face, SeededRandom& random) {
    // Long hair comes with a beard in every case, pale hair in one entry of three, and other hair
    // in 10 of 15.
    if (face.hasLongHair()) return random.pick(std::array<std::string_view, 3>{"full", "goatee", "long"});
    if (face.hair == PlayerFace::Pale) return random.pick(std::array<std::string_view, 3>{"", "", "stubble"});
    return random.pick(std::array<std::string_view, 15>{"", "", "", "", "", "stubble", "stubble", "full", "full",
                                                        "goatee", "goatee", "moustache", "strap", "long", "sides"});
}

// Random features, seeded with the picture number. Changing the order of the draws changes all faces.
struct Features {
    // Members are initialised in the order of their declaration, not of the constructor's list. So
    // `random` must stand first, `face` makes its draws before `mood`, and beardOf() gets a
    // finished face.
    SeededRandom random;
    PlayerFace face{random};
    Mood mood;
    std::string_view beard, brow, nose;
    std::size_t head, extra;
    bool mirrored;

    Features(std::string_view picture, std::int32_t position)
        : random(picture),
          mood(moodOf(position, random)),
          beard(beardOf(face, random)),
          brow(random.pick(std::array<std::string_view, 5>{"flat", "thick", "arch", "bushy", "thin"})),
          nose(random.pick(std::array<std::string_view, 6>{"straight", "broad", "hooked", "snub", "broken", "long"})),
          head(random.nextBelow(4)),
          extra(random.nextBelow(12)),
          mirrored(random.nextBelow(2) == 0) {}

    bool isBald() const { return face.cut == PlayerFace::Bald; }
    // One draw from 0 to 11 decides the extras, so they exclude each other: 0 to 3 are freckles on
    // skin 0, 4 is a plaster, 9 to 11 are a band on long or hawk hair, and 5 to 8 add nothing.
    bool hasFreckles() const { return face.skin == 0 && extra < 4; }
    bool hasPlaster() const { return extra == 4; }
    bool hasBand() const { return extra > 8 && (face.cut == PlayerFace::Long || face.cut == PlayerFace::Hawk); }

    std::string hair() const { return fmt::format("hair.{}", cuts[face.cut]); }
    std::string_view hairColour() const { return isBald() ? grown().hair : hairColours[face.hair].hair; }
    // Beard and brows stay dark brown under dyed hair, and a bald head uses this natural colour,
    // too.
    const HairColours& grown() const { return hairColours[face.isDyed() ? PlayerFace::DarkBrown : face.hair]; }
};

std::string group(std::string_view transform, const std::string& elements) {
    return fmt::format("<g transform='{}'>{}</g>", transform, elements);
}
std::string cut(std::string_view part, const std::string& elements) {
    return fmt::format("<g clip-path='url(#{}.only)'>{}</g>", part, elements);
}
std::string moved(double x, double y = 0) {
    return fmt::format("transform='translate({} {})'", x, y);
}

// Returns the part that draws a pattern of the kit table; empty for a plain shirt.
std::string_view patternOf(const ClubKit& kit) {
    constexpr std::array<std::string_view, 6> patterns{"", "", "stripes", "hoops", "sash", "halves"};
    return std::size_t(kit.pattern) < patterns.size() ? patterns[std::size_t(kit.pattern)] : "";
}

// Draws the shirt of a club, or of the user with this badge, the same for all players. `kit` is null if the club has
// none in the tables.
std::string shirt(std::string_view club, std::string_view badge, const ClubKit* kit, const Pose& pose,
                  std::string_view neck) {
    // A club's shirt has the same seed as its crest in crestOf(), so the first draw gives the same
    // colours. Pattern and collar are drawn before the kit is considered, so the collar stays the
    // same when a kit replaces the rest.
    SeededRandom random(badge.empty() ? club : badge);
    Colours colours = clubColours(random);
    auto pattern =
        random.pick(std::array<std::string_view, 7>{"", "stripes", "hoops", "sash", "halves", "sleeves", "yoke"});
    const auto collar = random.pick(std::array<std::string_view, 3>{"v", "round", "polo"});
    // A badge takes precedence over the kit and keeps the random pattern. The kit's colours are
    // views into its strings, so the kit must outlive this call.
    if (!badge.empty())
        colours = badgeColours(badge);
    else if (kit)
        colours = {kit->shirt, kit->stripes}, pattern = patternOf(*kit);

    const std::string body = fmt::format("pose.{}", pose.name);
    std::string s = use(body, colours.first);
    if (!pattern.empty()) s += cut(body, use(fmt::format("kit.{}", pattern), colours.second));
    s += cut(body, fmt::format("<path d='{}' fill='#050C14' fill-opacity='.16'/>", pose.shadow));
    s += use(body + ".folds");
    return s + group(pose.neck, use("neck", neck) + use(fmt::format("collar.{}", collar), colours.second));
}

std::string ears(const Pose& pose, const Colours& skin) {
    if (&pose == &turned)
        return fmt::format(
            "<ellipse cx='67.4' cy='39' rx='4.4' ry='6' fill='{}'/><path d='M66,37C68.6,35.6 69.4,39 67.6,41.6' "
            "fill='none' stroke='#2A0E08' stroke-opacity='.35' stroke-width='1.1'/>",
            skin.second);
    return fmt::format(
        "<ellipse cx='28.8' cy='39' rx='3.8' ry='5.6' fill='{}'/><ellipse cx='67.2' cy='39' rx='3.8' ry='5.6' "
        "fill='{}'/>",
        skin.first, skin.second);
}

std::string looks(const Mood& mood, std::string_view brow, std::string_view colour) {
    const auto browAt = [&](double x, std::string_view mirrored, const Brow& at) {
        // SVG applies the list from right to left: the brow is rotated, mirrored and then moved,
        // so equal angles tilt both brows symmetrically. For `grim`, y is 32.4 + 1.2 = 33.6.
        return use(fmt::format("brow.{}", brow), colour, "",
                   fmt::format("transform='translate({} {}) {} rotate({})'", x, 32.4 + at.lower, mirrored, at.turned));
    };
    return use(fmt::format("eye.{}", mood.leftEye), "", "", moved(39.8, 38.6)) +
           use(fmt::format("eye.{}", mood.rightEye), "", "", moved(56.2, 38.6)) + browAt(39.6, "", mood.left) +
           browAt(56.4, "scale(-1 1)", mood.right);
}

std::string head(const Features& features, const Pose& pose) {
    const Colours& skin = skins[features.face.skin];
    const std::string shape = fmt::format("head.{}", features.head), hair = features.hair();

    std::string shades = use("light", skin.second, "", "fill-opacity='.55'");
    // A dark copy of the hair, lowered by 2.4, is its shadow on the forehead. The clip to the head
    // shape below keeps it off the background.
    if (!features.isBald()) shades += use(hair, "#2A0E08", "", "fill-opacity='.2' " + moved(0, 2.4));
    if (!features.beard.empty())
        shades += use(fmt::format("beard.{}", features.beard), features.grown().beard, "",
                      features.beard == "stubble" ? "fill-opacity='.3'" : "fill-opacity='.95'");

    std::string s = ears(pose, skin);
    // The clip would cut off the part of a long beard below the chin, so that part is drawn
    // separately, behind the head.
    if (features.beard == "long") s += use("beard.long.below", features.grown().beard);
    s += use(shape, skin.first) + cut(shape, shades);
    if (features.hasFreckles()) s += use("extra.freckles", "", "", moved(pose.eyes));
    // Eyes, mouth and nose shift by different amounts, -2.6, -2.8 and -3.8 in `turned`, which
    // makes the face seem to turn and not just slide.
    s += group(fmt::format("translate({} 0)", pose.eyes), looks(features.mood, features.brow, features.grown().brows));
    s += use(fmt::format("mouth.{}", features.mood.mouth), "", "", moved(pose.mouth));
    s += use(fmt::format("nose.{}", features.nose), "", skin.second, moved(pose.nose));
    if (features.hasPlaster()) s += use("extra.plaster", "", "", moved(pose.nose));
    // The hair comes after the features, so that it can fall over them. Bald and cropped heads use
    // a translucent part that lets the skin show through.
    s += use(hair, features.hairColour(), "",
             features.isBald()                       ? "fill-opacity='.5'"
             : features.face.cut == PlayerFace::Crop ? "fill-opacity='.62'"
                                                     : "");
    if (!features.isBald()) s += use(hair, "url(#dusk)");
    return features.hasBand() ? s + use("extra.band") : s;
}

// face() puts this before the shirt, so that long hair and a bun lie behind the body. The second
// copy darkens them. edge() repeats the condition and must agree with it.
std::string hairBehind(const Features& features) {
    if (!features.face.hasLongHair() && features.face.cut != PlayerFace::Bun) return "";
    const std::string part = features.hair() + ".back";
    return use(part, features.hairColour()) + use(part, "#050C14", "", "fill-opacity='.3'");
}

// Draws the white outline of posters.
std::string edge(const Features& features, const Pose& pose) {
    // Half of the stroke's 5 units lies inside the shapes, where the figure is drawn over it, so
    // about 2.5 units stay visible. The parts must follow those in head() and hairBehind() that
    // form the silhouette.
    const auto white = [](std::string_view part) { return use(part, "#F4F7FA", "#F4F7FA"); };
    std::string top = white(fmt::format("head.{}", features.head)) + ears(pose, {"#F4F7FA", "#F4F7FA"});
    if (!features.isBald()) top += white(features.hair());
    if (features.beard == "long") top += white("beard.long.below");
    if (features.face.hasLongHair() || features.face.cut == PlayerFace::Bun) top += white(features.hair() + ".back");
    return "<g stroke='#F4F7FA' stroke-width='5' stroke-linejoin='round'>" + white(fmt::format("pose.{}", pose.name)) +
           white("neck") + group(pose.head, top) + "</g>";
}

}  // namespace

std::string face(std::string_view picture, const Footballer& player, const ClubKit* kit) {
    Features features(picture, player.position);
    // Replaces the mood after all draws are made, so "laugh/4005" keeps the features of "4005".
    if (const Mood* mood = findMood(player.mood)) features.mood = *mood;
    const Pose& pose = poseOf(player);
    // Without a club, the picture number seeds the shirt, so that such players do not all wear the
    // same one.
    const std::string club = player.club > 0 ? std::to_string(player.club) : std::string(picture);
    const std::string s =
        (player.mood == "poster" ? edge(features, pose) : "") + group(pose.head, hairBehind(features)) +
        shirt(club, player.badge, kit, pose, skins[features.face.skin].second) + group(pose.head, head(features, pose));
    // Maps x to 96 - x, so the player looks to the right, with shirt and outline flipped as well.
    // The other poses ignore `mirrored`.
    return features.mirrored && &pose == &turned ? group("translate(96 0) scale(-1 1)", s) : s;
}

}  // namespace korvale::server
