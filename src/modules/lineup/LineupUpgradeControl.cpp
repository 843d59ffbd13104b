/*
 * Shows the selected formation at its present and next level, with the price of the step, and
 * sends the upgrade. draft_ supplies the first selection and decides which formations the list
 * lets the user choose; formID_ is the selection from then on. showFormation() redraws everything
 * for it, ending with showCosts(), which also decides whether the button is usable. It runs on
 * opening, after a choice, when the bag changes and when an upgrade is answered. As the level is
 * looked up on each use, no copy of it has to be kept in step.
 */
#include "data/Markup.h"
#include "data/tables/squad/FormationConfig.h"
#include "modules/lineup/FormationListItem.h"
#include "modules/lineup/FormationUpgrade.h"
#include "modules/lineup/LineupLevelUpPanel.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"
#include "ui/Screens.h"
#include "ui/control/ClickSound.h"
#include "ui/tips/ItemTips.h"

#include <array>

namespace korvale {
namespace {

constexpr std::size_t maxCosts = 4;
// Indexed like icons_: the count at position i belongs to the item in "icon" plus i.
constexpr const char* countFields[maxCosts] = {"spool", "cfCard", "cmCard", "cbCard"};
constexpr float iconScale = 0.9f;

// The screen that upgrades formations.
class LineupUpgradeControl final : public FullScreenModuleControl {
public:
    explicit LineupUpgradeControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        for (std::size_t i = 0; i < icons_.size(); ++i) {
            ItemCell& icon = icons_[i];
            icon.content().setScale(iconScale);
            icon.placeIn(clip(fmt::format("icon{}", i)));
            // The handler asks the cell for its item at the moment of the tap, so one connection
            // serves whatever showCosts() puts there later. The reference holds because icons_ is
            // a fixed array in this object.
            onTap(scope_, icon.content(),
                  [&icon] { ItemTips::showNeeded(icon.iconId(), ModuleIds::LineupUpgradeModule); });
        }
        formations_.clicked.connect(scope_, [this](int index) { choose(formations_[index]); });
        btnUp_.clicked.connect(scope_, [this] { upgrade(); });
    }

private:
    std::string_view background() const override { return "team"; }

