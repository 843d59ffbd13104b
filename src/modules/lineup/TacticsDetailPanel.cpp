/*
 * Fills the detail view with a tactic's texts, requirements and effect at the line-up's level,
 * then draws its pitch.
 */
#include "modules/lineup/TacticsDetailPanel.h"

#include "data/Markup.h"
#include "data/Percents.h"
#include "data/tables/squad/TacticsConfig.h"

#include <fmt/format.h>

namespace korvale {

void TacticsDetailPanel::show(const LineupInfo& lineup, std::int32_t tacticsId) {
    const TacticsLook look(lineup, tacticsId);
    const TacticsUpVo& level = tacticsLevel(tacticsId, look.level);
    text("txtAddK").setText(tacticsOf(tacticsId).describe1);
    for (std::size_t i = 0; i < 2; ++i) {
        // There may be fewer than two thresholds; the unused fields are emptied so that no text of
        // the previous tactic remains.
        const bool asked = i < level.thresholds.size();
        text(i == 0 ? "k0" : "k1").setText(asked ? attributeName(level.thresholds[i].attribute) : "");
        text(i == 0 ? "v0" : "v1").setText(asked ? std::to_string(level.thresholds[i].value) : "");
    }
    text("lv").setMarkup(fmt::format("等级 <font size='32'>{}</font>", highlight(look.level)));
    // The full effect needs a fit of exactly 100: with three of four places fitting, the rate is
    // 75 and additionF applies.
    const double share = look.fitRate(lineup.players) == 100 ? level.additionS : level.additionF;
    text("txtAddV").setText(std::to_string(wholePercents(share)));
    pitch_.show(look, lineup.players);
}

}  // namespace korvale
