/*
 * Fills and drives the pop-up in which the gear in one slot of a player is changed. show() stores
 * the player, kind and slot and opens the panel; onOpen() connects the update signals and calls
 * showPieces(), which reloads worn_ and the list and then calls showPiece(). A click on the list
 * also ends in showPiece(), which redraws the details and sets the buttons. Both isWorn() and the
 * comparison of values read worn_, so it has to be current before anything is drawn.
 */
#include "modules/players/PlayerEquipInfoPanel.h"

#include "data/Functions.h"
#include "data/GradeColour.h"
#include "data/Markup.h"
#include "data/user/OpenFunctions.h"
#include "ui/guide/GuideTrigger.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {

using Kind = Outfits::Kind;
// The details have the rows row0 to row2; values past the third aren't shown.
constexpr std::size_t infoRows = 3;

// A triangle and the difference, e.g. " ▲12".
std::string changeText(Kind kind, double change) {
    // An equal value gets no text at all. The triangle and the colour carry the sign, so the
    // number is formatted from the absolute difference.
    if (change == 0) return "";
    return colorText((change > 0 ? " ▲" : " ▼") + gearValueText(kind, std::abs(change)), verdictColour(change > 0));
}

// Shows a value followed by `more` in smaller letters, in the largest size that fits.
void showValue(rt::TextField& field, const std::string& value, const std::string& more, float largest) {
    // Tries sizes from `largest` down in steps of 4 and stops at the first that leaves 12 units of
    // the field free. From 44 it tries 44, 40, 36, 32, 28 and 24; if even 24 is too wide, the text
    // stays at 24. `more` gets 46% of the size but at least 17, so 20 beside 44 and 17 beside 36
    // or less.
    constexpr float room = 12, minSize = 24, step = 4, moreShare = 0.46f, minMore = 17;
    for (float size = largest; size >= minSize; size -= step) {
        field.setMarkup(fmt::format("<font size='{}'>{}</font><font size='{}'>{}</font>", size, value,
                                    std::max(minMore, std::round(size * moreShare)), more));
        if (field.textWidth() <= field.width() - room) break;
    }
}

// The callback holds only the kind and doesn't touch the panel, because change() closes the panel
// without waiting for the outcome. A failed outcome, or a kind other than AdCard, triggers no
// guide.
Done guideAfterwards(Kind kind) {
    return [kind](Outcome outcome) {
        if (outcome.succeeded() && kind == Kind::AdCard) triggerGuide(GuideTrigger::CardWorn);
    };
}

}  // namespace

PlayerEquipInfoPanel::PlayerEquipInfoPanel()
    : PopUpPanel("assets.player.CheckEquipPanel"),
      pieces_(clip("cardsHolder"),
              {.orientation = ListOptions::Orientation::Horizontal,
               .padding = 12,
               .multiSelect = true,
               .snaps = true,
               .showScrollBar = false},
              [this](PlayerEquipListItem& row, const GearPiece& piece, ListRowState place) {
                  row.show(piece, place.selected, isWorn(piece));
              }),
      bonuses_(clip("details/exclusive/exclusiveList"),
               {.orientation = ListOptions::Orientation::Horizontal,
                .padding = 10,
                .selectable = false,
                .snaps = true,
                .showScrollBar = false},
               "com.equip.ExclusiveItem", [](BaseView& row, const GearBonus& bonus) {
                   row.clip("mcZS").gotoAndStop(int(bonus.kind));
                   row.text("txtEquipDes").setText(bonus.whom);
                   row.text("txtSX").setText(bonus.attributes);
                   for (const char* text : {"txtEquipDes", "txtSX"})
                       row.text(text).setTextColour(bonus.active ? themeColour("hi") : themeColour("ok"));
               }) {
    // The guide points at the first row only while nothing is selected. A list without a first row
    // gives null and is skipped.
    pieces_.layoutChanged.connect(scope_, [this] {
        const PlayerEquipListItem* first = pieces_.selection().empty() ? pieces_.rowAt(0) : nullptr;
        if (first) triggerGuide(GuideTrigger::GearPieces, first->content());
    });
    pieces_.clicked.connect(scope_, [this](int index) {
        // The list allows several selected rows, but the panel works with one piece, so the old
        // selection is cleared before the clicked row is selected.
        pieces_.clearSelection();
        pieces_.selectIndex(index);
        showPiece();
        triggerGuide(GuideTrigger::GearChosen, content());
    });
    addBtn_.clicked.connect(scope_, [this] { replace(); });
    delBtn_.clicked.connect(scope_, [this] { change({}); });
    addLvBtn_.clicked.connect(scope_, [this] { grow(EquipUpgradeView::Strengthen); });
    refineBtn_.clicked.connect(scope_, [this] { grow(EquipUpgradeView::Refine); });
    cancelBtn_.clicked.connect(scope_, [this] { close(); });
}

