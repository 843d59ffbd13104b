#pragma once

#include "data/Goods.h"
#include "modules/result/MatchHeroView.h"
#include "modules/result/MatchStatisticsView.h"
#include "ui/cells/ItemCell.h"

#include <memory>
#include <string_view>
#include <vector>

namespace korvale {

// The main page of the result screen: outcome, score, stars and rewards. After a defeat it suggests functions that
// improve the team.
class ResultBalanceView : public MatchTeamsView {
public:
    explicit ResultBalanceView(Skin skin);

    void show(const ResultSummary& summary, const std::optional<MatchStats>& figures, int stars, bool upToThree);
    void showRewards(const std::vector<GoodsInfo>& goods, const std::string& noGoods = {});  // the text without goods
    void play();   // starts the animations after the scoreboard has landed
    void clear();  // resets the page for the next match

    rt::Signal<> played;                     // all animations up to the rewards have finished
    rt::Signal<std::string_view> suggested;  // id of the suggested function
    HButton btnCancel{clip("btnCancel")}, btnStatistics{clip("btnStatistics")};

private:
    void colourScore(const ResultSummary& summary);
    void playStar(int place);
    void dropGoods();
    void hideAllButScore();
    void bringTeams();
    void bringSuggestions();

    HButton btnSwitch_{clip("mcFailContent/btnSwitch")}, btnTactics_{clip("mcFailContent/btnTactics")},
        btnFormation_{clip("mcFailContent/btnFormation")};
    rt::Clip &win_ = clip("win"), &fail_ = clip("fail");
    MatchHeroView hero_{clip("hero")};
    rt::TextField& noGoods_ = text("rewardList/empty/txt");
    ScrollList<ItemCell, GoodsInfo> rewards_;
    std::vector<std::shared_ptr<rt::Clip>> stars_;
    int starCount_ = 0;
    bool upToThree_ = true;
    rt::Scope playing_;
};

}  // namespace korvale
