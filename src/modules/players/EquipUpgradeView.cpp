/*
 * Shows one piece of gear with its level, values and cost, and requests strengthening or refining,
 * depending on the step fixed at construction. A button press only sends a request through take();
 * the gear and bag signals connected in onOpen() then call showPiece(), which redraws everything
 * from the piece. By comparing the new level with level_, showPiece() decides whether to animate.
 * The hops and the counting values share cheering_, so ending that scope stops them together.
 */
#include "modules/players/EquipUpgradeView.h"

#include "data/Functions.h"
#include "data/Markup.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "modules/players/GearTexts.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/control/TextFieldTool.h"
#include "ui/tips/ItemTips.h"
#include "ui/util/SystemOpenUtil.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

using Kind = Outfits::Kind;
constexpr std::int32_t maxHops = 5;
constexpr rt::Millis hopGap{120};
constexpr float valueY = 46, lastValueY = 80;  // y of the value with and without a next value below it
constexpr float hopHeight = 16, strokesStartScale = 0.6f;
constexpr double hopTime = 0.25, strokesGrow = 0.2, strokesFade = 0.3, valueTime = 0.3;

}  // namespace

EquipUpgradeView::EquipUpgradeView(Step step) : PopUpPanel("assest.player.EquipRefineView"), step_(step) {
    // Reads materialId_ at the time of the tap, so the tip belongs to the material that
    // showMaterial() displayed last.
    onTap(scope_, clip("mcMaterial"), [this] { ItemTips::showNeeded(materialId_, ModuleIds::LineupModule); });
    upBtn_.setLabel(step == Strengthen ? "升级" : "精炼");
    text("stepTxt").setText(step == Strengthen ? "强化等级" : "精炼等级");
    upBtn_.clicked.connect(scope_, [this] { take(1); });
    addFiveLvBtn_.clicked.connect(scope_, [this] { take(5); });
    addMoneyBtn_.clicked.connect(scope_, [] { SystemOpenUtil::openModule(functions::buyEuro); });
}

void EquipUpgradeView::show(GearPiece piece) {
    piece_ = std::move(piece);
    open();
}

void EquipUpgradeView::onOpen() {
    const bool card = piece_.kind() == Kind::AdCard;
    text("panelName").setText(std::string(card ? "代言" : "装备") + (step_ == Strengthen ? "强化" : "精炼"));
    AdCardEquipNotifier& gear = AdCardEquipNotifier::e();
    for (auto* changed : {&gear.onUpdateEquipDYLevel, &gear.onRefineEquipDYLevel})
        changed->connect(openScope_, [this] { showPiece(); });
    for (auto* changed : {&BagNotifier::e().onUpdatePropBag, &BagNotifier::e().onUpdateItemBg})
        changed->connect(openScope_, [this](std::int32_t) { showPiece(); });
    // Ties the animations to the open panel, so that none goes on after it has closed.
    openScope_.atEnd([this] { cheering_.end(); });
    // An earlier opening may have ended in the middle of a hop, so the strokes and the height of
    // the piece are put back.
    part("infoShower/strokes").setVisible(false);
    part("infoShower/piece").setY(ground_);
    // Without a previous level the first showPiece() finds no gain. This also keeps the numbers of
    // the piece shown before, still in values_, from being used as starting points.
    level_.reset();
    showPiece();
}

