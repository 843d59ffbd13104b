/*
 * Fills two panels about a tactic from the tactics tables and the line-up. One shows the
 * requirements, the bonus that the present players reach and the pitch; the other sets the current
 * level beside the next and shows what the upgrade takes. Ids and levels without a table row are
 * allowed: the code then falls back to empty texts, an empty row or the current level.
 */
#include "modules/lineup/TacticsPanels.h"

#include "data/Markup.h"
#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"
#include "data/tables/TacticsConfig.h"
#include "runtime/base/Numbers.h"
#include "runtime/text/TextField.h"
#include "ui/module/ModuleIds.h"
#include "ui/tips/ItemTips.h"

#include <cmath>

namespace korvale {

namespace {

constexpr float slotScale = 0.86f, iconScale = 0.85f;
constexpr std::uint32_t missing = 0xF2113B, reached = 0x669900;

// An unknown id or level gives one shared empty row, static because callers keep the reference.
const TacticsUpVo& levelOf(std::int32_t tacticsId, std::int32_t level) {
    static const TacticsUpVo none;
    const TacticsUpVo* row = TacticsConfig::instance().getUp(tacticsId, level);
    return row ? *row : none;
}

// What both panels tell of a tactics.
void describe(BaseView& panel, const TacticsUnlockVo* tactics) {
    panel.text("tactics").setText(tactics ? tactics->tacticsName : "");
    panel.text("txtAddK").setText(tactics ? tactics->describe1 : "");
}

std::string share(double ratio) {
    // In floating point 0.29 * 100 comes out just under 29; the small addend lifts it over 29, so
    // that the conversion can't lose a whole per cent.
    return std::to_string(rt::toInt(ratio * 100 + 0.000001));
}

std::string requirements(const TacticsUpVo& level) {
    std::string words = "对应位置球员";
    // The first threshold is recognised by its address, so the separator stands only between
    // entries.
    for (const TacticsUpVo::Threshold& asked : level.thresholds)
        words += fmt::format("{}{}达到{}", &asked == level.thresholds.data() ? "" : "、",
                             attributeName(asked.attribute), asked.value);
    return words;
}

// Equal amounts count as reached: 5/5 takes that colour, 4/5 the one for missing.
std::string haveNeed(std::int64_t have, std::int64_t need) {
    return colorText(fmt::format("{}/{}", have, need), have < need ? missing : reached);
}

}  // namespace

TacticsDetailPanel::TacticsDetailPanel(Skin skin)
    : BaseView(std::move(skin)),
      look_(FormationData::instance().lineup(), 1),
      pitch_(
          clip("fieldHolder"),
          [this](FormationSlotCell& cell, const PlayerPtr& player, std::size_t slot) {
              // Reads look_ when a slot is filled, so show() has to set look_ before it shows the
              // pitch.
              fillTacticsSlot(cell, player, slot, look_);
          },
          slotScale) {
    pitch_.animateMoves = true;
}

void TacticsDetailPanel::show(const LineupInfo& lineup, std::int32_t tacticsId) {
    look_ = TacticsLook(lineup, tacticsId);
    const TacticsUnlockVo* tactics = TacticsConfig::instance().getUnlock(tacticsId);
    const TacticsUpVo& level = levelOf(tacticsId, look_.level);
    describe(*this, tactics);
    for (std::size_t i = 0; i < 2; ++i) {
        // Fields without a threshold are emptied, so that nothing stays from the tactic shown
        // before.
        const bool asked = i < level.thresholds.size();
        text(i == 0 ? "k0" : "k1").setText(asked ? attributeName(level.thresholds[i].attribute) : "");
        text(i == 0 ? "v0" : "v1").setText(asked ? std::to_string(level.thresholds[i].value) : "");
    }
    text("lv").setText(fmt::format("等级 {}", look_.level));
    // The higher demand counts here: additionS is shown only at a fit rate of exactly 100,
    // additionF at any lower one.
    text("txtAddV").setText(share(look_.fitRate(lineup.players) == 100 ? level.additionS : level.additionF));
    clip("flag").gotoAndStop(tactics ? tactics->type : 1);
    pitch_.show(lineup.formID, lineup.players);
}

TacticsUpPanel::TacticsUpPanel(Skin skin) : BaseView(std::move(skin)) {
    icon_.content().setScale(iconScale);
    icon_.placeIn(clip("iconHolder"));
    icon_.content().clicked.connect(
        scope_, [this](rt::PointerEvent&) { ItemTips::showNeeded(icon_.iconId(), ModuleIds::LineupTactics); });
}

void TacticsUpPanel::show(const LineupInfo& lineup, std::int32_t tacticsId) {
    const TacticsInfo* own = lineup.getTactics(tacticsId);
    // A tactic that the club doesn't own is shown with the values of a default TacticsInfo.
    const TacticsInfo info = own ? *own : TacticsInfo{};
    const TacticsUnlockVo* tactics = TacticsConfig::instance().getUnlock(tacticsId);
    const TacticsUpVo& now = levelOf(tacticsId, info.lv);
    const TacticsUpVo* more = TacticsConfig::instance().getUp(tacticsId, info.lv + 1);
    // Without a further level both columns show the same row.
    const TacticsUpVo& next = more ? *more : now;

    describe(*this, tactics);
    text("level").setText(fmt::format("  {}", info.lv));
    text("txtAddV").setText("+" + share(now.additionS));
    const std::string effect = fmt::format("增加选中位置球员{}频率", tactics && tactics->type == 1 ? "进攻" : "防守");
    for (const char* field : {"effectC", "effectN"}) text(field).setText(effect);
    text("rateC").setText(fmt::format("+{}%", std::lround(now.additionS * 100)));
    text("rateN").setText(fmt::format("+{}%", std::lround(next.additionS * 100)));
    text("requiredC").setText(requirements(now));
    text("requiredN").setText(requirements(next));

    // Only the first item of the cost is shown. A next level without a cost hides the icon and
    // empties the count, while no next level gives MAX/MAX.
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
