#include "data/user/UserInfo.h"
#include "modules/league/LeaguePanels.h"
#include "ui/Screens.h"
#include "ui/util/DateUtil.h"

#include <algorithm>

namespace korvale {

SuperLeagueDrawPanel::SuperLeagueDrawPanel()
    : LeaguePanel("assets.superleague.DrawSkin"),
      teams_(clip("drawContent"), {.colNum = 4, .padding = 6, .selectable = false}, "assets.superleague.DrawItem",
             [](FaceRow& row, const wire::TeamDraw& team) {
                 row.text("team").setText(team.name());
                 row.text("group").setText(team.group() < 0 ? "" : std::string(1, char('A' + team.group() % 8)));
                 row.part("mark").setVisible(team.id() == UserData::instance().userInfo.id);
                 row.icon.show(UserInfo::getIconUrl(team.icon()));
             }) {
    drawButton_.clicked.connect(scope_, [this] {
        net().call(scope_, wire::PVPLeagueDrawReqMsg(), [this](const wire::PVPLeagueDrawRspMsg& answer) {
            const LeaguePlace& place = PVPLeagueData::instance().place();
            MsgBox::showMsgBox({.message = "你的小组：" + place.titleOf(answer.group())});
            PVPLeagueData::instance().requestPlace();
            enter();
        });
    });
}

void SuperLeagueDrawPanel::enter() {
    const LeaguePlace place = PVPLeagueData::instance().place();
    clip("head").gotoAndStop(place.isChampions() ? 2 : 1);
    net().call(shown_, wire::PVPLeagueDrawResultReqMsg(), [this, place](const wire::PVPLeagueDrawResultRspMsg& answer) {
        end_ = place.jobs == 0 ? answer.job_draw_end_time() : answer.half_job_draw_end_time();
        std::vector<wire::TeamDraw> teams;
        bool drawn = true;
        for (const wire::TeamDraw& team : answer.teams()) {
            if (team.jobs() != place.jobs || team.league_type() != place.leagueType) continue;
            teams.push_back(team);
            if (team.id() == UserData::instance().userInfo.id) drawn = team.group() >= 0;
        }
        drawButton_.setVisible(!drawn);
        teams_.setData(std::move(teams));
        showTime();
        seconds_.countUp(0, [this](int) { showTime(); });
    });
}

void SuperLeagueDrawPanel::showTime() {
    const std::int64_t left = DateUtil::remainingSeconds(end_);
    text("statu").setText(left > 0 ? "抽签中..." : "");
    text("control").setText(left > 0 ? "截止/" : "已结束");
    text("countDown").setText(left > 0 ? DateUtil::formatSeconds(double(left)) : "");
    if (left <= 0) drawButton_.setVisible(false);
}

SuperLeagueGroupPanel::SuperLeagueGroupPanel() : LeaguePanel("assets.superleague.GroupSkin") {}

void SuperLeagueGroupPanel::enter() {
    net().call(shown_, wire::PVPLeagueCupReqMsg(), [this](const wire::PVPLeagueCupRspMsg& answer) {
        tie_ = answer;
        if (tie_.home().empty()) return;
        const wire::TeamCup& first = tie_.home(0);
        text("nameL").setText(first.left_name());
        text("nameR").setText(first.right_name());
        text("fightL").setText(std::to_string(first.left_fight()));
        text("fightR").setText(std::to_string(first.right_fight()));
        left_.show(UserInfo::getBigIconUrl(first.left_icon()));
        right_.show(UserInfo::getBigIconUrl(first.right_icon()));
        showForm(*this, "s", tie_.recent_self());
        showForm(*this, "t", tie_.recent_target());
        showLegs();
        seconds_.countUp(0, [this](int) { showLegs(); });
    });
}

void SuperLeagueGroupPanel::showLegs() {
    constexpr const char* rounds[] = {"", "小组赛", "十六强", "八强", "四强", "决赛"};
    text("round").setText(rounds[std::clamp(tie_.round(), 0, 5)]);
    for (int leg = 0; leg < 2; ++leg) {
        const std::string name = fmt::format("leg{}", leg + 1);
        part(name).setVisible(leg < tie_.home_size());
        if (leg >= tie_.home_size()) continue;
        const wire::TeamCup& match = tie_.home(leg);
        const std::int64_t left = DateUtil::remainingSeconds(match.time());
        text(name + "/session").setText(match.is_home() ? "主场" : "客场");
        text(name + "/score")
            .setText(match.left_goal() >= 0 ? fmt::format("{}  -  {}", match.left_goal(), match.right_goal())
                     : left > 0             ? DateUtil::formatSeconds(double(left))
                                            : "进行中");
    }
}

// The clubs of one league, by its halves.
class SuperLeagueSignPanel::List final : public PopUpPanel {
public:
    explicit List(SuperLeagueSignPanel& panel)
        : PopUpPanel("assets.superleague.SignListSkin"),
          panel_(panel),
          teams_(clip("container"), {.padding = 4, .selectable = false}, "assets.superleague.SignItem",
                 [](FaceRow& row, const wire::TeamBase& team, ListPlace place) {
                     row.text("txtName").setText(team.name());
                     row.text("txtRank").setText(std::to_string(place.index + 1));
                     row.text("txtLevel").setText(fmt::format("等级 {}", team.level()));
                     row.text("txtFight").setText(std::to_string(team.fight()));
                     row.part("mark").setVisible(team.user_id() == UserData::instance().userInfo.id);
                     row.icon.show(UserInfo::getIconUrl(team.icon()));
                 }) {
        halves_.changed.connect(scope_, [this](int half) { show(half); });
        btnSign_.clicked.connect(scope_, [this] { sign(); });
    }

