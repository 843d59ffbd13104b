/*
 * Shows the gear slots of a player and starts the changes to them. The constructor builds the list
 * of places once, and show() refills them for a player and decides which buttons are usable. A tap
 * opens the panel for a single slot, while the two buttons act on all slots. Bag updates lead back
 * to show(), so the page follows changes made elsewhere.
 */
#include "modules/players/PlayerGearPage.h"

#include "data/Functions.h"
#include "data/user/OpenFunctions.h"
#include "ui/control/ClickSound.h"
#include "ui/guide/GuideTrigger.h"

namespace korvale {
namespace {

using Kind = Outfits::Kind;

}  // namespace

PlayerGearPage::PlayerGearPage(Skin page, Skin buttons) : page_(std::move(page)), buttons_(std::move(buttons)) {
    const auto add = [this](Kind kind, std::int32_t number, const std::string& holder, const std::string& better) {
        // Each Place is allocated on its own, so the reference held by its click handler stays
        // valid when the vector grows.
        places_.push_back(std::make_unique<Place>(kind, number, page_.clip(holder), page_.part(better)));
        const Place& place = *places_.back();
        place.head.content().clicked.connect(scope_, [this, &place](rt::PointerEvent&) { tap(place); });
    };
    // Equipment places are numbered from 1 but their clips from 0. Cards are numbered from 0, and
    // their "better" marks continue after those of the equipment: with four equipment places, card
    // 0 uses better4.
    for (std::int32_t i = 0; i < PlayerInfo::equipPlaces; ++i)
        add(Kind::Equip, i + 1, fmt::format("equipView/equipHolder{}", i), fmt::format("equipView/better{}", i));
    for (std::int32_t i = 0; i < PlayerInfo::cardPlaces; ++i)
        add(Kind::AdCard, i, fmt::format("daiyanView/daiyanHolder{}", i),
            fmt::format("daiyanView/better{}", PlayerInfo::equipPlaces + i));
    quickEquipBtn_.clicked.connect(scope_, [this] { dress(); });
    strengthenBtn_.clicked.connect(scope_, [this] { strengthenAll(); });
    BagNotifier::e().onUpdatePlayerEquipBag.connect(scope_, [this](const std::string&) {
        // Updates are ignored before the first show() and while the page is off the stage. The
        // player is read when the delayed call runs, so it redraws whoever is on display then.
        if (player_ && page_.content().onStage()) renewing_.callLater([this] { show(player_); });
    });
}

void PlayerGearPage::setVisible(bool visible) {
    page_.setVisible(visible);
    buttons_.setVisible(visible);
    // Checked at each call, since the function can be unlocked while the page exists.
    strengthenBtn_.setVisible(isFunctionOpen(functions::strengthenAll));
}

void PlayerGearPage::show(const PlayerPtr& player) {
    player_ = player;
    bool isAnyBetter = false, isAnyWorn = false;
    for (const auto& place : places_) {
        const GearPiece worn = Outfits::worn(*player, place->kind, place->number);
        if (place->kind == Kind::Equip)
            place->head.show(worn.equip().get());
        else
            place->head.show(worn.card().get());
        const bool better = Outfits::hasBetter(*player, place->kind, place->number);
        place->better.setVisible(better);
        isAnyBetter |= better;
        // Cards don't count here, because strengthenAll() collects equipment only.
        isAnyWorn |= place->kind == Kind::Equip && worn.equip();
        // Only the first card place takes part in the guide. It reports Nothing when there is no
        // better card.
        if (place->kind == Kind::AdCard && place->number == 0)
            triggerGuide(better ? GuideTrigger::CardPlace : GuideTrigger::Nothing, place->head.content());
    }
    quickEquipBtn_.setUsable(isAnyBetter);
    strengthenBtn_.setUsable(isAnyWorn);
}

// The panel is created at the first tap and reused for all places.
void PlayerGearPage::tap(const Place& place) {
    if (!player_) return;
    playClickSound();
    if (!panel_) panel_ = std::make_unique<PlayerEquipInfoPanel>();
    panel_->show(player_, place.kind, place.number);
}

void PlayerGearPage::dress() {
    if (!player_) return;
    bool changes = false;
    // Cards and equipment are sent as separate changes, and a kind without improvements sends
    // nothing. The tip appears only if neither kind had any.
    for (const Kind kind : {Kind::AdCard, Kind::Equip}) {
        const auto better = Outfits::best(*player_, kind);
        if (better.empty()) continue;
        PlayerEquipInfoPanel::wearAll(kind, player_, better);
        changes = true;
    }
    if (!changes) SimpleTips::showTips("没有更合适的装备了");
}

void PlayerGearPage::strengthenAll() {
    MsgBox::showMsgBox(
        scope_, {.title = "提示", .message = "一键强化将会消耗大量金币，继续吗?", .buttonLabels = {"取 消", "确 定"}},
        [this](int button) {
            // Button 1 is the second label, which confirms. player_ is read here and not when the
            // question is asked, so the answer applies to the player on display at that moment.
            if (button != 1 || !player_) return;
            EquipResultTips::Ids worn;
            // Empty slots hold null and are left out.
            for (const auto& equip : player_->equips)
                if (equip) worn.push_back(equip->id);
            if (worn.empty()) return SimpleTips::showTips("没有装备可以强化");
            EquipResultTips::instance().requestStrengthen(Kind::Equip, 0, worn);
        });
}

}  // namespace korvale
