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

// A formation's eleven on a pitch. The cells drop in one after another, and stay: another formation moves them, other
// players fill them anew. Its holder is a group of the pitch's size.
//
// Where somebody listens to `swapped`, a man who is held for a moment comes along with the finger. The places that
// can take him light up; beside them he glides back.
class FormationField {
public:
    using Players = FormationLayout::Slots<PlayerPtr>;  // a place may be empty

    bool animateMoves = false;  // another formation is taken up man by man

    // Lines join the men. Who is carried stretches his own, and they tell where he can stay.
    void join(const FormationDiagram::Look& look);

    void show(std::int32_t formID, Players players);
    std::int32_t formID() const { return formID_; }
    const Players& players() const { return players_; }

    void swap(std::size_t a, std::size_t b);  // both men walk
    void replace(std::size_t slot, PlayerPtr player);
    // Lights the places of a position, FormationLayout::CF to GK, for a choice that is made elsewhere; 0: none.
    void light(std::int32_t position);

    // On a pitch that is higher than its skin has it, the men are larger, too.
    static float growth(float usual, float higherBy);

    rt::Signal<std::size_t> chosen;                // a place was tapped
    rt::Signal<std::size_t, std::size_t> swapped;  // the player has let two men change places; players() has them so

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
        std::unique_ptr<BaseView> light;  // the cell's own, or one that lies below all else in it
    };
    void addMen();
    void moveTo(std::size_t slot, double time, rt::Seconds delay = {});
    PitchPoints::Points places() const;
    std::int32_t positionOf(std::size_t slot) const;
    std::size_t slotOf(const SlotView& man) const;

    void press(const SlotView& man);
    void carry(const SlotView& man);
    void drop();
    void putBack();
    std::optional<std::size_t> placeBelow() const;
    void showLights();

    rt::Clip& holder_;
    rt::Point size_;  // of the pitch, without the cells on it
    float cellScale_;
    const PitchPoints points_;
    std::shared_ptr<FormationDiagram> diagram_;
    FormationDiagram::Look joinLook_{};
    std::int32_t formID_ = 0, lit_ = 0;
    Players players_;
    std::vector<std::unique_ptr<SlotView>> slotViews_;  // by their places
    const SlotView* carried_ = nullptr;
    rt::Scope scope_, adding_, moving_, holding_;
};

//     FormationFieldView<ItemCell> pitch_{clip("fieldHolder"),
//                                         [](ItemCell& cell, const PlayerPtr& player, std::size_t slot) { … }};
template <class Cell>
class FormationFieldView final : public FormationField {
public:
    using Fill = std::function<void(Cell& cell, const PlayerPtr& player, std::size_t slot)>;

    explicit FormationFieldView(rt::Clip& holder, Fill fill = showMan, float cellScale = 1)
        : FormationField(holder, cellScale), fill_(std::move(fill)) {}

    Cell& cellAt(std::size_t slot) const { return static_cast<Cell&>(cell(slot)); }

private:
    // Of a cell that shows players by itself nothing is seen where the place is empty.
    static void showMan(Cell& cell, const PlayerPtr& player, std::size_t) {
        cell.setVisible(player != nullptr);
        if (player) cell.show(*player);
    }

    std::unique_ptr<BaseView> makeCell() override { return std::make_unique<Cell>(); }
    void fillCell(BaseView& cell, std::size_t slot) override { fill_(static_cast<Cell&>(cell), players()[slot], slot); }

    Fill fill_;
};

}  // namespace korvale