    void open(std::int32_t league) {
        league_ = league;
        PopUpPanel::open();
        halves_.select(0);
    }
    void show(int half) {
        half_ = half;
        text("txtHead").setText(LeaguePlace{panel_.division, league_, half}.title());
        const auto& leagues = panel_.info_.leagues();
        const auto group = std::ranges::find_if(leagues, [&](const wire::LeagueInfoMsg& entry) {
            return entry.type() == panel_.division && entry.league_type() == league_ && entry.team_type() == half;
        });
        if (group != leagues.end()) teams_.setData({group->teams().begin(), group->teams().end()});
        const bool signedUp = PVPLeagueData::instance().place().isIn();
        btnSign_.setEnabled(!signedUp && DateUtil::remainingSeconds(panel_.info_.end_time()) > 0);
        btnSign_.setLabel(signedUp ? "已报名" : "报 名");
    }

private:
    void sign() {
        wire::PVPLeagueSignReqMsg request;
        request.set_type(panel_.division);
        request.set_league_type(league_);
        request.set_team_type(half_);
        btnSign_.setEnabled(false);
        net().call(
            onStage_, request,
            [this](const wire::PVPLeagueSignRspMsg&) {
                PVPLeagueData::instance().requestPlace(rt::bound(scope_, [this](std::int32_t) { panel_.enter(); }));
            },
            {.failed = [this](const CallFailure&) { btnSign_.setEnabled(true); }});
    }

    SuperLeagueSignPanel& panel_;
    std::int32_t league_ = 0, half_ = 0;
    TabBar halves_{clip("halves")};
    HButton btnSign_{clip("btnSign")};
    ScrollList<FaceRow, wire::TeamBase, &wire::TeamBase::user_id> teams_;
};

SuperLeagueSignPanel::~SuperLeagueSignPanel() = default;

SuperLeagueSignPanel::SuperLeagueSignPanel() : LeaguePanel("assets.superleague.SignSkin") {
    for (std::int32_t league = 0; league < 5; ++league)
        part(fmt::format("cup{}", league)).clicked.connect(scope_, [this, league](rt::PointerEvent&) {
            if (!list_) list_ = std::make_unique<List>(*this);
            list_->open(league);
        });
}

void SuperLeagueSignPanel::enter() {
    net().call(shown_, wire::PVPLeagueSignInfoReqMsg(), [this](const wire::PVPLeagueSignInfoRspMsg& info) {
        info_ = info;
        refresh();
        if (list_ && list_->isOpen()) list_->show(0);
    });
}

void SuperLeagueSignPanel::refresh() {
    constexpr int full = 40;
    const LeaguePlace& own = PVPLeagueData::instance().place();
    for (std::int32_t league = 0; league < 5; ++league) {
        int count = 0;
        for (const wire::LeagueInfoMsg& group : info_.leagues())
            if (group.type() == division && group.league_type() == league) count += group.teams_size();
        const std::string cup = fmt::format("cup{}", league);
        text(cup + "/nameTxt").setText(LeaguePlace::competitionName(league));
        text(cup + "/numCur").setText(fmt::format("{} / {}", count, full));
        part(cup + "/tip").setVisible(own.jobs == division && own.leagueType == league);
    }
    const std::int64_t left = DateUtil::remainingSeconds(info_.end_time());
    text("txtTime").setText(left > 0 ? "报名截止 " + DateUtil::formatSeconds(double(left)) : "联赛报名已经结束");
}

SuperLeaguePrePanel::SuperLeaguePrePanel()
    : LeaguePanel("assets.superleague.PreSkin"),
      teams_(clip("container"),
             {.way = ListLook::Way::Across, .padding = 16, .selectable = false, .showPageDots = false},
             "assets.superleague.PreItem", [](FaceRow& row, const wire::TeamRank& team) {
                 const bool own = team.user_id() == UserData::instance().userInfo.id;
                 row.text("txtName").setText(team.name());
                 row.text("txtScore").setText(std::to_string(team.score()));
                 row.text("txtFight").setText(std::to_string(team.fight()));
                 row.text("txtRank").setText(fmt::format("NO.{}", team.rank() + 1));
                 row.part("mcSelf").setVisible(own);
                 row.part("btnFight").setVisible(!own);
                 row.icon.show(UserInfo::getBigIconUrl(team.icon()));
             }) {
    teams_.clicked.connect(scope_, [this](int index) {
        if (teams_[index].user_id() != UserData::instance().userInfo.id)
            challengeInLeague(scope_, -1, teams_[index].user_id());
    });
}

void SuperLeaguePrePanel::enter() {
    net().call(shown_, wire::PVPLeaguePreInfoReqMsg(), [this](const wire::PVPLeaguePreInfoRspMsg& info) {
        text("txtChance").setText(std::to_string(info.challenge_times()));
        teams_.setData({info.teams().rbegin(), info.teams().rend()});
    });
}

}  // namespace korvale
