/*
 * Shows the part of a list around position_ with a small set of row views. Changes to the entries
 * arrive through reset(), updated(), inserted() and removed(); each calls renumber() first,
 * because the selection, the press and the rows are all stored by index and must change together.
 * They then lead to arrange(), at once or through redraw_, which hands rows to the visible slots
 * and places them; scrolling changes position_ and runs it again. makeRow_ and fillRow_ must be
 * set before a row is needed.
 */
#include "ui/list/ScrollListBase.h"

#include "data/ThemeColour.h"
#include "runtime/base/Contains.h"
#include "ui/list/PageDots.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace korvale {
namespace {

constexpr float barWidth = 6;
constexpr float overhang = 18;
}  // namespace

void ScrollListBase::require(bool holds, const char* text) {
    if (!holds) throw std::logic_error(text);
}

ScrollListBase::ScrollListBase(Skin holder, ListOptions look)
    : BaseView(std::move(holder)),
      look_(look),
      drag_(content(), Drag::touchSlop,
            look.orientation == ListOptions::Orientation::Vertical ? rt::Point{0, 1} : rt::Point{1, 0}) {
    content().setScale(1);
    placeholder_.attachTo(content(), {width(), height()});
    content().setHitArea(rt::Rect{0, 0, width(), height()});
    content().add(window_);
    bar_->setInteractive(false);
    window_->add(bar_);

    // The extra height is added to the design height, not to the current one: with a design height
    // of 600, 100 and then 50 give 700 and then 650.
    skin().extraHeightChanged.connect(scope_,
                                      [this, designHeight = height()](float by) { setHeight(designHeight + by); });

    drag_.canMove = [this] { return look_.scrollEnabled && lastPosition() > 0; };
    content().enteredStage.connect(scope_, [this] { arrange(); });
    content().leavingStage.connect(scope_, [this] {
        // The list can leave the stage during a press or a swing beyond its end. Pending calls are
        // dropped and the position is brought back between the ends, because the motion that would
        // have done so is over.
        highlightDelay_.cancelCall();
        highlight(nullptr);
        dropLongTouch();
        pressed_ = -1;
        motion_.end();
        position_ = std::clamp(position_, 0.f, lastPosition());
        placeholder_.rest();
    });
    drag_.pressed.connect(scope_, [this] { press(); });
    drag_.moved.connect(scope_, [this] { follow(); });
    drag_.released.connect(scope_, [this] { release(); });
}

// Called when the screen is higher than the design.
void ScrollListBase::setHeight(float height) {
    if (height == this->height()) return;
    setSize(width(), height);
    // The old layout was made for the old size. It must go before lastPosition() is called, which
    // then builds a new one.
    layout_.reset();
    content().setHitArea(rt::Rect{0, 0, width(), height});
    placeholder_.setHeight(height);
    position_ = std::clamp(position_, 0.f, lastPosition());
    arrange();
}

// Builds the layout on first use and again after setHeight(), since it needs the measured size of
// a row. The measured row goes to the pool, so it isn't wasted. Not to be called from this class's
// constructor: ScrollList sets makeRow_ after that.
const ListLayout& ScrollListBase::layout() {
    if (!layout_) {
        RowPtr row = newRow();
        layout_.emplace(look_, rt::Point{width(), height()}, rt::Point{row->width(), row->height()});
        pool(std::move(row));
    }
    return *layout_;
}

float ScrollListBase::lastPosition() {
    // An empty list can't scroll, and answering without a layout avoids creating a row.
    return count_ > 0 ? layout().end(count_) : 0;
}

ScrollListBase::RowPtr ScrollListBase::newRow() const {
    RowPtr row = makeRow_();
    // The whole area of a row reacts to taps, and its texts don't intercept them.
    if (rt::Container& content = row->content(); !content.hitArea())
        content.setHitArea(rt::Rect{0, 0, row->width() / content.scaleX(), row->height() / content.scaleY()});
    // Input fields are left out because they need taps themselves. Only direct children are looked
    // at, not texts nested deeper.
    for (const auto& child : row->content().children())
        if (auto* text = dynamic_cast<rt::TextField*>(child.get()); text && !dynamic_cast<rt::TextInput*>(text))
            text->setInteractive(false);
    return row;
}

