#pragma once

#include "ui/control/TabBar.h"

#include <concepts>
#include <functional>
#include <memory>
#include <vector>

namespace korvale {

// The panel of a tab.
class IPanel : public BaseView {
public:
    using BaseView::BaseView;

    virtual void show() {}
    // Calls `done` when the next panel may be shown.
    virtual void hide(std::function<void()> done) { done(); }
};

// Tabs ("tab" of its skin) with one panel each, shown in "panelContainer".
class TabPanel : public BaseView {
public:
    explicit TabPanel(Skin skin);

    TabBar& tab() { return tab_; }
    rt::Signal<int> changed;  // emitted together with the bar's `changed`; the previous panel may still be closing

    // Set the panels of all tabs before a tab is selected.
    template <std::derived_from<IPanel> Panel>
    Panel& setPanel(int index, std::unique_ptr<Panel> panel) {
        Panel& made = *panel;
        panels_.at(std::size_t(index)) = std::move(panel);
        return made;
    }
    IPanel* getPanel(int index) const { return panels_.at(std::size_t(index)).get(); }
    IPanel* currentPanel() const { return tab_.selected() < 0 ? nullptr : getPanel(tab_.selected()); }

    void selectTab(int index) { tab_.select(index); }  // for the current tab: shows its panel again
    int shownIndex() const { return shown_; }

private:
    void change();
    void showSelected();

    TabBar tab_{clip("tab")};
    rt::Clip& container_ = clip("panelContainer");
    std::vector<std::unique_ptr<IPanel>> panels_;
    int shown_ = -1;
    std::shared_ptr<void> hiding_;  // set while the shown panel is closing
};

}  // namespace korvale
