/*
 * Lets the user give up cards to raise a player, by experience for a level or by star cards, stage
 * cards and other players for other steps. ask() stores the player and the callback and opens the
 * panel; onOpen() fills the list, and each click on a card reaches chosen(), which checks it and
 * updates the totals. confirm() only marks the answer, while onClose() delivers it, so confirmed
 * and cancelled panels end on the same path. Meanwhile the preview alternates between the present
 * figures in now_ and the expected ones in future_.
 */
#include "modules/players/UpgradePanels.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/tables/ErrorCodeConfig.h"
#include "runtime/motion/Tweens.h"
#include "ui/guide/GuideMoment.h"
#include "ui/tips/ItemTips.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

constexpr double fadeTime = 0.5;
constexpr std::uint32_t enough = 0x9ED32B, short_ = 0xFF0000;
constexpr std::int32_t bestCard = 9;  // the quality of the experience cards of grade S

void showMaterial(ItemCell& cell, const PlayerPtr& player, ListPlace place) {
    cell.show(player->isExpCard() ? bagPlayerLook(*player) : playerLook(*player));
    cell.setSelected(place.selected);
}

const char* skinOf(GrowthStep step) {
    switch (step) {
        case GrowthStep::Level:
            return "assets.player.ExpCardSelectSkin";
        case GrowthStep::Star:
            return "assets.player.StarCardSelectSkin";
        case GrowthStep::Stage:
            return "assets.player.StageCardSelectSkin";
        case GrowthStep::Evolve:
            return "assets.player.EvolveCardSelectSkin";
        case GrowthStep::Surmount:
            return "assets.player.SurmountCardSelectSkin";
    }
    return "";
}

}  // namespace

BaseUpPlayerPanel::BaseUpPlayerPanel(GrowthStep step, Skin skin, int columns, float padding)
    : PopUpPanel(std::move(skin)),
      step_(step),
      list_(clip("listHolder"), {.colNum = columns, .padding = padding, .multiSelect = true}, showMaterial) {
    // The panel shows level and power in its own fields, where the preview can fade them, so the
    // card leaves both out.
    card_.showPower = card_.showLevel = false;
    card_.placeIn(clip("avatarHolder"));
    list_.clicked.connect(scope_, [this](int index) { chosen(index); });
    upBtn_.clicked.connect(scope_, [this] { confirm(); });
    if (rt::Clip* more = find("mcMoney/addEuroBtn"))
        more->clicked.connect(scope_,
                              [](rt::PointerEvent&) { ModuleManager::instance().open(ModuleIds::QuickBuyEuroModule); });
}

void BaseUpPlayerPanel::ask(const PlayerPtr& player, Answered answered) {
    player_ = player;
    answered_ = std::move(answered);
    isConfirmed_ = false;
    open();
}

void BaseUpPlayerPanel::onOpen() {
    card_.show(*player_, FormationData::instance().lineup());
    list_.setData(GrowthRules::materials(step_, *player_));
    list_.clearSelection();
    write(now_ = figuresOf(*player_));
    showEuro();
    BagNotifier::e().onUpdatePropBag.connect(onStage_, [this](std::int32_t) { showEuro(); });
}

void BaseUpPlayerPanel::onClose() {
    stopPreview();
    const std::vector<PlayerPtr> materials = list_.selectedData();
    // The vector is local, so the callback must copy what it wants to keep; null means that
    // nothing was confirmed. answered_ is emptied before the call, which lets the callback use
    // ask() again without losing the new callback.
    std::exchange(answered_, {})(isConfirmed_ ? &materials : nullptr);
}

void BaseUpPlayerPanel::showEuro() {
    if (auto* euro = find<rt::TextField>("mcMoney/euroTxt"))
        euro->setText(std::to_string(BagData::instance().getItemNum(goods::Euro)));
}

void BaseUpPlayerPanel::confirm() {
    if (!isReady()) return;
    if (!BagData::instance().hasEnough(goods::Euro, cost()))
        return MsgBox::showErrorMsgBox(ErrorCodeConfig::ErrCode_Euro_Not_Enough);
    // onClose() reads this flag, so it has to be set before the panel flies out.
    isConfirmed_ = true;
    guideAt(GuideMoment::Trained);
    PopLayerManager::instance().flyOut(*this);
}

BaseUpPlayerPanel::Figures BaseUpPlayerPanel::figuresOf(const PlayerInfo& player) {
    const LineupInfo& lineup = FormationData::instance().lineup();
    return {fmt::format("等级 {}", player.lv()), std::to_string(FightCapacityUtil::playerFightPower(player, lineup))};
}

