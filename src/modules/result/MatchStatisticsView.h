#pragma once

#include "data/match/ResultSummary.h"
#include "modules/result/MatchStats.h"
#include "ui/control/FillBar.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"

#include <optional>

namespace korvale {

// Names, badges and score of both sides, as far as the skin has them.
class MatchTeamsView : public BaseView {
public:
    using BaseView::BaseView;
    void showTeams(const ResultSummary& summary);

private:
    PictureSlot selfBadge_{picture("badgeSelf")}, targetBadge_{picture("badgeTarget")};
};

// The statistics of a match, and a list of the goals: home on the left, away on the right.
class MatchStatisticsView : public MatchTeamsView {
public:
    // A cell in the two-column list of scorers; may be empty.
    struct Scorer {
        std::optional<MatchStats::Goal> goal;
        bool home = true;
    };

    explicit MatchStatisticsView(Skin skin);
    void showStatistics(const MatchStats& figures);
    HButton btnClose{clip("btnClose")};

private:
    // A row with a figure of both sides, and the bar that they share.
    struct Row {
        Row(BaseView& view, const std::string& name)
            : self(view.text(name + "Self")), target(view.text(name + "Target")), bar(view.part(name + "Bar")) {}
        void show(int own, int other, const char* unit = "");

        rt::TextField &self, &target;
        FillBar bar;
    };
    Row shots_{*this, "shoot"}, onTarget_{*this, "shootOn"}, interceptions_{*this, "intercept"};
    Row possession_{*this, "control"}, passing_{*this, "pass"};
    ScrollList<BaseView, Scorer> scorers_;
};

std::vector<MatchStatisticsView::Scorer> scorersOf(const MatchStats& figures);
int percent(double share);  // rounded, at least 0

}  // namespace korvale