// A pooled row still has the content of its previous entry, so the caller must fill it before
// showing it.
ScrollListBase::RowPtr ScrollListBase::takeRow() {
    if (pool_.empty()) return newRow();
    RowPtr row = std::move(pool_.back());
    pool_.pop_back();
    return row;
}

void ScrollListBase::pool(RowPtr row) {
    row->removeFromParent();
    pool_.push_back(std::move(row));
}

// If an entry causes an exception, the others are still shown.
void ScrollListBase::fill(int index, BaseView& row) {
    rt::guarded([&] { fillRow_(row, {index, isIndexSelected(index)}); });
}

BaseView* ScrollListBase::rowAt(int index) const {
    const auto at = rows_.find(index);
    return at == rows_.end() ? nullptr : at->second.get();
}

int ScrollListBase::indexOf(const BaseView& row) const {
    const auto at = std::ranges::find_if(rows_, [&](const auto& shown) { return shown.second.get() == &row; });
    return at == rows_.end() ? -1 : at->first;
}

void ScrollListBase::refreshIndex(int index) {
    require(index >= 0 && index < count_, "索引超出范围");
    if (BaseView* row = rowAt(index)) fill(index, *row);
}

void ScrollListBase::refresh() {
    for (const auto& [index, row] : rows_) fill(index, *row);
}

// Creates, fills and positions the visible rows.
void ScrollListBase::arrange() {
    // Off the stage only the state changes. stale_ stays set, and entering the stage calls this
    // again.
    if (!content().onStage()) return;
    updateClipping();
    const std::vector<int> window = count_ ? layout().window(count_, position_) : std::vector<int>();
    for (auto at = rows_.begin(); at != rows_.end();) {
        // The search relies on the window being in ascending order. Rows that drop out are pooled
        // before new ones are taken: if the window moves from 0 to 5 on to 2 to 7, the rows of 0
        // and 1 can serve 6 and 7.
        if (std::ranges::binary_search(window, at->first)) {
            ++at;
            continue;
        }
        pool(std::move(at->second));
        at = rows_.erase(at);
    }
    for (const int index : window) {
        const auto [at, fresh] = rows_.try_emplace(index);
        if (fresh) at->second = takeRow();
        BaseView& row = *at->second;
        const rt::Rect slot = layout().slot(index);
        if (layout().goesDown())
            row.setPosition(slot.x, slot.y - position_);
        else
            row.setPosition(slot.x - position_, slot.y);
        // Rows that stay in view are merely moved during scrolling; they are filled again only
        // after renumber() has set stale_.
        if (fresh || stale_) fill(index, row);
        if (fresh) window_->insert(row.content().shared_from_this(), window_->count() - 1);  // below the scroll bar
    }
    stale_ = false;
    using enum ListPlaceholder::State;
    placeholder_.show(count_ > 0 ? Entries : isLoaded_ ? Empty : Loading);
    drawBar();
    layoutChanged.emit();
}

void ScrollListBase::endLoading() {
    // Does nothing if the list already counts as loaded, which renumber() also brings about.
    if (std::exchange(isLoaded_, true)) return;
    redraw_.callLater([this] { arrange(); });
}

std::vector<rt::Rect> ScrollListBase::placesInView() {
    // There are no entries to count while loading, so the visible slots are computed for an
    // assumed number of them, at the start of the list.
    constexpr int many = 100;
    std::vector<rt::Rect> places;
    for (const int index : layout().window(many, 0)) places.push_back(layout().slot(index));
    return places;
}

// Clips the entries at the edges of the list, but leaves space for badges and marks that stick out.
void ScrollListBase::updateClipping() {
    const bool down = look_.orientation == ListOptions::Orientation::Vertical;
    const float beyond = look_.beyondDesign ? layout().along(layout().item()) : 0;
    // At the start of a vertical list there is room for parts that stick out above the first row,
    // and it shrinks with scrolling: 18 at position 0, 13 at position 5, none from 18 on. Rows
    // scrolled further are thus cut off exactly at the edge.
    const float start = std::max(down ? 0 : beyond, std::clamp(overhang - position_, 0.f, overhang));
    const rt::Point marginBefore = down ? rt::Point{overhang, start} : rt::Point{start, overhang};
    const rt::Point marginAfter = down ? rt::Point{overhang, beyond} : rt::Point{beyond, overhang};
    // The window moves back by the same margin by which its visible area starts earlier, so the
    // coordinates of the rows still count from the corner of the list.
    window_->setPosition(marginBefore * -1);
    window_->setScrollRect(rt::Rect{-marginBefore.x, -marginBefore.y, width() + marginBefore.x + marginAfter.x,
                                    height() + marginBefore.y + marginAfter.y});
}

