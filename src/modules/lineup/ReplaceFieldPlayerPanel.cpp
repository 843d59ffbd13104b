/*
 * Runs the page around the eleven: it refreshes the view, leads to the neighbouring screens and
 * puts the recommended selection into the draft. The draft belongs to the caller and is shared
 * with eleven_, so it must outlive the panel.
 */
#include "modules/lineup/ReplaceFieldPlayerPanel.h"

#include "data/Functions.h"
#include "data/Notifiers.h"
#include "data/badges/CounterManager.h"
#include "data/user/GuideFlags.h"
#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "modules/lineup/LineupChoices.h"
#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/guide/TipsLabelManager.h"
#include "ui/module/ModuleManager.h"
#include "ui/tips/SimpleTips.h"

namespace korvale {
namespace {

constexpr std::int32_t benchHintText = 2022006, maxHintLevel = 21;  // a text id, a manager level

void leaveFor(std::string_view id) {
    ModuleManager::instance().leaveWith(ModuleIds::LineupModule, id, {});
}

}  // namespace

ReplaceFieldPlayerPanel::ReplaceFieldPlayerPanel(LineupDraft& draft)
    : IPanel("assets.team.ReplaceFieldPlayerPanelSkin"),
      draft_(draft),
      eleven_(skin(), draft),
      benchLock_(clip("benchLockBtn"), functions::bench, {0, 15}) {
    benchBtn_.setPressScale(1.03f);
    CounterManager::instance().bindBadge(Badge::BENCH, part("teamTag"));

    UserNotifier::e().onUserLvUpgrade.connect(scope_, [this](std::int32_t) {
        // The connection lasts as long as the panel, so the signal also comes while the page is
        // off the stage; show() refreshes it on return.
        if (content().onStage()) eleven_.refresh();  // the level may unlock a slot on the bench
    });
    recommendBtn_.clicked.connect(scope_, [this] { recommend(); });
    benchBtn_.clicked.connect(scope_, [] { leaveFor(ModuleIds::BenchPlayerModule); });
    playerListBtn_.clicked.connect(scope_, [] { leaveFor(ModuleIds::PlayerListModule); });
    tacticsBtn_.clicked.connect(scope_, [] { leaveFor(ModuleIds::LineupTactics); });
}

void ReplaceFieldPlayerPanel::show() {
    eleven_.refresh();
    rt::frames().next(scope_, [this] { showBenchHint(); });  // the screen is on the stage by then
}

// Explains the bench once to managers below a certain level. The label covers the pitch, so the next touch removes it.
void ReplaceFieldPlayerPanel::showBenchHint() {
    // All conditions are tested a frame after show(), as the page may have been left by then.
    // Level 20 still gets the hint and 21 does not; unfinished newbie steps or a running guide
    // hold it back.
    const SelfUserInfo& user = UserData::instance().userInfo;
    if (benchHintShown_ || !content().onStage() || user.lv() >= maxHintLevel || user.newbie != NewbieStepEnum::Done ||
        !GuideFlags::instance().currentGuideId().empty())
        return;
    // Set only once the conditions are met, so a hint that was held back gets another chance at
    // the next show().
    benchHintShown_ = true;
    benchHint_ = TipsLabelManager::show(benchBtn_.content(), benchHintText, GuideLabel::Side::Right);
    rt::stage().pressed.once(scope_, [this](rt::PointerEvent&) { benchHint_.reset(); });
}

void ReplaceFieldPlayerPanel::recommend() {
    triggerGuide(GuideTrigger::BestEleven);
    // An empty result means that there is nothing better to offer. Otherwise players and bench
    // change together, while the formation stays.
    if (const auto best = LineupChoices::recommended(draft_))
        draft_.change(best->players, best->bench, draft_.formID());
    else
        SimpleTips::showTips("阵容已是最优!");
}

}  // namespace korvale
