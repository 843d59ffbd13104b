/*
 * Runs the super league screen: it requests the club's place in the season, locks and selects tabs
 * from it, and swaps the matching panel into one holder. Opening, a resync and a broadcast other
 * than Results lead through requestPlace to showSeason, which either enters the open panel again
 * or selects a tab. A tab change runs showTab, and stage taps run choose; the pages they open are
 * put in place by put, the one method that sets panel_. Panels are created on first use and kept
 * when the screen closes.
 */
#include "data/ThemeColour.h"
#include "data/squad/FormationData.h"
#include "modules/league/LeagueMatch.h"
#include "modules/league/SuperLeagueDrawPanel.h"
#include "modules/league/SuperLeagueGroupPanel.h"
#include "modules/league/SuperLeagueMatchPanel.h"
#include "modules/league/SuperLeaguePrePanel.h"
#include "modules/league/SuperLeagueSchedulePanel.h"
#include "modules/league/SuperLeagueSignPanel.h"
#include "ui/Screens.h"
#include "ui/control/ClickSound.h"

#include "account.pb.h"

#include <algorithm>
#include <memory>
#include <tuple>

namespace korvale {
namespace {

// The first two values equal LeaguePlace::jobs, which showSeason passes straight to tab_.select: 0
// is the professional division, 1 the semi-professional one.
enum Tab { Professional, SemiProfessional, Qualifiers };
// Indexes stageNames. Cup and Champions must stay last, because choose tests both with stage >=
// Cup.
enum Stage { Current, League, Cup, Champions };

// The season of the super league: first the sign-up, then four stages or the qualifiers.
class SuperLeagueControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        tab_.changed.connect(scope_, [this](int) { showTab(); });
        tab_.lockedClicked.connect(scope_, [](int) {
            const bool early = signingUp() || season().phase() == LeaguePhase::Rounds;
            SimpleTips::showTips(early ? "尚未到达本次比赛时间" : "您尚未获得本次比赛资格");
        });
        for (int stage = 0; stage < 4; ++stage)
            onTap(scope_, part(stageNames[stage]), [this, stage] { choose(stage); });
        btnRank_.clicked.connect(scope_, [this] { showRanks(); });
        btnSchedule_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueCourseModule); });
        btnHonor_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueHonorModule); });
        btnTransfer_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueTransfeModule); });
        btnAdjust_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueAdjustModule); });
    }

