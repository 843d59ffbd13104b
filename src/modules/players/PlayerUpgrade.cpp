/*
 * Takes an upgrade from the choice of materials to the result. begin() checks the rules, fades the
 * screen out and asks for materials; run() starts the result scene and sends the request;
 * answered() shows the outcome. end() is the common exit that restores the screen and releases the
 * held message. step_ holds the upgrade in progress and has to be set from begin() until the
 * answer.
 */
#include "modules/players/PlayerUpgrade.h"

#include "data/AnalyticsEventId.h"
#include "data/UsageNotifier.h"
#include "data/squad/PlayerGrowth.h"
#include "modules/players/ExpCardSelectPanel.h"
#include "modules/players/StarCardSelectPanel.h"
#include "runtime/motion/Tweens.h"

namespace korvale {
namespace {

// Sends the player's name, followed by a colon and what he has reached where there is something to
// tell, e.g. "name:12" for level 12.
void report(GrowthStep step, const PlayerInfo& player) {
    using namespace AnalyticsEventId;
    const auto tell = [&](const char* event, const std::string& reached) {
        const std::string& name = player.config.name;
        UsageNotifier::e().onEvent.emit(event, reached.empty() ? name : name + ":" + reached);
    };
    // Number 1 gives names[0]. Zero or a number past the end gives no text, and then only the
    // player's name is sent.
    const auto nameOf = [](const auto& names, std::int32_t number) {  // the first name is that of number 1
        return number > 0 && std::size_t(number) <= names.size() ? std::string(names[std::size_t(number) - 1]) : "";
    };
    switch (step) {
        case GrowthStep::Level:
            return tell(PLAYER_CARD_UP_LV, std::to_string(player.lv()));
        case GrowthStep::Star:
            return tell(PLAYER_CARD_UP_STAR, nameOf(PLAYER_CARD_UP_STARS, player.star));
        case GrowthStep::Stage:
            return tell(PLAYER_CARD_UP_STAGE, nameOf(PLAYER_CARD_UP_STAGES, player.stage));
        case GrowthStep::Evolve:
            return tell(PLAYER_CARD_EVOLUTION, "");
        case GrowthStep::Surmount:
            return tell(PLAYER_CARD_BREACH, std::to_string(player.evolve));
    }
}

}  // namespace

// `panel` refers to the slot in the map, so creating it here also stores it for the next upgrade
// of that kind.
BaseUpPlayerPanel& PlayerUpgrade::panelFor(GrowthStep step) {
    std::unique_ptr<BaseUpPlayerPanel>& panel = panels_[step];
    if (panel) return *panel;
    if (step == GrowthStep::Level)
        panel = std::make_unique<ExpCardSelectPanel>();
    else
        panel = std::make_unique<StarCardSelectPanel>(step);
    return *panel;
}

// The request can succeed while the star stays the same. `before` is the snapshot taken in
// begin(), so comparing it with the live player reveals this.
bool PlayerUpgrade::Step::hasFailed() const {
    return step == GrowthStep::Star && player->star == before.player.star;
}

UpResultPanel::Result PlayerUpgrade::Step::result() const {
    if (hasFailed()) return {step, {}};
    return {step, UpResultPanel::PlayerSnapshot(*player, lineup)};
}

void PlayerUpgrade::begin(GrowthStep step, const PlayerPtr& player, const LineupInfo& lineup) {
    // A retry after a failed star arrives with the screen still hidden, so end() has to bring it
    // back before the reason is shown.
    if (const GrowthRules::Obstacle why = GrowthRules::obstacle(step, *player)) {
        end();
        return SimpleTips::showTips(why.text);
    }
    // Cleared for a retry as well, so that the result scene, if it leaves now, doesn't reveal the
    // screen during the selection.
    isRunning_ = false;
    step_.emplace(Step{step, player, lineup, {*player, lineup}});
    held_ = FightChangeTips::instance().hold();
    rt::tweens().to(scope_, screen_, zoom::inTime, {{rt::Property::Alpha, 0}},
                    {.onEnd = [this] { screen_.setVisible(false); }});
    panelFor(step).ask(player,
                       [this](const std::vector<PlayerPtr>* materials) { materials ? run(*materials) : end(); });
}

void PlayerUpgrade::end() {
    isRunning_ = false;
    step_.reset();
    held_.reset();
    // Made visible before the fade, because begin() hides the screen once it is transparent.
    screen_.setVisible(true);
    rt::tweens().to(scope_, screen_, zoom::outTime, {{rt::Property::Alpha, 1}});
}

void PlayerUpgrade::run(const std::vector<PlayerPtr>& materials) {
    if (!scene_) {
        scene_ = std::make_unique<UpResultPanel>();
        // Connected once, when the scene is created. The screen reappears at full opacity behind
        // the leaving scene, but only while an upgrade is running.
        scene_->leaving.connect(scope_, [this] {
            if (!isRunning_) return;
            screen_.setVisible(true);
            screen_.setAlpha(1);
        });
    }
    isRunning_ = true;
    // The scene starts from the old values before the request is sent, so it covers the wait for
    // the answer.
    scene_->train(step_->before, step_->lineup);
    PlayerGrowth::instance().take(step_->step, step_->player, materials,
                                  rt::bound(scope_, [this](Outcome outcome) { answered(outcome); }));
}

void PlayerUpgrade::answered(Outcome outcome) {
    if (!outcome.succeeded()) {
        scene_->close();
        return end();
    }
    if (!step_->hasFailed()) report(step_->step, *step_->player);
    // The callback holds a copy of the step, as end() resets step_ and begin() replaces it. A
    // failed star starts again with the same player and line-up; other results end the upgrade.
    scene_->showResult(step_->result(), [this, step = *step_] {
        if (!step.hasFailed()) return end();
        begin(step.step, step.player, step.lineup);
    });
}

}  // namespace korvale
