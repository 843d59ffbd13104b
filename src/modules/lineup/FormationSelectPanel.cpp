/*
 * Draws the draft's formation and eleven and lists the bonuses of the line-up. Two sources are
 * mixed: the pitch and the card follow the draft at once, while the figures, the countered
 * formations and the tactics come from the server's line-up and may lag behind during a request.
 * Swaps on the pitch and choices in the popup change the draft, whose signal leads back to show().
 */
#include "modules/lineup/FormationSelectPanel.h"

#include "data/ThemeColour.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/tables/squad/FormationConfig.h"
#include "data/tables/squad/TacticsConfig.h"
#include "modules/lineup/TacticsFit.h"
#include "runtime/text/TextField.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/module/ModuleManager.h"

namespace korvale {
namespace {
constexpr float faceRadius = 33;
}

FormationSelectPanel::FormationSelectPanel(LineupDraft& draft)
    : IPanel("assets.team.FormationSelectPanel"),
      draft_(draft),
      pitch_(clip("fieldHolder"), [this](FormationSlotCell& cell, const PlayerPtr& player, std::size_t slot) {
          // The line-up is fetched at each call instead of being captured, so a new tactic is
          // picked up at the next drawing.
          const LineupInfo& lineup = draft_.serverLineup();
          fillTacticsSlot(cell, player, slot, TacticsLook(lineup, lineup.tacticsId), faceRadius);
      }) {
    pitch_.animateMoves = true;
    draft_.changed.connect(scope_, [this] {
        // Off the stage the redraw is skipped, so the page relies on a call of show() when it
        // comes back.
        if (content().stage()) show();
    });
    // The slot numbers aren't needed: the whole eleven is read back from the pitch, and bench and
    // formation stay as they are.
    pitch_.swapped.connect(scope_, [this](std::size_t, std::size_t) { draft_.change(pitch_.players()); });
    formationBtn_.setPressScale(1.03f);
    formationBtn_.clicked.connect(scope_, [this] {
        // The popup is created at the first click and then kept for later ones.
        if (!chooser_) chooser_.emplace(draft_);
        chooser_->open();
    });
    upFormBtn_.clicked.connect(scope_, [] {
        triggerGuide(GuideTrigger::FormationUpgrade);
        ModuleManager::instance().leaveWith(ModuleIds::LineupModule, ModuleIds::LineupUpgradeModule, {});
    });
}

void FormationSelectPanel::show() {
    pitch_.join({.colour = FormationDiagram::colourOf(FormationData::instance().formationLevel(draft_.formID()))});
    pitch_.show(draft_.formID(), draft_.players());
    formation_.show(FormItemData::of(draft_.formID(), draft_));
    refreshInfo();
}

void FormationSelectPanel::refreshInfo() {
    const LineupInfo& lineup = draft_.serverLineup();
    const auto write = [this](const char* field, const std::string& words) {
        text(fmt::format("mcInfo/mcAddDetail/{}", field)).setText(words);
    };
    const auto percent = [&](std::span<const Attr> group) {
        return fmt::format("+{}%", FightCapacityUtil::formationBonusPercent(lineup, group));
    };
    write("txt0", fmt::format("+{}", FightCapacityUtil::formationFightPower(lineup)));
    write("txt1", percent(attackAttributes));
    write("txt2", percent(playAttributes));
    write("txt3", percent(defenceAttributes));
    const FormationRestrainVo* restrain = FormationConfig::instance().getRestrain(lineup.formID, lineup.formLv);
    for (std::size_t i = 0; i < 2; ++i) {
        // The restrain row may be null or have fewer than two targets. With one target, the second
        // diagram is hidden and txt5 is emptied, which also clears what an earlier formation left
        // there.
        const bool known = restrain && i < restrain->targets.size();
        rivals_[i]->setVisible(known);
        if (known) rivals_[i]->show(restrain->targets[i], {themeColour("hi"), 2, 4, false});
        text(fmt::format("mcInfo/mcAddDetail/txt{}", 4 + i))
            .setMarkup(known ? FormationData::formationName(restrain->targets[i]) + "<font size='16'>阵型</font>" : "");
    }
    write("txtName", tacticsOf(lineup.tacticsId).tacticsName);
    write("txtLv", fmt::format("等级 {}", lineup.tacticsLv()));
}

}  // namespace korvale