private:
    static constexpr const char* stageNames[] = {"btnCurrent", "btnLeague", "btnUEFA", "btnChampions"};
    static PVPLeagueData& season() { return PVPLeagueData::instance(); }
    // Between counts as sign-up too, so in both phases the stage buttons are hidden and the
    // qualifiers tab is locked.
    static bool signingUp() {
        return season().phase() == LeaguePhase::SignUp || season().phase() == LeaguePhase::Between;
    }

    std::string_view background() const override { return tab_.selected() == Qualifiers ? "superpre" : "super"; }
    void onOpen() override {
        // Writes the stage labels from the answer. It is registered before requestPlace because
        // showSeason sends the request with an empty callback and leaves the drawing to this
        // handler.
        net().on<wire::PVPLeagueFiveInfoRspMsg>(openScope_,
                                                [this](const wire::PVPLeagueFiveInfoRspMsg&) { showStages(); });
        net().on<wire::broadCastRspMsg>(openScope_,
                                        [this](const wire::broadCastRspMsg& push) { handleBroadcast(push.type()); });
        ResyncNotifier::e().onResynced.connect(openScope_, [this] { requestPlace(); });
        // Until the player saves a line-up for the super league, it follows the main one.
        FormationData::instance().requestSuperLeagueLineup();
        requestPlace();
    }
    void onClose() override {
        // Ends a pending league request, so that its answer can't open a page after the close.
        // panel_ stays set, which lets showSeason enter the same page at the next opening.
        choosing_.end();
        if (panel_) panel_->leave();
    }

    // A new phase of the season has begun, or only a match has been played.
    void handleBroadcast(std::int32_t type) {
        if (type != SuperLeague::Results)
            requestPlace();
        else if (panel_)
            panel_->enter();
    }

    void requestPlace() {
        // The outcome isn't looked at: showSeason works from whatever place the season data then
        // holds.
        season().requestPlace(rt::bound(openScope_, [this](Outcome) { showSeason(); }));
    }

    // If the season hasn't changed meanwhile, keeps the tab and page that were open before.
    void showSeason() {
        const LeaguePlace& place = season().place();
        // With jobs 0 the tabs 1 and 2 are locked, with jobs 1 the tabs 0 and 2. A club that isn't
        // playing has only the qualifiers locked during sign-up, and nothing after it.
        const bool playing = !signingUp() && place.isIn();
        // A club in a league sees its own division, other clubs everything.
        if (playing)
            tab_.setLockedTabs({place.jobs == 0 ? SemiProfessional : Professional, Qualifiers});
        else
            tab_.setLockedTabs(signingUp() ? std::vector<int>{Qualifiers} : std::vector<int>());
        const auto seen = std::tuple(season().phase(), place.jobs, place.leagueType);
        if (playing && season().phase() == LeaguePhase::Rounds)
            net().call(openScope_, wire::PVPLeagueFiveInfoReqMsg(), [](const wire::PVPLeagueFiveInfoRspMsg&) {},
                       {.errorBox = false});
        // Stores the new state and compares the old one in one step. seen_ is empty at the first
        // opening and after a missing match, so the comparison fails then and the tab is chosen
        // afresh.
        if (std::exchange(seen_, seen) == seen && panel_) {
            if (playing) showStages();
            return panel_->enter();
        }
        // A club with a place gets the tab of its division. Otherwise sign-up keeps the chosen
        // division, the clamp turning the qualifiers tab 2 into 1, and other phases open the
        // qualifiers.
        tab_.select(place.isIn() ? place.jobs : signingUp() ? std::clamp(tab_.selected(), 0, 1) : Qualifiers);
    }

    void showTab() {
        if (!isShown()) return;
        const bool inSeason = !signingUp() && tab_.selected() != Qualifiers && season().place().isIn();
        showButtons(inSeason);
        showBackground(background());
        if (inSeason) {
            showStages();
            // Champions is tested before the cup, so a club that counts as both starts at the
            // champions stage.
            return choose(season().place().isChampions() ? Champions : season().place().isCup() ? Cup : Current);
        }
        tab_.selected() == Qualifiers ? put(pre_) : showSignUp();
    }

    void showButtons(bool inSeason) {
        for (const char* name : stageNames) part(name).setVisible(inSeason);
        part("btnAdjust").setVisible(inSeason || tab_.selected() == Qualifiers);
    }

    void showSignUp() {
        // Created here and not left to put, because division must be set before put calls enter. A
        // negative tab index becomes 0, the professional division.
        if (!sign_) sign_ = std::make_unique<SuperLeagueSignPanel>();
        sign_->division = std::max(0, tab_.selected());
        put(sign_);
    }

    void showStages() {
        const LeaguePlace& place = season().place();
        // The draw counts as over as well, so during it the league already reads as ended.
        const bool over = season().phase() != LeaguePhase::Rounds, drawing = season().phase() == LeaguePhase::Draw;
        const auto write = [this](int stage, const std::string& words) {
            text(std::string(stageNames[stage]) + "/txtContent").setText(words);
        };
        write(Current, drawing ? "抽签现场"
                               : LeaguePlace::competitionName(place.leagueType) + LeaguePlace::groupName(place.teamId));
        const std::int32_t rank = season().league().rank();
        write(League, over ? "已结束" : rank > 0 ? fmt::format("第{}名", rank) : "进行中");
        const char* const cups = drawing ? "抽签现场" : "已获得资格";
        // Without a qualification the words depend on the phase: not yet started during the
        // rounds, not qualified after them.
        write(Cup, place.isCup() ? cups : over ? "未获得资格" : "尚未开始");
        write(Champions, place.isChampions() ? cups : over ? "未获得资格" : "尚未开始");
    }

    void choose(int stage) {
        const LeaguePlace& place = season().place();
        // A refused choice returns before choosing_ ends, so the open page and a pending league
        // request are left alone.
        if (stage >= Cup && season().phase() == LeaguePhase::Rounds)
            return SimpleTips::showTips("尚未到达本次比赛时间");
        if (stage == Champions && !place.isChampions()) return SimpleTips::showTips("未获得冠军联赛资格");
        if (stage == Cup && !place.isCup()) return SimpleTips::showTips("未获得杯赛资格");
        // Drops an earlier league request, whose late answer would otherwise replace the page
        // chosen now.
        choosing_.end();
        stage == League ? requestLeague() : showStage(stage);
    }

    // Opens the page of the league only if the club plays in it.
    void requestLeague() {
        const auto explain = [] { SimpleTips::showTips("你没有联赛的赛程"); };
        const auto answered = [this, explain](const wire::PVPLeagueFiveInfoRspMsg& league) {
            league.rank() > 0 ? showStage(League) : explain();
        };
        const auto refused = [explain](int errCode) {
            constexpr int noRecords = 100;
            // The tip needs all three: code 100, a phase other than Rounds, and a place with a
            // competition (leagueType 0 or more). Otherwise no tip is shown here and the page
            // stays as it is.
            if (errCode == noRecords && season().phase() != LeaguePhase::Rounds && season().place().leagueType >= 0)
                explain();
        };
        net().call(choosing_, wire::PVPLeagueFiveInfoReqMsg(), answered, silentRefusal(refused));
    }

    void showStage(int stage) {
        for (int i = 0; i < 4; ++i) {
            clip(stageNames[i]).gotoAndStop(i == stage ? 2 : 1);
            text(std::string(stageNames[i]) + "/txtContent")
                .setTextColour(i == stage ? themeColour("night") : themeColour("text3"));
        }
        if (stage == Current) {
            // Built here because its signals are connected once, at creation. Connecting them at
            // each visit would run the handlers several times.
            if (!match_) {
                match_ = std::make_unique<SuperLeagueMatchPanel>();
                match_->compared.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueCompareModule); });
                match_->missing.connect(scope_, [this] {
                    seen_.reset();  // the next opening requests the match again
                    showButtons(false);
                    showSignUp();
                });
            }
            return put(match_);
        }
        if (stage == League) {
            if (!league_) league_ = std::make_unique<SuperLeagueSchedulePanel>(false);
            return put(league_);
        }
        // The draw is tested first, so during that phase both Cup and Champions lead to the draw
        // page. Afterwards the place decides between the knockout page and the group schedule.
        if (season().phase() == LeaguePhase::Draw) return put(draw_);
        if (season().place().isKnockout()) return put(tie_);
        if (!groups_) groups_ = std::make_unique<SuperLeagueSchedulePanel>(true);
        put(groups_);
    }

    // Makes a panel the current one. Panels without a default constructor must exist before the
    // call, as the compile-time test skips creating them. Putting the open panel again skips leave
    // and only enters it anew.
    template <class Panel>
    void put(std::unique_ptr<Panel>& panel) {
        if constexpr (std::is_default_constructible_v<Panel>)
            if (!panel) panel = std::make_unique<Panel>();
        if (panel_ && panel_ != panel.get()) {
            panel_->leave();
            panel_->removeFromParent();
        }
        panel_ = panel.get();
        // Drops the connection of the previous put. Without this, a panel shown twice would start
        // each challenge twice.
        challenges_.end();
        panel_->challenged.connect(challenges_, [this](SuperLeague::Challenge kind, std::int32_t opponent) {
            // panel_ is read when the callback runs, so the panel that is current by then is
            // refreshed.
            matches_.challenge(kind, opponent, rt::bound(openScope_, [this] { panel_->enter(); }));
        });
        panel_->placeIn(clip("panelHolder"));
        panel_->enter();
    }

    void showRanks() {
        if (!signingUp() && !season().place().isIn()) {
            if (!qualifiers_) qualifiers_.emplace();
            return qualifiers_->open();
        }
        if (season().place().isKnockout()) return SimpleTips::showTips("该阶段没有排行榜单");
        // The flag tells the rank module whether the league page was the open one.
        leaveFor(ModuleIds::SuperRankModule, panel_ == league_.get());
    }

    TabBar tab_{clip("tab")};
    HButton btnRank_{clip("btnRank")}, btnSchedule_{clip("btnSchedule")}, btnHonor_{clip("btnHonor")},
        btnTransfer_{clip("btnTransfer")}, btnAdjust_{clip("btnAdjust")};
    std::unique_ptr<SuperLeagueMatchPanel> match_;
    std::unique_ptr<SuperLeagueSchedulePanel> league_, groups_;
    std::unique_ptr<SuperLeagueDrawPanel> draw_;
    std::unique_ptr<SuperLeagueGroupPanel> tie_;
    std::unique_ptr<SuperLeagueSignPanel> sign_;
    std::unique_ptr<SuperLeaguePrePanel> pre_;
    std::optional<SuperLeaguePreRankList> qualifiers_;
    // Not owned: it points to one of the panels above and is null until the first put.
    LeaguePanel* panel_ = nullptr;
    std::optional<std::tuple<LeaguePhase, std::int32_t, std::int32_t>> seen_;  // phase, division, competition
    LeagueMatch matches_;
    // challenges_ holds the connection to the current panel, choosing_ the pending league request.
    // Declared last, they are destroyed before the panels.
    rt::Scope challenges_, choosing_;
};

const ModuleClass<SuperLeagueControl> superLeague("SuperLeagueControl");

}  // namespace
}  // namespace korvale
