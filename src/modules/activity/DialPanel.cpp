/*
 * Plays a turn of the prize wheel and shows its prizes, its period and the items needed to turn
 * it. A tap checks the conditions and sends the purchase; the winning slot comes back through the
 * onUpdateDial signal, which starts the spin, and the spin then advances step by step on frame
 * timers. From the tap on, turning_ is set and input, gains and task progress are held. finish()
 * releases them, whether the request brought no spin, the ball has stopped or the panel is left.
 */
#include "data/Notifiers.h"
#include "data/activity/TimedActivities.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/tables/goods/ItemConfig.h"
#include "data/tasks/TaskData.h"
#include "engine/GuideMaskShape.h"
#include "modules/activity/ActivityPanel.h"
#include "modules/activity/DialRules.h"
#include "modules/activity/GiftList.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/ClickSound.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/ModuleIds.h"
#include "ui/tips/ItemTips.h"
#include "ui/tips/SimpleTips.h"

#include <fmt/format.h>

#include <array>
#include <chrono>
#include <optional>

namespace korvale {
namespace {

using namespace std::chrono_literals;

// The wheel of fortune: the ball moves around the eight prizes and stops at the one that was won.
class DialPanel final : public ActivityPanelBase {
public:
    DialPanel() : ActivityPanelBase("assets.activity.DialPanelSkin") {
        constexpr float cellScale = 0.9f;
        constexpr rt::Point middle{50, 50};
        for (std::size_t i = 0; i < cells_.size(); ++i) {
            cells_[i].content().setScale(cellScale);
            // Centres the scaled cell on the middle point: a width() of 100 gives x = 50 - 100 *
            // 0.9 / 2 = 5.
            cells_[i].setPosition(middle.x - cells_[i].width() * cellScale / 2,
                                  middle.y - cells_[i].height() * cellScale / 2);
            rt::Clip& place = clip(fmt::format("item{}", i));
            place.add(cells_[i].content().shared_from_this());
            onTap(scope_, place, [this, i] { showTips(i); });
            marks_[i] = &part(fmt::format("mark{}", i));
        }
        turn_.clicked.connect(scope_, [this] { turn(); });
        onTap(scope_, clip("turns"), [] {
            const DialInfo* dial = TimedActivities::instance().dial();
            if (dial && ItemConfig::instance().getItemConfig(dial->consumeId))
                ItemTips::showNeeded(dial->consumeId, ModuleIds::ActivityModule);
        });
    }

private:
    void onEnter() override {
        // No slot has the index -1, so this hides all marks.
        light(-1);
        ActivityNotifier::e().onUpdateDial.connect(shown_, [this](std::int32_t slot) {
            if (slot > 0) spin(slot);
        });
    }
    // Leaving in the middle of a turn must release the holds here, since leave() has already ended
    // shown_, to which the reply to the purchase is bound.
    void onLeave() override { finish(); }

    // Can also run during a turn, when a signal arrives; showTurn() then keeps the button unusable
    // because it looks at turning_.
    void refresh() override {
        const DialInfo* dial = TimedActivities::instance().dial();
        if (!dial) return;
        text("turns/txtNum").setText(std::to_string(BagData::instance().getItemNum(dial->consumeId)));
        const ItemConfigInfo* key = ItemConfig::instance().getItemConfig(dial->consumeId);
        key_.show(key ? key->iconUrl() : "");
        text("txtTime").setText(periodText(*dial));
        for (std::size_t i = 0; i < cells_.size(); ++i) {
            const GoodsInfo* prize = prizeAt(i);
            cells_[i].setVisible(prize);
            if (prize) cells_[i].show(plainAwardLook(*prize));
        }
        showTurn();
    }

    void showTurn() {
        const DialInfo* dial = TimedActivities::instance().dial();
        turn_.setUsable(!turning_ && dial && BagData::instance().hasEnough(dial->consumeId, 1));
    }

    // Null if the slot has no prize.
    static const GoodsInfo* prizeAt(std::size_t slot) {
        // The result points into the dial's own data, so callers use it at once and don't keep it.
        const DialInfo* dial = TimedActivities::instance().dial();
        const bool exists = dial && slot < dial->prizes.size() && dial->prizes[slot].srcID != 0;
        return exists ? &dial->prizes[slot] : nullptr;
    }

