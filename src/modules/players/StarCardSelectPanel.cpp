/*
 * Offers the payment for one growth step: two kinds of cards, euro and, where the step asks for
 * them, other players. Opening reads the needs into `needs_`, which the rest of the panel works
 * from until the next opening. From there control runs through listChanged(), which picks the area
 * to show, to showNeeds(), which compares stock with needs and sets the upgrade button. Changes of
 * the bag and of the selection lead to showNeeds() as well, so the button follows both.
 */
#include "modules/players/StarCardSelectPanel.h"

#include "data/Markup.h"
#include "data/ThemeColour.h"
#include "ui/control/ClickSound.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/tips/ItemTips.h"
#include "ui/tips/SimpleTips.h"

namespace korvale {
namespace {

// Level has no case of its own and would get the star skin, like Star itself.
const char* skinOf(GrowthStep step) {
    switch (step) {
        case GrowthStep::Stage:
            return "assets.player.StageCardSelectSkin";
        case GrowthStep::Evolve:
            return "assets.player.EvolveCardSelectSkin";
        case GrowthStep::Surmount:
            return "assets.player.SurmountCardSelectSkin";
        default:
            return "assets.player.StarCardSelectSkin";
    }
}

}  // namespace

// `parts` are paths below `place`, in a fixed order: owned count, wanted count, line, icon holder.
StarCardSelectPanel::NeedView::NeedView(BaseView& panel, std::string_view place, std::int32_t goods,
                                        std::array<std::string_view, 4> parts)
    : place(panel.part(place)),
      goods(goods),
      owned(panel.text(fmt::format("{}/{}", place, parts[0]))),
      wanted(panel.text(fmt::format("{}/{}", place, parts[1]))),
      line(panel.clip(fmt::format("{}/{}", place, parts[2]))) {
    icon.placeIn(panel.clip(fmt::format("{}/{}", place, parts[3])));
    icon.show(plainAwardLook(GoodsInfo(goods)));
}

bool StarCardSelectPanel::NeedView::show(std::int32_t needed) {
    const std::int32_t have = std::int32_t(BagData::instance().getItemNum(goods));
    const bool fits = have >= needed;
    // With a need of 0 the row disappears, and since a stock of 0 already fits, it doesn't hold
    // the button back.
    place.setVisible(needed > 0);
    owned.setText(std::to_string(have));
    wanted.setText(std::to_string(needed));
    for (rt::TextField* field : {&owned, &wanted}) field->setTextColour(verdictColour(fits));
    line.gotoAndStop(fits ? 1 : 2);
    return fits;
}

StarCardSelectPanel::StarCardSelectPanel(GrowthStep step)
    : BaseUpPlayerPanel(step, skinOf(step), 3, 10),
      starCards_(*this, "need0", goods::StarCard, {"cardNumTxt0", "cardNumTxt1", "mcXie", "mcItemIcon"}),
      stageCards_(*this, "need1", goods::StageCard, {"cardNumTxt3", "cardNumTxt4", "mcXie1", "mcItemIcon1"}) {
    // The handler copies the id, because it outlives the loop variable `need`.
    for (NeedView* need : {&starCards_, &stageCards_})
        onTap(scope_, need->icon.content(), [id = need->goods] { ItemTips::showNeeded(id, ModuleIds::LineupModule); });
    rt::Clip& nobody = clip("mcNoPeiPlayers");
    // The frame has to be chosen before the scout button is looked up, as each frame brings its
    // own button. That is also why `scoutBtn_` is optional and filled here.
    nobody.gotoAndStop(step == GrowthStep::Star ? 1 : 2);
    scoutBtn_.emplace(clip("mcNoPeiPlayers/scoutBtn")).clicked.connect(scope_, [this] {
        close();
        ModuleManager::instance().open(ModuleIds::ScoutModule);
    });
}

void StarCardSelectPanel::onOpen() {
    BaseUpPlayerPanel::onOpen();
    needs_ = GrowthRules::needs(step_, player());
    part("mcMoney").setVisible(needs_.euro > 0);
    text("mcMoney/costTxt").setText(std::to_string(needs_.euro));
    // These connections belong to `openScope_`, so each opening makes its own.
    for (auto* changed : {&BagNotifier::e().onUpdatePropBag, &BagNotifier::e().onUpdateItemBg})
        changed->connect(openScope_, [this](std::int32_t) { showNeeds(); });
    listChanged();
    const PlayerInfo after = GrowthRules::grown(step_, player());
    startPreview(after);
    // A stage upgrade is presented by the level cap, the other steps by power.
    step_ == GrowthStep::Stage ? showChange("等级上限", player().maxLv(), after.maxLv())
                               : showChange("战力", now().power, future().power);
    triggerGuide(GuideTrigger::StarCards, content());
}

// Shows "158 › 237 +79" where no players have to be chosen.
void StarCardSelectPanel::showChange(std::string_view label, std::int32_t before, std::int32_t after) {
    text("mcUnPeiPlayers/labelTxt").setText(label);
    text("mcUnPeiPlayers/changeTxt")
        .setMarkup(fmt::format("{} › <font size='48'>{}</font> <font size='28'>{}</font>", before,
                               colorText(std::to_string(after), themeColour("hi")),
                               colorText(fmt::format("+{}", after - before), themeColour("ok"))));
}

void StarCardSelectPanel::listChanged() {
    // Exactly one of three areas shows: the list, the notice that no players are needed, or the
    // notice that none are available.
    const bool somebody = list_.count() > 0, wanted = needs_.players > 0;
    list_.setVisible(wanted && somebody);
    part("mcUnPeiPlayers").setVisible(!wanted);
    part("mcNoPeiPlayers").setVisible(wanted && !somebody);
    text("mcNoPeiPlayers/needTxt").setText(fmt::format("需要{}名", needs_.players));
    for (const char* label : {"playerNumTxt", "txtLabel0"}) part(label).setVisible(wanted && somebody);
    showNeeds();
}

void StarCardSelectPanel::selectionChanged(int index) {
    // With 2 players needed, a third choice is taken back at once and the first two stay.
    if (std::int32_t(list_.selection().size()) > needs_.players) list_.deselectIndex(index);
    showNeeds();
}

void StarCardSelectPanel::showNeeds() {
    const std::int32_t chosen = std::int32_t(list_.selection().size());
    text("playerNumTxt").setText(fmt::format("{}/ {}", chosen, needs_.players));
    // Both rows are updated before their results are combined. Joining the calls with && would
    // leave the second row stale whenever the first falls short.
    const bool starCards = starCards_.show(needs_.starCards), stageCards = stageCards_.show(needs_.stageCards);
    const bool euro = BagData::instance().hasEnough(goods::Euro, needs_.euro);
    // Holds at once when no players are needed, since 0 >= 0.
    isChosen_ = chosen >= needs_.players;
    // Missing cards disable the button, while missing players or euro only make it unusable.
    upBtn_.setEnabled(starCards && stageCards);
    upBtn_.setUsable(upBtn_.enabled() && isChosen_ && euro);
}

// Relies on `isChosen_` from the last showNeeds(), and explains a refusal with a tip.
bool StarCardSelectPanel::isReady() const {
    if (!isChosen_) SimpleTips::showTips("先选好要投入的球员");
    return isChosen_;
}

}  // namespace korvale
