#include "modules/players/PlayerUpgrade.h"

#include "data/AnalyticsEventId.h"
#include "data/ErrorCodes.h"
#include "data/UsageNotifier.h"
#include "data/squad/PlayerGrowth.h"
#include "modules/players/ExpCardSelectPanel.h"
#include "modules/players/StarCardSelectPanel.h"

#include <utility>

namespace korvale {
namespace {

void report(GrowthStep step, const PlayerInfo& player) {
    using namespace AnalyticsEventId;
    const auto tell = [&](const char* event, const std::string& reached) {
        const std::string& name = player.config.name;
        UsageNotifier::e().onEvent.emit(event, reached.empty() ? name : name + ":" + reached);
    };
    const auto nameOf = [](const auto& names, std::int32_t number) {
        return number >= 0 && std::size_t(number) < names.size() ? std::string(names[std::size_t(number)]) : "";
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

BaseUpPlayerPanel& PlayerUpgrade::panelFor(GrowthStep step) {
    std::unique_ptr<BaseUpPlayerPanel>& panel = panels_[step];
    if (panel) return *panel;
    if (step == GrowthStep::Level)
        panel = std::make_unique<ExpCardSelectPanel>();
    else
        panel = std::make_unique<StarCardSelectPanel>(step);
    return *panel;
}

void PlayerUpgrade::begin(GrowthStep step, const PlayerPtr& player, const LineupInfo& lineup) {
    if (const GrowthRules::Obstacle why = GrowthRules::obstacle(step, *player)) {
        end();
        return SimpleTips::showTips(why.text);
    }
    step_ = std::make_unique<Step>(Step{step, player, lineup, {*player, lineup}, FightChangeTips::instance().hold()});
    screen_.setVisible(false);
    panelFor(step).ask(player,
                       [this](const std::vector<PlayerPtr>* materials) { materials ? run(*materials) : end(); });
}

void PlayerUpgrade::end() {
    step_.reset();
    screen_.setVisible(true);
}

void PlayerUpgrade::run(const std::vector<PlayerPtr>& materials) {
    if (!scene_) scene_ = std::make_unique<UpResultPanel>();
    scene_->train(step_->before, step_->lineup);
    const auto celebrateLate = [this, step = step_->step, player = step_->player, before = step_->before,
                                &lineup = step_->lineup] {
        scene_->train(before, lineup);
        scene_->tell({step, UpResultPanel::Standing(*player, lineup)}, [] {});
    };
    PlayerGrowth::instance().take(step_->step, step_->player, materials,
                                  rt::bound(scope_, [this, celebrateLate](std::int32_t errCode) {
                                      errCode == afterAll ? celebrateLate() : answered(errCode);
                                  }));
}

void PlayerUpgrade::answered(std::int32_t errCode) {
    const GrowthStep step = step_->step;
    if (errCode == 0) {
        report(step, *step_->player);
        return scene_->tell({step, UpResultPanel::Standing(*step_->player, step_->lineup)}, [this] { end(); });
    }
    if (errCode == errors::StarFailed)
        return scene_->tell({step, {}}, [this] {
            const std::unique_ptr<Step> failed = std::move(step_);
            begin(failed->step, failed->player, failed->lineup);
        });
    scene_->close();
    end();
    // A star's refusal isn't told by the request, since one of its codes is none.
    if (step != GrowthStep::Star) return;
    if (errCode == noAnswer)
        SimpleTips::showTips("连接超时");
    else
        MsgBox::showErrorMsgBox(errCode);
}

}  // namespace korvale
