#pragma once

#include "modules/league/LeaguePanel.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"

#include <memory>

namespace korvale {

// A news item of the league, with a button to like it.
class SuperLeagueNewsItem final : public BaseView {
public:
    SuperLeagueNewsItem() : BaseView("assets.superleague.NewsItem") {}
    HButton zan{clip("zan")};
};

// The page with the next match and the league's news. During the draw there is no match.
class SuperLeagueMatchPanel final : public LeaguePanel {
public:
    SuperLeagueMatchPanel();
    void enter() override;

    rt::Signal<> compared;  // the player opens the comparison of both clubs
    rt::Signal<> missing;   // the server has no match, and none was loaded before

private:
    std::unique_ptr<SuperLeagueNewsItem> makeItem();
    void show(const wire::PVPLeagueCurrentMatchRspMsg& match);
    void animateCaptains();
    void agree(const SuperLeagueNewsItem& item);

    bool hasMatch_ = false;
    PictureSlot left_{picture("match/iconL")}, right_{picture("match/iconR")};
    ScrollList<SuperLeagueNewsItem, wire::NewMsg, &wire::NewMsg::id> news_;
};

}  // namespace korvale
