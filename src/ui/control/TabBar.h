#pragma once

#include "ui/view/BaseView.h"
#include "ui/view/CallLater.h"

#include <vector>

namespace korvale {

// Tabs "tab0", "tab1", … of a skin, one of them selected. The skin may have a "selectMark", which slides to the
// selected tab, and "lock0", "lock1", … for locked tabs.
class TabBar : public BaseView {
public:
    enum class Orientation { Horizontal, Vertical };
    explicit TabBar(Skin skin, Orientation way = Orientation::Horizontal);

    // Emitted when the mark has arrived, or in the next frame if it doesn't slide, e.g. on a screen that has just
    // opened. Also emitted when select() is called for the selected tab.
    rt::Signal<int> changed;
    rt::Signal<int> lockedClicked;

    int selected() const { return selected_; }  // -1: none yet, although the first tab looks selected
    void select(int index);                     // ignores invalid indices

    int tabCount() const { return int(tabs_.size()); }
    rt::Clip& tab(int index) const { return *tabs_.at(std::size_t(index)); }  // to hide it or to point at it
    void enlargeTabs(rt::Point by);                                           // extends their touch areas

    void setLockedTabs(std::vector<int> indices);
    bool isLocked(int index) const;

private:
    void highlight(int index, bool chosen);
    float markPlace(int index) const;

    Orientation orientation_;
    std::vector<rt::Clip*> tabs_;
    rt::DisplayObject* mark_ = find<rt::DisplayObject>("selectMark");
    int selected_ = -1;
    std::uint64_t addedInFrame_ = 0;  // the frame in which the bar was added to the stage
    std::vector<int> locked_;
    CallLater changedCall_;
    rt::Scope moving_;
};

}  // namespace korvale
