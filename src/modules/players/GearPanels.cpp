/*
 * Fills two pop-ups for a player's equipment and endorsement cards. The first lists the pieces
 * that fit one place of a player and compares the selected one with the piece he wears there; it
 * swaps or removes pieces through Outfits. The second shows one piece before and after a
 * strengthening or refining step with its price, and sends the request. In both, show() stores its
 * arguments before open(), because onOpen() reads them. Both redraw on the same two gear signals,
 * so a piece that has grown in the second pop-up is also redrawn in the first.
 */
#include "modules/players/GearPanels.h"

#include "data/squad/FormationData.h"
#include "data/tables/ItemConfig.h"
#include "data/tables/ModuleOpenConfig.h"
#include "ui/tips/ItemTips.h"
#include "ui/util/SystemOpenUtil.h"

#include <array>
#include <cmath>
#include <utility>

namespace korvale {
namespace {

using Kind = Outfits::Kind;
// The skins are addressed as row0 to row2 in both pop-ups, so a fourth value of a piece would not
// be shown.
constexpr std::size_t valueRows = 3;
constexpr std::uint32_t gain = 0x6FBA39, loss = 0xCD6071;
// Keys for isFunctionOpen(); they gate the strengthening and refining controls.
constexpr const char *strengthening = "XT01801", *refining = "XT01802";

bool isFunctionOpen(const char* function) {
    return ModuleOpenConfig::instance().isFunctionOpen(function);
}

// Relies on a piece without equipment having a card, as card() is dereferenced unchecked.
CellLook lookOf(const GearPiece& piece) {
    return piece.equip() ? gearLook(*piece.equip()) : gearLook(*piece.card());
}

// "1.9%" of a card, "123" of equipment.
std::string mainText(Kind kind, double value) {
    // Rounding to two decimals comes first, then {:g} drops trailing zeros: 1.8999 becomes 190 /
    // 100 and reads "1.9%". Equipment is rounded to a whole number.
    return kind == Kind::AdCard ? fmt::format("{:g}%", std::round(value * 100) / 100) : fmt::format("{:.0f}", value);
}

// The limits the manager's level sets for one piece. The defaults apply when the table has no row
// for that level: level 1, no refining.
struct Caps {
    std::int32_t level = 1, refineLevel = 0;
    bool refines = false;  // the piece's quality lets it be refined
};

Caps capsOf(const GearPiece& piece) {
    const std::int32_t manager = UserData::instance().userInfo.lv();
    const EquipRefineLevelVo* row = EquipRefineLevelConfig::instance().getLevelCaps(manager);
    if (!row) return {};
    const bool card = piece.kind() == Kind::AdCard;
    const std::vector<bool>& opens = card ? row->adRefineOpens : row->refineOpens;
    // Qualities count from 1 and the flags from 0. A quality of 0 wraps to a huge index, fails the
    // size check and counts as not refinable.
    const auto quality = std::size_t(piece.quality() - 1);
    const bool refines = quality < opens.size() && opens[quality];
    return card ? Caps{row->adLevel, row->adRefineLevel, refines}
                : Caps{row->equipLevel, row->equipRefineLevel, refines};
}

// Shows a signed difference, such as "+20" or "-3" for equipment. A difference of zero hides the
// field, so the text and colour set afterwards don't matter.
void showChange(rt::TextField& field, Kind kind, double change) {
    field.setVisible(change != 0);
    // The sign is written here, so the number must be absolute; otherwise a loss would get two
    // minus signs.
    field.setText((change > 0 ? "+" : "-") + mainText(kind, std::abs(change)));
    field.setTextColour(change > 0 ? gain : loss);
}

}  // namespace

// Builds one coloured line for each kind of exclusivity that has a record. A piece that isn't
// exclusive gets a fixed sentence if it is equipment and an empty text if it is a card. Without a
// wearer no line counts as active.
std::string exclusiveText(const GearPiece& piece, const PlayerInfo* wearer) {
    if (!piece.isExclusive()) return piece.equip() ? "这是一件普通的装备" : "";
    // Relies on isExclusive() being true only for equipment, since equip() isn't checked again.
    const EquipConfigInfo& config = piece.equip()->config;
    std::string lines;
    for (const ExclusiveKind kind : {ExclusiveKind::Player, ExclusiveKind::Place, ExclusiveKind::Club}) {
        const std::int32_t id = config.exclusiveId(kind);
        const EquipExclusiveVo* record = EquipExclusiveConfig::instance().getExclusive(kind, id);
        if (!record) continue;
        const bool active = wearer && EquipExclusiveConfig::instance().getMatching(kind, id, wearer->config);
        std::string line = fmt::format("装备于{}{}时{}", record->name, kind == ExclusiveKind::Club ? "球员" : "",
                                       active ? "（激活）" : "");
        // An attribute is listed only if both the piece and the record have a positive value for
        // it.
        for (const Attr attribute : allAttributes)
            if (config.attributes[attribute] > 0 && record->attributes[attribute] > 0)
                line += fmt::format(" {}+{:.0f}%", attributeName(attribute),
                                    std::floor(record->attributes[attribute] * 100 + 1e-6));
        // The break goes before each line but the first, so the text neither starts nor ends with
        // an empty line.
        if (!lines.empty()) lines += "\n";
        lines += fmt::format("<font color='#{}'>{}</font>", active ? "FFFF33" : "BEFB3C", line);
    }
    return lines;
}

PlayerEquipListItem::PlayerEquipListItem() : BaseView("assets.player.PlayerEquipListItem") {
    cell_.placeIn(clip("icon"));
}

// The holder is whoever wears the piece now, who need not be the player whose panel is open.
void PlayerEquipListItem::show(const GearPiece& piece, bool selected) {
    cell_.show(lookOf(piece));
    cell_.setSelected(selected);
    const PlayerPtr holder = piece.holder();
    text("useStateTxt").setText(holder ? cutName(holder->config.name, 3) + "使用中" : "未使用");
}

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
    // The list permits several selected rows, but the details describe a single piece. Clearing
    // before selecting leaves just the clicked row.
    pieces_.clicked.connect(scope_, [this](int index) {
        pieces_.clearSelection();
        pieces_.selectIndex(index);
        showPiece();
    });
    addBtn_.clicked.connect(scope_, [this] { replace(); });
    // Passes an empty id as the piece to put on, so the change only names the worn piece as the
    // one to come off.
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

// Connects the signals and fills the panel anew for the player, kind and place stored by show().
void PlayerEquipInfoPanel::onOpen() {
    AdCardEquipNotifier& gear = AdCardEquipNotifier::e();
    for (auto* news : {&gear.onUpdateEquipDYLevel, &gear.onRefineEquipDYLevel})
        news->connect(onStage_, [this] { showPieces(); });
    text("panelName").setText(kind_ == Kind::Equip ? "装备替换" : "代言替换");
    // showPieces() chooses the worn piece only while nothing is selected, so a selection left from
    // an earlier opening must not remain.
    pieces_.clean();
    showPieces();
}

// Begins with what he wears; after a piece has grown, that one stays chosen.
void PlayerEquipInfoPanel::showPieces() {
    // The worn piece is read again before anything is drawn, because the preselection, the buttons
    // and the comparison all use it.
    worn_ = Outfits::worn(*player_, kind_, place_);
    pieces_.update(Outfits::choices(*player_, kind_, place_));
    if (worn_ && pieces_.selection().empty()) pieces_.select(worn_.id());
    part("nothingTxt").setVisible(pieces_.count() == 0);
    showPiece();
}

// Draws the details of the selected piece, or hides them and asks for a choice if the list has
// pieces but none is selected.
void PlayerEquipInfoPanel::showPiece() {
    const GearPiece* piece = pieces_.selected();
    part("details").setVisible(piece);
    part("chooseTxt").setVisible(!piece && pieces_.count() > 0);
    addBtn_.setVisible(piece);
    delBtn_.setVisible(piece && worn_ && piece->id() == worn_.id());
    // Reads the visibility set one line earlier, so the order matters. For a selected piece either
    // removing or replacing is possible: the worn one can only be removed, another one only put
    // on.
    addBtn_.setUsable(piece && !delBtn_.visible());
    addLvBtn_.setVisible(piece && isFunctionOpen(strengthening));
    refineBtn_.setVisible(piece && isFunctionOpen(refining));
    cell_.setVisible(piece);
    if (!piece) return;
    cell_.show(lookOf(*piece));
    showValues(*piece);
    showLevels(*piece);
    const PlayerPtr holder = piece->holder();
    text("details/txtUser").setText(holder ? holder->config.name : "无");
    // A piece nobody wears is judged for the player of this panel, so the text shows whether its
    // bonus would be active for him.
    text("details/txtEquipDes").setMarkup(exclusiveText(*piece, holder ? holder.get() : player_.get()));
}

// Compares each value with the same attribute of the worn piece. If the selected piece gives 120
// and the worn one 100, the mark reads "+20". The extra value is displayed but isn't part of the
// difference.
void PlayerEquipInfoPanel::showValues(const GearPiece& piece) {
    const PlayerPtr holder = piece.holder();
    const std::vector<GearValue> values = piece.values(holder.get());
    const bool isWorn = worn_ && piece.id() == worn_.id();
    // The worn piece is valued for this player, the selected one for its own holder, if it has
    // one.
    const std::vector<GearValue> own = worn_ ? worn_.values(player_.get()) : std::vector<GearValue>();
    for (std::size_t i = 0; i < valueRows; ++i) {
        const std::string row = fmt::format("details/row{}", i);
        part(row).setVisible(i < values.size());
        if (i >= values.size()) continue;
        const GearValue& value = values[i];
        const auto before = std::ranges::find(own, value.attribute, &GearValue::attribute);
        // Stands in for an attribute that the worn piece lacks, or for a place with nothing worn.
        const GearValue none{value.attribute};
        const GearValue& now = before == own.end() ? none : *before;
        text(row + "/lbl").setText(attributeName(value.attribute));
        text(row + "/txtValue")
            .setMarkup(mainText(kind_, value.main) +
                       (value.extra > 0 ? fmt::format("<font color='#FFFF33'>+{}</font>", value.extra) : ""));
        text(row + "/txtValue1").setText(std::to_string(value.refined));
        text(row + "/txtValue1").setVisible(isFunctionOpen(refining));
        // The worn piece would be compared with itself, so a zero is passed to hide the mark.
        showChange(text(row + "/changeMark"), kind_, isWorn ? 0 : value.main - now.main);
        // Refined values are whole numbers even on cards; Kind::Equip formats them without a
        // percent sign.
        showChange(text(row + "/changeMark1"), Kind::Equip,
                   isWorn || !isFunctionOpen(refining) ? 0 : value.refined - now.refined);
    }
}

// Shows levels as current/cap, such as "12/40". The refining part needs both a refinable quality
// and the opened function.
void PlayerEquipInfoPanel::showLevels(const GearPiece& piece) {
    const Caps caps = capsOf(piece);
    text("details/txtLevel").setText(fmt::format("{}/{}", piece.info().level, caps.level));
    text("details/mcJinLian/txtRefineLevel").setText(fmt::format("{}/{}", piece.info().refineLevel, caps.refineLevel));
    part("details/mcJinLian").setVisible(caps.refines && isFunctionOpen(refining));
}

// Ignores a click without a selection, and answers with a tip if the selected piece is already
// worn.
void PlayerEquipInfoPanel::replace() {
    const GearPiece* piece = pieces_.selected();
    if (!piece) return;
    if (worn_ && piece->id() == worn_.id()) return SimpleTips::showTips("无需替换!");
    change(piece->id());
}

// Hands over the place with the id going on and the id coming off, the latter empty if nothing is
// worn. The panel closes at once, without waiting for an outcome.
void PlayerEquipInfoPanel::change(const std::string& up) {
    Outfits::instance().change(kind_, player_, {{place_, up, worn_ ? worn_.id() : ""}});
    close();
}

// Checks in the table that this kind of piece can take the step at all, then opens the upgrade
// view on top.
void PlayerEquipInfoPanel::grow(EquipUpgradeView::Step step) {
    const GearPiece* piece = pieces_.selected();
    if (!piece) return;
    const bool strengthens = step == EquipUpgradeView::Strengthen;
    const EquipStrengthenConfig& rules = EquipStrengthenConfig::instance();
    const std::int32_t id = piece->info().srcID;
    if (!(strengthens ? rules.canStrengthen(id) : rules.canRefine(id)))
        return SimpleTips::showTips(strengthens ? "不能强化!" : "不能精炼!");
    std::unique_ptr<EquipUpgradeView>& view = strengthens ? strengthen_ : refine_;
    // A view's step is fixed at construction, so each step has its own view, made at first use and
    // kept for later ones.
    if (!view) view = std::make_unique<EquipUpgradeView>(step);
    view->show(*piece);
}

EquipUpgradeView::EquipUpgradeView(Step step) : PopUpPanel("assest.player.EquipRefineView"), step_(step) {
    cell_.placeIn(clip("infoShower"));
    material_.placeIn(clip("mcMaterial/icon"));
    // Reads the icon id at the click, so the tip fits the material that showPiece() displayed
    // last.
    material_.content().clicked.connect(
        scope_, [this](rt::PointerEvent&) { ItemTips::showNeeded(material_.iconId(), ModuleIds::LineupModule); });
    upBtn_.setLabel(step == Strengthen ? "升级" : "精炼");
    upBtn_.clicked.connect(scope_, [this] { take(1); });
    addFiveLvBtn_.clicked.connect(scope_, [this] { take(5); });
    clip("btnAddMoney").clicked.connect(scope_, [](rt::PointerEvent&) { SystemOpenUtil::openModule("XT01501"); });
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
    // The bag holds the money and the refining material, so their counts are redrawn when it
    // changes.
    BagNotifier::e().onUpdatePropBag.connect(onStage_, [this](std::int32_t) { showPiece(); });
    showPiece();
}

// Draws level, values and price for the step of this view. Once the level has reached the cap, the
// next values, the material and the buttons are hidden.
void EquipUpgradeView::showPiece() {
    const bool strengthens = step_ == Strengthen;
    const GearInfo& info = piece_.info();
    const Caps caps = capsOf(piece_);
    const std::int32_t level = strengthens ? info.level : info.refineLevel;
    const std::int32_t top = strengthens ? caps.level : caps.refineLevel;
    const bool rises = level < top;
    // The two flags select which level is raised for the preview: the first for strengthening, the
    // second for refining. No wearer is passed, so the values are those of the piece alone.
    const auto now = piece_.values(nullptr), next = piece_.values(nullptr, strengthens, !strengthens);

    cell_.show(lookOf(piece_));
    const PlayerPtr holder = piece_.holder();
    text("txtUser").setText(holder ? holder->config.name : "无");
    text("txtLevel").setText(fmt::format("{}/{}", level, top));
    for (std::size_t i = 0; i < valueRows; ++i) {
        const std::string row = fmt::format("row{}", i);
        part(row).setVisible(i < now.size());
        if (i >= now.size()) continue;
        const auto valueText = [&](const GearValue& value) {
            return strengthens ? mainText(piece_.kind(), value.main) : std::to_string(value.refined);
        };
        text(row + "/lbl").setText(attributeName(now[i].attribute));
        text(row + "/txtValue").setText(valueText(now[i]));
        // Indexes next by the size of now, so both calls must return the same attributes in the
        // same order.
        text(row + "/txtValueUp").setText(valueText(next[i]));
        part(row + "/txtValueUp").setVisible(rises);
        part(row + "/mcUp").setVisible(rises);
    }

    const EquipStrengthenConfig& prices = EquipStrengthenConfig::instance();
    // Prices are looked up by the level to be reached: a piece at level 7 asks for the price of
    // level 8.
    const std::int32_t price =
        strengthens ? prices.getStrengthenPrice(info.srcID, level + 1) : prices.getRefinePrice(info.srcID, level + 1);
    text("txtNeedMoney").setText(std::to_string(price));
    text("txtSumMoney").setText(std::to_string(BagData::instance().getItemNum(goods::Euro)));
    const EquipStrengthenVo* rules = prices.getConfig(info.srcID);
    part("mcMaterial").setVisible(!strengthens && rises && rules);
    if (!strengthens && rules) {
        const std::uint32_t held = BagData::instance().getItemNum(rules->refineDebrisType);
        const std::int32_t needed = rules->getRefineDebris(level + 1);
        material_.show(plainAwardLook(GoodsInfo(rules->refineDebrisType)));
        text("mcMaterial/txtItemNum")
            .setMarkup(fmt::format("{}/<font color='#{}'>{}</font>", held,
                                   std::int64_t(held) >= needed ? "FFDF00" : "FF0000", needed));
    }
    upBtn_.setVisible(rises);
    // Five steps at once are offered only for strengthening equipment, not for cards or refining.
    addFiveLvBtn_.setVisible(rises && strengthens && piece_.kind() == Kind::Equip);
}

// Only sends the request. The view redraws when one of the signals connected in onOpen() fires.
void EquipUpgradeView::take(std::int32_t times) {
    EquipResultTips& gear = EquipResultTips::instance();
    if (step_ == Strengthen)
        gear.requestStrengthen(piece_.kind(), times, {piece_.id()});
    else
        gear.requestRefine(piece_.kind(), times, {piece_.id()});
}

}  // namespace korvale
