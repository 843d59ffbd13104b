/*
 * Fills the teams, the figures and the scorers of a match into a skin. showTeams() writes names,
 * scores and badges, while showStatistics() turns each pair of figures into two texts and a shared
 * bar through Row::show(). The goals go through scorersOf(), which arranges them for the
 * two-column list, and fillScorer() draws each cell.
 */
#include "modules/result/MatchStatisticsView.h"

#include "data/ThemeColour.h"
#include "data/user/UserInfo.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {

void fillScorer(BaseView& row, const MatchStatisticsView::Scorer& scorer) {
    // An empty place stays in the list as a hidden cell, which keeps the cells after it in their
    // columns.
    row.setVisible(scorer.goal.has_value());
    if (!scorer.goal) return;
    row.part("yellow").setVisible(scorer.home);
    row.part("blue").setVisible(!scorer.home);
    row.text("shootName").setText(scorer.goal->playerName);
    row.text("shootTime").setText(scorer.goal->shootTime);
    row.text("shootTime").setTextColour(scorer.home ? themeColour("hi") : themeColour("q3"));
}

}  // namespace

int percent(double share) {
    // Adding a half before floor() rounds to the nearest: 0.376 gives 38.1 and so 38. Negative
    // shares become 0, but shares above 1 are not capped.
    return int(std::floor(std::max(share, 0.) * 100 + 0.5));
}

std::vector<MatchStatisticsView::Scorer> scorersOf(const MatchStats& figures) {
    const auto &home = figures.home.goals, &away = figures.away.goals;
    const auto place = [](const auto& goals, std::size_t i, bool atHome) {
        return MatchStatisticsView::Scorer{i < goals.size() ? std::optional(goals[i]) : std::nullopt, atHome};
    };
    std::vector<MatchStatisticsView::Scorer> places;
    // Home and away alternate, so that with two columns each side keeps its own. Two home goals
    // and one away goal give four places, the last one empty.
    for (std::size_t i = 0; i < std::max(home.size(), away.size()); ++i) {
        places.push_back(place(home, i, true));
        places.push_back(place(away, i, false));
    }
    return places;
}

void MatchTeamsView::showTeams(const ResultSummary& summary) {
    text("selfScore").setText(std::to_string(summary.selfScore));
    text("targetScore").setText(std::to_string(summary.targetScore));
    text("selfName").setText(summary.selfName);
    text("targetName").setText(summary.targetName);
    selfBadge_.show(UserInfo::getBigIconUrl(summary.selfIcon));
    targetBadge_.show(UserInfo::getBigIconUrl(summary.targetIcon));
}

MatchStatisticsView::MatchStatisticsView(Skin skin)
    : MatchTeamsView(std::move(skin)),
      scorers_(clip("container"), {.colNum = 2, .padding = 6, .selectable = false}, "com.statitcs.shoot", fillScorer) {}

void MatchStatisticsView::showStatistics(const MatchStats& figures) {
    const MatchStats::Side &home = figures.home, &away = figures.away;
    shots_.show(home.shots, away.shots);
    onTarget_.show(home.onTarget, away.onTarget);
    interceptions_.show(home.interceptions, away.interceptions);
    const int possession = percent(home.control);
    // The away share is the remainder, so that both add up to 100. Rounded on their own, 0.625 and
    // 0.375 would give 63 and 38. The passing rates below are independent and are rounded
    // separately.
    possession_.show(possession, 100 - possession, "%");
    passing_.show(percent(home.passing), percent(away.passing), "%");
    scorers_.setData(scorersOf(figures));
}

void MatchStatisticsView::Row::show(int own, int other, const char* unit) {
    self.setText(std::to_string(own) + unit);
    target.setText(std::to_string(other) + unit);
    // Figures of 6 and 2 fill the bar to 0.75. With 0 and 0 it stands in the middle, which also
    // avoids dividing by zero.
    bar.show(own + other > 0 ? double(own) / (own + other) : 0.5);
}

}  // namespace korvale
