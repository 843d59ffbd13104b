#pragma once

#include "data/squad/PlayerInfo.h"
#include "data/tables/FormationLayout.h"
#include "runtime/display/Clip.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <vector>

namespace korvale {

// A formation's eleven on a pitch. The cells drop in one after another, and stay: another formation moves them, other
// players fill them anew. Its holder is a group of the pitch's size.
class FormationField {
public:
    using Players = FormationLayout::Slots<PlayerPtr>;  // a place may be empty

    void show(std::int32_t formID, Players players);
    std::int32_t formID() const { return formID_; }
    const Players& players() const { return players_; }

protected:
    FormationField(rt::Clip& holder, float cellScale)
        : holder_(holder), size_{holder.width(), holder.height()}, cellScale_(cellScale) {}
    virtual ~FormationField() = default;

    virtual std::unique_ptr<BaseView> makeCell() = 0;
    virtual void fillCell(BaseView& cell, std::size_t slot) = 0;
    const std::vector<std::unique_ptr<BaseView>>& cells() const { return cells_; }

private:
    void addCells();
    void moveTo(BaseView& cell, rt::Point place);
    FormationLayout::Slots<rt::Point> places(const BaseView& cell) const;

    rt::Clip& holder_;
    const rt::Point size_;  // of the pitch, before there are cells on it
    const float cellScale_;
    std::int32_t formID_ = 0;
    Players players_;
    std::vector<std::unique_ptr<BaseView>> cells_;
    rt::Scope adding_, moving_;
};

//     FormationFieldView<ItemCell> pitch_{clip("fieldHolder"), [](ItemCell& cell, const PlayerPtr& player) { … }};
template <class Cell>
class FormationFieldView final : public FormationField {
public:
    using Fill = std::function<void(Cell& cell, const PlayerPtr& player)>;

    FormationFieldView(rt::Clip& holder, Fill fill, float cellScale = 1)
        : FormationField(holder, cellScale), fill_(std::move(fill)) {}

    Cell& cellAt(std::size_t slot) const { return static_cast<Cell&>(*cells().at(slot)); }

private:
    std::unique_ptr<BaseView> makeCell() override { return std::make_unique<Cell>(); }
    void fillCell(BaseView& cell, std::size_t slot) override { fill_(static_cast<Cell&>(cell), players()[slot]); }

    Fill fill_;
};

}  // namespace korvale
