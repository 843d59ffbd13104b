/*
 * Shows two pages under a tab bar, the group tables of a competition and the best scorers. A
 * change of tab goes through showPage to request, which sends the query of that page under page_.
 * The table answer is kept whole in table_, and showTable picks the competition and the group to
 * begin with; later group changes only filter table_ again. Scorers aren't kept outside their list
 * and are asked for on each visit to their page.
 */
#include "data/tables/squad/PlayerConfig.h"
#include "modules/league/LeaguePanel.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/control/ClickSound.h"
#include "ui/util/Medals.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

// The tables of all groups in the player's competition, and the best scorers.
class SuperRankControl final : public OpenedWith<bool, FullScreenModuleControl> {
public:
    explicit SuperRankControl(ModuleSetup setup)
        : OpenedWith(std::move(setup)),
          teams_(clip("teamPage/container"), {.padding = 2, .selectable = false}, "assets.superleague.ScoreItem",
                 fillTeam),
          scorers_(clip("shooterPage/container"), {.colNum = 2, .padding = 2, .selectable = false},
                   "assets.superleague.ShooterItem", fillScorer) {
        tab_.changed.connect(scope_, [this](int page) { showPage(page); });
        btnSelect_.clicked.connect(scope_, [this] { toggleGroups(); });
        for (int group = 0; group < SuperLeague::groups; ++group)
            onTap(scope_, part(groupPath(group)), [this, group] { showGroup(group); });
    }

private:
    // The cast matters: without it fmt would print the sum as a number, such as 65 for group 0,
    // instead of the letter in teamGroup/teamA.
    static std::string groupPath(int group) { return fmt::format("teamGroup/team{}", char('A' + group)); }

    std::string_view background() const override { return "superhonor"; }
    void onOpen() override {
        // page_ is a scope of its own, so it is ended along with the opening; a late answer then
        // no longer draws on a closed screen.
        openScope_.atEnd([this] { page_.end(); });
        tab_.select(0);
    }
    // Counts as false when the screen is opened without data.
    bool ofLeague() const { return data().value_or(false); }

    void showPage(int page) {
        part("teamPage").setVisible(page == 0);
        part("shooterPage").setVisible(page == 1);
        part("btnSelect").setVisible(page == 0 && part("teamPage/columns").visible());
        part("teamGroup").setVisible(false);
        request(page);
    }

    void request(int page) {
        // Drops the request of the page just left. A table arriving while the scorers are shown
        // would otherwise bring btnSelect back through showTable.
        page_.end();
        page == 0 ? requestTable() : requestScorers();
    }

    void requestTable() {
        const auto answered = [this](const wire::PVPLeagueScoreRankRspMsg& answer) {
            table_ = answer;
            showTable();
        };
        net().call(page_, wire::PVPLeagueScoreRankReqMsg(), answered,
                   {.failed = [this](auto&) { teams_.endLoading(); }});
    }

    void requestScorers() {
        wire::PVPLeaguePlayerRankReqMsg request;
        request.set_type(ofLeague() ? SuperLeague::NationalScorers : SuperLeague::CurrentScorers);
        net().call(
            page_, request, [this](const wire::PVPLeaguePlayerRankRspMsg& answer) { showScorers(answer); },
            silentRefusal([this](int) {
                // Scorers already listed stay after a failure. An empty list is given an empty
                // answer, which also hides the column heads.
                if (scorers_.count() == 0) showScorers({});
            }));
    }

    // Selects the player's own group. In the answer, the national league comes after the groups of a cup.
    void showTable() {
        const LeaguePlace& place = PVPLeagueData::instance().place();
        const auto& teams = table_.teams();
        // Takes the last row's type for the league and the first row's otherwise: with rows of
        // types 5, 5 and 7 that is 7 or 5. An empty table falls back on the player's stored place.
        // offerGroups and showGroup read the result, so it is set first.
        competition_ = teams.empty() ? place.leagueType : (ofLeague() ? *teams.rbegin() : *teams.begin()).league_type();
        // Looks in the chosen competition only, as the club may have a row in another one with a
        // different group.
        const auto own = std::ranges::find_if(
            teams, [this](const wire::TeamScore& row) { return row.league_type() == competition_ && isOwn(row); });
        for (const char* name : {"teamPage/txtTitle", "teamPage/columns", "btnSelect"})
            part(name).setVisible(!teams.empty());
        offerGroups();
        showGroup(own == teams.end() ? place.teamId : own->team_id());
    }
    static bool isOwn(const wire::TeamScore& row) { return row.name() == UserData::instance().userInfo.name; }

