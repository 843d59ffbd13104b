#include "modules/players/PlayerEquipInfoPanel.h"

#include "data/Functions.h"
#include "data/Markup.h"
#include "data/user/OpenFunctions.h"
#include "modules/players/GearWords.h"
#include "ui/guide/GuideMoment.h"

#include <cmath>
#include <utility>

namespace korvale {
namespace {

using Kind = Outfits::Kind;
constexpr std::size_t infoRows = 3;

void showChange(rt::TextField& field, Kind kind, double change) {
    field.setVisible(change != 0);
    field.setText((change > 0 ? "+" : "-") + gearValueText(kind, std::abs(change)));
    field.setTextColour(verdictColour(change > 0));
}

}  // namespace

PlayerEquipInfoPanel::PlayerEquipInfoPanel()
    : PopUpPanel("assets.player.CheckEquipPanel"),
      pieces_(
          clip("cardsHolder"),
          {.way = ListLook::Way::Across,
           .padding = 12,
           .multiSelect = true,
           .snaps = true,
           .showScrollBar = false,
           .showPageDots = false},
          [](PlayerEquipListItem& row, const GearPiece& piece, ListPlace place) { row.show(piece, place.selected); }) {
    cell_.placeIn(clip("infoShower"));
    pieces_.arranged.connect(scope_, [this] {
        const PlayerEquipListItem* first = pieces_.selection().empty() ? pieces_.rowAt(0) : nullptr;
        if (first) guideAt(GuideMoment::GearPieces, first->content());
    });
    pieces_.clicked.connect(scope_, [this](int index) {
        pieces_.clearSelection();
        pieces_.selectIndex(index);
        showPiece();
        guideAt(GuideMoment::GearChosen, content());
    });
    addBtn_.clicked.connect(scope_, [this] { replace(); });
    delBtn_.clicked.connect(scope_, [this] { change({}); });
    addLvBtn_.clicked.connect(scope_, [this] { grow(EquipUpgradeView::Strengthen); });
    refineBtn_.clicked.connect(scope_, [this] { grow(EquipUpgradeView::Refine); });
}

void PlayerEquipInfoPanel::show(const PlayerPtr& player, Kind kind, std::int32_t place) {
    player_ = player;
    kind_ = kind;
    place_ = place;
    open();
}

void PlayerEquipInfoPanel::onOpen() {
    AdCardEquipNotifier& gear = AdCardEquipNotifier::e();
    for (auto* news : {&gear.onUpdateEquipDYLevel, &gear.onRefineEquipDYLevel})
        news->connect(onStage_, [this] { showPieces(); });
    text("panelName").setText(kind_ == Kind::Equip ? "装备替换" : "代言替换");
    pieces_.clean();
    showPieces();
}

// Lists the pieces. The one that he wears is chosen first; after a piece has grown, that one stays so.
void PlayerEquipInfoPanel::showPieces() {
    worn_ = Outfits::worn(*player_, kind_, place_);
    pieces_.update(Outfits::choices(*player_, kind_, place_));
    if (worn_ && pieces_.selection().empty()) pieces_.select(worn_.id());
    showPiece();
}

void PlayerEquipInfoPanel::showPiece() {
    const GearPiece* piece = pieces_.selected();
    part("details").setVisible(piece);
    part("chooseTxt").setVisible(!piece && pieces_.count() > 0);
    addBtn_.setVisible(piece);
    delBtn_.setVisible(piece && worn_ && piece->id() == worn_.id());
    addBtn_.setUsable(piece && !delBtn_.visible());
    addLvBtn_.setVisible(piece && isFunctionOpen(functions::strengthening));
    refineBtn_.setVisible(piece && isFunctionOpen(functions::refining));
    cell_.setVisible(piece);
    if (!piece) return;
    cell_.show(gearLook(*piece));
    showValues(*piece);
    showLevels(*piece);
    const PlayerPtr holder = piece->holder();
    text("details/txtUser").setText(holder ? holder->config.name : "无");
    text("details/txtEquipDes").setMarkup(exclusiveText(*piece, holder.get()));
}

void PlayerEquipInfoPanel::showValues(const GearPiece& piece) {
    const PlayerPtr holder = piece.holder();
    const std::vector<GearValue> values = piece.values(holder.get());
    const bool isWorn = worn_ && piece.id() == worn_.id(), refines = isFunctionOpen(functions::refining);
    const std::vector<GearValue> own = worn_ ? worn_.values(player_.get()) : std::vector<GearValue>();
    part("details/txtJinlian").setVisible(refines);
    for (std::size_t i = 0; i < infoRows; ++i) {
        const std::string row = fmt::format("details/row{}", i);
        part(row).setVisible(i < values.size());
        if (i >= values.size()) continue;
        const GearValue& value = values[i];
        const auto before = std::ranges::find(own, value.attribute, &GearValue::attribute);
        const GearValue none{value.attribute};
        const GearValue& now = before == own.end() ? none : *before;
        text(row + "/lbl").setText(attributeName(value.attribute));
        text(row + "/txtValue")
            .setMarkup(gearValueText(kind_, value.main) +
                       (value.extra > 0 ? highlight(fmt::format("+{}", value.extra)) : ""));
        text(row + "/txtValue1").setText(std::to_string(value.refined));
        text(row + "/txtValue1").setVisible(refines);
        showChange(text(row + "/changeMark"), kind_, isWorn ? 0 : value.main - now.main);
        showChange(text(row + "/changeMark1"), Kind::Equip, isWorn || !refines ? 0 : value.refined - now.refined);
    }
}

void PlayerEquipInfoPanel::showLevels(const GearPiece& piece) {
    const GearCaps caps = capsOf(piece);
    text("details/txtLevel").setText(fmt::format("{}/{}", piece.info().level, caps.level));
    text("details/mcJinLian/txtRefineLevel").setText(fmt::format("{}/{}", piece.info().refineLevel, caps.refineLevel));
    part("details/mcJinLian").setVisible(caps.refines && isFunctionOpen(functions::refining));
}

void PlayerEquipInfoPanel::replace() {
    const GearPiece* piece = pieces_.selected();
    if (!piece) return;
    if (worn_ && piece->id() == worn_.id()) return SimpleTips::showTips("无需替换!");
    change(piece->id());
}

void PlayerEquipInfoPanel::change(const std::string& up) {
    wear(kind_, player_, {{place_, up, worn_ ? worn_.id() : ""}});
    close();
}

void PlayerEquipInfoPanel::wear(Kind kind, const PlayerPtr& player, const std::vector<Outfits::Change>& changes) {
    Outfits::instance().change(kind, player, changes, [kind](std::int32_t errCode) {
        if (errCode == 0 && kind == Kind::AdCard) guideAt(GuideMoment::CardWorn);
    });
}

void PlayerEquipInfoPanel::grow(EquipUpgradeView::Step step) {
    const GearPiece* piece = pieces_.selected();
    if (!piece) return;
    const bool strengthens = step == EquipUpgradeView::Strengthen;
    const EquipStrengthenConfig& rules = EquipStrengthenConfig::instance();
    const std::int32_t id = piece->info().srcID;
    if (!(strengthens ? rules.canStrengthen(id) : rules.canRefine(id)))
        return SimpleTips::showTips(strengthens ? "不能强化!" : "不能精炼!");
    std::unique_ptr<EquipUpgradeView>& view = strengthens ? strengthen_ : refine_;
    if (!view) view = std::make_unique<EquipUpgradeView>(step);
    view->show(*piece);
}

}  // namespace korvale
