#include "ui/pitch/FormationFieldView.h"

#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"

#include <utility>

namespace korvale {

namespace {
constexpr double moveTime = 0.2;
}

void FormationField::show(std::int32_t formID, Players players) {
    const bool moved = std::exchange(formID_, formID) != formID;
    players_ = std::move(players);
    for (std::size_t slot = 0; slot < cells_.size(); ++slot) {
        if (moved) moveTo(*cells_[slot], places(*cells_[slot])[slot]);
        fillCell(*cells_[slot], slot);
    }
    if (cells_.size() < FormationLayout::slotCount) addCells();
}

void FormationField::addCells() {
    adding_.end();
    const std::size_t slot = cells_.size();
    BaseView& cell = *cells_.emplace_back(makeCell());
    cell.content().setScale(cellScale_);
    const rt::Point place = places(cell)[slot];
    cell.setPosition(place.x, -cell.height() * cellScale_);
    fillCell(cell, slot);
    holder_.add(cell.content().shared_from_this());
    moveTo(cell, place);
    if (cells_.size() < FormationLayout::slotCount) rt::frames().next(adding_, [this] { addCells(); });
}

void FormationField::moveTo(BaseView& cell, rt::Point place) {
    rt::tweens().to(moving_, cell.content(), moveTime, {{rt::Property::X, place.x}, {rt::Property::Y, place.y}});
}

FormationLayout::Slots<rt::Point> FormationField::places(const BaseView& cell) const {
    return FormationLayout::instance().getSlotPoints(formID_, size_,
                                                     {cell.width() * cellScale_, cell.height() * cellScale_});
}

}  // namespace korvale
