#include "modules/result/MatchStatisticsView.h"

#include "data/ThemeColour.h"
#include "data/user/UserInfo.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {

void fillScorer(BaseView& row, const MatchStatisticsView::Scorer& scorer) {
    row.setVisible(scorer.goal.has_value());
    if (!scorer.goal) return;
    row.part("yellow").setVisible(scorer.home);
    row.part("blue").setVisible(!scorer.home);
    row.text("shootName").setText(scorer.goal->playerName);
    row.text("shootTime").setText(scorer.goal->shootTime);
    row.text("shootTime").setTextColour(scorer.home ? themeColour("hi") : themeColour("q3"));
}

}  // namespace

std::string percent(double share) {
    return fmt::format("{}%", int(std::floor(std::max(share, 0.) * 100 + 0.5)));
}

std::vector<MatchStatisticsView::Scorer> scorersOf(const MatchStats& figures) {
    const auto &home = figures.home.goals, &away = figures.away.goals;
    const auto place = [](const auto& goals, std::size_t i, bool atHome) {
        return MatchStatisticsView::Scorer{i < goals.size() ? std::optional(goals[i]) : std::nullopt, atHome};
    };
    std::vector<MatchStatisticsView::Scorer> places;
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
    showSide(figures.home, "Self");
    showSide(figures.away, "Target");
    scorers_.setData(scorersOf(figures));
}

void MatchStatisticsView::showSide(const MatchStats::Side& side, const std::string& name) {
    text("shoot" + name).setText(std::to_string(side.shots));
    text("shootOn" + name).setText(std::to_string(side.onTarget));
    text("intercept" + name).setText(std::to_string(side.interceptions));
    text("control" + name).setText(percent(side.control));
    text("pass" + name).setText(percent(side.passing));
}

}  // namespace korvale
