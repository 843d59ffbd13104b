#pragma once

#include "data/Goods.h"
#include "modules/result/MatchHeroView.h"
#include "modules/result/MatchStatisticsView.h"
#include "ui/cells/ItemCell.h"

#include <memory>
#include <string_view>
#include <vector>

namespace korvale {

// The balance of a match: who has won it, score, stars and goods. After a defeat it suggests what would help.
class ResultBalanceView : public MatchTeamsView {
public:
    explicit ResultBalanceView(Skin skin);

    void show(const ResultSummary& summary, const std::optional<MatchStats>& figures, int stars, bool upToThree);
    void showRewards(const std::vector<GoodsInfo>& goods, const std::string& otherwise = {});
    void play();   // the score has landed: all else comes, one after another
    void clear();  // nothing of it is left for the next match

    rt::Signal<> played;                     // all of it is there
    rt::Signal<std::string_view> suggested;  // a function of the line-up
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
