/*
 * Draws one club with its halves of the road and animates what has changed since the previous
 * call. show() first puts every part into its final state and then, for the same club still on
 * stage, starts the falling stars or the rolling ball from the old state. The layout depends on
 * swing_ and on whether the index is even. All tweens belong to moving_, which show() ends before
 * it draws anything new.
 */
#include "modules/copy/ClubSelectItem.h"

#include "data/Markup.h"
#include "data/user/UserInfo.h"
#include "runtime/motion/Tweens.h"

#include <fmt/format.h>

#include <array>
#include <cmath>
#include <numbers>
#include <utility>

namespace korvale {
namespace {
constexpr float middle = 115, level = 160, swing = 32;  // swing: vertical distance of the clubs from the middle
constexpr float joint = 2;                              // overlap of the two halves of a road
constexpr float nextScale = 1.16f;
constexpr int oneStarWon = 5, oneStarOpen = 6;

// Positions along the road, with the club at 0. On a steep road the ball stops beside the plate below the club.
constexpr float apart = 230, ballFrom = -316, ballTo = -86, ballBeside = -134;
constexpr float steep = 100;

// Place and size of a star on the disc.
struct Slot {
    float x, y, scale;
};
constexpr std::array<Slot, 3> starSlots{{{-40, -69.4f, 0.84f}, {0, -80.6f, 1}, {40, -69.4f, 0.84f}}};

// A missing manager level takes precedence over the number of challenges left.
std::string chancesOf(const ClubItemData& data) {
    if (data.opensAt > 0) return colorText(fmt::format("{}级解锁", data.opensAt), themeColour("hi"));
    return "剩余次数: " + colorText(std::to_string(data.challengesLeft),
                                    data.club->bossMark ? themeColour("hi") : themeColour("text2"));
}

// Clubs of type 1 use frames 1 to 4 for 0 to 3 stars. The others know only won or not, frames 5
// and 6.
int starFrame(const LeagueClubVo& club, int stars) {
    return club.type == 1 ? stars + 1 : stars > 0 ? oneStarWon : oneStarOpen;
}
}  // namespace

// On taller screens the road swings further.
ClubSelectItem::ClubSelectItem() : BaseView("com.app.match.clubItem"), swing_(swing) {
    clip("pitch").extraHeightChanged.connect(scope_, [this](float by) {
        // Half of the extra height goes to each side of the middle: 40 more makes the swing 52
        // instead of 32.
        swing_ = swing + by / 2;
        place();
    });
}

void ClubSelectItem::place() {
    const bool upper = data_.index % 2 == 0;
    part("club").setPosition(middle, upper ? level - swing_ : level + swing_);
    part("club/road").setScaleY(upper ? 1 : -1);
    // Each half of the road is turned to span middle horizontally and swing_ vertically, then
    // stretched to that diagonal. With a swing of 32 the angle is about 15.6 degrees and the scale
    // (119.4 + 2) / 115, about 1.06. The lower clubs reuse the same angles, since their road is
    // mirrored.
    const float angle = std::atan2(swing_, middle) * 180 / std::numbers::pi_v<float>;
    const float length = (std::hypot(middle, swing_) + joint) / middle;
    for (const auto& [way, turn] : {std::pair("club/road/in", -angle), {"club/road/out", angle}}) {
        part(way).setRotation(turn);
        part(way).setScaleX(length);
    }
    // Keeps the current progress, so a change of height during a roll moves the ball onto the new
    // road without restarting it.
    placeBall(ballProgress_);
}

void ClubSelectItem::show(const ClubItemData& data) {
    const ClubItemData before = std::exchange(data_, data);
    // An item that gets another club, or isn't on stage, is drawn without animation, because its
    // old data says nothing about a change the player could see.
    const bool same = content().onStage() && before.club == data.club;
    // Leaves a running animation alone when a refresh brings nothing new.
    if (same && before == data) return;
    // Must precede the drawing below, or old tweens would go on changing the stars, ball and
    // light.
    moving_.end();
    const LeagueClubVo& club = *data.club;
    // A next club can still be closed by the manager level. It then keeps the light and the ball
    // but looks locked and uses the small info.
    const bool won = data.stars > 0, closed = data.locked || data.opensAt > 0, plays = data.next && !closed;
    part("club/road/in/wayIn").setVisible(data.index > 0 && !data.locked);
    part("club/road/in/wayInFar").setVisible(data.locked);
    part("club/road/out/wayOut").setVisible(won);
    part("club/road/out/wayOutFar").setVisible(!won);

    part("club/light").setVisible(data.next);
    part("club/light").setAlpha(1);
    ball_.setVisible(data.next);
    ballProgress_ = 1;
    place();
    part("club/disc").setScale(plays ? nextScale : 1);
    part("club/disc/unlock").setVisible(won);
    part("club/disc/next").setVisible(plays);
    part("club/disc/lock").setVisible(closed);
    part("club/disc/mcBossIcon").setVisible(club.bossMark != 0);
    clip("club/disc/stars").gotoAndStop(starFrame(club, data.stars));
    falling_.setVisible(false);
    picture_.show(UserInfo::getIconUrl(club.icon));
    part("club/disc/picture").setAlpha(closed ? 0.3f : 1);

    part("club/info").setVisible(!plays);
    part("club/info/plate").setVisible(!data.locked);
    part("club/infoNext").setVisible(plays);
    showWords(plays ? "club/infoNext/" : "club/info/", data);

    // Comes last, because both animations set parts back to their old state first.
    if (same && data.stars > before.stars) dropStars(before.stars);
    if (same && data.next && !before.next) rollBallIn();
}

void ClubSelectItem::showWords(const std::string& words, const ClubItemData& data) {
    text(words + "tfName").setText(data.club->clubName);
    text(words + "mcPower/tfPower").setText(std::to_string(data.club->fightingCapacity));
    text(words + "txtFightNum").setMarkup(chancesOf(data));
    part(words + "mcPower").setVisible(!data.locked);
    part(words + "txtFightNum").setVisible(!data.locked);
}

// From 1 to 3 stars of type 1: frame 2 is shown, star 2 lands and gives frame 3, then star 3 gives
// frame 4.
void ClubSelectItem::dropStars(int before) {
    clip("club/disc/stars").gotoAndStop(starFrame(*data_.club, before));
    dropStar(before + 1);
}

void ClubSelectItem::dropStar(int number) {
    if (number > data_.stars) return;
    // Star numbers start at 1, the slots at 0. A single star takes the middle slot.
    const Slot& slot = starSlots[data_.club->type == 1 ? std::size_t(number - 1) : 1];
    falling_.setPosition(slot.x, slot.y);
    falling_.setScale(1.6f * slot.scale);
    falling_.setVisible(true);
    rt::tweens().to(moving_, falling_, 0.25, {{rt::Property::Scale, slot.scale}},
                    {.ease = rt::Ease::BackOut, .onEnd = [this, number] {
                         falling_.setVisible(false);
                         clip("club/disc/stars").gotoAndStop(starFrame(*data_.club, number));
                         // The next star starts only when this one has landed; the check at the
                         // top ends the chain.
                         dropStar(number + 1);
                     }});
}

void ClubSelectItem::rollBallIn() {
    rt::DisplayObject& light = part("club/light");
    light.setAlpha(0);
    placeBall(0);
    rt::tweens().to(moving_, &ballProgress_, 0.5, {{ballProgress_, 1}},
                    {.ease = rt::Ease::QuadInOut, .onStep = [this] { placeBall(ballProgress_); }});
    // The delay equals the ball's rolling time, so the light comes on when the ball arrives.
    rt::tweens().to(moving_, light, 0.3, {{rt::Property::Alpha, 1}}, {.delay = rt::Seconds(0.5)});
}

// Places the ball on the road from the previous club, which runs up and down in turn.
void ClubSelectItem::placeBall(float way) {
    ballProgress_ = way;
    const bool upper = data_.index % 2 == 0;
    const float rise = data_.index == 0 ? swing : swing_;  // no road leads to the first one
    // The path is 230 long, the distance between two clubs, or 182 when it stops beside the plate.
    const float x = ballFrom + ((upper && rise > steep ? ballBeside : ballTo) - ballFrom) * way;
    // Height is 0 at this club and 2 * rise at the previous one, falling off evenly on both sides
    // of it. For index 1 and a rise of 32, the ball starts at x -316, y -40, passes the previous
    // club at -230, -64 and stops at -86, -24.
    const float bend = 2 * rise * (1 - std::abs(x + apart) / apart);
    ball_.setPosition(x, upper ? bend : -bend);
    ball_.setRotation(360 * way);
}

}  // namespace korvale