void ScrollListBase::drawBar() {
    bar_->clear();
    if (!look_.showScrollBar) return;
    const float end = lastPosition();
    const bool scrolls = end > 0 && !sizeRect().empty();
    if (look_.orientation == ListOptions::Orientation::Horizontal) {
        // Drawing zero pages removes earlier dots and empties the number.
        if (!scrolls) return PageDots().draw(content(), *bar_, {}, 0, 0);
        // Below the entries, even if these fill the list.
        const float foot = std::max(height(), layout().foot() + PageDots::height);
        return PageDots().draw(content(), *bar_, {width(), foot}, pageCount(), page());
    }
    if (!scrolls) return;
    // A vertical bar is visible only while the list is dragged or moving. The arrange() that
    // follows either one clears it.
    if (!drag_.isDown() && !isMoving()) return;
    const float view = layout().view(), length = view + end;
    // The thumb takes the same share of the bar as the view does of the whole length. With a view
    // of 400 and an end at 600 it is 400 / 1000 * 400 = 160 long, and at position 300 it starts at
    // 0.5 * 240 = 120. The clamp below keeps it on the bar during an overshoot.
    const float thumb = view / length * view, x = width() - barWidth;
    const float at = std::clamp(position_ / end, 0.f, 1.f) * (view - thumb);
    bar_->rect({x, 0, barWidth, view}, rt::Colour{themeColour("night"), 0.7f}, barWidth / 2);
    bar_->rect({x, at, barWidth, thumb}, rt::Colour{themeColour("text3"), 0.7f}, barWidth / 2);
}

// Maps rows, selection and a running press to the new indices, so that remaining entries keep their rows.
void ScrollListBase::renumber(int count, const IndexMap& to) {
    count_ = count;
    isLoaded_ = true;
    for (int& selected : selection_) selected = to(selected);
    std::erase(selection_, -1);
    if (pressed_ >= 0) pressed_ = to(pressed_);
    if (draggedIndex_ >= 0 && (draggedIndex_ = to(draggedIndex_)) < 0) dropLongTouch();
    // The map is emptied first, so that new indices can't collide with old ones not yet mapped. If
    // entries with equal keys map to one index, the first row keeps it; try_emplace leaves the
    // other untouched, so it can still be pooled.
    for (auto& [before, row] : std::exchange(rows_, {})) {
        const int index = to(before);
        if (index < 0 || !rows_.try_emplace(index, std::move(row)).second) pool(std::move(row));
    }
    stale_ = true;
}

void ScrollListBase::reset(int count, const IndexMap& to) {
    motion_.end();
    renumber(count, to);
    position_ = 0;
    // A drag in progress continues from the new start. With an offset of -40 the origin becomes
    // -40, and follow() computes -40 - (-40) = 0 instead of jumping.
    dragOrigin_ = drag_.isDown() && count > 0 ? layout().along(drag_.offset()) : 0;
    selection_.clear();
    if (!look_.multiSelect && look_.selectable && count > 0) selection_ = {0};
    if (count > 0 && rows_.empty()) return arrange();  // without a delay, so that the list doesn't appear empty
    redraw_.callLater([this] { arrange(); });
}

