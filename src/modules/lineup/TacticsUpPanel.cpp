/*
 * Compares a tactic's current level with the next, shows the cost and slides the panel in and out.
 * show() works with two table rows; the second is null when there is no further level, and what
 * depends on it is then emptied, hidden, disabled or set to MAX/MAX.
 */
#include "modules/lineup/TacticsUpPanel.h"

#include "data/Markup.h"
#include "data/bags/BagData.h"
#include "data/tables/squad/TacticsConfig.h"
#include "modules/lineup/TacticsFit.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/control/ClickSound.h"
#include "ui/module/ModuleIds.h"
#include "ui/tips/ItemTips.h"

namespace korvale {
namespace {

constexpr double slideTime = 0.2;
constexpr float below = 500;  // distance to the bottom edge of the tallest screen

}  // namespace

TacticsUpPanel::TacticsUpPanel(Skin skin) : BaseView(std::move(skin)) {
    icon_.placeIn(clip("iconHolder"));
    onTap(scope_, icon_.content(), [this] { ItemTips::showNeeded(icon_.iconId(), ModuleIds::LineupTactics); });
}

void TacticsUpPanel::show(const LineupInfo& lineup, std::int32_t tacticsId) {
    const TacticsInfo* own = lineup.getTactics(tacticsId);
    const TacticsInfo info = own ? *own : TacticsInfo{};
    const TacticsUpVo& now = tacticsLevel(tacticsId, info.lv);
    const TacticsUpVo* more = TacticsConfig::instance().getUp(tacticsId, info.lv + 1);

    text("level").setText(std::to_string(info.lv));
    text("levelN").setText(more ? std::to_string(more->level) : "");
    text("effectC").setText(fmt::format("增加选中位置球员{}频率", tacticsOf(tacticsId).kindName()));
    text("rateC").setText(tacticsShare(now.additionS));
    text("rateN").setText(more ? tacticsShare(more->additionS) : "");
    for (std::size_t i = 0; i < 2; ++i) {
        // Gives an empty text for a missing level and for a threshold that the level doesn't have.
        // The attribute's name is taken from the current level for both columns.
        const auto asked = [&](const TacticsUpVo* level) {
            return level && i < level->thresholds.size() ? std::to_string(level->thresholds[i].value) : "";
        };
        const char* attribute = i < now.thresholds.size() ? attributeName(now.thresholds[i].attribute) : "";
        text(fmt::format("k{}", i)).setText(fmt::format("{}{}达到", i == 0 ? "对应位置球员" : "", attribute));
        text(fmt::format("v{}", i)).setText(asked(&now));
        text(fmt::format("n{}", i)).setText(asked(more));
    }
    for (const char* arrow : {"upLevel", "upRate", "up0", "up1"}) part(arrow).setVisible(more);

    const ConsumeVo* cost = more && !more->consumes.empty() ? &more->consumes.front() : nullptr;
    icon_.setVisible(cost);
    if (cost) icon_.show(awardLook(GoodsInfo(cost->id)));
    text("time").setMarkup(more ? haveNeed(info.mastery, more->stepTarget) : "MAX/MAX");
    text("txtCount")
        .setMarkup(!more  ? "MAX/MAX"
                   : cost ? haveNeed(BagData::instance().getItemNum(cost->id), cost->count)
                          : "");
    // The checks run from left to right, so more is tested before it is read. Mastery equal to
    // stepTarget is enough.
    btnUp.setUsable(own && more && info.mastery >= more->stepTarget &&
                    BagData::instance().checkConsumes(more->consumes, false));
}

void TacticsUpPanel::slide(bool in) {
    // Only a hidden panel starts from below; one that is still sliding out is visible and turns
    // back from where it is.
    if (in && !visible()) content().setY(home_ + below);
    setVisible(true);
    // On the way out the panel stays visible until the tween ends, and is then hidden so that the
    // next slide in starts from below.
    rt::tweens().to(sliding_, content(), slideTime, {{rt::Property::Y, in ? home_ : home_ + below}},
                    {.onEnd = [this, in] { setVisible(in); }});
}

}  // namespace korvale
