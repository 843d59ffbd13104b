#pragma once

#include "data/match/ResultSummary.h"
#include "modules/result/MatchStats.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"

#include <optional>

namespace korvale {

// The names, badges and score of both sides, where a skin has them.
class MatchTeamsView : public BaseView {
public:
    using BaseView::BaseView;
    void showTeams(const ResultSummary& summary);

private:
    PictureSlot selfBadge_{picture("badgeSelf")}, targetBadge_{picture("badgeTarget")};
};

// The statistics of a match: its figures, and who scored when, home goals on the left, away goals on the right.
class MatchStatisticsView : public MatchTeamsView {
public:
    // A place of the list of scorers, in which two sides stand side by side; some stay empty.
    struct Scorer {
        std::optional<MatchStats::Goal> goal;
        bool home = true;
    };

    explicit MatchStatisticsView(Skin skin);
    void showStatistics(const MatchStats& figures);
    HButton btnClose{clip("btnClose")};

private:
    void showSide(const MatchStats::Side& side, const std::string& name);

    ScrollList<BaseView, Scorer> scorers_;
};

std::vector<MatchStatisticsView::Scorer> scorersOf(const MatchStats& figures);
std::string percent(double share);  // to the nearest whole one

}  // namespace korvale
