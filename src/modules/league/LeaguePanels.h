#pragma once

#include "data/league/PVPLeagueData.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"
#include "ui/util/Countdown.h"

#include "league.pb.h"

#include <functional>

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

// The next match before the tunnel, and what the others did.
class SuperLeagueMatchPanel final : public LeaguePanel {
public:
    SuperLeagueMatchPanel();
    void enter() override;

private:
    void show(const wire::PVPLeagueCurrentMatchRspMsg& match);
    void agree(int index);

    PictureSlot left_{picture("match/iconL")}, right_{picture("match/iconR")};
    ScrollList<BaseView, wire::NewMsg, &wire::NewMsg::id> news_;
};

// The own matches of a league's three days, or of a group. Each opponent can be challenged once.
class SuperLeagueSchedulePanel final : public LeaguePanel {
public:
    explicit SuperLeagueSchedulePanel(bool cup);
    void enter() override;

private:
    struct Row {
        std::int32_t id = 0, day = 0;
        std::string name, icon;
        std::int32_t fight = 0, ownFight = 0;
        int state = 1;  // a frame of the row: to be challenged, played, to come
        std::int32_t goals = 0, against = 0;
        std::int64_t time = 0;
    };
    void take(const wire::PVPLeagueFiveInfoRspMsg& info);
    void take(const wire::PVPLeagueCupTeamRspMsg& info);
    template <class Info>
    void showRecord(const Info& info);
    void showDay(int day);
    void fill(TwoFacesRow& row, const Row& match);
    void challenge(const Row& match);

    const bool cup_;
    std::vector<Row> matches_;
    int day_ = 0;
    std::int64_t rested_ = 0;
    HButton btnNext_{clip("btnNext")}, btnLast_{clip("btnLast")};
    PictureSlot icon_{picture("icon")};
    ScrollList<TwoFacesRow, Row, &Row::id> list_;
};

// The clubs that went on, and the draw of their groups.
class SuperLeagueDrawPanel final : public LeaguePanel {
public:
    SuperLeagueDrawPanel();
    void enter() override;

private:
    void showTime();

    HButton drawButton_{clip("btnDraw")};
    ScrollList<FaceRow, wire::TeamDraw, &wire::TeamDraw::id> teams_;
    std::int64_t end_ = 0;
};

// A tie of the knock-out rounds, with both legs, or the final.
class SuperLeagueGroupPanel final : public LeaguePanel {
public:
    SuperLeagueGroupPanel();
    void enter() override;

private:
    void showLegs();

    wire::PVPLeagueCupRspMsg tie_;
    PictureSlot left_{picture("iconL")}, right_{picture("iconR")};
};

// Five leagues, and who has signed up for them.
class SuperLeagueSignPanel final : public LeaguePanel {
public:
    SuperLeagueSignPanel();
    ~SuperLeagueSignPanel() override;
    void enter() override;

    std::int32_t division = 0;

private:
    class List;
    void refresh() override;

    wire::PVPLeagueSignInfoRspMsg info_;
    std::unique_ptr<List> list_;
};

// Those who came too late play for a place in the next season.
class SuperLeaguePrePanel final : public LeaguePanel {
public:
    SuperLeaguePrePanel();
    void enter() override;

private:
    ScrollList<FaceRow, wire::TeamRank, &wire::TeamRank::user_id> teams_;
};

// Plays a match of the season: 168 by its kind (-1 qualifier, 0 league, 1 cup).
void challengeInLeague(rt::Scope& scope, std::int32_t kind, std::int32_t opponent);

}  // namespace korvale
