/*
 * Lets the user exchange players during a match and shows the result. A click on the bench goes to
 * choose(), a click on the pitch to send(), which asks the shared Substitutions for the exchange;
 * both end in showMen(), which reads everything anew from there. The panel itself keeps just the
 * selected player and the sums last shown. begin() has to run before show(), because men_ is null
 * until then.
 */
#include "modules/lineup/fight/FightSubstitutePanel.h"

#include "data/Markup.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "runtime/base/Utf8.h"
#include "runtime/text/TextField.h"
#include "ui/tips/SimpleTips.h"

#include <cmath>

namespace korvale {
namespace {

constexpr std::size_t maxNameLength = 5;
constexpr float iconScale = 0.7f;
constexpr rt::Point iconPlace{10, 5};
constexpr std::array sumFields{"txtF0", "txtF1", "mcDf/txtF2"};
constexpr std::array sumGroups{std::array{Attr::Power, Attr::Shooting, Attr::Pass},
                               std::array{Attr::Speed, Attr::Capacity, Attr::Mentality},
                               std::array{Attr::Inter, Attr::Help, Attr::Steal}};

std::string powerOf(const PlayerInfo& player) {
    return std::to_string(FightCapacityUtil::playerFightPower(player, FormationData::instance().lineup()));
}

// Shows a player's form as an arrow: up, level or down.
void showForm(rt::Clip& arrow, std::int32_t status) {
    // Status 1, 0 and -1 lead to frames 1, 2 and 3; any other value hides the arrow.
    arrow.setVisible(status >= -1 && status <= 1);
    if (arrow.visible()) arrow.gotoAndStop(2 - status);
}

}  // namespace

void MatchPlayerCell::show(const PlayerPtr& player) {
    setVisible(player != nullptr);
    if (!player) return;
    const std::string& name = player->config.name;
    // A name of 5 characters stays whole, one of 6 is cut to 5 and gets three dots.
    text("txtName").setText(rt::utf8::length(name) > maxNameLength ? rt::utf8::cut(name, maxNameLength) + "..." : name);
    text("mcFight/txtFight").setText(powerOf(*player));
    showForm(clip("mcUp"), player->status);
    clip("mcPostion").gotoAndStop(player->config.pos);
}

LineupFightItem::LineupFightItem() : BaseView("assets.player.FightPlayeUpdate1Item") {
    content().setName("man");
    icon_->setScale(iconScale);
    icon_->setPosition(iconPlace.x, iconPlace.y);
    clip("icon").add(icon_);
}

void LineupFightItem::show(const BenchInfo& man, bool chosen) {
    const PlayerInfo& player = *man.player;
    icon_->show(player.srcID, player.evolve);
    // Escaped before the colour is added, so that signs in the name aren't read as markup but the
    // colour is.
    const std::string name = escapeMarkup(player.config.name);
    text("txtName").setMarkup(man.isRest ? colorText(name + "(休息中)", themeColour("bad")) : name);
    text("txtFight").setText(powerOf(player));
    part("mcBest").setVisible(man.isWill);
    part("chosen").setVisible(chosen);
    showForm(clip("mcUp"), player.status);
    clip("posMark").gotoAndStop(player.config.pos);
}

FightSubstitutePanel::FightSubstitutePanel(Skin skin)
    : IPanel(std::move(skin)),
      pitch_(clip("fieldHolder"),
             [](MatchPlayerCell& cell, const PlayerPtr& player, std::size_t) { cell.show(player); }),
      bench_(clip("listConent"), {.padding = 6, .selectable = false},
             [this](LineupFightItem& row, const BenchInfo& man) { row.show(man, man.player == chosen_); }),
      sums_{Sum{NumberRoll(text(sumFields[0]))}, Sum{NumberRoll(text(sumFields[1]))},
            Sum{NumberRoll(text(sumFields[2]))}} {
    // A resting player can't be selected; a click on him clears the selection.
    bench_.clicked.connect(scope_, [this](int row) { choose(bench_[row].isRest ? nullptr : bench_[row].player); });
    pitch_.chosen.connect(scope_, [this](std::size_t slot) { send(slot); });
    removeFromParent();
}

void FightSubstitutePanel::begin(Substitutions& men) {
    // Only the address is kept, so the caller's object has to live as long as the panel works with
    // it.
    men_ = &men;
    chosen_ = nullptr;
}

void FightSubstitutePanel::show() {
    choose(nullptr);
    text("txtF3").setText(FormationData::formationName(men_->formID()));
}

// Choosing the selected player again deselects him.
void FightSubstitutePanel::choose(const PlayerPtr& player) {
    chosen_ = player == chosen_ ? nullptr : player;
    pitch_.light(chosen_ ? chosen_->config.pos : 0);
    showMen();
}

void FightSubstitutePanel::send(std::size_t slot) {
    if (!chosen_) return;
    const Substitutions::Outcome outcome = men_->substitute(chosen_, slot);
    if (outcome == Substitutions::Outcome::NoneLeft) SimpleTips::showTips("换人次数不足!");
    // Runs after every outcome, so an impossible exchange just drops the selection. It also
    // redraws the pitch and the bench before the listeners of changed are called.
    choose(nullptr);
    if (outcome == Substitutions::Outcome::Changed) changed.emit();
}

void FightSubstitutePanel::showMen() {
    pitch_.show(men_->formID(), men_->players());
    bench_.update(men_->bench());
    text("txtCount").setText(std::to_string(men_->remaining()));
    for (std::size_t i = 0; i < sums_.size(); ++i) {
        double sum = 0;
        for (const PlayerPtr& player : men_->players())
            for (const Attr a : sumGroups[i]) sum += player ? player->totalProp()[a] : 0;
        // A sum of 12349 gives 123, one of 12350 gives 124. The number rolls only if this rounded
        // value differs from the one shown, and the first time it starts from 0.
        const auto now = std::int32_t(std::lround(sum / 100));
        if (now != sums_[i].shown) sums_[i].roll.roll(std::exchange(sums_[i].shown, now), now);
    }
}

}  // namespace korvale