void BaseUpPlayerPanel::write(const Figures& figures) {
    text("lvTxt").setText(figures.level);
    text("powerTxt").setText(figures.power);
}

void BaseUpPlayerPanel::startPreview(const PlayerInfo& future) {
    // The old preview ends first: fading touches only figures that differ, so a field that no
    // longer differs would keep a half-faded alpha.
    stopPreview();
    future_ = figuresOf(future);
    fade(true);
}

void BaseUpPlayerPanel::stopPreview() {
    preview_.end();
    // Both fields share this alpha; a stop in the middle of a fade must bring it back to 1, or the
    // figures stay dim.
    seen_ = 1;
    text("lvTxt").setAlpha(seen_);
    text("powerTxt").setAlpha(seen_);
    write(now_);
}

// Fades the figures out, swaps the texts while they are invisible, fades them in and calls itself
// for the other direction, so the loop runs until preview_ is ended. Each half takes 0.5 seconds:
// after fade(true) the future figures are fully visible at 1 second and the present ones again at
// 2.
void BaseUpPlayerPanel::fade(bool toFuture) {
    const auto look = [this] {
        // A figure that stays the same keeps its full alpha: with level 30 now and later, only the
        // power blinks.
        if (now_.level != future_.level) text("lvTxt").setAlpha(seen_);
        if (now_.power != future_.power) text("powerTxt").setAlpha(seen_);
    };
    const auto turn = [this, look, toFuture] {
        write(toFuture ? future_ : now_);
        rt::tweens().to(preview_, &seen_, fadeTime, {rt::Goal(seen_, 1)},
                        {.onStep = look, .onEnd = [this, toFuture] { fade(!toFuture); }});
    };
    rt::tweens().to(preview_, &seen_, fadeTime, {rt::Goal(seen_, 0)}, {.onStep = look, .onEnd = turn});
}

ExpCardSelectPanel::ExpCardSelectPanel() : BaseUpPlayerPanel(GrowthStep::Level, skinOf(GrowthStep::Level), 4, 15) {
    card_.showExpBar = true;
    autoSelect_.selectChanged.connect(scope_, [this](bool) { chooseAll(); });
    autoSelectS_.selectChanged.connect(scope_, [this](bool) { chooseAll(); });
    list_.arranged.connect(scope_, [this] {
        const ItemCell* first = list_.rowAt(0);
        if (first && list_.selection().empty()) guideAt(GuideMoment::ExpCards, first->content());
    });
}

void ExpCardSelectPanel::onOpen() {
    BaseUpPlayerPanel::onOpen();
    autoSelect_.setSelected(false);
    autoSelectS_.setSelected(false);
    part("noCardTxt").setVisible(list_.count() == 0);
    upBtn_.setEnabled(player().lv() < player().maxLv());
    sum();
}

// Who has reached his level already gains nothing by more cards: that is asked before.
void ExpCardSelectPanel::chosen(int index) {
    if (!list_.isIndexSelected(index)) return sum();
    if (player().lv() >= PlayerConfig::instance().getMaxLevel(player().config.quality, -1)) {
        list_.deselectIndex(index);
        return SimpleTips::showTips("球员已达最大等级，无法再升级");
    }
    // The question depends on the cards chosen before this one. With a limit of 30, earlier cards
    // that lead to level 29 let this one in unasked, even if it goes beyond; if they already lead
    // to 30, the user is asked.
    std::vector<PlayerPtr> before = list_.selectedData();
    std::erase(before, list_[index]);
    if (GrowthRules::grown(step_, player(), GrowthRules::expOf(before)).lv() < player().maxLv()) return sum();
    MsgBox::showMsgBox(
        onStage_,
        {.title = "球员升级", .message = "球员等级已达当前等级的上限，是否继续？", .buttonLabels = {"取消", "继续"}},
        [this, card = list_[index]->id](int button) {
            // Button 0 is 取消 and button 1 is 继续, so everything but 1 takes the card back. The card
            // is looked up by its id because its index may have changed while the box was open; a
            // negative index means it is gone.
            if (const int at = list_.indexOf(card); button != 1 && at >= 0) list_.deselectIndex(at);
            sum();
        });
}

void ExpCardSelectPanel::chooseAll() {
    // Both boxes are applied from scratch, so cards picked by hand are dropped when a box changes.
    list_.clearSelection();
    for (int i = 0; i < list_.count(); ++i) {
        const bool best = list_[i]->config.quality == bestCard;
        if (best ? autoSelectS_.selected() : autoSelect_.selected()) list_.selectIndex(i);
    }
    sum();
}

