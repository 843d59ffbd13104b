#pragma once

#include "ui/view/BaseView.h"
#include "ui/view/CallLater.h"

#include <vector>

namespace korvale {

// Tabs "tab0", "tab1", … of a skin, of which one is chosen. The skin may have a "selectMark", which slides to it, and
// a "lock0", "lock1", … for tabs that can't be chosen yet.
class TabBar : public BaseView {
public:
    enum class Orientation { Horizontal, Vertical };
    explicit TabBar(Skin skin, Orientation way = Orientation::Horizontal);

    // Told when the mark has arrived, else on the next frame; also when select() names the chosen one again. On a
    // screen that has just opened the mark slides nowhere.
    rt::Signal<int> changed;
    rt::Signal<int> lockedClicked;

    int selected() const { return selected_; }  // -1 until the first choice, though the first tab looks chosen
    void select(int index);                     // nothing for a tab that isn't there

    int tabCount() const { return int(tabs_.size()); }
    rt::Clip& tab(int index) const { return *tabs_.at(std::size_t(index)); }  // to hide it, or to point at it
    void enlargeTabs(rt::Point by);                                           // their touch areas

    void setLockedTabs(std::vector<int> indices);
    bool isLocked(int index) const;

private:
    void light(int index, bool chosen);
    float markPlace(int index) const;

    Orientation orientation_;
    std::vector<rt::Clip*> tabs_;
    rt::DisplayObject* mark_ = find<rt::DisplayObject>("selectMark");
    int selected_ = -1;
    std::uint64_t seenFrom_ = 0;  // the frame in which it came to the stage
    std::vector<int> locked_;
    CallLater telling_;
    rt::Scope moving_;
};

}  // namespace korvale