// The fields are set before open(), since onOpen() and showPieces() read them.
void PlayerEquipInfoPanel::show(const PlayerPtr& player, Kind kind, std::int32_t place) {
    player_ = player;
    kind_ = kind;
    place_ = place;
    open();
}

void PlayerEquipInfoPanel::onOpen() {
    AdCardEquipNotifier& gear = AdCardEquipNotifier::e();
    // These connections belong to openScope_, not scope_, because they are made anew each time the
    // panel opens.
    for (auto* changed : {&gear.onUpdateEquipDYLevel, &gear.onRefineEquipDYLevel})
        changed->connect(openScope_, [this] { showPieces(); });
    ResyncNotifier::e().onResynced.connect(openScope_, [this] { showPieces(); });
    text("nothing/empty/txt")
        .setText(kind_ == Kind::Equip ? "背包里没有合适的，去亚冠之旅和商城找找吧"
                                      : "还没有代言卡，去代言谈判里谈下几家赞助商吧");
    // Only opening cleans the list. showPieces() also runs after an upgrade or a resync, where the
    // selection is to be kept.
    pieces_.clean();
    showPieces();
}

// Lists the pieces. Selects the worn one at first, and keeps the selection after an upgrade.
void PlayerEquipInfoPanel::showPieces() {
    // worn_ is renewed before the list is updated, because the function that draws a row calls
    // isWorn().
    worn_ = Outfits::worn(*player_, kind_, place_);
    pieces_.update(Outfits::choices(*player_, kind_, place_));
    if (worn_ && pieces_.selection().empty()) pieces_.select(worn_.id());
    showPiece();
}

// Chooses between three states: a selected piece shows the details, pieces without a selection
// show "vacant" with the first piece as a sample, and an empty list shows "nothing". pieces_[0] is
// read only when the list has an entry.
void PlayerEquipInfoPanel::showPiece() {
    const GearPiece* piece = pieces_.selected();
    text("panelName").setText(kind_ == Kind::Equip ? "装备替换" : worn_ ? "代言信息" : "代言替换");
    for (const char* name : {"details", "infoShower"}) part(name).setVisible(piece);
    const bool isAny = pieces_.count() > 0;
    part("vacant").setVisible(!piece && isAny);
    part("nothing").setVisible(!isAny);
    if (!piece && isAny) showOnBench(first_, pieces_[0]);
    addBtn_.setVisible(isAny);
    addBtn_.setUsable(piece && !isWorn(*piece));
    cancelBtn_.setVisible(!worn_ && isAny);
    delBtn_.setVisible(bool(worn_));
    addLvBtn_.setVisible(worn_ && isFunctionOpen(functions::strengthening));
    refineBtn_.setVisible(worn_ && isFunctionOpen(functions::refining));
    // The rest needs a selected piece. The buttons to strengthen and refine may be visible without
    // one, since that depends on worn_, so grow() checks the selection again.
    if (!piece) return;
    addLvBtn_.setUsable(EquipStrengthenConfig::instance().canStrengthen(piece->info().srcID));
    refineBtn_.setUsable(EquipStrengthenConfig::instance().canRefine(piece->info().srcID));
    showOnBench(bench_, *piece);
    rt::TextField &name = text("details/nameTxt"), &grade = text("details/qualityTxt");
    name.setText(piece->name());
    // The grade stands 14 units after the name, so the name has to be set before its width is
    // measured.
    grade.setX(name.x() + name.textWidth() + 14);
    grade.setText(gradeLetter(piece->quality()));
    grade.setTextColour(gradeColour(piece->quality()));
    showValues(*piece);
    showLevels(*piece);
    const PlayerPtr holder = piece->holder();
    text("details/txtUser").setText(holder ? holder->config.name : "无");
    part("details/exclusive").setVisible(kind_ == Kind::Equip);
    part("details/exclusive/plainTxt").setVisible(!piece->isExclusive());
    // The holder is null when nobody wears the piece; the bonuses are then worked out without a
    // wearer.
    bonuses_.setData(exclusiveBonuses(*piece, holder.get()));
}

