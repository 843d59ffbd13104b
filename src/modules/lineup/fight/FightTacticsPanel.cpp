/*
 * Lets the user page through the club's tactics and shows the chosen one with its fit for the men
 * now on the pitch. turn() stays within attacks or defences, switchType() moves to the other kind;
 * both redraw through show() before they emit changed. begin() has to come first, since show()
 * reads the shared men through a pointer, and it doesn't redraw by itself.
 */
#include "modules/lineup/fight/FightTacticsPanel.h"

#include "data/squad/FormationData.h"
#include "data/tables/squad/TacticsConfig.h"
#include "runtime/text/TextField.h"
#include "ui/tips/SimpleTips.h"

#include <algorithm>

namespace korvale {
namespace {
constexpr float faceRadius = 33;
}  // namespace

FightTacticsPanel::FightTacticsPanel(Skin skin) : IPanel(std::move(skin)), pitch_(*this, faceRadius) {
    previous_.clicked.connect(scope_, [this] { turn(-1); });
    next_.clicked.connect(scope_, [this] { turn(1); });
    // There are just two kinds, attack and defence, so both arrows do the same.
    for (HButton* button : {&typeL_, &typeR_}) button->clicked.connect(scope_, [this] { switchType(); });
    removeFromParent();
}

void FightTacticsPanel::begin(const Substitutions& men, std::int32_t tacticsId) {
    men_ = &men;
    tacticsId_ = tacticsId;
}

std::vector<std::int32_t> FightTacticsPanel::ownedOf(bool defending) {
    std::vector<std::int32_t> ids;
    for (const TacticsUnlockVo& tactics : TacticsConfig::instance().getUnlocks())
        if (tactics.defends() == defending && FormationData::instance().lineup().getTactics(tactics.id))
            ids.push_back(tactics.id);
    // Fixes the order in which turn() goes, and makes the lowest id the one that switchType()
    // picks.
    std::ranges::sort(ids);
    return ids;
}

void FightTacticsPanel::turn(int by) {
    const std::vector<std::int32_t> owned = ownedOf(tacticsOf(tacticsId_).defends());
    if (owned.empty()) return;
    const auto at = std::ranges::find(owned, tacticsId_);
    const auto count = std::ptrdiff_t(owned.size());
    // If the current tactic isn't owned, both directions lead into the list.
    const std::ptrdiff_t from = at == owned.end() ? (by > 0 ? -1 : count) : at - owned.begin();
    // Adding count keeps the sum from going negative: with 3 tactics, one step back from index 0
    // gives (0 - 1 + 3) % 3 = 2. A tactic that isn't owned leads forwards to index 0 and backwards
    // to 2.
    tacticsId_ = owned[std::size_t((from + by + count) % count)];
    show();
    changed.emit();
}

void FightTacticsPanel::switchType() {
    const std::vector<std::int32_t> owned = ownedOf(!tacticsOf(tacticsId_).defends());
    if (owned.empty()) return SimpleTips::showTips("还没有解锁该类型的战术");
    tacticsId_ = owned.front();
    show();
    changed.emit();
}

void FightTacticsPanel::show() {
    const TacticsLook look(FormationData::instance().lineup(), men_->formID(), tacticsId_);
    const TacticsUnlockVo& tactics = tacticsOf(tacticsId_);
    clip("tacticsClip").gotoAndStop(tacticsId_);
    text("tactics").setText(tactics.tacticsName);
    text("tacticsType").setText(std::string(tactics.kindName()) + "型");
    text("des").setText(tactics.describe1);
    text("lineup").setText(FormationData::formationName(men_->formID(), " "));
    // The tactic given to begin() may be one that the club hasn't unlocked.
    part("mcLock").setVisible(!FormationData::instance().lineup().getTactics(tacticsId_));
    fit_.show(look.fitRate(men_->players()));
    pitch_.show(look, men_->players());
}

}  // namespace korvale
