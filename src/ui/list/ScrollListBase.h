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

// The state of an entry, passed to the function that fills its row.
struct ListRowState {
    int index = 0;
    bool selected = false;
};

// The part of ScrollList that doesn't depend on the type of the entries, and knows them by index. Only visible rows
// exist; they are reused. A ListPlaceholder is shown if there are no entries or they are still being loaded.
class ScrollListBase : public BaseView {
public:
    rt::Signal<int> clicked;  // an entry was tapped, but not a button or other part of its row that handles clicks
    rt::Signal<int> down, up;
    // An entry is being dragged out of the list; its position is stage().pointer().
    rt::Signal<int> longTouchStarted, longTouchEnded;

    void setScrollEnabled(bool enabled) { look_.scrollEnabled = enabled; }
    void setSelectable(bool selectable);

    int count() const { return count_; }
    void endLoading();             // call it when the entries can't be loaded: the skeleton then disappears
    void refreshIndex(int index);  // call it when the entry has changed
    void refresh() override;       // call it when any entry may have changed

    // In the order of selection. A single-selection list selects an entry by itself when its entries change.
    const std::vector<int>& selection() const { return selection_; }
    int selectedIndex() const { return selection_.empty() ? -1 : selection_.back(); }
    bool isIndexSelected(int index) const;
    void selectIndex(int index);
    void deselectIndex(int index);
    void clearSelection();

    void scrollToIndex(int index, bool animated = false);
    void showIndex(int index);       // scrolls only as far as needed to show the whole entry
    void scrollPrev() { turn(-1); }  // by a line, or by a page if the list has pages
    void scrollNext() { turn(1); }
    float position() const { return position_; }
    bool isAtStart() const { return position_ <= 0; }
    bool isAtEnd() { return (isMoving() ? target_ : position_) >= lastPosition(); }  // or is scrolling there
    int page() { return layout().pageAt(position_, count_); }
    int pageCount() { return count_ ? layout().pages(count_) : 0; }
    rt::Signal<> layoutChanged;  // the list has scrolled or its entries have changed
    bool isMoving() const;

    BaseView* rowAt(int index) const;        // null: not visible
    int indexOf(const BaseView& row) const;  // for buttons in a row; -1: the row isn't in use

protected:
    ScrollListBase(Skin holder, ListOptions look);

    // Maps an old index to the new one; -1: removed.
    using IndexMap = std::function<int(int index)>;
    void reset(int count, const IndexMap& to);
    void updated(int count, const IndexMap& to);
    void inserted(int index, bool scrollToEnd);
    void removed(int index);
    void markNotLoaded() { isLoaded_ = false; }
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
    void updateClipping();
    void setHeight(float height);
    void drawBar();

    void press();
    void follow();
    void release();
    void click(const rt::PointerEvent& event);
    void choose(int index);
    void highlight(BaseView* row);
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
    std::optional<ListLayout> layout_;  // set once a row has been measured
    int count_ = 0;
    bool isLoaded_ = false;  // the entries are loaded
    std::vector<int> selection_;
    std::map<int, RowPtr> rows_;  // the visible ones, by index
    bool stale_ = false;          // rows must be filled again
    std::vector<RowPtr> pool_;
    std::shared_ptr<rt::Container> window_ = rt::make<rt::Container>();
    ListPlaceholder placeholder_{*window_, [this] { return placesInView(); }};
    std::shared_ptr<rt::Shape> bar_ = rt::make<rt::Shape>();

    float position_ = 0, target_ = 0;
    float dragOrigin_ = 0;        // `position_` at the press
    bool stoppedMotion_ = false;  // the press has stopped a moving list
    int pressed_ = -1, draggedIndex_ = -1;
    RowPtr draggedRow_;
    Drag drag_;
    CallLater redraw_;
    DelayCall longTouch_, highlightDelay_;
    struct {
        std::shared_ptr<rt::DisplayObject> row;
        rt::ColourTransform before, shown;
    } highlighted_;
    rt::Scope motion_, clickScope_;
};

}  // namespace korvale