    void onOpen() override {
        // The draft has to be renewed before its formation is read, and before showFormation()
        // builds the list from it.
        draft_.renew();
        formID_ = draft_.formID();
        BagNotifier::e().onUpdateItemBg.connect(openScope_, [this](std::int32_t) { showFormation(); });
        BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t) { showFormation(); });
        showFormation();
    }

    // A formation that cannot be filled gives a tip and leaves formID_ alone. The redraw runs in
    // both cases, so the list is set back to the formation that is really selected.
    void choose(const FormItemData& formation) {
        if (formation.fillable)
            formID_ = formation.formID;
        else
            SimpleTips::showTips(FormItemData::notEnoughMen);
        showFormation();
    }

    std::int32_t level() const { return FormationData::instance().formationLevel(formID_); }

    void showFormation() {
        formations_.update(FormItemData::all(draft_));
        formations_.select(formID_);
        const FormationTexts words(formID_, level());
        figure_.show(formID_, {.colour = FormationDiagram::colourOf(level()), .line = 3.4f, .star = 7});
        // Without an addition for the next level the formation is at its top: the arrow and the
        // next icon are hidden, and no icon is looked up for a level that does not exist.
        const bool grows = FormationConfig::instance().getAddition(formID_, level() + 1);
        for (const char* name : {"levelArrow", "levelNext"}) part(name).setVisible(grows);
        picture("levelNow").setImage(rt::library().picture(FormationConfig::getLevelIcon(level())));
        if (grows) picture("levelNext").setImage(rt::library().picture(FormationConfig::getLevelIcon(level() + 1)));
        text("curName").setText(FormationData::formationName(formID_));
        text("current").setText(words.name.now);
        text("next").setText(words.name.next);
        for (std::size_t i = 0; i < words.additions.size(); ++i) {
            text(fmt::format("addtion{}", i + 1)).setText(words.additions[i].now);
            text(fmt::format("addNext{}", i + 1)).setText(words.additions[i].next);
        }
        for (std::size_t i = 0; i < words.targets.size(); ++i) {
            text(fmt::format("continence{}", i + 1)).setText(words.targets[i].name);
            // An id of 0 means that there is no rival in this place. rivals_ has two diagrams, so
            // `targets` must not hold more than two entries.
            rivals_[i]->setVisible(words.targets[i].formID != 0);
            rivals_[i]->show(words.targets[i].formID, {themeColour("hi"), 2, 4, false});
            text(fmt::format("reduce{}", i + 1)).setText(words.targets[i].loses.now);
            text(fmt::format("redNext{}", i + 1)).setText(words.targets[i].loses.next);
        }
        showCosts();
    }

    void showCosts() {
        // Stands in for a missing price, so that the loop below runs zero times and the fields are
        // still cleared.
        static const std::vector<ConsumeVo> nothing;
        const std::vector<ConsumeVo>* price = FormationConfig::instance().getUpConsume(level() + 1);
        text("goldSpend").setText("0");
        std::size_t place = 0;
        // No price at all makes the button unusable, whereas a price with an empty list would
        // leave it usable.
        bool isPayable = price != nullptr;
        for (const ConsumeVo& cost : price ? *price : nothing) {
            const bool has = BagData::instance().hasEnough(cost.id, cost.count);
            // Each cost counts here, even one that finds no free place below, so the button never
            // depends on what fits on the screen.
            isPayable &= has;
            // Euros have their own field and use up no place. For 500 euros, 3 of one item and 2
            // of another, the items take places 0 and 1 and the loop below clears places 2 and 3.
            if (cost.id == goods::Euro) {
                text("goldSpend").setMarkup(colorText(std::to_string(cost.count), verdictColour(has)));
            } else if (place < maxCosts) {
                icons_[place].show(awardLook(GoodsInfo(cost.id)));
                icons_[place].setVisible(true);
                text(countFields[place++]).setMarkup(haveNeed(BagData::instance().getItemNum(cost.id), cost.count));
            }
        }
        // Removes what a formation with more costs may have left in the remaining places.
        for (; place < maxCosts; ++place) {
            icons_[place].setVisible(false);
            text(countFields[place]).setText("");
        }
        btnUp_.setUsable(isPayable);
    }

    void upgrade() {
        if (level() > 1 && !FormationConfig::instance().getAddition(formID_, level() + 1))
            return SimpleTips::showTips("当前阵型已最大等级!");
        // Must follow the early return above and precede the request; the callback then ends the
        // hold by celebrating or giving up.
        levelUpPanel_.wait();
        FormationData::instance().upgradeFormation(
            formID_, rt::bound(scope_, [this, formID = formID_](Outcome outcome) {
                // The callback is bound to scope_, so the reply may come when the screen is no
                // longer shown. The redraw is skipped then, but the outcome still reaches
                // levelUpPanel_.
                if (isShown()) showFormation();
                // Uses the captured id and not level(), since another formation may have been
                // selected meanwhile.
                const std::int32_t level = FormationData::instance().formationLevel(formID);
                outcome.succeeded() ? levelUpPanel_.celebrateFormation(formID, level) : levelUpPanel_.giveUp();
            }));
    }

    LineupDraft draft_;
    // Stays 0 until onOpen() takes the formation from the draft.
    std::int32_t formID_ = 0;
    ScrollList<FormationListItem, FormItemData, &FormItemData::formID> formations_{
        clip("listHolder"),
        {.padding = 8},
        [] { return std::make_unique<FormationListItem>("assets.player.FormItemRow"); },
        [](FormationListItem& row, const FormItemData& data, ListRowState place) { row.show(data, place.selected); }};
    FormationDiagram& figure_ = FormationDiagram::in(clip("lineupMc"));
    // Pointers, because an array cannot hold references.
    std::array<FormationDiagram*, 2> rivals_{&FormationDiagram::in(clip("rival1")),
                                             &FormationDiagram::in(clip("rival2"))};
    std::array<ItemCell, maxCosts> icons_;
    HButton btnUp_{clip("btnUp")};
    LineupLevelUpPanel levelUpPanel_;
};

const ModuleClass<LineupUpgradeControl> upgrade("LineupUpgradeControl");

}  // namespace
}  // namespace korvale
