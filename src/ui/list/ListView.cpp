/*
 * Shows rows of varying length by keeping the start of each in `starts_` and creating views only
 * for those in the viewport. Any change to the rows, header or footer goes through measure(),
 * which recomputes the starts and the content size and then calls layOut(). Scrolling calls only
 * layOut(), which takes away rows that have left and fills those that have come in. Views that are
 * taken away wait in their kind's `spare` list and are used again for other rows.
 */
#include "ui/list/ListView.h"

#include "runtime/base/Log.h"

#include <algorithm>

namespace korvale {

void ListView::put(std::shared_ptr<rt::DisplayObject>& place, std::shared_ptr<rt::DisplayObject> object) {
    // Null just removes the former object. The position set below is final for a header; measure()
    // moves a footer behind the last row.
    if (place) place->removeFromParent();
    place = std::move(object);
    if (!place) return;
    place->setPosition(0, 0);
    content().add(place);
}

void ListView::setHeader(std::shared_ptr<rt::DisplayObject> header, float length) {
    put(header_, std::move(header));
    headerLength_ = length;
    measure();
}

void ListView::setFooter(std::shared_ptr<rt::DisplayObject> footer, float length) {
    put(footer_, std::move(footer));
    footerLength_ = length;
    measure();
}

void ListView::setRows(std::vector<Row> rows) {
    // Emptied before scrolling, so that a layOut() caused by the scroll returns at once instead of
    // filling old rows.
    rows_.clear();
    scrollTo({0, 0}, false);
    rows_ = std::move(rows);
    measure();
}

// Fills all visible rows again, because their indices may have changed.
void ListView::measure() {
    while (!visible_.empty()) takeAway(visible_.begin()->first);
    // Has one element more than `rows_`: a header of 50 and rows of 100 and 80 give 50, 150 and
    // 230. The footer starts at 230.
    starts_.assign(1, headerLength_);
    for (const Row& row : rows_) starts_.push_back(starts_.back() + row.length);
    if (footer_) footer_->setPosition(at(starts_.back()));
    const rt::Point size = at(starts_.back() + footerLength_);
    setContentSize(orientation() == Orientation::Horizontal ? rt::Point{size.x, viewport().y}
                                                            : rt::Point{viewport().x, size.y});
    layOut();
}

void ListView::insertRow(int index, Row row) {
    // `index` may equal the number of rows, which appends.
    rows_.insert(rows_.begin() + index, std::move(row));
    measure();
}

void ListView::removeRow(int index) {
    rows_.erase(rows_.begin() + index);
    measure();
    scrollTo(position(), false);  // the content may have become too short for the current position
}

void ListView::setRowLength(int index, float length) {
    rows_.at(std::size_t(index)).length = length;
    measure();
    scrollTo(position(), false);
}

void ListView::fill(Shown& shown, int index) {
    shown.kind->fill(*shown.row, index);
    filled(*shown.row, index);
}

void ListView::refreshRow(int index) {
    if (const auto shown = visible_.find(index); shown != visible_.end()) fill(shown->second, index);
}

void ListView::refreshRows() {
    // A fill function must not insert or remove rows, since that would change `visible_` during
    // this loop.
    for (auto& [index, shown] : visible_) fill(shown, index);
}

int ListView::rowUnder(const rt::DisplayObject& part) const {
    for (const auto& [index, shown] : visible_)
        if (part.isInside(shown.row->content())) return index;
    return -1;
}

BaseView* ListView::rowAt(int index) const {
    const auto shown = visible_.find(index);
    return shown == visible_.end() ? nullptr : shown->second.row.get();
}

int ListView::indexAt(float position) const {
    // Finds the first start after the position and goes back one: with starts 50, 150 and 230,
    // position 160 gives row 1. Position 10, in the header, is clamped to row 0, and 300 to row 1.
    // The search needs ascending starts, so lengths can't be negative.
    const auto next = std::upper_bound(starts_.begin(), starts_.end(), position);
    return std::clamp(int(next - starts_.begin()) - 1, rows_.empty() ? -1 : 0, int(rows_.size()) - 1);
}

void ListView::scrollToRow(int index, bool animated) {
    scrollTo(at(rowOffset(index)), animated);
}

void ListView::layOut() {
    if (rows_.empty()) return;
    const float from = along(position());
    // Rows outside this range are taken away first, so their views can serve the new rows in the
    // same pass.
    const int first = indexAt(from), last = indexAt(from + along(viewport()));
    while (!visible_.empty() && visible_.begin()->first < first) takeAway(visible_.begin()->first);
    while (!visible_.empty() && visible_.rbegin()->first > last) takeAway(visible_.rbegin()->first);
    for (int i = first; i <= last; ++i) {
        if (visible_.contains(i)) continue;
        const auto kind = kinds_.find(rows_[std::size_t(i)].kind);
        if (kind == kinds_.end()) {
            // The row's space stays blank, and the warning comes again with each layout while it
            // is in view.
            rt::logWarning("no rows of the kind {}", rows_[std::size_t(i)].kind);
            continue;
        }
        auto& spare = kind->second.spare;
        // Moving the view out leaves a null pointer at the back, which pop_back() then drops.
        RowPtr row = spare.empty() ? kind->second.make() : std::move(spare.back());
        if (!spare.empty()) spare.pop_back();
        row->content().setPosition(at(rowOffset(i)));
        content().add(row->content().shared_from_this());
        // Entered into `visible_` before it is filled, so the fill function can already find it
        // with rowAt(). The pointer to the kind stays valid, as a map doesn't move its elements.
        fill(visible_[i] = {std::move(row), &kind->second}, i);
    }
}

void ListView::takeAway(int index) {
    // The index must be in `visible_`. The view keeps its old contents until it is filled again,
    // so a fill function has to set everything that differs between rows.
    Shown shown = std::move(visible_.extract(index).mapped());
    shown.row->removeFromParent();
    shown.kind->spare.push_back(std::move(shown.row));
}

}  // namespace korvale
