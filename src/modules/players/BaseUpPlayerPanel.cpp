/*
 * Runs one round of choosing materials for a player, from ask() to the callback in onClose().
 * Opening fills the card, the list and the current figures; derived panels react to selections and
 * start or stop the preview. confirm() checks readiness, money and trained materials before
 * upgrade() marks the round as confirmed and closes the panel. now_ and future_ hold the two sets
 * of figures between which fade() alternates.
 */
#include "modules/players/BaseUpPlayerPanel.h"

#include "data/ErrorCodes.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "runtime/motion/Tweens.h"
#include "ui/guide/GuideTrigger.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

constexpr double fadeTime = 0.5;

void showMaterial(ItemCell& cell, const PlayerPtr& player, ListRowState place) {
    CellLook look = player->isExpCard() ? bagPlayerLook(*player) : playerLook(*player);
    if (place.selected) look.mark = CellMark::Taken;
    cell.show(look);
    cell.setSelected(place.selected);
}

}  // namespace

BaseUpPlayerPanel::BaseUpPlayerPanel(GrowthStep step, Skin skin, int columns, float padding)
    : PopUpPanel(std::move(skin)),
      step_(step),
      list_(clip("listHolder"), {.colNum = columns, .padding = padding, .multiSelect = true}, showMaterial) {
    card_.showPower = card_.showLevel = false;
    card_.placeIn(clip("avatarHolder"));
    list_.clicked.connect(scope_, [this](int index) { selectionChanged(index); });
    upBtn_.clicked.connect(scope_, [this] { confirm(); });
    // Skins may lack this button, so it is looked up with find() and wrapped only if present.
    if (rt::Clip* button = find("mcMoney/addEuroBtn")) {
        addEuroBtn_.emplace(*button);
        addEuroBtn_->clicked.connect(scope_, [] { ModuleManager::instance().open(ModuleIds::QuickBuyEuroModule); });
    }
}

// The player, the callback and the cleared flag must be in place before open(), because onOpen()
// and onClose() read them.
void BaseUpPlayerPanel::ask(const PlayerPtr& player, Answered answered) {
    player_ = player;
    answered_ = std::move(answered);
    isConfirmed_ = false;
    open();
}

// Sets now_ but not future_; the latter follows with the next startPreview() or stopPreview(), so
// an override should reach one of them before it reads future().
void BaseUpPlayerPanel::onOpen() {
    card_.show(*player_, FormationData::instance().lineup());
    list_.setData(GrowthRules::materials(step_, *player_));
    list_.clearSelection();
    write(now_ = figuresOf(*player_));
    showEuro();
    BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t) { showEuro(); });
    const auto renew = [this](auto&) {
        list_.update(GrowthRules::materials(step_, *player_));
        listChanged();
    };
    TeamNotifier::e().onAddPlayer.connect(openScope_, renew);
    TeamNotifier::e().onDelPlayers.connect(openScope_, renew);
}

void BaseUpPlayerPanel::onClose() {
    stopPreview();
    const std::vector<PlayerPtr> materials = list_.selectedData();
    // The callback is moved out of the member before it runs, so it may call ask() again without
    // losing the new callback. The vector is local, so its pointer is valid only during the call.
    std::exchange(answered_, {})(isConfirmed_ ? &materials : nullptr);
}

void BaseUpPlayerPanel::showEuro() {
    if (auto* euro = find<rt::TextField>("mcMoney/euroTxt"))
        euro->setText(std::to_string(BagData::instance().getItemNum(goods::Euro)));
}

void BaseUpPlayerPanel::confirm() {
    if (!isReady()) return;
    if (!BagData::instance().hasEnough(goods::Euro, cost())) return MsgBox::showErrorMsgBox(errors::NoEuro);
    // An empty selection also passes none_of, so isReady() has to reject it. Materials at level 1
    // need no warning.
    if (std::ranges::none_of(list_.selectedData(), [](const PlayerPtr& material) { return material->lv() > 1; }))
        return upgrade();
    MsgBox::showMsgBox(
        openScope_,
        {.message = "投入的球员中有升过级的，\n练出的经验不会返还，继续吗？", .buttonLabels = {"取 消", "继 续"}},
        [this](int button) {
            if (button == 1) upgrade();
        });
}

void BaseUpPlayerPanel::upgrade() {
    // Must be set before the panel closes, since onClose() passes null to the callback without it.
    isConfirmed_ = true;
    triggerGuide(GuideTrigger::Trained);
    PopLayerManager::instance().flyOut(*this);
}

BaseUpPlayerPanel::Figures BaseUpPlayerPanel::figuresOf(const PlayerInfo& player) {
    const LineupInfo& lineup = FormationData::instance().lineup();
    return {player.lv(), FightCapacityUtil::playerFightPower(player, lineup)};
}

void BaseUpPlayerPanel::write(const Figures& figures) {
    text("lvTxt").setText(fmt::format("等级 {}", figures.level));
    text("powerTxt").setText(std::to_string(figures.power));
}

void BaseUpPlayerPanel::startPreview(const PlayerInfo& future) {
    stopPreview();
    future_ = figuresOf(future);
    fade(true);
}

// Ends the running fade first, then restores full opacity and the current figures, as the fade may
// have stopped half transparent or on the future figures.
void BaseUpPlayerPanel::stopPreview() {
    preview_.end();
    future_ = now_;
    seen_ = 1;
    text("lvTxt").setAlpha(seen_);
    text("powerTxt").setAlpha(seen_);
    write(now_);
}

// Fades out, swaps the figures while they are invisible, fades in and then calls itself with the
// opposite direction, until preview_ ends. One round from current to future and back takes four
// fades of 0.5. Only a field whose figure differs changes its opacity: if the level stays 10 and
// the power goes from 500 to 520, just the power blinks.
void BaseUpPlayerPanel::fade(bool toFuture) {
    const auto look = [this] {
        if (now_.level != future_.level) text("lvTxt").setAlpha(seen_);
        if (now_.power != future_.power) text("powerTxt").setAlpha(seen_);
    };
    const auto turn = [this, look, toFuture] {
        write(toFuture ? future_ : now_);
        rt::tweens().to(preview_, &seen_, fadeTime, {rt::TweenedValue(seen_, 1)},
                        {.onStep = look, .onEnd = [this, toFuture] { fade(!toFuture); }});
    };
    rt::tweens().to(preview_, &seen_, fadeTime, {rt::TweenedValue(seen_, 0)}, {.onStep = look, .onEnd = turn});
}

}  // namespace korvale
