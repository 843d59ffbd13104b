#pragma once

#include "ui/control/HButton.h"
#include "ui/list/DragSnapList.h"
#include "ui/list/ScrollView.h"
#include "ui/module/PopUpPanel.h"

#include <memory>
#include <vector>

namespace korvale {

// The course of a season, as pictures to swipe through.
class SuperLeagueRulePanel final : public PopUpPanel {
public:
    SuperLeagueRulePanel();

private:
    void onOpen() override { pages_.resetToFirst(); }

    DragSnapList pages_{clip("content"), {895, 435}};
};

// The full text of the rules.
class SuperLeagueRulePop final : public PopUpPanel {
public:
    SuperLeagueRulePop();

private:
    rt::Clip& holder_ = clip("mcContent");
    ScrollView rules_;
    std::vector<std::unique_ptr<BaseView>> texts_;
    HButton mcExit_{clip("mcExit")};
};

// The winners of the last season on a podium, shown until the next season begins.
class SuperLeagueShowsView final : public PopUpPanel {
public:
    SuperLeagueShowsView();
    void refresh() override;

private:
    void onOpen() override { refresh(); }
};

}  // namespace korvale
