#pragma once

#include "ui/list/Drag.h"
#include "ui/list/ListLayout.h"
#include "ui/view/BaseView.h"
#include "ui/view/CallLater.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

namespace korvale {

// An entry as its row sees it.
struct ListPlace {
    int index = 0;
    bool selected = false;
};

// All of a scrolling list but its entries, which it knows by their numbers. Only what is in sight has rows; those that
// leave it are used again.
class ScrollListBase : public BaseView {
public:
    rt::Signal<int> clicked;  // an entry was tapped; a part of its row that hears clicks itself keeps them
    rt::Signal<int> down, up;
    // Where the finger is, stage().pointer() tells.
    rt::Signal<int> longTouchStarted, longTouchEnded;

    void setScrollEnabled(bool enabled) { look_.scrollEnabled = enabled; }
    void setSelectable(bool selectable);

    int count() const { return count_; }
    void refreshIndex(int index);  // its entry has changed
    void refresh() override;       // all of them may have

    // In the order of their selection. A list for one selection always has one while it has entries.
    const std::vector<int>& selection() const { return selection_; }
    int selectedIndex() const { return selection_.empty() ? -1 : selection_.back(); }
    bool isIndexSelected(int index) const;
    void selectIndex(int index);
    void deselectIndex(int index);
    void clearSelection();

    void scrollToIndex(int index, bool animated = false);
    void scrollPrev() { scrollLine(-1); }
    void scrollNext() { scrollLine(1); }
    float position() const { return position_; }
    bool isMoving() const;

    BaseView* rowAt(int index) const;        // null while it isn't in sight
    int indexOf(const BaseView& row) const;  // for what a row's own buttons do; -1: it shows nothing now

protected:
    ScrollListBase(Skin holder, ListLook look);

    void reset(int count);
    void inserted(int index, bool scrollToEnd);
    void removed(int index);

    std::function<std::unique_ptr<BaseView>()> makeRow_;
    std::function<void(BaseView&, ListPlace)> fillRow_;

private:
    using RowPtr = std::unique_ptr<BaseView>;

    RowPtr newRow() const;
    RowPtr takeRow();
    void pool(RowPtr row);
    void fill(int index, BaseView& row);
    void arrange();
    void drawBar();

    void press();
    void follow();
    void release();
    void click(const rt::PointerEvent& event);
    void select(int index);
    void light(BaseView* row);
    void startLongTouch();
    void endLongTouch();
    void dropLongTouch();
    int entryUnder(rt::Point stage) const;

    void moveTo(float position);
    void glide(float target, double seconds);
    void passEnd();
    void settle();
    void rest();
    void scrollLine(int by);

    const ListLayout& layout();
    float lastPosition();

    ListLook look_;
    std::optional<ListLayout> layout_;  // once a row has been measured
    int count_ = 0;
    std::vector<int> selection_;
    std::map<int, RowPtr> rows_;  // in sight
    std::vector<RowPtr> pool_;
    std::shared_ptr<rt::Shape> bar_ = rt::make<rt::Shape>();

    float position_ = 0, target_ = 0;
    float grabbed_ = 0;    // the position when the finger came
    bool caught_ = false;  // it stopped a list that was moving
    int pressed_ = -1, carried_ = -1;
    RowPtr carriedRow_;
    Drag drag_;
    CallLater redraw_;
    DelayCall longTouch_, lighting_;
    struct {
        std::shared_ptr<rt::DisplayObject> row;
        rt::ColourTransform before, shown;
    } lit_;
    rt::Scope motion_;
};

}  // namespace korvale
