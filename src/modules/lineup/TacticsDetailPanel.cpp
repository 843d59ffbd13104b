#include "modules/lineup/TacticsDetailPanel.h"

#include "data/squad/FormationData.h"
#include "data/tables/squad/TacticsConfig.h"
#include "runtime/text/TextField.h"

namespace korvale {
namespace {

constexpr float slotScale = 0.86f;

}  // namespace

TacticsDetailPanel::TacticsDetailPanel(Skin skin)
    : BaseView(std::move(skin)),
      look_(FormationData::instance().lineup(), 1),
      pitch_(
          clip("fieldHolder"),
          [this](FormationSlotCell& cell, const PlayerPtr& player, std::size_t slot) {
              fillTacticsSlot(cell, player, slot, look_);
          },
          slotScale) {
    pitch_.animateMoves = true;
}

void TacticsDetailPanel::show(const LineupInfo& lineup, std::int32_t tacticsId) {
    look_ = TacticsLook(lineup, tacticsId);
    const TacticsUnlockVo* tactics = TacticsConfig::instance().getUnlock(tacticsId);
    const TacticsUpVo& level = tacticsLevel(tacticsId, look_.level);
    text("tactics").setText(tactics ? tactics->tacticsName : "");
    text("txtAddK").setText(tactics ? tactics->describe1 : "");
    for (std::size_t i = 0; i < 2; ++i) {
        const bool asked = i < level.thresholds.size();
        text(i == 0 ? "k0" : "k1").setText(asked ? attributeName(level.thresholds[i].attribute) : "");
        text(i == 0 ? "v0" : "v1").setText(asked ? std::to_string(level.thresholds[i].value) : "");
    }
    text("lv").setText(fmt::format("等级 {}", look_.level));
    text("txtAddV").setText(tacticsShare(look_.fitRate(lineup.players) == 100 ? level.additionS : level.additionF));
    clip("flag").gotoAndStop(tactics ? tactics->type : 1);
    pitch_.show(lineup.formID, lineup.players);
}

}  // namespace korvale