void EquipUpgradeView::showPiece() {
    const bool strengthens = step_ == Strengthen;
    const GearInfo& info = piece_.info();
    const GearCaps caps = capsOf(piece_);
    const std::int32_t level = strengthens ? info.level : info.refineLevel;
    const std::int32_t top = strengthens ? caps.level : caps.refineLevel;
    // Stores the new level and takes the difference from the old one: 12 followed by 17 gives 5.
    // An empty level_ falls back to the new level and gives 0, as does a redraw caused only by a
    // change in the bag.
    const std::int32_t gained = level - std::exchange(level_, level).value_or(level);
    const bool rises = level < top;

    showOnBench(bench_, piece_);
    const PlayerPtr holder = piece_.holder();
    text("infoShower/txtUser")
        .setMarkup(colorText("使用者 ", themeColour("text2")) + escapeMarkup(holder ? holder->config.name : "无"));
    showLevel(level, top);

    // The two flags are opposites, so the second set looks ahead in strengthening or in refining,
    // not in both. The loop below reads both sets with one index, so `next` needs at least as many
    // entries as `now`, in the same order.
    const auto now = piece_.values(nullptr), next = piece_.values(nullptr, strengthens, !strengthens);
    const auto figure = [&](const GearValue& value) { return strengthens ? value.main : double(value.refined); };
    // Has to come before the loop: cheer() ends cheering_, which would also stop the counting that
    // showValue() starts in that scope.
    if (gained > 0) cheer(gained);
    for (std::size_t i = 0; i < valueRows; ++i) {
        const std::string row = fmt::format("row{}", i);
        part(row).setVisible(i < now.size());
        if (i >= now.size()) continue;
        text(row + "/lbl").setText(attributeName(now[i].attribute));
        // Keeps the new pair for the next redraw and returns the old one. After a gain the count
        // starts from the old numbers; otherwise start and end are equal, and showValue() doesn't
        // start a count.
        const Value shown{figure(now[i]), figure(next[i])}, before = std::exchange(values_[i], shown);
        showValue(row + "/txtValue", gained > 0 ? before.now : shown.now, shown.now);
        if (rises) showValue(row + "/txtValueUp", gained > 0 ? before.next : shown.next, shown.next);
        for (const char* name : {"/mcUp", "/txtValueUp"}) part(row + name).setVisible(rises);
        text(row + "/txtValue").setY(rises ? valueY : lastValueY);
        text(row + "/txtValue").setTextColour(rises ? themeColour("text2") : themeColour("hi"));
    }
    // Must be written before showCost(), which looks at this text to decide whether the plate
    // stays visible.
    text("txtDes").setMarkup(describe(rises));
    showCost(level + 1, rises);
    upBtn_.setVisible(rises);
    addFiveLvBtn_.setVisible(rises && strengthens && piece_.kind() == Kind::Equip);
}

// At the cap, names the manager level that raises it. Otherwise explains strengthening; the material for refining needs
// the place.
std::string EquipUpgradeView::describe(bool rises) const {
    const bool strengthens = step_ == Strengthen;
    // While the level can still rise, 0 skips the hint about the manager level. At the cap, a
    // result of 0 or less leads to the general text as well.
    const std::int32_t next = rises ? 0 : nextRiseOf(piece_, strengthens ? &GearCaps::level : &GearCaps::refineLevel);
    if (next > 0) return fmt::format("经理{}级起可以继续{}", next, strengthens ? "强化" : "精炼");
    return strengthens ? getString(piece_.kind() == Kind::AdCard ? 2040007 : 2092006) : "";
}

// Shows "12 > 13 / 80", and a progress bar that ends with the next step.
void EquipUpgradeView::showLevel(std::int32_t level, std::int32_t top) {
    constexpr float gap = 14;
    const bool rises = level < top;
    text("txtCurLv").setText(std::to_string(level));
    text("txtNextLv").setText(std::to_string(level + 1));
    text("txtMaxLv").setText(fmt::format("/ {}", top));
    // `at` is the left edge of the next part. Hidden parts don't advance it, so at the cap the
    // maximum follows the current level directly.
    float at = text("txtCurLv").x() + text("txtCurLv").textWidth() + gap;
    for (const char* name : {"mcUp", "txtNextLv"}) {
        part(name).setVisible(rises);
        part(name).setX(at);
        // The string_view makes this a comparison of characters; two plain pointers would be
        // compared by address.
        if (rises) at += name == std::string_view("mcUp") ? part(name).width() + gap : text(name).textWidth() + gap;
    }
    part("txtMaxLv").setX(at);

    // The filled length includes the next step, which stepBar then covers at its end. With a full
    // width of 400, level 12 and a cap of 80, a step is 5 wide, the bar 65, and stepBar starts 60
    // from the left of the bar. The min() keeps a level above the cap within the full width, and a
    // cap of 0 gives an empty bar instead of a division by zero.
    const float step = top > 0 ? fullBar_ / float(top) : 0, full = step * float(std::min(level + rises, top));
    part("levelBar").setVisible(full > 0);
    part("levelBar").setWidth(full);
    part("stepBar").setVisible(rises);
    part("stepBar").setWidth(step);
    part("stepBar").setX(part("levelBar").x() + full - step);
}

// Counts up to a changed value. Other updates meanwhile don't interrupt the animation.
void EquipUpgradeView::showValue(const std::string& path, double before, double now) {
    rt::TextField& field = text(path);
    const auto write = [this](double value) {
        return step_ == Strengthen ? gearValueText(piece_.kind(), value) : fmt::format("{:.0f}", value);
    };
    if (before != now)
        TextFieldTool::tweenNumber(cheering_, field, before, now, valueTime, write);
    else if (!rt::tweens().moves(&field))
        field.setText(write(now));
}

