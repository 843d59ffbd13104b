#pragma once

#include "modules/league/LeaguePanel.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"

#include <memory>

namespace korvale {

// A piece of the league's news, with a button for those who like it.
class SuperLeagueNewsItem final : public BaseView {
public:
    SuperLeagueNewsItem() : BaseView("assets.superleague.NewsItem") {}
    HButton zan{clip("zan")};
};

// The page of the next match, in the tunnel, and of the league's news. During the draw there is no match.
class SuperLeagueMatchPanel final : public LeaguePanel {
public:
    SuperLeagueMatchPanel();
    void enter() override;

    rt::Signal<> compared;  // the player wants to see both clubs side by side

private:
    std::unique_ptr<SuperLeagueNewsItem> makeItem();
    void show(const wire::PVPLeagueCurrentMatchRspMsg& match);
    void comeOut();
    void agree(const SuperLeagueNewsItem& item);

    PictureSlot left_{picture("match/iconL")}, right_{picture("match/iconR")};
    ScrollList<SuperLeagueNewsItem, wire::NewMsg, &wire::NewMsg::id> news_;
};

}  // namespace korvale
