/*
 * Draws a sponsor's billboard in one of five states and animates its lamps, its star and its rays.
 * show() sets the whole picture for a state, while flicker() and greet() play on top of it and
 * share greeting_, so a new greeting cuts off the previous one. The rays turn under a scope of
 * their own and go on turning during a greeting.
 */
#include "modules/pvp/SponsorBillboard.h"

#include "data/tables/league/OpponentConfig.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/user/UserData.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"

#include <fmt/format.h>

#include <chrono>
#include <utility>

namespace korvale {
namespace {

// Returns the picture of a large sponsor's product. For all others the billboard shows the sponsor's sign.
rt::ImageRegion sceneryOf(std::int32_t sponsor) {
    constexpr std::pair<std::int32_t, const char*> known[] = {
        {3055001, "hoarding.car"}, {3055002, "hoarding.ship"}, {3055003, "hoarding.planet"}};
    for (const auto& [id, name] : known)
        if (id == sponsor) return rt::library().picture(name);
    // An empty region leaves the scenery without a picture for sponsors outside the table.
    return {};
}

// Returns the path of a player's cutout portrait in the shirt of the user's club.
std::string posterOf(std::int32_t playerId) {
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(playerId);
    // An unknown id, such as the default 0 of show() if no player has it, gives an empty path.
    if (!player) return "";
    return fmt::format("imgAssets/player/mood/poster.{}/{}.png", UserData::instance().userInfo.icon, player->icon);
}

}  // namespace

void SponsorBillboard::show(const AdCardMatchVo& sponsor, Place place, std::int32_t playerId) {
    const bool taken = place == Place::Taken || place == Place::Done;
    text("nameTxt").setText(sponsor.adCardName);
    picture("scene/scenery").setImage(sceneryOf(sponsor.adCardId));
    sign_.show(sponsor.iconUrl());
    part("scene/nobody").setVisible(place == Place::Free);
    part("scene/question").setVisible(place == Place::Free);
    part("scene/him").setVisible(taken);
    star_.show(taken ? posterOf(playerId) : "");
    light(place != Place::Dark);
    part("scene/rays").setVisible(place == Place::Done);
    // A changed state ends the old rotation. Repeating show() with the same state leaves the rays
    // turning without a jump.
    if (std::exchange(place_, place) != place) turning_.end();
    // Without the check for a running tween, a second show() in the Done state would set the rays
    // back to 0 degrees.
    if (place == Place::Done && !rt::tweens().moves(&part("scene/rays"))) turnRays();
}

void SponsorBillboard::light(bool on) {
    part("night").setVisible(!on);
    part("lamps").setVisible(on);
    part("tubes").setVisible(on);
}

// One turn takes 60 seconds, then onEnd starts the next from 0, which looks the same as 360, so
// the loop has no visible seam.
void SponsorBillboard::turnRays() {
    constexpr double once = 60;
    part("scene/rays").setRotation(0);
    rt::tweens().to(turning_, part("scene/rays"), once, {{rt::Property::Rotation, 360}},
                    {.ease = rt::Ease::Linear, .onEnd = [this] { turnRays(); }});
}

void SponsorBillboard::flicker() {
    using namespace std::chrono_literals;
    greeting_.end();
    // The steps come at 100, 200, 300 and 400 ms and switch the light off, on, off, on. The count
    // must stay even for the sign to end lit.
    for (int i = 0; i < 4; ++i) rt::frames().after(greeting_, 100ms * (i + 1), [this, i] { light(i % 2 == 1); });
}

void SponsorBillboard::greet() {
    constexpr float below = 290;
    // Must come before the tween, because flicker() ends greeting_ and would take the star's
    // movement with it. The delay of 0.4 seconds lets the star rise just as the last flicker step
    // lights the lamps.
    flicker();
    rt::DisplayObject& him = part("scene/him");
    him.setY(below);
    rt::tweens().to(greeting_, him, 0.3, {{rt::Property::Y, 0}},
                    {.ease = rt::Ease::BackOut, .delay = rt::Seconds(0.4)});
}

}  // namespace korvale
