#pragma once

#include "ui/list/Drag.h"
#include "ui/list/ListLayout.h"
#include "ui/list/ListPlaceholder.h"
#include "ui/view/BaseView.h"
#include "ui/view/CallLater.h"
#include "ui/view/DelayCall.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

namespace korvale {

// An entry as its row sees it.
struct ListRowState {
    int index = 0;
    bool selected = false;
};

// All of a scrolling list but its entries, which it knows by their numbers. Only what is in sight has rows; those that
// leave it are used again. A ListPlaceholder says that there are no entries, or that they are still to come.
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

    // In the order of their selection. A list for one selection has one while it has entries, unless that was removed.
    const std::vector<int>& selection() const { return selection_; }
    int selectedIndex() const { return selection_.empty() ? -1 : selection_.back(); }
    bool isIndexSelected(int index) const;
    void selectIndex(int index);
    void deselectIndex(int index);
    void clearSelection();

    void scrollToIndex(int index, bool animated = false);
    void showIndex(int index);       // no further than needed to see all of it
    void scrollPrev() { turn(-1); }  // by a line, or by a page where the list has them
    void scrollNext() { turn(1); }
    float position() const { return position_; }
    bool isAtStart() const { return position_ <= 0; }
    bool isAtEnd() { return (isMoving() ? target_ : position_) >= lastPosition(); }  // or on its way there
    int page() { return layout().pageAt(position_, count_); }
    int pageCount() { return count_ ? layout().pages(count_) : 0; }
    rt::Signal<> layoutChanged;  // it has scrolled, or shows other entries
    bool isMoving() const;

    BaseView* rowAt(int index) const;        // null while it isn't in sight
    int indexOf(const BaseView& row) const;  // for what a row's own buttons do; -1: it shows nothing now

protected:
    ScrollListBase(Skin holder, ListOptions look);

    // Gives an entry's place among the new ones; -1: it has gone.
    using IndexMap = std::function<int(int index)>;
    void reset(int count, const IndexMap& to);
    void updated(int count, const IndexMap& to);
    void inserted(int index, bool scrollToEnd);
    void removed(int index);
    void forget() { known_ = false; }
    static void require(bool holds, const char* text);

    std::function<std::unique_ptr<BaseView>()> makeRow_;
    std::function<void(BaseView&, ListRowState)> fillRow_;

private:
    using RowPtr = std::unique_ptr<BaseView>;

    RowPtr newRow() const;
    RowPtr takeRow();
    void pool(RowPtr row);
    void fill(int index, BaseView& row);
    void renumber(int count, const IndexMap& to);
    int visibleRowShift(const IndexMap& to);
    void arrange();
    std::vector<rt::Rect> placesInView();
    void cut();
    void setHeight(float height);
    void drawBar();

    void press();
    void follow();
    void release();
    void click(const rt::PointerEvent& event);
    void choose(int index);
    void light(BaseView* row);
    void startLongTouch();
    void endLongTouch();
    void dropLongTouch();
    int entryUnder(rt::Point stage) const;

    void moveTo(float position);
    void glide(float target, double seconds);
    void overshootEnd();
    void settle();
    void rest();
    void turn(int by);

    const ListLayout& layout();
    float lastPosition();

    ListOptions look_;
    std::optional<ListLayout> layout_;  // once a row has been measured
    int count_ = 0;
    bool known_ = false;  // what entries there are
    std::vector<int> selection_;
    std::map<int, RowPtr> rows_;  // in sight
    bool stale_ = false;          // what they show, until they are arranged
    std::vector<RowPtr> pool_;
    std::shared_ptr<rt::Container> window_ = rt::make<rt::Container>();
    ListPlaceholder ground_{*window_, [this] { return placesInView(); }};
    std::shared_ptr<rt::Shape> bar_ = rt::make<rt::Shape>();

    float position_ = 0, target_ = 0;
    float dragOrigin_ = 0;        // the position when the finger came
    bool stoppedMotion_ = false;  // it stopped a list that was moving
    int pressed_ = -1, carried_ = -1;
    RowPtr carriedRow_;
    Drag drag_;
    CallLater redraw_;
    DelayCall longTouch_, lighting_;
    struct {
        std::shared_ptr<rt::DisplayObject> row;
        rt::ColourTransform before, shown;
    } lit_;
    rt::Scope motion_, hearing_;
};

}  // namespace korvale
