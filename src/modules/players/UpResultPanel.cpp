/*
 * Plays an upgrade from training to result. train() stores the old values and opens the panel, and
 * onOpen() starts a ribbon that refills until showResult() has supplied `result_`. Then
 * celebrate() picks the animation for the step, and finishAnimation() closes the panel after a
 * failure or shows the final state after a success. `result_` tells whether the answer is there,
 * `isRunning_` whether the celebration is under way. Timers, ribbon and taps hang on `running_`,
 * so ending it stops them together.
 */
#include "modules/players/UpResultPanel.h"

#include "data/squad/FightCapacityUtil.h"
#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "ui/celebration/CelebrationRows.h"
#include "ui/cells/PlayerInfoButtonTip.h"
#include "ui/control/TextFieldTool.h"
#include "ui/guide/GuideTrigger.h"

#include <utility>

namespace korvale {

using namespace std::chrono_literals;

namespace {

constexpr double fillFrames = 50;
constexpr rt::Millis ribbonDelay = 300ms, starDelay = 500ms, pause = 1000ms, missPause = 2500ms;
constexpr int confettiCount = 34;
constexpr rt::Point cardCentre{640, 288};

constexpr std::size_t column = 5;  // rows per column of the list
constexpr double countTime = 0.4;
constexpr std::array listed{Attr::Shooting, Attr::Capacity, Attr::Speed, Attr::Pass, Attr::Mentality,
                            Attr::Power,    Attr::Inter,    Attr::Steal, Attr::Help};

// The words must keep the order of GrowthStep, whose value is the index. A value beyond the table
// makes at() throw.
const char* nameOf(GrowthStep step) {
    constexpr std::array words{"升级", "升星", "升阶", "进化", "突破"};
    return words.at(std::size_t(step));
}

// Level and stage upgrades take the default, the turf light with its own amount of confetti.
CelebrationLight lightOf(GrowthStep step) {
    switch (step) {
        case GrowthStep::Star:
            return CelebrationLight::quality(quality::golden);
        case GrowthStep::Evolve:
        case GrowthStep::Surmount:
            return CelebrationLight::quality(quality::evolved);
        default: {
            CelebrationLight light = CelebrationLight::turf();
            light.confetti = confettiCount;
            return light;
        }
    }
}

}  // namespace

// Power and attributes are worked out right here, so a snapshot taken before the upgrade keeps the
// old values for the comparison.
UpResultPanel::PlayerSnapshot::PlayerSnapshot(const PlayerInfo& player, const LineupInfo& lineup)
    : player(player),
      power(FightCapacityUtil::playerFightPower(player, lineup)),
      attributes(PlayerInfoButtonTip::attributesIn(lineup, player)) {}

UpResultPanel::UpResultPanel() : PopUpPanel("assets.player.UpResultPanelSkin") {
    card_.placeIn(clip("avatarHolder"));
    // Power must stay the first row, followed by the attributes in the order of `listed`:
    // listChange() fills the rows by these positions.
    rows_.push_back(rowOf("fight"));
    for (const Attr attribute : listed) rows_.push_back(rowOf(attributeKey(attribute)));
    completeBtn_.clicked.connect(scope_, [this] { close(); });
}

UpResultPanel::Row UpResultPanel::rowOf(std::string_view name) {
    const std::string path = fmt::format("change/propertyChangeArea/{}", name);
    rt::Clip& row = clip(path);
    // The x is read once, before any slide has moved the row, and serves as its place in every
    // later slide.
    return {row, text(path + "/oldTxt"), text(path + "/newTxt"), text(path + "/moreTxt"), row.x()};
}

void UpResultPanel::train(const PlayerSnapshot& player, const LineupInfo& lineup) {
    before_.emplace(player);
    // Only the address is kept, so the line-up must live for as long as the panel draws cards with
    // it.
    lineup_ = &lineup;
    // A result left from the previous upgrade would end the new training after the first run of
    // the ribbon.
    result_.reset();
    open();
}

void UpResultPanel::showResult(Result result, std::function<void()> closed) {
    // Must be stored before the check below, because onClose() calls it from there.
    closed_ = std::move(closed);
    if (!isOpen()) return onClose();  // it was closed from elsewhere
    result_.emplace(std::move(result));
    // The text on a missed shot appears only if the caller has passed something to do after
    // closing.
    part("missed/againTxt").setVisible(bool(closed_));
}

void UpResultPanel::onOpen() {
    for (const char* name : {"change", "levels", "expTrack", "expBar", "dark", "missed", "completeBtn"})
        part(name).setVisible(false);
    card_.showLevel = true;
    card_.isHappy = false;
    showCard(before_->player);
    stars_.show(before_->player);
    // When the opening ends, pending timers go first and the flag is cleared, so nothing of the
    // animation carries on while listeners handle `leaving`.
    openScope_.atEnd([this] {
        running_.end();
        isRunning_ = false;
        leaving.emit();
    });

    CelebrationLight light = CelebrationLight::turf();
    light.lamps = 1;
    light.rays = false;
    stage_->setRibbonText("训练", "中…");
    stage_->enter(openScope_, light);
    stage_->shine(light);
    fillRibbon();
    // Tied to `running_`, so finishAnimation() also stops taps from skipping.
    rt::stage().clicked.connect(running_, [this](rt::PointerEvent&) { skipAhead(); });
}

// A tap skips the training animation once the answer has arrived, then the celebration.
void UpResultPanel::skipAhead() {
    // Has to be asked first: `result_` is also set during the celebration, and a second tap would
    // start it again.
    if (isRunning_) return finishAnimation();
    if (!result_) return;
    // Otherwise the end of the ribbon would call celebrate() a second time.
    rt::tweens().stop(&filled_);
    celebrate();
}

// Repeats until the answer has arrived.
void UpResultPanel::fillRibbon() {
    // An answer that arrives halfway waits for the end of this run, unless a tap cuts it short.
    filled_ = 0;
    stage_->lightRibbon(0, 0);
    rt::tweens().to(running_, &filled_, fillFrames, {{filled_, 1}},
                    {.ease = rt::Ease::Linear,
                     .inFrames = true,
                     .onStep = [this] { stage_->lightRibbon(0, filled_); },
                     .onEnd = [this] { result_ ? celebrate() : fillRibbon(); }});
}

// Needs `result_`. If training leaves a player at level 12, this is true, and he gets neither the
// success light nor the list of changes. A failure gives false.
bool UpResultPanel::isLevelUnchanged() const {
    return result_->step == GrowthStep::Level && result_->after && result_->after->player.lv() == before_->player.lv();
}

void UpResultPanel::celebrate() {
    const GrowthStep step = result_->step;
    if (isLevelUnchanged()) {
        stage_->setRibbonText("训练", "完成");
    } else {
        stage_->setRibbonText(nameOf(step), result_->after ? "成功" : "失败");
        result_->after ? stage_->shine(lightOf(step)) : stage_->playFailure();
    }
    stage_->strike();
    card_.isHappy = result_->after.has_value();
    // Set before anything is scheduled, because finishAnimation() and the end of the level bar do
    // nothing without it.
    isRunning_ = true;

    // The count is also the index of the next slot: with 3 stars, slots 0 to 2 are taken and the
    // shot goes to slot 3.
    const std::int32_t star = before_->player.star;
    // Any failed step plays the missed shot. The text appears when the ball hits, and the panel
    // finishes 2.5 seconds after that.
    if (!result_->after) {
        part("dark").setVisible(true);
        rt::frames().after(running_, starDelay, [this, star] {
            stars_.miss(star, [this](rt::Point) {
                part("missed").setVisible(true);
                rt::frames().after(running_, missPause, [this] { finishAnimation(); });
            });
        });
    } else if (step == GrowthStep::Level) {
        playLevelBar();
    } else if (step == GrowthStep::Star) {
        // The upgraded card waits for the star to arrive, so the success isn't given away during
        // the flight.
        rt::frames().after(running_, starDelay, [this, star] {
            stars_.score(star, [this](rt::Point at) {
                cheer(at);
                grow();
            });
        });
    } else {
        rt::frames().after(running_, ribbonDelay, [this] {
            cheer(cardCentre);
            grow();
        });
    }
}

void UpResultPanel::playLevelBar() {
    const PlayerInfo &before = before_->player, &after = result_->after->player;
    for (const char* name : {"levels", "expTrack", "expBar"}) part(name).setVisible(true);
    // The card's own level is hidden while the level clips run; finishAnimation() brings it back.
    card_.showLevel = false;
    showCard(before);
    const double share = PlayerConfig::instance().getExpTable(after.config.quality).progressOf(after.exp());
    levelBar_.run(before.lv(), after.lv(), share, [this] {
        // The bar doesn't run in `running_`, so it may still report its end after a tap has
        // finished the celebration.
        if (!isRunning_) return;
        if (!isLevelUnchanged()) cheer(cardCentre);
        rt::frames().after(running_, pause, [this] { finishAnimation(); });
    });
}

void UpResultPanel::cheer(rt::Point at) {
    stage_->flash(at);
    stage_->throwConfetti(at);
}

void UpResultPanel::grow() {
    const PlayerInfo& after = result_->after->player;
    showCard(after);
    if (result_->step == GrowthStep::Surmount) {
        // show() has to precede drop(), since it ends running star animations.
        stars_.show(after);
        // `evolve` 2 drops star 0 and `evolve` 6 star 4; with 1 no star is dropped.
        if (after.evolve > 1) stars_.drop(after.evolve - 2);
    }
    rt::frames().after(running_, pause, [this] { finishAnimation(); });
}

void UpResultPanel::finishAnimation() {
    // The timer and a tap both lead here. Clearing the flag lets the first one through and turns
    // the other away.
    if (!std::exchange(isRunning_, false)) return;
    running_.end();
    if (!result_->after) return close();
    part("levels").setVisible(false);
    // Sets the final state in full, because a tap may have come before grow() or the level bar had
    // shown it.
    card_.showLevel = true;
    showCard(result_->after->player);
    stars_.show(result_->after->player);
    if (!isLevelUnchanged()) listChange();
    completeBtn_.setVisible(true);
    triggerGuide(GuideTrigger::TrainingResult, content());
}

// Stage upgrades show the old and new level cap, the other steps the rows of values.
void UpResultPanel::listChange() {
    const PlayerSnapshot& after = *result_->after;
    const bool stage = result_->step == GrowthStep::Stage;
    part("change").setVisible(true);
    part("change/propertyChangeArea").setVisible(!stage);
    part("change/maxLvChangeArea").setVisible(stage);
    text("change/maxLvChangeArea/oldLvTxt").setText(fmt::format("等级 {}", before_->player.maxLv()));
    text("change/maxLvChangeArea/newLvTxt").setText(fmt::format("等级 {}", after.player.maxLv()));

    rows_[0].from = before_->power;
    rows_[0].to = after.power;
    for (std::size_t i = 0; i < listed.size(); ++i) {
        rows_[i + 1].from = std::int32_t(before_->attributes[listed[i]]);
        rows_[i + 1].to = std::int32_t(after.attributes[listed[i]]);
    }
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        const Row& row = rows_[i];
        row.before.setText(std::to_string(row.from));
        // A value that stays the same or falls gets no plus text.
        row.more.setText(row.to > row.from ? fmt::format("+{}", row.to - row.from) : "");
        row.now.setText(std::to_string(row.from));
        // `running_` is used again after finishAnimation() has ended it, so closing the panel also
        // stops the counting and sliding.
        TextFieldTool::tweenNumber(running_, row.now, row.to, countTime);
        // The delay step restarts in each column: rows 0 and 5 get the same one.
        slideRowIn(running_, row.row, row.x, i % column);
    }
}

// The card's own stars are hidden, because `stars_` shows them below it.
void UpResultPanel::showCard(const PlayerInfo& player) {
    card_.show(player, *lineup_);
    for (std::size_t i = 0; i < PlayerAvatarCard::maxStars; ++i)
        card_.picture(fmt::format("star{}", i)).setVisible(false);
}

void UpResultPanel::onClose() {
    // Emptied before the call, so the callback runs once and may itself start another upgrade with
    // a new callback.
    if (closed_) std::exchange(closed_, {})();
}

}  // namespace korvale
