#include "modules/lineup/TacticsDetailPanel.h"

#include "data/Markup.h"
#include "data/squad/FormationData.h"
#include "data/tables/squad/TacticsConfig.h"
#include "runtime/text/TextField.h"

namespace korvale {
TacticsDetailPanel::TacticsDetailPanel(Skin skin)
    : BaseView(std::move(skin)),
      look_(FormationData::instance().lineup(), 1),
      pitch_(clip("fieldHolder"), [this](FormationSlotCell& cell, const PlayerPtr& player, std::size_t slot) {
          constexpr float others = 0.62f;
          fillTacticsSlot(cell, player, slot, look_);
          cell.content().setAlpha(look_.bonusOf(player, slot) ? 1 : others);
      }) {
    pitch_.animateMoves = true;
}

void TacticsDetailPanel::show(const LineupInfo& lineup, std::int32_t tacticsId) {
    look_ = TacticsLook(lineup, tacticsId);
    const TacticsUnlockVo* tactics = TacticsConfig::instance().getUnlock(tacticsId);
    const TacticsUpVo& level = tacticsLevel(tacticsId, look_.level);
    text("txtAddK").setText(tactics ? tactics->describe1 : "");
    for (std::size_t i = 0; i < 2; ++i) {
        const bool asked = i < level.thresholds.size();
        text(i == 0 ? "k0" : "k1").setText(asked ? attributeName(level.thresholds[i].attribute) : "");
        text(i == 0 ? "v0" : "v1").setText(asked ? std::to_string(level.thresholds[i].value) : "");
    }
    text("lv").setMarkup(fmt::format("等级 <font size='32'>{}</font>", highlight(look_.level)));
    text("txtAddV").setText(tacticsShare(look_.fitRate(lineup.players) == 100 ? level.additionS : level.additionF));
    lights_.show(look_, lineup.players);
    pitch_.show(lineup.formID, lineup.players);
}

}  // namespace korvale
