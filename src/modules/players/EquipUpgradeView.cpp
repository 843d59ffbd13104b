#include "modules/players/EquipUpgradeView.h"

#include "data/Functions.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "modules/players/GearWords.h"
#include "ui/tips/ItemTips.h"
#include "ui/util/SystemOpenUtil.h"

namespace korvale {
namespace {

using Kind = Outfits::Kind;
constexpr std::size_t valueRows = 3;

}  // namespace

EquipUpgradeView::EquipUpgradeView(Step step) : PopUpPanel("assest.player.EquipRefineView"), step_(step) {
    cell_.placeIn(clip("infoShower"));
    clip("mcMaterial").clicked.connect(scope_, [this](rt::PointerEvent&) {
        ItemTips::showNeeded(materialId_, ModuleIds::LineupModule);
    });
    upBtn_.setLabel(step == Strengthen ? "升级" : "精炼");
    upBtn_.clicked.connect(scope_, [this] { take(1); });
    addFiveLvBtn_.clicked.connect(scope_, [this] { take(5); });
    clip("btnAddMoney").clicked.connect(scope_, [](rt::PointerEvent&) {
        SystemOpenUtil::openModule(functions::buyEuro);
    });
}

void EquipUpgradeView::show(GearPiece piece) {
    piece_ = std::move(piece);
    open();
}

void EquipUpgradeView::onOpen() {
    const bool card = piece_.kind() == Kind::AdCard;
    text("panelName").setText(std::string(card ? "代言" : "装备") + (step_ == Strengthen ? "强化" : "精炼"));
    text("txtDes").setMarkup(step_ == Refine ? "" : getString(card ? 2040007 : 2092006));
    AdCardEquipNotifier& gear = AdCardEquipNotifier::e();
    for (auto* news : {&gear.onUpdateEquipDYLevel, &gear.onRefineEquipDYLevel})
        news->connect(onStage_, [this] { showPiece(); });
    BagNotifier::e().onUpdatePropBag.connect(onStage_, [this](std::int32_t) { showPiece(); });
    showPiece();
}

void EquipUpgradeView::showPiece() {
    const bool strengthens = step_ == Strengthen;
    const GearInfo& info = piece_.info();
    const GearCaps caps = capsOf(piece_);
    const std::int32_t level = strengthens ? info.level : info.refineLevel;
    const std::int32_t top = strengthens ? caps.level : caps.refineLevel;
    const bool rises = level < top;
    const auto now = piece_.values(nullptr), next = piece_.values(nullptr, strengthens, !strengthens);

    cell_.show(gearLook(piece_));
    const PlayerPtr holder = piece_.holder();
    text("txtUser").setText(holder ? holder->config.name : "无");
    text("txtLevel").setText(fmt::format("{}/{}", level, top));
    for (std::size_t i = 0; i < valueRows; ++i) {
        const std::string row = fmt::format("row{}", i);
        part(row).setVisible(i < now.size());
        if (i >= now.size()) continue;
        const auto valueText = [&](const GearValue& value) {
            return strengthens ? gearValueText(piece_.kind(), value.main) : std::to_string(value.refined);
        };
        text(row + "/lbl").setText(attributeName(now[i].attribute));
        text(row + "/txtValue").setText(valueText(now[i]));
        text(row + "/txtValueUp").setText(valueText(next[i]));
        part(row + "/txtValueUp").setVisible(rises);
        part(row + "/mcUp").setVisible(rises);
    }

    const EquipStrengthenConfig& prices = EquipStrengthenConfig::instance();
    const std::int32_t price =
        strengthens ? prices.getStrengthenPrice(info.srcID, level + 1) : prices.getRefinePrice(info.srcID, level + 1);
    text("txtNeedMoney").setText(std::to_string(price));
    text("txtSumMoney").setText(std::to_string(BagData::instance().getItemNum(goods::Euro)));
    const EquipStrengthenVo* rules = prices.getConfig(info.srcID);
    part("mcMaterial").setVisible(!strengthens && rises && rules);
    if (!strengthens && rules) {
        const std::uint32_t held = BagData::instance().getItemNum(rules->refineDebrisType);
        const std::int32_t needed = rules->getRefineDebris(level + 1);
        materialId_ = rules->refineDebrisType;
        material_.show(PropConfigUtil::getIconUrl(materialId_));
        text("mcMaterial/txtItemNum")
            .setMarkup(fmt::format("{}/<font color='#{}'>{}</font>", held,
                                   std::int64_t(held) >= needed ? "FFDF00" : "FF0000", needed));
    }
    upBtn_.setVisible(rises);
    addFiveLvBtn_.setVisible(rises && strengthens && piece_.kind() == Kind::Equip);
}

void EquipUpgradeView::take(std::int32_t times) {
    EquipResultTips& gear = EquipResultTips::instance();
    if (step_ == Strengthen)
        gear.requestStrengthen(piece_.kind(), times, {piece_.id()});
    else
        gear.requestRefine(piece_.kind(), times, {piece_.id()});
}

}  // namespace korvale
