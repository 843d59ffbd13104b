/*
 * Draws one footballer's cell, in colour with a quality frame once joined and as a silhouette
 * before that.
 */
#include "modules/gather/GetherCollectCell.h"

#include "data/tables/squad/PlayerConfig.h"
#include "runtime/motion/Tweens.h"
#include "ui/image/Silhouette.h"

namespace korvale {

GetherCollectCell::GetherCollectCell(rt::Container& place) : BaseView("assets.gether.CollectCell") {
    placeIn(place);
    setSelected(false);
}

void GetherCollectCell::show(const PlayerConfigInfo& player, State state) {
    const bool joined = state == State::Joined;
    // Frame 1 is for players who haven't joined; quality 3 shows frame 4 after joining.
    clip("ground").gotoAndStop(joined ? player.quality + 1 : 1);
    clip("edge").gotoAndStop(joined ? player.quality + 1 : 1);
    icon_.show(player.iconUrl());
    picture("face/icon").setColour(joined ? rt::ColourTransform() : silhouette);
    part("Act").setVisible(state == State::CanJoin);
}

// Enlarges the cell briefly, around its centre.
void GetherCollectCell::stepForward() {
    // Scaling starts at the top left corner, so the content moves back by half the growth: 95 *
    // 0.2 / 2 = 9.5 on both axes.
    constexpr double scale = 1.2, off = -side * (scale - 1) / 2;
    using enum rt::Property;
    rt::tweens().to(stepping_, content(), 0.18, {{Scale, scale}, {X, off}, {Y, off}}, {.onEnd = [this] {
                        rt::tweens().to(stepping_, content(), 0.1, {{Scale, 1}, {X, 0}, {Y, 0}});
                    }});
}

}  // namespace korvale
