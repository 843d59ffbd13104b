/*
 * Plays a queue of substitutions, one slide-in and slide-out at a time. show() fills the queue and
 * starts it if nothing is on the screen; afterwards showNext() is called again at the end of each
 * animation until the queue is empty, and then hides the view, which marks it as idle.
 */
#include "modules/match/SubstitutionTip.h"

#include "data/tables/squad/PlayerConfig.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"

#include <algorithm>

namespace korvale {
namespace {

constexpr float below = 145;

}  // namespace

SubstitutionTip::SubstitutionTip() : BaseView("com.fight.controlRePlayer") {
    content().setInteractive(false);
    setVisible(false);
}

void SubstitutionTip::show(std::span<const std::int32_t> in, std::span<const std::int32_t> out) {
    const bool idle = !visible();
    // Inserting in front keeps the oldest pair at the back, where showNext takes it: out 3, 4 with
    // in 7, 8 gives (4, 8), (3, 7), so 3 leaves first. Ids without a partner are dropped.
    for (std::size_t i = 0; i < std::min(in.size(), out.size()); ++i)
        waiting_.insert(waiting_.begin(), {out[i], in[i]});
    if (idle) showNext();
}

void SubstitutionTip::showNext() {
    setVisible(!waiting_.empty());
    if (waiting_.empty()) return;
    const auto [off, on] = waiting_.back();
    waiting_.pop_back();
    const auto introduce = [](std::int32_t id, rt::TextField& name, PictureSlot& head) {
        const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(id);
        name.setText(player ? player->name : "");
        head.show(player ? player->bigIconUrl() : "");
    };
    introduce(off, text("txtName1"), head1_);
    introduce(on, text("txtName2"), head2_);
    setPosition(0, below);
    // One pair takes 3 seconds: 0.4 of waiting, 0.3 in, 1.5 of rest and 0.8 out.
    rt::tweens().to(scope_, content(), 0.3, {{rt::Property::Y, 0}, {rt::Property::Alpha, 1}},
                    {.delay = rt::Seconds(0.4), .onEnd = [this] {
                         rt::tweens().to(scope_, content(), 0.8, {{rt::Property::Y, below}, {rt::Property::Alpha, 0.1}},
                                         {.delay = rt::Seconds(1.5), .onEnd = [this] { showNext(); }});
                     }});
}

}  // namespace korvale
