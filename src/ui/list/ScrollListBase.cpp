#include "ui/list/ScrollListBase.h"

#include "ui/list/PageDots.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace korvale {

namespace {

constexpr float barWidth = 6;

void require(bool holds, const char* text) {
    if (!holds) throw std::logic_error(text);
}

}  // namespace

ScrollListBase::ScrollListBase(Skin holder, ListLook look)
    : BaseView(std::move(holder)),
      look_(look),
      drag_(content(), Drag::usualReach, look.way == ListLook::Way::Down ? rt::Point{0, 1} : rt::Point{1, 0}) {
    content().setScale(1);
    content().removeAll();
    const rt::Rect view{0, 0, width(), height()};
    content().setScrollRect(view);
    content().setHitArea(view);
    bar_->setTakesPointer(false);
    content().add(bar_);

    content().enteredStage.connect(scope_, [this] { arrange(); });
    content().leavingStage.connect(scope_, [this] {
        lighting_.cancelCall();
        light(nullptr);
        dropLongTouch();
        pressed_ = -1;
        motion_.end();
        position_ = std::clamp(position_, 0.f, lastPosition());
    });
    content().clicked.connect(scope_, [this](rt::PointerEvent& event) { click(event); });
    drag_.pressed.connect(scope_, [this] { press(); });
    drag_.moved.connect(scope_, [this] { follow(); });
    drag_.released.connect(scope_, [this] { release(); });
}

// Rows.

const ListLayout& ScrollListBase::layout() {
    if (!layout_) {
        RowPtr row = newRow();
        layout_.emplace(look_, rt::Point{width(), height()}, rt::Point{row->width(), row->height()});
        pool(std::move(row));
    }
    return *layout_;
}

float ScrollListBase::lastPosition() {
    return count_ > 0 ? layout().end(count_) : 0;
}

ScrollListBase::RowPtr ScrollListBase::newRow() const {
    RowPtr row = makeRow_();
    // A row is hit wherever it is, and its words take nothing from the list.
    if (!row->content().hitArea()) row->content().setHitArea(rt::Rect{0, 0, row->width(), row->height()});
    for (const auto& child : row->content().children())
        if (auto* text = dynamic_cast<rt::TextField*>(child.get()); text && !dynamic_cast<rt::TextInput*>(text))
            text->setTakesPointer(false);
    return row;
}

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

// One entry that can't be shown doesn't keep the others from it.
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

// Brings the rows to where the list stands.
void ScrollListBase::arrange() {
    if (!content().onStage()) return;
    const std::vector<int> window = count_ ? layout().window(count_, position_) : std::vector<int>();
    for (auto at = rows_.begin(); at != rows_.end();) {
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
        if (!fresh) continue;
        fill(index, row);
        content().insert(row.content().shared_from_this(), content().count() - 1);  // under the bar
    }
    drawBar();
}

void ScrollListBase::drawBar() {
    bar_->clear();
    const float end = lastPosition();
    if (!look_.showScrollBar || end <= 0 || sizeRect().empty()) return;
    const float view = layout().view(), length = view + end;
    if (!layout().goesDown()) {
        if (!look_.showPageDots) return;
        const int pages = int(std::ceil(length / view));
        const int page = std::clamp(int(std::ceil(position_ / view)), 0, pages - 1);
        return PageDots().draw(*bar_, {width(), height()}, pages, page);
    }
    if (!drag_.isDown() && !isMoving()) return;
    const float thumb = view / length * view, x = width() - barWidth;
    const float at = std::clamp(position_ / end, 0.f, 1.f) * (view - thumb);
    bar_->rect({x, 0, barWidth, view}, rt::Colour{0x333333, 0.7f}, barWidth / 2);
    bar_->rect({x, at, barWidth, thumb}, rt::Colour{0x999999, 0.7f}, barWidth / 2);
}

// Entries.

void ScrollListBase::reset(int count) {
    motion_.end();
    for (auto& [index, row] : std::exchange(rows_, {})) pool(std::move(row));
    dropLongTouch();
    pressed_ = -1;
    count_ = count;
    position_ = 0;
    grabbed_ = drag_.isDown() && count > 0 ? layout().along(drag_.way()) : 0;
    selection_.clear();
    if (!look_.multiSelect && look_.selectable && count > 0) selection_ = {0};
    redraw_.callLater([this] { arrange(); });
}

void ScrollListBase::inserted(int index, bool scrollToEnd) {
    ++count_;
    for (int& selected : selection_)
        if (selected >= index) ++selected;
    for (int* touched : {&pressed_, &carried_})
        if (*touched >= index) ++*touched;
    if (!look_.multiSelect && look_.selectable && selection_.empty()) selection_ = {index};
    std::map<int, RowPtr> moved;
    for (auto& [at, row] : rows_) moved[at < index ? at : at + 1] = std::move(row);
    rows_ = std::move(moved);
    refresh();  // they may show their numbers
    if (scrollToEnd && lastPosition() > 0) return scrollToIndex(count_ - 1, true);
    arrange();
}

void ScrollListBase::removed(int index) {
    --count_;
    std::erase(selection_, index);
    for (int& selected : selection_)
        if (selected > index) --selected;
    if (carried_ == index) dropLongTouch();
    if (pressed_ == index) pressed_ = -1;
    for (int* touched : {&pressed_, &carried_})
        if (*touched > index) --*touched;
    std::map<int, RowPtr> moved;
    for (auto& [at, row] : rows_) {
        if (at == index)
            pool(std::move(row));
        else
            moved[at < index ? at : at - 1] = std::move(row);
    }
    rows_ = std::move(moved);
    refresh();
    arrange();
    settle();
}

// Selection.

bool ScrollListBase::isIndexSelected(int index) const {
    return std::ranges::find(selection_, index) != selection_.end();
}

void ScrollListBase::setSelectable(bool selectable) {
    if (!selectable && count_ > 0) clearSelection();
    look_.selectable = selectable;
}

void ScrollListBase::selectIndex(int index) {
    if (!look_.selectable) return;
    require(index >= 0 && index < count_, "想要选中的索引超出范围");
    if (!isIndexSelected(index)) select(index);
}

void ScrollListBase::deselectIndex(int index) {
    require(look_.multiSelect || count_ == 0, "单选组件在有数据的情况下不能取消选中");
    if (std::erase(selection_, index) > 0) refreshIndex(index);
}

void ScrollListBase::clearSelection() {
    require(look_.multiSelect || count_ == 0, "单选组件在有数据的情况下不能取消选中");
    for (const int index : std::exchange(selection_, {})) refreshIndex(index);
}

void ScrollListBase::select(int index) {
    if (look_.multiSelect && isIndexSelected(index)) return deselectIndex(index);
    const std::vector<int> before = look_.multiSelect ? std::vector<int>() : std::exchange(selection_, {});
    selection_.push_back(index);
    for (const int left : before) refreshIndex(left);
    refreshIndex(index);
}

}  // namespace korvale
