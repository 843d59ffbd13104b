#pragma once

#include "data/league/PVPLeagueData.h"
#include "modules/league/SuperLeagueRules.h"
#include "ui/control/HButton.h"
#include "ui/control/TabBar.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"
#include "ui/util/Countdown.h"

#include "league.pb.h"

#include <memory>

namespace korvale {

// The last five results: won, drawn, lost, or not played yet.
template <class Results>
void showForm(BaseView& view, const std::string& dots, const Results& results) {
    for (int i = 0; i < 5; ++i)
        view.clip(dots + std::to_string(i)).gotoAndStop(i < results.size() ? 2 - results[i] : 4);
}

// A row with the faces of both managers.
class TwoFacesRow : public BaseView {
public:
    explicit TwoFacesRow(Skin skin) : BaseView(std::move(skin)) {}
    PictureSlot left{picture("iconL")}, right{picture("iconR")};
};
class FaceRow : public BaseView {
public:
    explicit FaceRow(Skin skin) : BaseView(std::move(skin)) {}
    PictureSlot icon{picture("icon")};
};

// A page of the season. Each fills the same place and asks for what it shows.
class LeaguePanel : public BaseView {
public:
    // As the server numbers what is challenged for.
    enum Challenge : std::int32_t { Qualifier = -1, League, Cup };
    rt::Signal<Challenge, std::int32_t> challenged;  // with the opponent's id

    using BaseView::BaseView;
    virtual void enter() = 0;
    void leave() {
        shown_.end();
        seconds_.stop();
    }

protected:
    rt::Scope shown_;  // what it asks for, until it is left
    Countdown seconds_;
};

// What happened elsewhere, with a button for those who like it.
class SuperLeagueNewsItem final : public BaseView {
public:
    SuperLeagueNewsItem() : BaseView("assets.superleague.NewsItem") {}
    HButton zan{clip("zan")};
};

// The next match in the tunnel, and what the others did. During the draw there is none.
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

// The own matches of a league's three days, or of a group. Each opponent can be challenged once.
class SuperLeagueSchedulePanel final : public LeaguePanel {
public:
    explicit SuperLeagueSchedulePanel(bool cup);
    void enter() override;

private:
    struct Match {
        enum State { Open, Played, ToCome, Missed };
        std::int32_t id = 0, day = 0;
        std::string name, icon;
        std::int32_t fight = 0, ownFight = 0;
        State state = Open;
        std::int32_t goals = 0, against = 0;
        std::int64_t time = 0;

        State now() const;  // what was to come has come
    };
    class Row final : public TwoFacesRow {
    public:
        Row() : TwoFacesRow("assets.superleague.ScheduleItem") {}
        void show(const Match& match);
        HButton btnFight{clip("btnFight")};
    };

    std::unique_ptr<Row> makeRow();
    void take(const wire::PVPLeagueFiveInfoRspMsg& info);
    void take(const wire::PVPLeagueCupTeamRspMsg& info);
    template <class Info>
    void showRecord(const Info& info);
    void showDay(int day);
    void challenge(const Row& row);

    const bool cup_;
    std::vector<Match> matches_;
    int day_ = 0;
    std::int64_t rested_ = 0;
    HButton btnNext_{clip("btnNext")}, btnLast_{clip("btnLast")}, btnRule_{clip("btnRule")};
    PictureSlot icon_{picture("icon")};
    ScrollList<Row, Match, &Match::id> list_;
    std::unique_ptr<SuperLeagueRulePop> rules_;
};

// The group that the player has drawn.
class SuperLeagueSignResultView final : public PopUpPanel {
public:
    SuperLeagueSignResultView() : PopUpPanel("assets.superleague.SignResult") {}
    void show(const LeaguePlace& place);
};

// The clubs that went on, and the draw of their groups.
class SuperLeagueDrawPanel final : public LeaguePanel {
public:
    SuperLeagueDrawPanel();
    void enter() override;

private:
    void draw();
    void showTime();

    HButton drawButton_{clip("btnDraw")};
    ScrollList<FaceRow, wire::TeamDraw, &wire::TeamDraw::id> teams_;
    SuperLeagueSignResultView result_;
    std::int64_t start_ = 0, end_ = 0;
    bool drawn_ = true;  // the own group
};

// A tie of the knock-out rounds, with both legs, or the final.
class SuperLeagueGroupPanel final : public LeaguePanel {
public:
    SuperLeagueGroupPanel();
    void enter() override;

private:
    void showLegs();
    void showFinal(const wire::TeamCup& match);

    wire::PVPLeagueCupRspMsg tie_;
    PictureSlot left_{picture("iconL")}, right_{picture("iconR")};
};

// A club in the ranking of the qualifiers, or the own one below it.
class SuperLeaguePreRankItem final : public BaseView {
public:
    explicit SuperLeaguePreRankItem(Skin skin = "assets.superleague.preRankListItem") : BaseView(std::move(skin)) {}
    void show(const wire::TeamRank& team, int place);

private:
    PictureSlot icon_{picture("icon")};
};

class SuperLeaguePreRankList final : public PopUpPanel {
public:
    SuperLeaguePreRankList();

private:
    void onOpen() override;

    SuperLeaguePreRankItem self_{clip("ikNode_1")};
    ScrollList<SuperLeaguePreRankItem, wire::TeamRank, &wire::TeamRank::user_id> list_;
};

// Those who came too late play for a place in the next season.
class SuperLeaguePrePanel final : public LeaguePanel {
public:
    SuperLeaguePrePanel();
    void enter() override;

private:
    class Item final : public FaceRow {
    public:
        Item() : FaceRow("assets.superleague.PreItem") {}
        void show(const wire::TeamRank& team);
        HButton btnFight{clip("btnFight")};
    };
    std::unique_ptr<Item> makeItem();
    void challenge(const Item& item);

    ScrollList<Item, wire::TeamRank, &wire::TeamRank::user_id> teams_;
};

}  // namespace korvale