void ExpCardSelectPanel::sum() {
    // One number serves as experience and as price: cards worth 1200 points also show a cost of
    // 1200.
    const std::int32_t exp = cost();
    const PlayerInfo future = GrowthRules::grown(step_, player(), exp);
    text("mcGain/totalExpTxt").setText(std::to_string(exp));
    text("mcMoney/costTxt").setText(std::to_string(exp));
    text("mcGain/newLvTxt").setText(std::to_string(future.lv()));
    exp > 0 ? startPreview(future) : stopPreview();
    if (exp > 0) guideAt(GuideMoment::ExpCardChosen, content());
}

bool ExpCardSelectPanel::isReady() const {
    if (!list_.selection().empty()) return true;
    SimpleTips::showTips("请选择球员");
    return false;
}

// Inside the constructor, place means the parameter and not the member, so "need0" and "mcXie"
// give the path "need0/mcXie". The order of parts is fixed: owned, wanted, line, icon holder.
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
    // A need of 0 counts as fulfilled, so a hidden kind does not block the button; 3 owned of 5
    // needed turn red, show frame 2 and return false.
    const bool fits = have >= needed;
    place.setVisible(needed > 0);
    owned.setText(std::to_string(have));
    wanted.setText(std::to_string(needed));
    for (rt::TextField* field : {&owned, &wanted}) field->setTextColour(fits ? enough : short_);
    line.gotoAndStop(fits ? 1 : 2);
    return fits;
}

StarCardSelectPanel::StarCardSelectPanel(GrowthStep step)
    : BaseUpPlayerPanel(step, skinOf(step), 3, 10),
      starCards_(*this, "need0", goods::StarCard, {"cardNumTxt0", "cardNumTxt1", "mcXie", "mcItemIcon"}),
      stageCards_(*this, "need1", goods::StageCard, {"cardNumTxt3", "cardNumTxt4", "mcXie1", "mcItemIcon1"}) {
    for (NeedView* need : {&starCards_, &stageCards_})
        need->icon.content().clicked.connect(
            scope_, [id = need->goods](rt::PointerEvent&) { ItemTips::showNeeded(id, ModuleIds::LineupModule); });
    rt::Clip& nobody = clip("mcNoPeiPlayers");
    nobody.gotoAndStop(step == GrowthStep::Star ? 1 : 2);
    scoutBtns_.push_back(std::make_unique<HButton>(clip("mcNoPeiPlayers/scoutBtn")));
    scoutBtns_.back()->clicked.connect(scope_, [this] {
        close();
        ModuleManager::instance().open(ModuleIds::ScoutModule);
    });
}

void StarCardSelectPanel::onOpen() {
    BaseUpPlayerPanel::onOpen();
    needs_ = GrowthRules::needs(step_, player());
    part("mcMoney").setVisible(needs_.euro > 0);
    text("mcMoney/costTxt").setText(std::to_string(needs_.euro));
    const bool somebody = list_.count() > 0, wanted = needs_.players > 0;
    list_.setVisible(wanted && somebody);
    part("mcUnPeiPlayers").setVisible(!wanted);
    part("mcNoPeiPlayers").setVisible(wanted && !somebody);
    for (const char* label : {"playerNumTxt", "txtLabel0"}) part(label).setVisible(wanted && somebody);
    for (auto* news : {&BagNotifier::e().onUpdatePropBag, &BagNotifier::e().onUpdateItemBg})
        news->connect(onStage_, [this](std::int32_t) { showNeeds(); });
    showNeeds();
    startPreview(GrowthRules::grown(step_, player()));
    guideAt(GuideMoment::StarCards, content());
}

void StarCardSelectPanel::chosen(int index) {
    // The newest click gives way: with 2 players needed, a third selection is undone and the first
    // two stay.
    if (std::int32_t(list_.selection().size()) > needs_.players) list_.deselectIndex(index);
    showNeeds();
}

void StarCardSelectPanel::showNeeds() {
    const std::int32_t chosen = std::int32_t(list_.selection().size());
    text("playerNumTxt").setText(fmt::format("{}/ {}", chosen, needs_.players));
    // Both calls stand before the &&, which would otherwise skip drawing the second need when the
    // first falls short.
    const bool starCards = starCards_.show(needs_.starCards), stageCards = stageCards_.show(needs_.stageCards);
    const bool euro = BagData::instance().hasEnough(goods::Euro, needs_.euro);
    upBtn_.setEnabled(starCards && stageCards && euro && chosen >= needs_.players);
}

}  // namespace korvale