    // National leagues have two groups, the champions league and the cup eight.
    void offerGroups() {
        const bool national = SuperLeague::isNational(competition_);
        for (int group = SuperLeague::halves; group < SuperLeague::groups; ++group)
            part(groupPath(group)).setVisible(!national);
        part("teamGroup/two").setVisible(national);
        part("teamGroup/eight").setVisible(!national);
        // Lines up the right edges of the box and the button: with the button at x 700 and 120
        // wide, a box 300 wide starts at 520.
        const rt::DisplayObject& button = part("btnSelect");
        part("teamGroup")
            .setX(button.x() + button.width() - part(national ? "teamGroup/two" : "teamGroup/eight").width());
    }

    void toggleGroups() {
        constexpr double unrolling = 0.15;
        rt::DisplayObject& groups = part("teamGroup");
        groups.setVisible(!groups.visible());
        // A tap can come while the box is still unrolling. Stopping the motion and setting the
        // scale to 1 gives the next one the full height to end at.
        rt::tweens().stop(groups);
        groups.setScale(1);
        if (groups.visible()) rt::tweens().from(scope_, groups, unrolling, {{rt::Property::ScaleY, 0}});
    }

    // Works from table_ alone, so switching groups sends no request. The own row is sought in the
    // list's filtered data, because its position in table_ differs.
    void showGroup(int group) {
        part("teamGroup").setVisible(false);
        text("teamPage/txtTitle")
            .setText(LeaguePlace{PVPLeagueData::instance().place().jobs, competition_, group}.title());
        btnSelect_.setLabel(LeaguePlace::groupName(group));
        part("teamGroup/selected").setPosition(part(groupPath(group)).position());
        std::vector<wire::TeamScore> rows;
        std::ranges::copy_if(table_.teams(), std::back_inserter(rows), [&](const wire::TeamScore& row) {
            return row.league_type() == competition_ && row.team_id() == group;
        });
        teams_.setData(std::move(rows));
        if (const auto own = std::ranges::find_if(teams_.data(), isOwn); own != teams_.data().end())
            teams_.showIndex(int(own - teams_.data().begin()));
    }

    // Scorers on the left, assists on the right.
    void showScorers(const wire::PVPLeaguePlayerRankRspMsg& answer) {
        std::vector<wire::PVPPlayer> players;
        // The list has two columns, so entries alternate between them. Three scorers and one
        // assistant become s0, a0, s1, blank, s2, blank; without the blanks, s2 would slip into
        // the right column.
        for (int i = 0; i < std::max(answer.shoot_players_size(), answer.assits_players_size()); ++i) {
            players.push_back(i < answer.shoot_players_size() ? answer.shoot_players(i) : wire::PVPPlayer());
            players.push_back(i < answer.assits_players_size() ? answer.assits_players(i) : wire::PVPPlayer());
        }
        part("shooterPage/columns").setVisible(!players.empty());
        scorers_.setData(std::move(players));
    }

    static void fillTeam(BaseView& row, const wire::TeamScore& team, ListRowState place) {
        const std::pair<const char*, int> numbers[] = {
            {"txtrank", team.rank()}, {"txtgp", team.gp()},       {"txtwin", team.win()},
            {"txtdraw", team.draw()}, {"txtloss", team.loss()},   {"txtgs", team.gs()},
            {"txtga", team.ga()},     {"txtpoint", team.point()}, {"txtgd", team.gs() - team.ga()}};
        for (const auto& [name, number] : numbers) row.text(name).setText(std::to_string(number));
        row.text("txtname").setText(team.name());
        row.part("bg").setVisible(place.index % 2 != 0);
        row.part("mark").setVisible(isOwn(team));
        showForm(row, "dot", team.recent());
    }

    static void fillScorer(BaseView& row, const wire::PVPPlayer& player, ListRowState place) {
        // Two entries share a line: indexes 6 and 7 both give 3, the fourth place, without a
        // background. A src_id of 0 marks a blank from showScorers, whose texts stay empty.
        const int at = place.index / 2;
        const bool known = player.src_id() != 0;
        const auto* config = PlayerConfig::instance().getPlayerConfig(player.src_id());
        row.part("bg").setVisible(at % 2 == 0);
        const bool medal = showMedal(row.clip("medal"), at + 1);
        // The number is written only where showMedal reports no medal.
        row.text("txtRank").setText(known && !medal ? std::to_string(player.rank()) : "");
        row.text("txtName").setText(known && config ? config->name : "");
        row.text("txtTeam").setText(known ? player.team() : "");
        row.text("txtContribution").setText(known ? std::to_string(player.kicks()) : "");
    }

    TabBar tab_{clip("tab")};
    HButton btnSelect_{clip("btnSelect")};
    ScrollList<BaseView, wire::TeamScore, &wire::TeamScore::rank> teams_;
    ScrollList<BaseView, wire::PVPPlayer, &wire::PVPPlayer::src_id> scorers_;
    rt::Scope page_;  // the request of the page shown
    wire::PVPLeagueScoreRankRspMsg table_;
    std::int32_t competition_ = 0;  // whose tables are shown
};

const ModuleClass<SuperRankControl> superRank("SuperRankControl");

}  // namespace
}  // namespace korvale
