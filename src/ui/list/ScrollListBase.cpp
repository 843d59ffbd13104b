#include "ui/list/ScrollListBase.h"

#include "engine/LayerManager.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/list/PageDots.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace korvale {

namespace {

constexpr double glideTime = 0.3;
constexpr rt::Millis longTouchTime{80};
constexpr rt::Millis pressTime{50}, lightTime{100};  // a finger that only scrolls lights nothing
constexpr double lately = 100;                       // milliseconds of a finger's way that make a fling
constexpr float barWidth = 6;

void require(bool holds, const char* text) {
    if (!holds) throw std::logic_error(text);
}

// A part of a row that hears clicks itself keeps them from the row.
bool keepsClicks(const rt::DisplayObject* part, const BaseView& row) {
    while (part && part != &row.content() && !part->clicked.hasListeners()) part = part->parent();
    return part && part != &row.content();
}

}  // namespace

ScrollListBase::ScrollListBase(Skin holder, ListLook look)
    : BaseView(std::move(holder)), look_(look), drag_(content()) {
    content().setScale(1);
    content().removeAll();
    const rt::Rect view{0, 0, width(), height()};
    content().setScrollRect(view);
    content().setHitArea(view);
    bar_->setTakesPointer(false);
    content().add(bar_);

    content().enteredStage.connect(scope_, [this] { arrange(); });
    content().leavingStage.connect(scope_, [this] {
        longTouch_.cancelCall();
        lighting_.cancelCall();
        light(nullptr);
        carriedRow_.reset();
        carried_ = pressed_ = -1;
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

// The finger.

int ScrollListBase::entryUnder(rt::Point stage) const {
    for (const auto& [index, row] : rows_)
        if (rt::Rect{0, 0, row->width(), row->height()}.contains(row->content().toOwn(stage))) return index;
    return -1;
}

void ScrollListBase::press() {
    caught_ = isMoving();
    motion_.end();
    grabbed_ = position_;
    pressed_ = -1;
    if (caught_) return rt::stage().dropClick();
    pressed_ = entryUnder(rt::stage().pointer());
    if (pressed_ < 0) return;
    if (!keepsClicks(rt::stage().hit(rt::stage().pointer()), *rowAt(pressed_)))
        lighting_.callLater(pressTime, [this] { light(rowAt(pressed_)); });
    if (look_.longTouchEnabled) longTouch_.callLater(longTouchTime, [this] { startLongTouch(); });
    down.emit(pressed_);
}

void ScrollListBase::follow() {
    if (carriedRow_) {
        rt::Container& place = *carriedRow_->content().parent();
        const rt::Point at = place.toOwn(rt::stage().pointer()), size{carriedRow_->width(), carriedRow_->height()};
        return carriedRow_->content().setPosition(at - size * 0.5f);
    }
    if (!drag_.strayed() && !caught_) return;
    longTouch_.cancelCall();
    lighting_.cancelCall();
    light(nullptr);
    pressed_ = -1;
    const float end = lastPosition();
    if (!look_.scrollEnabled || end <= 0) return;
    const float beyond = std::trunc(layout().view() / 3);
    moveTo(std::clamp(grabbed_ - layout().along(drag_.way()), -beyond, end + beyond));
}

void ScrollListBase::release() {
    lighting_.callLater(lightTime, [this] { light(nullptr); });
    longTouch_.cancelCall();
    if (carriedRow_) return endLongTouch();
    if (pressed_ >= 0) return up.emit(pressed_);
    if (!look_.scrollEnabled || count_ == 0) return;

    if (position_ < 0 || position_ > lastPosition()) return settle();
    const double millis = std::min(lately, drag_.time().count() * 1000);
    const auto fling = Fling::of(layout().along(drag_.speed()) * float(millis / 1000), millis);
    float target = position_ - (fling ? fling->way : 0);
    if (look_.snaps) {
        const float last = lastPosition();
        target = std::clamp(std::round(target / layout().pitch()) * layout().pitch(), 0.f, last);
    }
    target == position_ ? rest() : glide(target, fling ? fling->seconds : glideTime);
}

// A tap, told when the finger has neither strayed nor stopped a moving list.
void ScrollListBase::click(const rt::PointerEvent& event) {
    const int index = std::exchange(pressed_, -1);
    if (index < 0 || index != entryUnder(event.stage) || keepsClicks(event.target, *rowAt(index))) return;
    light(rowAt(index));
    if (look_.selectable) select(index);
    playClickSound();
    clicked.emit(index);  // may close the panel that holds the list
}

// The row under the finger, while it may become a click.
void ScrollListBase::light(BaseView* row) {
    if (lit_.row) lit_.row->setColour(lit_.before);
    lit_ = {};
    if (!row || !(look_.selectable || clicked.hasListeners())) return;
    lit_ = {row->content().shared_from_this(), row->content().colour()};
    lit_.row->setColour(rt::ColourTransform::lighten(20) * lit_.before);
}

void ScrollListBase::startLongTouch() {
    carried_ = std::exchange(pressed_, -1);
    rt::stage().dropClick();
    carriedRow_ = takeRow();
    fill(carried_, *carriedRow_);
    carriedRow_->content().setTakesPointer(false);
    LayerManager::instance().addToLayer(layer::top, carriedRow_->content().shared_from_this());
    follow();
    longTouchStarted.emit(carried_);
}

void ScrollListBase::endLongTouch() {
    const RowPtr row = std::move(carriedRow_);
    longTouchEnded.emit(std::exchange(carried_, -1));
}

// Motion.

bool ScrollListBase::isMoving() const {
    return rt::tweens().moves(&position_);
}

void ScrollListBase::moveTo(float position) {
    position_ = position;
    arrange();
}

void ScrollListBase::scrollToIndex(int index, bool animated) {
    motion_.end();
    const float to = count_ ? layout().positionOf(index, count_) : 0;
    if (animated) return glide(to, glideTime);
    position_ = to;
    redraw_.callLater([this] { arrange(); });
}

void ScrollListBase::scrollLine(int by) {
    if (count_ == 0) return;
    const float line = std::round((isMoving() ? target_ : position_) / layout().pitch()) + float(by);
    glide(std::clamp(line * layout().pitch(), 0.f, lastPosition()), glideTime);
}

void ScrollListBase::glide(float target, double seconds) {
    target_ = target;
    rt::tweens().to(motion_, &position_, seconds, {{position_, target}},
                    {.onStep = [this] { passEnd(); }, .onEnd = [this] { rest(); }});
}

// A list that runs against an end swings a little beyond it.
void ScrollListBase::passEnd() {
    const float end = lastPosition(), left = std::abs(target_ - position_);
    const bool past = (position_ >= end && target_ > position_) || (position_ <= 0 && target_ < position_);
    if (!past) return arrange();
    const float edge = target_ > position_ ? end : 0;
    if (left <= 50) {
        motion_.end();
        position_ = edge;
        return rest();
    }
    const float swing = std::trunc(std::min(10 + 2 * left / 500, layout().view() / 3));
    target_ = edge + (target_ > position_ ? swing : -swing);
    rt::tweens().to(motion_, &position_, 0.1 + 0.002 * swing, {{position_, target_}},
                    {.onStep = [this] { arrange(); }, .onEnd = [this] { settle(); }});
}

// Back between the ends.
void ScrollListBase::settle() {
    target_ = std::clamp(position_, 0.f, lastPosition());
    if (target_ == position_) return rest();
    rt::tweens().to(motion_, &position_, glideTime, {{position_, target_}},
                    {.onStep = [this] { arrange(); }, .onEnd = [this] { rest(); }});
}

void ScrollListBase::rest() {
    moveTo(std::trunc(position_));
}

}  // namespace korvale
