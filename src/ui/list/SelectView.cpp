/*
 * Turns taps on list rows into a selection, kept as row indices in selected_. A click passes
 * through choose(), which changes selected_, refreshes the rows and then emits selectionChanged.
 * The overrides that change the rows adjust the indices before they call ListView, because rows
 * ask isSelected() while they are filled.
 */
#include "ui/list/SelectView.h"

#include "runtime/base/Contains.h"
#include "runtime/display/Stage.h"
#include "ui/control/ClickSound.h"

#include <algorithm>

namespace korvale {
namespace {
constexpr float paleAlpha = 0.8f;
constexpr float pressedLight = 0.7f;
}  // namespace

SelectView::SelectView(rt::Point viewport, Orientation way) : ListView(viewport, way) {
    content().clicked.connect(scope_, [this](rt::PointerEvent& event) {
        const int row = rowUnder(*event.target);
        if (row < 0 || !isEnabled(row) || consumesClick(event.target, rowAt(row)->content())) return;
        playClickSound();
        choose(row);
    });
    content().pressed.connect(scope_, [this](rt::PointerEvent& event) {
        if (const int row = rowUnder(*event.target); row >= 0 && isEnabled(row) && !isMoving())
            press(rowAt(row)->content());
    });
}

// Darkens the row while it is pressed.
void SelectView::press(rt::DisplayObject& row) {
    pressing_.end();
    row.setColour(rt::ColourTransform::multiply(pressedLight));
    // The shared pointer keeps the row alive until its colour is restored, even if the list drops
    // it first.
    pressing_.atEnd([kept = row.shared_from_this()] { kept->setColour({}); });
    row.left.connect(pressing_, [this](rt::PointerEvent&) { pressing_.end(); });
    rt::stage().released.connect(pressing_, [this](rt::PointerEvent&) { pressing_.end(); });
}

void SelectView::positionChanged() {
    ListView::positionChanged();
    // Scrolling ends the press, so a dragged row doesn't stay dark.
    pressing_.end();
}

bool SelectView::isSelected(int index) const {
    return rt::contains(selected_, index);
}

bool SelectView::isEnabled(int index) const {
    // With a maximum of 3 and 3 rows selected, only those 3 stay enabled, so that one of them can
    // be deselected.
    const bool full = allowMultipleSelection && maxSelectionCount > 0 && int(selected_.size()) >= maxSelectionCount;
    return !full || isSelected(index);
}

void SelectView::setSelectedRows(std::vector<int> rows) {
    selected_ = std::move(rows);
    refreshRows();
}

void SelectView::setRows(std::vector<Row> rows) {
    for (int& own : selected_) {
        if (std::size_t(own) >= this->rows().size()) continue;  // selected before the rows were set
        const std::string& key = this->rows()[std::size_t(own)].key;
        // A key missing from the new rows gives rows.size(), which erase_if drops below. Rows
        // without a key keep their index.
        if (!key.empty()) own = int(std::ranges::find(rows, key, &Row::key) - rows.begin());
    }
    std::erase_if(selected_, [&](int own) { return own >= int(rows.size()); });
    ListView::setRows(std::move(rows));
}

void SelectView::insertRow(int index, Row row) {
    // Inserting at 2 turns a selection of 1, 2 into 1, 3.
    for (int& own : selected_) own += own >= index;
    ListView::insertRow(index, std::move(row));
}

void SelectView::removeRow(int index) {
    std::erase(selected_, index);
    // After row 1 is removed, a selection of 0, 3 becomes 0, 2.
    for (int& own : selected_) own -= own > index;
    ListView::removeRow(index);
}

void SelectView::choose(int index) {
    if (!isEnabled(index)) return;
    if (!allowMultipleSelection)
        selected_ = {index};
    else if (std::erase(selected_, index) == 0)
        selected_.push_back(index);
    refreshRows();
    selectionChanged.emit(index);
}

void SelectView::filled(BaseView& row, int index) {
    row.content().setAlpha(isEnabled(index) ? 1 : paleAlpha);
    row.content().setInteractiveChildren(isEnabled(index));
}

}  // namespace korvale
