#pragma once

#include "data/squad/Outfits.h"
#include "ui/Screens.h"
#include "ui/list/PageArrows.h"

#include <memory>
#include <string>
#include <vector>

namespace korvale {

// A piece in a list, and who wears it.
class PlayerEquipListItem final : public BaseView {
public:
    PlayerEquipListItem();
    void show(const GearPiece& piece, bool selected);

private:
    ItemCell cell_;
};

// Strengthens or refines one piece: what it does now and after the next step, and what that costs.
class EquipUpgradeView final : public PopUpPanel {
public:
    enum Step { Strengthen, Refine };
    explicit EquipUpgradeView(Step step);

    void show(GearPiece piece);

private:
    void onOpen() override;
    void showPiece();
    void take(std::int32_t times);

    const Step step_;
    GearPiece piece_;
    ItemCell cell_, material_;
    HButton upBtn_{clip("upBtn")}, addFiveLvBtn_{clip("addFiveLvBtn")};
};

// What fits one place of a player: the pieces of the club, what each does for him, and how it differs from what he
// wears there.
class PlayerEquipInfoPanel final : public PopUpPanel {
public:
    PlayerEquipInfoPanel();

    void show(const PlayerPtr& player, Outfits::Kind kind, std::int32_t place);

private:
    void onOpen() override;
    void showPieces();
    void showPiece();
    void showValues(const GearPiece& piece);
    void showLevels(const GearPiece& piece);
    void replace();
    void change(const std::string& up);
    void grow(EquipUpgradeView::Step step);

    PlayerPtr player_;
    Outfits::Kind kind_ = Outfits::Kind::Equip;
    std::int32_t place_ = 0;
    GearPiece worn_;
    ItemCell cell_;
    ScrollList<PlayerEquipListItem, GearPiece, &GearPiece::id> pieces_;
    PageArrows arrows_{pieces_, clip("btnLastEquip"), clip("btnNextEquip")};
    HButton addBtn_{clip("addBtn")}, delBtn_{clip("delBtn")}, addLvBtn_{clip("addLvBtn")},
        refineBtn_{clip("refineBtn")};
    std::unique_ptr<EquipUpgradeView> strengthen_, refine_;
};

// What a piece gives to whom it is made for, as markup; what counts for its wearer is yellow.
std::string exclusiveText(const GearPiece& piece, const PlayerInfo* wearer);

}  // namespace korvale