void EquipUpgradeView::showCost(std::int32_t nextLevel, bool rises) {
    const EquipStrengthenConfig& prices = EquipStrengthenConfig::instance();
    const std::int32_t id = piece_.info().srcID;
    const std::int32_t price =
        step_ == Strengthen ? prices.getStrengthenPrice(id, nextLevel) : prices.getRefinePrice(id, nextLevel);
    const std::uint32_t money = BagData::instance().getItemNum(goods::Euro);
    // showMaterial() also draws the material, so it is called here for its own sake; placed behind
    // && in the last line, it would be skipped when money is short.
    const bool hasMoney = money >= std::uint32_t(price), hasMaterial = showMaterial(nextLevel, rises);
    text("txtNeedMoney").setText(std::to_string(price));
    text("txtNeedMoney").setTextColour(hasMoney ? themeColour("hi") : themeColour("bad"));
    text("txtSumMoney").setText(std::to_string(money));
    for (const char* name : {"priceIcon", "txtNeedMoney"}) part(name).setVisible(rises);
    part("plate").setVisible(rises || !text("txtDes").text().empty());
    // Both buttons depend on the price and material of the next single level.
    for (HButton* button : {&upBtn_, &addFiveLvBtn_}) button->setUsable(hasMoney && hasMaterial);
}

// Shows the material for refining; strengthening needs none. Returns false if there isn't enough.
bool EquipUpgradeView::showMaterial(std::int32_t nextLevel, bool rises) {
    const EquipStrengthenVo* rules = EquipStrengthenConfig::instance().getConfig(piece_.info().srcID);
    part("mcMaterial").setVisible(step_ == Refine && rises && rules);
    // Strengthening, or a piece without a configuration, counts as having enough material, so only
    // the money decides.
    if (step_ != Refine || !rules) return true;
    const std::uint32_t held = BagData::instance().getItemNum(rules->refineDebrisType);
    const std::int32_t needed = rules->getRefineDebris(nextLevel);
    materialId_ = rules->refineDebrisType;
    material_.show(PropConfigUtil::getIconUrl(materialId_));
    text("mcMaterial/nameTxt").setText(PropConfigUtil::getName(materialId_));
    text("mcMaterial/txtItemNum").setText(fmt::format("{}/{}", held, needed));
    // The held count is unsigned and the needed one signed. 64 bits hold both exactly, while a
    // count of 3000000000 would turn negative in 32 signed bits.
    const bool isEnough = std::int64_t(held) >= needed;
    text("mcMaterial/txtItemNum").setTextColour(isEnough ? themeColour("hi") : themeColour("bad"));
    return isEnough;
}

// Changes nothing on the panel itself; the new level appears when the gear signals arrive.
void EquipUpgradeView::take(std::int32_t times) {
    EquipResultTips& gear = EquipResultTips::instance();
    if (step_ == Strengthen)
        gear.requestStrengthen(piece_.kind(), times, {piece_.id()});
    else
        gear.requestRefine(piece_.kind(), times, {piece_.id()});
}

// Lets the piece hop once per gained level, up to `maxHops` times.
void EquipUpgradeView::cheer(std::int32_t steps) {
    // Drops hops still waiting from an earlier gain, so that two series don't mix. A gain of 7 is
    // cut to 5 hops: one now, the others after 120, 240, 360 and 480 ms.
    cheering_.end();
    hop();
    for (std::int32_t i = 1; i < std::min(steps, maxHops); ++i)
        rt::frames().after(cheering_, hopGap * i, [this] { hop(); });
}

void EquipUpgradeView::hop() {
    rt::DisplayObject &piece = part("infoShower/piece"), &strokes = part("infoShower/strokes");
    // Starts from the fixed ground_ and not from the current y, so a hop that interrupts another
    // doesn't move the piece away from its place.
    piece.setY(ground_ - hopHeight);
    rt::tweens().to(cheering_, piece, hopTime, {{rt::Property::Y, ground_}}, {.ease = rt::Ease::BounceOut});
    strokes.setVisible(true);
    strokes.setAlpha(1);
    strokes.setScale(strokesStartScale);
    // The fade starts when the growth has ended, and uses the same scope, so a new cheer() or
    // closing the panel stops either phase.
    rt::tweens().to(cheering_, strokes, strokesGrow, {{rt::Property::Scale, 1}}, {.onEnd = [this, &strokes] {
                        rt::tweens().to(cheering_, strokes, strokesFade, {{rt::Property::Alpha, 0}});
                    }});
}

}  // namespace korvale