    void showTips(std::size_t slot) {
        const GoodsInfo* prize = turning_ ? nullptr : prizeAt(slot);
        if (prize) ItemTips::show(prize->srcID, std::int32_t(prize->num));
    }

    // Until the ball stops, input is blocked, and gains and task progress are held back.
    void turn() {
        const DialInfo* dial = TimedActivities::instance().dial();
        if (!dial || turning_) return;
        // The button's state doesn't depend on the expiry, so an activity that has ended is
        // noticed only here.
        if (dial->expired()) return SimpleTips::showTips("活动已结束");
        if (!BagData::instance().hasEnough(dial->consumeId, 1)) return SimpleTips::showTips("次数不足");
        light(-1);
        turning_ = true;
        // The holds are taken before the request is sent, so that whatever arrives along with the
        // reply is already held back.
        inputBlock_ = GuideMaskShape::hold();
        gainsHold_ = Gains::instance().hold();
        taskHold_ = TaskData::hold();
        showTurn();
        // Clears the previous spin, because the callback below takes a filled spin_ as the sign
        // that this turn has begun to spin.
        spin_.reset();
        // The outcome itself isn't used. If onUpdateDial has started a spin by now, the spin ends
        // the turn; if not, the turn ends here. A slot that came after this would be ignored,
        // since finish() has reset turning_.
        TimedActivities::instance().buyDial(rt::bound(shown_, [this](Outcome) {
            if (!spin_) finish();
        }));
    }

    // The server counts the slots from 1.
    void spin(std::int32_t slot) {
        // A slot without a pending turn, or beyond the eight places, starts nothing. Slot 3
        // becomes target 2.
        if (!turning_ || slot > DialSpin::places) return;
        spin_ = DialSpin{.target = slot - 1};
        light(0);
        next();
    }

    // Schedules one step at a time, because the wait depends on how many steps are done. The
    // timers belong to spinning_, so ending that scope stops the chain.
    void next() {
        rt::frames().inFrames(spinning_, spin_->framesToNextStep(), [this] {
            spin_->step();
            light(spin_->place);
            if (!spin_->isOver()) return next();
            celebrate();
            // The mark is bright for the first 400 ms of this pause; the holds last until its end.
            rt::frames().after(spinning_, 800ms, [this] { finish(); });
        });
    }

    void celebrate() {
        rt::DisplayObject& mark = *marks_[std::size_t(spin_->place)];
        mark.setColour(rt::ColourTransform::lighten(90));
        rt::frames().after(spinning_, 400ms, [&mark] { mark.setColour({}); });
    }

    // Also runs when the panel is left without a turn, so it has to work with nothing held. The
    // timers end first, so that no step follows the release. The colours are reset because ending
    // the timers may also cancel the one that would do it. showTurn() comes last, as it reads
    // turning_.
    void finish() {
        spinning_.end();
        for (rt::DisplayObject* mark : marks_) mark->setColour({});
        turning_ = false;
        inputBlock_.reset();
        gainsHold_.reset();
        taskHold_.reset();
        showTurn();
    }

    void light(int place) {
        for (std::size_t i = 0; i < marks_.size(); ++i) marks_[i]->setVisible(int(i) == place);
    }

    std::array<ItemCell, DialSpin::places> cells_;
    std::array<rt::DisplayObject*, DialSpin::places> marks_{};
    HButton turn_{clip("btnGet")};
    PictureSlot key_{picture("turns/key")};
    std::optional<DialSpin> spin_;  // empty until the server has accepted the turn
    // Set from the tap on, and so earlier than spin_; it is what keeps a second turn from
    // starting.
    bool turning_ = false;
    std::shared_ptr<void> inputBlock_;
    Gains::Hold gainsHold_;
    TaskData::Hold taskHold_;
    // Separate from shown_, so that a turn can end while the panel stays connected to its signals.
    rt::Scope spinning_;
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeDialPanel() {
    return std::make_unique<DialPanel>();
}

}  // namespace korvale
