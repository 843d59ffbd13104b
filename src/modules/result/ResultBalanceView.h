#pragma once

#include "data/Goods.h"
#include "modules/result/MatchStatisticsView.h"
#include "ui/cells/ItemCell.h"

#include <memory>
#include <string_view>
#include <vector>

namespace korvale {

// The balance of a match: score, stars and goods. After a defeat it suggests what would help.
class ResultBalanceView : public MatchTeamsView {
public:
    explicit ResultBalanceView(Skin skin);

    void show(const ResultSummary& summary, int stars, bool upToThree);
    void showRewards(const std::vector<GoodsInfo>& goods);
    void play();   // the word comes and the stars drop in
    void clear();  // nothing of it is left for the next match

    rt::Signal<std::string_view> suggested;  // a function of the line-up
    HButton btnCancel{clip("btnCancel")}, btnStatistics{clip("btnStatistics")};

private:
    void playStar(int place);

    HButton btnSwitch_{clip("mcFailContent/btnSwitch")}, btnTactics_{clip("mcFailContent/btnTactics")},
        btnFormation_{clip("mcFailContent/btnFormation")};
    rt::Clip &win_ = clip("win"), &fail_ = clip("fail");
    ScrollList<ItemCell, GoodsInfo> rewards_;
    std::vector<std::shared_ptr<rt::Clip>> stars_;
    int starCount_ = 0;
    bool upToThree_ = true;
    rt::Scope playing_;
};

}  // namespace korvale
