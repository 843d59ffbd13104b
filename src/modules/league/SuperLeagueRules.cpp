/*
 * Fills three pop-ups about the league. SuperLeagueRulePanel only positions its pager,
 * SuperLeagueRulePop stacks its texts once on construction, and SuperLeagueShowsView reads the
 * names of the competitions anew in each refresh().
 */
#include "modules/league/SuperLeagueRules.h"

#include "data/league/PVPLeagueData.h"

namespace korvale {

SuperLeagueRulePanel::SuperLeagueRulePanel() : PopUpPanel("assets.superleague.RuleSkin") {
    pages_.setPotsY(604);
}

SuperLeagueRulePop::SuperLeagueRulePop()
    : PopUpPanel("assets.superleague.RulePop"), rules_(holder_, {holder_.width(), holder_.height()}) {
    constexpr std::int32_t first = 2082013, last = 2082018;
    constexpr float gap = 10;
    float y = 0;
    for (std::int32_t id = first; id <= last; ++id) {
        BaseView& rule = *texts_.emplace_back(std::make_unique<BaseView>("assets.superleague.RulePopItem"));
        rule.text("txtContent").setMarkup(getString(id));
        rule.placeIn(holder_);
        rule.setPosition(0, y);
        // The height is known only after the text is set, so each rule starts below the sum of
        // those before it: heights of 40 and 60 put the third at 40 + 10 + 60 + 10 = 120.
        y += rule.text("txtContent").textHeight() + gap;
    }
    rules_.setContentSize(rt::Point{rules_.viewport().x, y});
    mcExit_.clicked.connect(scope_, [this] { close(); });
}

SuperLeagueShowsView::SuperLeagueShowsView() : PopUpPanel("assets.superleague.shows") {}

void SuperLeagueShowsView::refresh() {
    const wire::PVPLeagueSignInfoRspMsg& info = PVPLeagueData::instance().signInfo();
    text("first1").setText(info.job_compition_name());
    text("second1").setText(info.job_cup_name());
    text("third1").setText(info.qualifiers_name());
}

}  // namespace korvale