void ScrollListBase::updated(int count, const IndexMap& to) {
    // Read before renumber() can empty the selection. If index 4 of 5 entries was chosen and is
    // removed, the clamp below turns it into 3, the new last entry.
    const int chosen = selectedIndex();
    // Computed while rows_ still has the old indices. At the very start nothing is shifted, so
    // entries added there come into view, and a running animation keeps control of the position.
    const float shift =
        position_ > 0 && !isMoving() ? layout().pitch() * float(layout().lines(visibleRowShift(to))) : 0;
    renumber(count, to);
    const auto scrollBy = [this](float distance) {
        position_ += distance;
        // Without this, the next move of a drag would undo the shift, as follow() counts from the
        // origin.
        dragOrigin_ += distance;
    };
    scrollBy(shift);
    // If none of the visible entries is left beyond the new end, the list jumps there. Otherwise settle() scrolls
    // there.
    if (position_ > lastPosition() && (rows_.empty() || position_ >= layout().length(count_))) {
        motion_.end();
        scrollBy(lastPosition() - position_);
    }
    // If the selected entry was removed, the next one is selected.
    if (!look_.multiSelect && look_.selectable && count > 0 && selection_.empty())
        selection_ = {std::clamp(chosen, 0, count - 1)};
    if (count > 0 && rows_.empty()) return arrange();
    // During a drag or an animation settle() isn't called here; release() or the end of the
    // animation sees to it.
    redraw_.callLater([this] {
        arrange();
        if (!drag_.isDown() && !isMoving()) settle();
    });
}

// The median index shift of the visible rows. updated() scrolls by it, so that they stay where they are.
int ScrollListBase::visibleRowShift(const IndexMap& to) {
    std::vector<int> shifts;
    int removedRows = 0;
    for (const auto& [index, row] : rows_) {
        // Rows that begin before the visible edge don't count.
        if (layout().along({layout().slot(index).x, layout().slot(index).y}) < position_) continue;
        const int now = to(index);
        // Removals in view are added back, so that later rows close the gap instead of scrolling
        // the list. If 4 is removed from 3, 4, 5, then 5 becomes 4 and its shift is 4 - 5 + 1 = 0.
        // This needs the ascending order of rows_.
        now < 0 ? void(++removedRows) : shifts.push_back(now - index + removedRows);
    }
    if (shifts.empty()) return 0;
    // The median ignores single entries that moved elsewhere: shifts of 2, 2 and -5 give 2.
    const auto middle = shifts.begin() + std::ptrdiff_t(shifts.size() / 2);
    std::ranges::nth_element(shifts, middle);
    return *middle;
}

void ScrollListBase::inserted(int index, bool scrollToEnd) {
    renumber(count_ + 1, [index](int before) { return before < index ? before : before + 1; });
    // The new entry is selected if a single-selection list had no selection, as when it was empty.
    if (!look_.multiSelect && look_.selectable && selection_.empty()) selection_ = {index};
    arrange();
    // Scrolls to the last entry, wherever the new one was inserted.
    if (scrollToEnd && lastPosition() > 0) scrollToIndex(count_ - 1, true);
}

void ScrollListBase::removed(int index) {
    renumber(count_ - 1, [index](int before) { return before == index ? -1 : before < index ? before : before - 1; });
    arrange();
    // The list may now end before the current position; this scrolls it back.
    settle();
}

bool ScrollListBase::isIndexSelected(int index) const {
    return rt::contains(selection_, index);
}

void ScrollListBase::setSelectable(bool selectable) {
    if (!selectable && count_ > 0) clearSelection();
    look_.selectable = selectable;
}

void ScrollListBase::selectIndex(int index) {
    if (!look_.selectable) return;
    require(index >= 0 && index < count_, "想要选中的索引超出范围");
    // The check matters with multiple selection, where choose() would deselect an entry that is
    // already selected.
    if (!isIndexSelected(index)) choose(index);
}

void ScrollListBase::deselectIndex(int index) {
    require(look_.multiSelect || count_ == 0, "单选组件在有数据的情况下不能取消选中");
    if (std::erase(selection_, index) > 0) refreshIndex(index);
}

void ScrollListBase::clearSelection() {
    require(look_.multiSelect || count_ == 0, "单选组件在有数据的情况下不能取消选中");
    // The selection is emptied before the rows are refreshed, because fill() reads it to tell each
    // row its state.
    for (const int index : std::exchange(selection_, {})) refreshIndex(index);
}

// Toggles the entry in a multi-selection list and replaces the selection in a single-selection
// one. The new index goes last, where selectedIndex() looks for it, and rows are refreshed only
// once the selection is final.
void ScrollListBase::choose(int index) {
    if (look_.multiSelect && isIndexSelected(index)) return deselectIndex(index);
    const std::vector<int> before = look_.multiSelect ? std::vector<int>() : std::exchange(selection_, {});
    selection_.push_back(index);
    for (const int left : before) refreshIndex(left);
    refreshIndex(index);
}

}  // namespace korvale
