/*
 * Declares the pop-up for one gear slot. Its state is the slot given to show() plus worn_, which
 * is read again whenever the pieces are listed.
 */
#pragma once

#include "modules/players/EquipUpgradeView.h"
#include "modules/players/GearTexts.h"
#include "modules/players/PlayerEquipListItem.h"
#include "ui/list/PageArrows.h"

#include <memory>
#include <string>

namespace korvale {

// The panel that lists the gear for one slot of a player, with its effects and the difference from the worn gear.
class PlayerEquipInfoPanel final : public PopUpPanel {
public:
    PlayerEquipInfoPanel();

    // Opens the panel for one slot; `place` is numbered as in PlayerGearPage, from 1 for equipment
    // and from 0 for cards.
    void show(const PlayerPtr& player, Outfits::Kind kind, std::int32_t place);
    static void wearAll(Outfits::Kind kind, const PlayerPtr& player, const std::vector<Outfits::Change>& changes);

private:
    void onOpen() override;
    void showPieces();
    void showPiece();
    void showValues(const GearPiece& piece);
    void showLevels(const GearPiece& piece);
    void replace();
    void change(const std::string& up);
    void grow(EquipUpgradeView::Step step);
    // False for every piece while the slot is empty.
    bool isWorn(const GearPiece& piece) const { return worn_ && piece.id() == worn_.id(); }

    PlayerPtr player_;
    Outfits::Kind kind_ = Outfits::Kind::Equip;
    std::int32_t place_ = 0;
    // Empty when nothing is worn in the slot, so test it before use.
    GearPiece worn_;
    PictureSlot bench_{picture("infoShower/piece")}, first_{picture("vacant/piece")};
    ScrollList<PlayerEquipListItem, GearPiece, &GearPiece::id> pieces_;
    // Declared after pieces_, from which it is constructed.
    PageArrows arrows_{pieces_, clip("btnLastEquip"), clip("btnNextEquip")};
    ScrollList<BaseView, GearBonus, &GearBonus::kind> bonuses_;
    HButton addBtn_{clip("addBtn")}, delBtn_{clip("delBtn")}, addLvBtn_{clip("addLvBtn")},
        refineBtn_{clip("refineBtn")}, cancelBtn_{clip("cancelBtn")};
    // Null until grow() first needs them.
    std::unique_ptr<EquipUpgradeView> strengthen_, refine_;
};

}  // namespace korvale
