#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/user/UserInfo.h"
#include "modules/league/LeagueCondition.h"
#include "modules/league/LeaguePanel.h"
#include "modules/lineup/TacticsFit.h"
#include "ui/Screens.h"
#include "ui/pitch/FormationFieldView.h"

namespace korvale {
namespace {

// The screen that compares both clubs of the next match, and behind that shows the player's eleven man by man: its
// list, and turned over its pitch.
class SuperLeagueCompareControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueCompareControl(ModuleSetup setup)
        : FullScreenModuleControl(std::move(setup)),
          players_(clip("detail/leftList/container"), {.selectable = false, .scrollEnabled = false},
                   "assets.superleague.CompareItem", fillPlayer),
          pitch_(clip("detail/leftDetail/fieldHolder"),
                 [](FormationSlotCell& cell, const PlayerPtr& player, std::size_t) {
                     cell.setVisible(player != nullptr);
                     if (player) cell.show(player->config, 33);
                 }) {
        tab_.changed.connect(scope_, [this](int page) {
            part("compare").setVisible(page == 0);
            part("detail").setVisible(page == 1);
        });
        btnBack_.clicked.connect(scope_, [this] { turn(true); });
        btnDetail_.clicked.connect(scope_, [this] { turn(false); });
        turn(false);
    }

private:
    std::string_view background() const override { return "team"; }
    void onOpen() override {
        showHead(PVPLeagueData::instance().currentMatch());
        if (const LineupInfo* lineup = FormationData::instance().superLeagueLineup()) showDetail(*lineup);
        tab_.select(0);
    }

    void turn(bool over) {
        part("detail/leftList").setVisible(!over);
        part("detail/leftDetail").setVisible(over);
    }

    void showHead(const wire::PVPLeagueCurrentMatchRspMsg& match) {
        text("compare/selfName").setText(match.self_name());
        text("compare/targetName").setText(match.target_name());
        text("compare/selfFight").setText(std::to_string(match.self_fight()));
        text("compare/targetFight").setText(std::to_string(match.target_fight()));
        self_.show(UserInfo::getBigIconUrl(match.self_icon()));
        target_.show(UserInfo::getBigIconUrl(match.target_icon()));
        showForm(*this, "compare/s", match.s_recent());
        showForm(*this, "compare/t", match.t_recent());
        const double both = double(match.self_fight()) + match.target_fight();
        part("compare/share").setWidth(fullShare_ * float(both > 0 ? match.self_fight() / both : 0.5));
    }

    void showDetail(const LineupInfo& lineup) {
        std::vector<PlayerPtr> players(lineup.players.begin(), lineup.players.end());
        std::erase(players, nullptr);
        players_.setData(std::move(players));
        pitch_.show(lineup.formID, lineup.players);
        text("detail/formation").setText(std::to_string(lineup.formID));
        text("detail/fight").setText(std::to_string(LeagueCondition(lineup).power));
        fit_.show(TacticsLook(lineup, lineup.tacticsId).fitRate(lineup.players));
    }

    static void fillPlayer(BaseView& row, const PlayerPtr& player, ListPlace place) {
        const LineupInfo* lineup = FormationData::instance().superLeagueLineup();
        row.part("bg").setVisible(place.index % 2 == 0);
        row.clip("posMark").gotoAndStop(std::clamp(player->config.pos, 1, 4));
        row.text("nickName").setText(player->config.name);
        row.text("playerFight")
            .setText(lineup ? std::to_string(FightCapacityUtil::playerFightPower(*player, *lineup)) : "");
    }

    TabBar tab_{clip("tab")};
    PictureSlot self_{picture("compare/iconL")}, target_{picture("compare/iconR")};
    const float fullShare_ = part("compare/share").width();
    HButton btnBack_{clip("detail/leftList/btnBack")}, btnDetail_{clip("detail/leftDetail/btnDetail")};
    ScrollList<BaseView, PlayerPtr, &PlayerInfo::id> players_;
    FormationFieldView<FormationSlotCell> pitch_;
    FitRateView fit_{clip("detail/fitClip")};
};

const ModuleClass<SuperLeagueCompareControl> compare("SuperLeagueCompareControl");

}  // namespace
}  // namespace korvale
