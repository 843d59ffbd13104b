#include "modules/lineup/TacticsUpPanel.h"

#include "data/Markup.h"
#include "data/bags/BagData.h"
#include "data/tables/squad/TacticsConfig.h"
#include "modules/lineup/TacticsFit.h"
#include "runtime/text/TextField.h"
#include "ui/module/ModuleIds.h"
#include "ui/tips/ItemTips.h"

#include <cmath>

namespace korvale {
namespace {

constexpr float tacticScale = 0.85f;

std::string requirements(const TacticsUpVo& level) {
    std::string words = "对应位置球员";
    for (const TacticsUpVo::Threshold& asked : level.thresholds)
        words += fmt::format("{}{}达到{}", &asked == level.thresholds.data() ? "" : "、",
                             attributeName(asked.attribute), asked.value);
    return words;
}

}  // namespace

TacticsUpPanel::TacticsUpPanel(Skin skin) : BaseView(std::move(skin)) {
    icon_.content().setScale(tacticScale);
    icon_.placeIn(clip("iconHolder"));
    icon_.content().clicked.connect(
        scope_, [this](rt::PointerEvent&) { ItemTips::showNeeded(icon_.iconId(), ModuleIds::LineupTactics); });
}

void TacticsUpPanel::show(const LineupInfo& lineup, std::int32_t tacticsId) {
    const TacticsInfo* own = lineup.getTactics(tacticsId);
    const TacticsInfo info = own ? *own : TacticsInfo{};
    const TacticsUnlockVo* tactics = TacticsConfig::instance().getUnlock(tacticsId);
    const TacticsUpVo& now = tacticsLevel(tacticsId, info.lv);
    const TacticsUpVo* more = TacticsConfig::instance().getUp(tacticsId, info.lv + 1);
    const TacticsUpVo& next = more ? *more : now;

    text("tactics").setText(tactics ? tactics->tacticsName : "");
    text("txtAddK").setText(tactics ? tactics->describe1 : "");
    text("level").setText(fmt::format("  {}", info.lv));
    text("txtAddV").setText("+" + tacticsShare(now.additionS));
    const std::string effect = fmt::format("增加选中位置球员{}频率", tactics && tactics->type == 1 ? "进攻" : "防守");
    for (const char* field : {"effectC", "effectN"}) text(field).setText(effect);
    text("rateC").setText(fmt::format("+{}%", std::lround(now.additionS * 100)));
    text("rateN").setText(fmt::format("+{}%", std::lround(next.additionS * 100)));
    text("requiredC").setText(requirements(now));
    text("requiredN").setText(requirements(next));

    const ConsumeVo* cost = more && !more->consumes.empty() ? &more->consumes.front() : nullptr;
    icon_.setVisible(cost);
    if (cost) icon_.show(plainAwardLook(GoodsInfo(cost->id)));
    text("time").setMarkup(more ? haveNeed(info.mastery, more->stepTarget) : "MAX/MAX");
    text("txtCount")
        .setMarkup(!more  ? "MAX/MAX"
                   : cost ? haveNeed(BagData::instance().getItemNum(cost->id), cost->count)
                          : "");
}

}  // namespace korvale
