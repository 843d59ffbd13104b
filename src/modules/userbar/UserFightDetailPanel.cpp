/*
 * Shows or removes the panel with the parts of the line-up's power. setFightDetail() is both the
 * way in and the way out: while the panel is shown, a tap on the stage calls it again with false.
 */
#include "modules/userbar/UserFightDetailPanel.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "engine/LayerManager.h"
#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "ui/MaskUtil.h"
#include "ui/control/ClickSound.h"

#include <fmt/format.h>

#include <array>

namespace korvale {

void UserFightDetailPanel::setFightDetail(bool shown) {
    // Ends the tap handling of the previous showing before anything else, so that showing the
    // panel twice doesn't leave two handlers.
    shown_.end();
    if (!shown) return removeFromParent();

    using namespace FightCapacityUtil;
    const LineupInfo& lineup = FormationData::instance().lineup();
    // The position picks the text field: the base power goes to txt0, the bench to txt4.
    const std::array parts{fieldBaseFightPower(lineup), formationFightPower(lineup), tacticsFightPower(lineup),
                           fetterFightPower(lineup), benchFightPower(lineup)};
    for (std::size_t i = 0; i < parts.size(); ++i) text(fmt::format("txt{}", i)).setText(std::to_string(parts[i]));

    LayerManager::instance().addToLayer(layer::pop, content().shared_from_this());
    MaskUtil::instance().setMaskAlpha(0.1f);
    MaskUtil::instance().attach(content());
    // Connected in the next frame, to ignore the tap that has opened the panel.
    rt::frames().next(shown_, [this] { onTap(shown_, rt::stage(), [this] { setFightDetail(false); }); });
}

}  // namespace korvale
