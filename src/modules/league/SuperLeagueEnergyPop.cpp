/*
 * Shows what a super league match cost the line-up: each player's energy drops from the value
 * before the match to the current one, and the fighting power appears with the part lost. refresh
 * fills the rows from the saved line-up; a row first draws the old state and calls showLeft half a
 * second later.
 */
#include "modules/league/SuperLeagueEnergyPop.h"

#include "data/ThemeColour.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "modules/league/LeagueCondition.h"
#include "runtime/Frames.h"

#include <fmt/format.h>

namespace korvale {
namespace {

constexpr double exhausted = 0.3;

}  // namespace

SuperLeagueEnergyPop::Row::Row(Skin skin) : BaseView(std::move(skin)) {
    token_.hideName();
}

void SuperLeagueEnergyPop::Row::show(const PlayerPtr& player, rt::Scope& stay) {
    // Stops a roll from an earlier showing before it can overwrite the new number, even if the row
    // is about to be hidden.
    number_.stop();
    setVisible(player != nullptr);
    if (!player) return;
    token_.show(*player);
    text("TxtPlayerName").setText(player->config.name);
    text("TxtEnergy").setText(fmt::format("/ {}", FightCapacityUtil::fresh));
    // vit already has the cost taken off, so adding it back gives the value before the match.
    const std::int32_t before = player->vit + FightCapacityUtil::matchCost;
    text("TxtCurEnergy").setText(std::to_string(before));
    text("TxtCurEnergy").setTextColour(themeColour("text"));
    part("cry").setVisible(false);
    // The cost is in the divisor too, so a player who is still fresh after the match starts with a
    // bar of exactly 1.
    bar_.show(double(before) / (FightCapacityUtil::fresh + FightCapacityUtil::matchCost));
    // Keeps the number, not the player, and is bound to the caller's scope.
    rt::frames().after(stay, std::chrono::milliseconds(500), [this, vit = player->vit] { showLeft(vit); });
}

void SuperLeagueEnergyPop::Row::showLeft(std::int32_t vit) {
    const double left = double(vit) / FightCapacityUtil::fresh;
    // A share of exactly 0.3 already counts as exhausted.
    part("cry").setVisible(left <= exhausted);
    text("TxtCurEnergy").setTextColour(left <= exhausted ? themeColour("bad") : themeColour("text"));
    number_.roll(vit + FightCapacityUtil::matchCost, vit);
    bar_.show(left);
}

SuperLeagueEnergyPop::SuperLeagueEnergyPop() : PopUpPanel("assets.superleague.EnergyPop") {
    for (std::size_t i = 0; i < rows_.size(); ++i) rows_[i].emplace(clip(fmt::format("playerItem{}", i)));
}

void SuperLeagueEnergyPop::refresh() {
    const LineupInfo* lineup = FormationData::instance().superLeagueLineup();
    // Without a line-up the window's contents are left as they are.
    if (!lineup) return;
    for (std::size_t i = 0; i < rows_.size(); ++i) rows_[i]->show(lineup->players[i], openScope_);
    const LeagueCondition condition(*lineup);
    text("TxtFight").setText(std::to_string(condition.power));
    text("TxtCutFight").setText(std::to_string(-condition.lost));
    text("TxtCutFight").setTextColour(condition.lost > 0 ? themeColour("bad") : themeColour("text2"));
}

}  // namespace korvale
