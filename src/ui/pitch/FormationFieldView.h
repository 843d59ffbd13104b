#pragma once

#include "data/squad/PlayerInfo.h"
#include "ui/pitch/FormationDiagram.h"
#include "ui/pitch/PitchPoints.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace korvale {

// Shows the eleven players of a formation on a pitch. At first, the cells drop in one after another; later, they are
// moved and filled again. The holder is a group with the size of the pitch.
//
// If `swapped` has listeners, the user can drag players after a long touch. The slots where the player can be dropped
// are highlighted; anywhere else, he returns to his slot.
class FormationField {
public:
    using Players = FormationLayout::Slots<PlayerPtr>;  // a slot may be empty

    bool animateMoves = false;  // whether the players move one after another when the formation changes

    // Draws lines between the players. Those of a dragged player follow him, and are highlighted where he can be
    // dropped.
    void join(const FormationDiagram::Look& look);

    void show(std::int32_t formID, Players players);
    std::int32_t formID() const { return formID_; }
    const Players& players() const { return players_; }

    void swap(std::size_t a, std::size_t b);  // both players move
    void replace(std::size_t slot, PlayerPtr player);
    // Highlights the slots of a position, FormationLayout::CF to GK, for a selection outside the pitch; 0: none.
    void light(std::int32_t position);

    // Returns the scale of the cells if the screen makes the pitch higher than in its skin.
    static float growth(float designHeight, float extraHeight);

    rt::Signal<std::size_t> chosen;                // a slot was tapped
    rt::Signal<std::size_t, std::size_t> swapped;  // the user has swapped two players; players() is already updated

protected:
    FormationField(rt::Clip& holder, float cellScale);
    virtual ~FormationField() = default;

    virtual std::unique_ptr<BaseView> makeCell() = 0;
    virtual void fillCell(BaseView& cell, std::size_t slot) = 0;
    BaseView& cell(std::size_t slot) const { return *slotViews_.at(slot)->cell; }

private:
    struct SlotView {
        explicit SlotView(std::unique_ptr<BaseView> cell);

        std::unique_ptr<BaseView> cell;
        std::unique_ptr<BaseView> light;  // the cell's own, or one behind its other parts
    };
    void addCells();
    void moveTo(std::size_t slot, double time, rt::Seconds delay = {});
    PitchPoints::Points places() const;
    std::int32_t positionOf(std::size_t slot) const;
    std::size_t slotOf(const SlotView& slotView) const;

    void press(const SlotView& slotView);
    void startDragging(const SlotView& slotView);
    void drop();
    void putBack();
    std::optional<std::size_t> slotBelow() const;
    void showLights();

    rt::Clip& holder_;
    rt::Point size_;  // of the empty pitch
    float cellScale_;
    const PitchPoints points_;
    std::shared_ptr<FormationDiagram> diagram_;
    FormationDiagram::Look diagramLook_{};
    std::int32_t formID_ = 0, highlightedPosition_ = 0;
    Players players_;
    std::vector<std::unique_ptr<SlotView>> slotViews_;  // by slot
    const SlotView* dragged_ = nullptr;
    rt::Scope scope_, adding_, moving_, holding_;
};

//     FormationFieldView<ItemCell> pitch_{clip("fieldHolder"),
//                                         [](ItemCell& cell, const PlayerPtr& player, std::size_t slot) { … }};
template <class Cell>
class FormationFieldView final : public FormationField {
public:
    using Fill = std::function<void(Cell& cell, const PlayerPtr& player, std::size_t slot)>;

    explicit FormationFieldView(rt::Clip& holder, Fill fill = showPlayer, float cellScale = 1)
        : FormationField(holder, cellScale), fill_(std::move(fill)) {}

    Cell& cellAt(std::size_t slot) const { return static_cast<Cell&>(cell(slot)); }

private:
    // By default, cells of empty slots are hidden.
    static void showPlayer(Cell& cell, const PlayerPtr& player, std::size_t) {
        cell.setVisible(player != nullptr);
        if (player) cell.show(*player);
    }

    std::unique_ptr<BaseView> makeCell() override { return std::make_unique<Cell>(); }
    void fillCell(BaseView& cell, std::size_t slot) override { fill_(static_cast<Cell&>(cell), players()[slot], slot); }

    Fill fill_;
};

}  // namespace korvale
