/*
 * Draws a podium of five clubs and animates its entrance. The player's club is put on the first
 * step by show; rise requests the ranking for the other steps while they move up, then starts the
 * lamp, the confetti and the camera flashes. Tweens, timers and the ranking callback share one
 * scope, which leave ends before it puts the parts back.
 */
#include "modules/pvp/LadderPodium.h"

#include "data/league/LadderData.h"
#include "runtime/Frames.h"
#include "runtime/base/Random.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/celebration/CelebrationLight.h"
#include "ui/util/Motions.h"

#include <fmt/format.h>

namespace korvale {
namespace {

std::string topPlace(int place) {
    return fmt::format("steps/place{}", place);
}

}  // namespace

LadderPodium::LadderPodium(Skin skin) : BaseView(std::move(skin)) {
    clip("papers").add(papers_);
    part("flash").setAlpha(0);
    for (int place = 1; place <= places; ++place) {
        icons_[std::size_t(place - 1)] = std::make_unique<UserPortrait>(picture(topPlace(place) + "/club/icon"),
                                                                        picture(topPlace(place) + "/club/badge"));
        // Taken from the layout before an animation moves the step, since rise and leave both
        // bring it back to this height.
        homes_[std::size_t(place - 1)] = part(topPlace(place)).y();
        showClub(place, nullptr);
    }
}

void LadderPodium::show(const wire::RankUserMsg& own) {
    showClub(1, &own);
}

void LadderPodium::showClub(int place, const wire::RankUserMsg* club) {
    const std::string path = topPlace(place) + "/";
    for (const char* name : {"club", "power"}) part(path + name).setVisible(club != nullptr);
    text(path + "txtName").setText(club ? club->name() : "");
    text(path + "txtLv").setText(club ? fmt::format("等级 {}", club->level()) : "");
    text(path + "txtPower").setText(club ? std::to_string(club->fighting_capacity()) : "");
    icons_[std::size_t(place - 1)]->show(club ? club->icon() : "");
}

void LadderPodium::rise() {
    // The last step starts after 0.4 s and moves for 0.3 s, so the lamp waits 0.7 s.
    constexpr double seconds = 0.3, apart = 0.1, lit = seconds + apart * (places - 1);
    constexpr float floor = 704, tallest = 300;
    // Ends a rise that is still running, so that its timers and callback do not mix with the new
    // ones.
    leave();
    const ProtocolManager::BackgroundRequests inBackground;
    LadderData::instance().requestRanking(rt::bound(shown_, [this](const wire::RankingListRspMsg& ranking) {
        // Rank 1 is left out because show fills it, and the upper limit keeps the index inside
        // icons_.
        for (const wire::RankUserMsg& club : ranking.rank_lists())
            if (club.rank() > 1 && club.rank() <= places) showClub(club.rank(), &club);
    }));
    for (int place = places; place >= 1; --place) {
        rt::DisplayObject& step = part(topPlace(place));
        step.setY(floor + tallest);
        // Place 5 starts at once, place 4 after 0.1 s and place 1 after 0.4 s.
        rt::tweens().to(shown_, step, seconds, {{rt::Property::Y, homes_[std::size_t(place - 1)]}},
                        {.ease = rt::Ease::BackOut, .delay = rt::Seconds(apart * (places - place))});
    }
    part("lamp").setAlpha(0);
    rt::frames().after(shown_, std::chrono::duration_cast<rt::Nanos>(rt::Seconds(lit)), [this] { light(); });
}

void LadderPodium::light() {
    constexpr int bits = 60;
    constexpr rt::Point over{640, 260};
    rt::tweens().to(shown_, part("lamp"), 0.15, {{rt::Property::Alpha, 1}});
    papers_->burst(over, over, bits, CelebrationLight::turf());
    flash();
}

// Camera flashes in the stand, repeated every 0.7 s at random positions.
void LadderPodium::flash() {
    using namespace std::chrono_literals;
    rt::DisplayObject& flash = part("flash");
    flash.setPosition(rt::randomBetween(80.f, 1200), rt::randomBetween(240.f, 430));
    yoyo(shown_, flash, {.property = rt::Property::Alpha, .there = 1, .home = 0, .time = 0.1});
    // Books the next flash, which goes on until shown_ ends.
    rt::frames().after(shown_, 700ms, [this] { this->flash(); });
}

void LadderPodium::leave() {
    // Comes first, or a running tween could still change the heights and alphas set below.
    shown_.end();
    papers_->clear();
    part("flash").setAlpha(0);
    part("lamp").setAlpha(1);
    for (int place = 1; place <= places; ++place) part(topPlace(place)).setY(homes_[std::size_t(place - 1)]);
}

}  // namespace korvale