void PlayerEquipInfoPanel::showValues(const GearPiece& piece) {
    constexpr float mainSize = 44, refinedSize = 24;
    // The worn piece isn't compared with itself. With an empty slot isWorn() is false, so
    // differences are shown for every piece.
    const bool compares = !isWorn(piece), refines = isFunctionOpen(functions::refining);
    const std::vector<GearValue> values = piece.values(piece.holder().get());
    // The listed piece is valued for its own holder, who may be null or another player, and the
    // worn one for the player on display.
    const std::vector<GearValue> own = worn_ ? worn_.values(player_.get()) : std::vector<GearValue>();
    for (std::size_t i = 0; i < infoRows; ++i) {
        const std::string row = fmt::format("details/row{}", i);
        part(row).setVisible(i < values.size());
        if (i >= values.size()) continue;
        const GearValue& value = values[i];
        // Values are matched by attribute, not by row, as two pieces can list different
        // attributes. One that the worn piece lacks is compared with a fresh GearValue. For
        // example, a main value of 120 against a worn 108 gives a difference of 12 with an upward
        // triangle.
        const auto before = std::ranges::find(own, value.attribute, &GearValue::attribute);
        const GearValue now = before == own.end() ? GearValue{value.attribute} : *before;
        text(row + "/lbl").setText(attributeName(value.attribute));
        showValue(text(row + "/txtValue"), gearValueText(kind_, value.main),
                  (value.extra > 0 ? colorText(fmt::format("+{}", value.extra), 0xFFFF33) : "") +
                      (compares ? changeText(kind_, value.main - now.main) : ""),
                  mainSize);
        part(row + "/refined").setVisible(refines);
        // The largest size here is 24, which is also the smallest that showValue() tries, so this
        // text is never shrunk.
        showValue(text(row + "/refined/txtValue1"), fmt::format("+{}", value.refined),
                  compares ? changeText(Kind::Equip, value.refined - now.refined) : "", refinedSize);
    }
}

void PlayerEquipInfoPanel::showLevels(const GearPiece& piece) {
    const GearCaps caps = capsOf(piece);
    text("details/txtLevel").setText(fmt::format("{}/{}", piece.info().level, caps.level));
    text("details/mcJinLian/txtRefineLevel").setText(fmt::format("{}/{}", piece.info().refineLevel, caps.refineLevel));
    part("details/mcJinLian").setVisible(caps.refines && isFunctionOpen(functions::refining));
}

// Answers with a tip in the two cases for which showPiece() makes addBtn_ unusable: no selection,
// or the worn piece itself.
void PlayerEquipInfoPanel::replace() {
    const GearPiece* piece = pieces_.selected();
    if (!piece) return SimpleTips::showTips("请在下方选择");
    if (isWorn(*piece)) return SimpleTips::showTips("无需替换!");
    change(piece->id());
}

void PlayerEquipInfoPanel::change(const std::string& up) {
    // Sends the slot with both the new id and the id of the piece worn now. delBtn_ comes here
    // with no new id, which leaves the slot without a replacement.
    Outfits::instance().change(kind_, player_, {place_, up, worn_ ? worn_.id() : ""}, guideAfterwards(kind_));
    close();
}

// Static, so that PlayerGearPage can change several slots at once without creating or opening a
// panel.
void PlayerEquipInfoPanel::wearAll(Kind kind, const PlayerPtr& player, const std::vector<Outfits::Change>& changes) {
    Outfits::instance().changeAll(kind, player, changes, guideAfterwards(kind));
}

// Works on the selected piece, which needn't be the worn one. The rules are looked up by srcID,
// which belongs to the kind of piece, whereas id() names the single piece.
void PlayerEquipInfoPanel::grow(EquipUpgradeView::Step step) {
    const GearPiece* piece = pieces_.selected();
    if (!piece) return;
    const bool strengthens = step == EquipUpgradeView::Strengthen;
    const EquipStrengthenConfig& rules = EquipStrengthenConfig::instance();
    const std::int32_t id = piece->info().srcID;
    if (!(strengthens ? rules.canStrengthen(id) : rules.canRefine(id)))
        return SimpleTips::showTips(strengthens ? "不能强化!" : "不能精炼!");
    // Each step has its own view, created at first use and kept for later pieces.
    std::unique_ptr<EquipUpgradeView>& view = strengthens ? strengthen_ : refine_;
    if (!view) view = std::make_unique<EquipUpgradeView>(step);
    view->show(*piece);
}

}  // namespace korvale
