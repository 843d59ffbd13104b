/*
 * Plays the introduction of two teams as steps on a fixed timetable. The constructor builds the
 * tunnel scene, dyes the captains' clothes and schedules the rest, counted from that moment: the
 * home badge, the away badge, their move onto the panels, both line-ups and the end. The steps
 * share scope_, which finish() ends, so an early tap cancels whatever is still to come. Players
 * get their place on the pitch from a table of position codes and a simple perspective.
 */
#include "modules/match/TeamIntroReport.h"

#include "modules/match/MatchPicture.h"
#include "runtime/Frames.h"
#include "runtime/base/Utf8.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/image/Modulated.h"

#include <algorithm>
#include <map>
#include <string>

namespace korvale {
namespace {

constexpr rt::Millis homeAt{300}, awayAt{600}, raisedAt{1900}, listsAt{2200}, overAt{5200};
// The club badges: first beside the tunnel, then on the panels.
constexpr float homeOutside = 190, awayOutside = 1090, tunnelY = 250;
constexpr rt::Point homeSlab{470, 88}, awaySlab{810, 88};
constexpr float crestOnSlab = 0.9f;

// The location of a position code: `way` from the own goal (0) to the halfway line (1), `across` from the left wing to
// the right one.
struct Position {
    const char* name;
    float way, across;
};
// Returns null for an unknown code. The table is static and const, so the pointer stays valid.
const Position* positionOf(const std::string& code) {
    static const std::map<std::string, Position> positions{
        {"GK", {"门将", .09f, .5f}},     {"LBB", {"左后卫", .28f, .08f}}, {"LBF", {"左后卫", .28f, .08f}},
        {"CBL", {"左中卫", .25f, .29f}}, {"CBC", {"中后卫", .31f, .5f}},  {"CBR", {"右中卫", .25f, .71f}},
        {"RBB", {"右后卫", .28f, .92f}}, {"RBF", {"右后卫", .28f, .92f}}, {"DML", {"左后腰", .46f, .32f}},
        {"DMC", {"中前卫", .45f, .5f}},  {"DMR", {"右后腰", .46f, .68f}}, {"LM", {"左前卫", .58f, .08f}},
        {"CML", {"左中场", .54f, .32f}}, {"CMC", {"中场", .52f, .5f}},    {"CMR", {"右中场", .54f, .68f}},
        {"RM", {"右前卫", .58f, .92f}},  {"AML", {"左前腰", .7f, .32f}},  {"AMC", {"前腰", .675f, .5f}},
        {"AMR", {"右前腰", .7f, .68f}},  {"LWB", {"左边锋", .82f, .1f}},  {"LWF", {"左边锋", .82f, .1f}},
        {"RWB", {"右边锋", .82f, .9f}},  {"RWF", {"右边锋", .82f, .9f}},  {"CFL", {"左中锋", .88f, .32f}},
        {"CFC", {"中锋", .89f, .5f}},    {"CFR", {"右中锋", .88f, .68f}}};
    const auto at = positions.find(code);
    return at == positions.end() ? nullptr : &at->second;
}

// Converts to screen coordinates, with the pitch seen from the stand.
rt::Point placeOf(const Position& position, bool home) {
    constexpr float middle = 640, farWing = 232, wingToWing = 440;
    // `nearHalf`: half the pitch's length on the screen at the near touchline; `narrows`: the difference at the far
    // one.
    constexpr float nearLine = 690, depth = 484, nearHalf = 604, narrows = 52;
    // The away team faces the other way, so its left wing is on the near side: across 0.08 becomes
    // 0.92.
    const float across = home ? position.across : 1 - position.across;
    const float y = farWing + wingToWing * across;
    // The pitch looks shorter towards the far line, so x depends on y. A keeper (way 0.09, across
    // 0.5) has y = 452 and half = 604 - 52 * 238 / 484 = 578.4, which puts him at x = 640 - 0.91 *
    // 578.4 = 113.6 at home and at 1166.4 away.
    const float half = nearHalf - narrows * (nearLine - y) / depth;
    return {middle + (home ? -1 : 1) * (1 - position.way) * half, y};
}

}  // namespace

TeamIntroReport::TeamIntroReport(const MatchData& match) : match_(match) {
    skin_->setName("TeamIntroReport");
    skin_->setInteractive(false);
    ground_.placeIn(*skin_);
    dress("homeCaptain/man/", match_.homeTeam.kit);
    dress("guestCaptain/man/", match_.awayTeam.kit);
    ground_.skin().playOnce();
    const auto at = [this](rt::Millis time, auto step) { rt::frames().after(scope_, time, step); };
    at(homeAt, [this] { showTeam(match_.homeTeam, homeOutside); });
    at(awayAt, [this] { showTeam(match_.awayTeam, awayOutside); });
    at(raisedAt, [this] { leaveTunnel(); });
    at(listsAt, [this] {
        showEleven(homeList_, match_.homeTeam);
        showEleven(awayList_, match_.awayTeam);
    });
    at(overAt, [this] { finish(); });
    // Any tap skips the presentation.
    at(homeAt, [this] { rt::stage().pressed.connect(scope_, [this](rt::PointerEvent&) { finish(); }); });
}

void TeamIntroReport::finish() {
    // Ended before the signal, so that neither the timer at overAt nor another tap emits complete
    // a second time.
    scope_.end();
    complete.emit();
}

// `captain` is a path ending with a slash, to which the part is appended, as in
// homeCaptain/man/shirt.
void TeamIntroReport::dress(std::string_view captain, const PlayerClothVo& kit) {
    const auto dye = [&](const char* part, std::uint32_t colour) {
        ground_.part(std::string(captain) + part).setColour(modulated(colour));
    };
    dye("shirt", kit.clothColor);
    dye("trim", kit.clothNumColor);
    dye("shorts", kit.pantsColor);
    dye("socks", kit.sockColor);
}

// Appends to teams_, home first because homeAt is earlier than awayAt; leaveTunnel relies on this
// order.
void TeamIntroReport::showTeam(const MatchTeamData& team, float x) {
    BaseView& panel = *teams_.emplace_back(std::make_unique<BaseView>("com.fight.animation.team"));
    panel.placeIn(*skin_);
    panel.setPosition(x, tunnelY);
    panel.text("teamName/tfName").setText(team.teamName);
    rt::Picture& place = panel.picture("teamLogo/icon");
    // Kept in a member so that the slot outlives this call.
    logos_.push_back(std::make_unique<PictureSlot>(place));
    showInMatch(*logos_.back(), place, team.logoKey);
    panel.skin().playOnce();
}

// Moves the badges onto the panels, which appear behind them.
void TeamIntroReport::leaveTunnel() {
    slabs_.text("home/homeName").setText(match_.homeTeam.teamName);
    slabs_.text("guest/guestName").setText(match_.awayTeam.teamName);
    slabs_.placeIn(*skin_);
    slabs_.skin().playOnce();
    // The first badge goes to the home panel, the one after it to the away panel.
    rt::Point slab = homeSlab;
    for (const auto& team : teams_) {
        // The slabs were placed after the badges and would otherwise cover them.
        skin_->bringToTop(team->content());
        team->part("teamName").setVisible(false);
        rt::tweens().to(scope_, team->content(), 0.3,
                        {{rt::Property::X, slab.x}, {rt::Property::Y, slab.y}, {rt::Property::Scale, crestOnSlab}},
                        {.ease = rt::Ease::BackOut});
        slab = awaySlab;
    }
}

void TeamIntroReport::showEleven(BaseView& list, const MatchTeamData& team) {
    // Player i fills the clip named "item" plus i, so the skin needs a clip for each player of the
    // team.
    for (std::size_t i = 0; i < team.players.size(); ++i)
        showMan(list.clip("item" + std::to_string(i)), team, team.players[i]);
    list.placeIn(*skin_);
}

// Players appear one after the other, from the goals to the halfway line.
void TeamIntroReport::showMan(rt::Clip& item, const MatchTeamData& team, const MatchPlayerData& player) {
    constexpr int precious = 5;
    constexpr float margin = 14, narrowest = 104;
    constexpr std::uint32_t preciousName = 0xFFE08A;
    rt::Children parts(item);
    const Position* position = positionOf(player.position);
    rt::TextField& name = parts.text("tfName");
    // Counts characters, not bytes: a name of four Chinese characters takes 12 bytes in UTF-8 but
    // keeps the larger size.
    name.setTextSize(rt::utf8::length(player.name) > 4 ? 20 : 22);
    name.setText(player.name);
    if (player.credits >= precious) name.setTextColour(preciousName);
    parts.part("halo").setVisible(player.credits >= precious);
    parts.part("shirt").setColour(modulated(player.isKeeper() ? team.kit.gkClothColor : team.kit.clothColor));
    // A player without credits gets frame 1, one with five gets frame 6.
    parts.clip("qc").gotoAndStop(player.credits + 1);
    // Measured after the size and the text are set. A name 80 wide gets the minimum of 104; one
    // 120 wide gets 134, and its plates start at x = -67 to stay centred.
    const float width = std::max(narrowest, name.textWidth() + margin);
    for (const char* plate : {"plate", "qc"}) {
        parts.part(plate).setWidth(width);
        parts.part(plate).setX(-width / 2);
    }
    // Without a known position there is no place on the pitch, so the player isn't shown.
    if (!position) return item.setVisible(false);
    parts.text("tfPos").setText(position->name);
    const rt::Point at = placeOf(*position, team.teamId == side::Home);
    item.setPosition(at.x, at.y);
    item.setScale(0.6f);
    item.setAlpha(0);
    // The delay grows with the distance from the own goal: about 0.04 s for a keeper (0.09), 0.4 s
    // for a centre forward (0.89).
    rt::tweens().to(scope_, item, 0.2, {{rt::Property::Scale, 1}, {rt::Property::Alpha, 1}},
                    {.ease = rt::Ease::BackOut, .delay = rt::Seconds(0.45 * double(position->way))});
}

}  // namespace korvale
