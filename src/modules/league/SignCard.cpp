/*
 * Draws the sign-up card of one league. show() writes the numbers and lets fill() build the stand
 * of fans, and the other public methods set the scarf or the fans in motion. Hops start from the
 * resting height that fill() stores with a fan and run in moving_, which has to end before the
 * fans are replaced.
 */
#include "modules/league/SignCard.h"

#include "data/Markup.h"
#include "data/ThemeColour.h"
#include "data/league/PVPLeagueData.h"
#include "modules/league/LeagueArt.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"

#include <algorithm>

namespace korvale {
namespace {

// The number of places in a league, and also the highest number of fans drawn.
constexpr int room = SuperLeague::halves * SuperLeague::halfRoom, seatsInRow = 10;
constexpr double raising = 0.3, raisedApart = 0.08;

}  // namespace

SignCard::SignCard(Skin skin, std::int32_t league) : BaseView(std::move(skin)), league_(league) {
    text("scarf/cloth/nameTxt").setText(LeaguePlace::competitionName(league));
}

void SignCard::show(std::int32_t division, int count, bool own) {
    text("numCur").setMarkup(fmt::format("{} {}", count, colorText(fmt::format("/ {}", room), themeColour("text2"))));
    // Divisions count from 0, frames from 1.
    clip("trophy").gotoAndStop(division + 1);
    part("fullFlag").setVisible(count == room && !own);
    part("tip").setVisible(own);
    part("frame").setVisible(own);
    // The text shows the full count, even if it exceeds the places.
    fill(std::min(count, room), own);
}

// The fans in the first row raise their arms. The player's own fan is the last one.
void SignCard::fill(int count, bool own) {
    // An unchanged stand is not rebuilt, so hops in progress continue.
    if (std::size_t(count) == fans_.size() && own == own_) return;
    constexpr float apart = 20.89f, rows = 17, shift = 8, top = 7;
    constexpr int looks = 12;
    // Running hops refer to fans by index and picture, so they end before the list is emptied.
    moving_.end();
    own_ = own;
    for (const Fan& fan : fans_) fan.picture->removeFromParent();
    fans_.clear();
    for (int i = 0; i < count; ++i) {
        const int row = i / seatsInRow;
        const bool self = own && i == count - 1;
        // Adding the row keeps a column from repeating one look: seat 3 gets look 3, and seat 13
        // behind it gets (13 + 1) % 12 = 2.
        const std::string look =
            self ? "fan.own"
                 : fmt::format("fan.{}{}{}", leagueArt[std::size_t(league_)], (i + row) % looks, row == 0 ? ".up" : "");
        Fan fan{rt::make<rt::Picture>(rt::library().picture(look))};
        fan.home = top + rows * float(row) - (self ? 6 : 4);
        fan.picture->setPosition(apart * float(i % seatsInRow) + (row % 2 == 1 ? shift : 0) - (self ? 10 : 4),
                                 fan.home);
        clip("seats").add(fan.picture);
        fans_.push_back(std::move(fan));
    }
}

void SignCard::raiseScarf() {
    constexpr float low = 40;
    rt::DisplayObject& scarf = part("scarf/cloth");
    rt::tweens().stop(scarf);
    scarf.setY(low);
    // Scarves rise one after another: league 3 waits 0.24 s.
    rt::tweens().to(scope_, scarf, raising, {{rt::Property::Y, 0}},
                    {.ease = rt::Ease::BackOut, .delay = rt::Seconds(raisedApart * league_)});
}

void SignCard::hop(std::size_t fan, float high, double delay, int times) {
    constexpr double half = 0.1;
    rt::Picture& picture = *fans_[fan].picture;
    // The stored height is used, not the current one, so repeated hops don't drift.
    const float home = fans_[fan].home;
    rt::tweens().to(moving_, picture, half, {{rt::Property::Y, home - high}},
                    {.delay = rt::Seconds(delay), .onEnd = [this, fan, high, home, times, &picture] {
                         rt::tweens().to(moving_, picture, half, {{rt::Property::Y, home}},
                                         {.ease = rt::Ease::QuadIn, .onEnd = [this, fan, high, times] {
                                              if (times > 1) hop(fan, high, 0, times - 1);
                                          }});
                     }});
}

void SignCard::cheer() {
    // Without this, size() - 1 would wrap around below.
    if (fans_.empty()) return;
    constexpr float high = 6;
    // Starts at the first seat of the last row: 23 fans give 20, and 20 fans give 10, not an empty
    // row.
    for (std::size_t i = (fans_.size() - 1) / seatsInRow * seatsInRow; i < fans_.size(); ++i) hop(i, high, 0, 2);
}

void SignCard::wave() {
    constexpr float high = 4;
    constexpr double apart = 0.04;
    // The delay depends on the column, so all rows move together; the tenth column starts after
    // 0.36 s.
    for (std::size_t i = 0; i < fans_.size(); ++i) hop(i, high, apart * double(i % seatsInRow), 1);
}

}  // namespace korvale
