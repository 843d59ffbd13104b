#include "modules/league/LeaguePanels.h"
#include "ui/Screens.h"
#include "ui/guide/GuideMoment.h"

#include <array>
#include <memory>

namespace korvale {

namespace {

enum Stage { Current, League, Cup, Champions };

// The season of the super league: sign-up, then its four stages, or the qualifiers.
class SuperLeagueControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        tab_.changed.connect(scope_, [this](int) { showTab(); });
        tab_.lockedClicked.connect(scope_, [this](int) {
            SimpleTips::showTips(season().phase() == LeaguePhase::Rounds ? "尚未到达本次比赛时间"
                                                                         : "您尚未获得本次比赛资格");
        });
        for (int stage = 0; stage < 4; ++stage)
            part(stageNames[stage]).clicked.connect(scope_, [this, stage](rt::PointerEvent&) { choose(stage); });
        btnRank_.clicked.connect(scope_, [this] {
            if (season().place().isKnockout()) return SimpleTips::showTips("该阶段没有排行榜单");
            leaveFor(ModuleIds::SuperRankModule);
        });
        btnSchedule_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueCourseModule); });
        btnHonor_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueHonorModule); });
        btnTransfer_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueTransfeModule); });
        btnAdjust_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueAdjustModule); });
    }

private:
    static constexpr const char* stageNames[] = {"btnCurrent", "btnLeague", "btnUEFA", "btnChampions"};
    static PVPLeagueData& season() { return PVPLeagueData::instance(); }

    std::string_view background() const override { return "super"; }
    void onOpen() override {
        guideAt(GuideMoment::SuperLeague, content());
        season().requestPlace(rt::bound(onStage_, [this](std::int32_t) {
            const LeaguePlace& place = season().place();
            if (!signingUp() && place.isIn())
                tab_.setLockedTabs(place.jobs == 0 ? std::vector{1, 2} : std::vector{0, 2});
            else
                tab_.setLockedTabs(signingUp() ? std::vector{2} : std::vector{0, 1});
            tab_.select(place.isIn() ? place.jobs : signingUp() ? std::max(0, tab_.selected()) : 2);
        }));
    }
    void onClose() override {
        if (panel_) panel_->leave();
    }

    static bool signingUp() {
        return season().phase() == LeaguePhase::SignUp || season().phase() == LeaguePhase::Between;
    }

    void showTab() {
        if (!isShown()) return;
        const bool inSeason = !signingUp() && tab_.selected() < 2;
        for (const char* name : stageNames) part(name).setVisible(inSeason);
        part("btnAdjust").setVisible(inSeason);
        if (inSeason) {
            showStages();
            return choose(season().place().isChampions() ? Champions : season().place().isCup() ? Cup : Current);
        }
        if (tab_.selected() == 2) return put(pre_);
        if (!sign_) sign_ = std::make_unique<SuperLeagueSignPanel>();
        sign_->division = std::max(0, tab_.selected());
        put(sign_);
    }

    void showStages() {
        const LeaguePlace& place = season().place();
        const bool over = season().phase() != LeaguePhase::Rounds;
        const char* cups = season().phase() == LeaguePhase::Draw ? "抽签现场" : "已获得资格";
        text("btnCurrent/txtContent")
            .setText(LeaguePlace::competitionName(place.leagueType) + LeaguePlace::groupName(place.teamId));
        text("btnLeague/txtContent").setText(over ? "已结束" : "进行中");
        text("btnUEFA/txtContent").setText(place.isCup() ? cups : over ? "未获得资格" : "尚未开始");
        text("btnChampions/txtContent").setText(place.isChampions() ? cups : over ? "未获得资格" : "尚未开始");
    }

    void choose(int stage) {
        const LeaguePlace& place = season().place();
        if (stage >= Cup && season().phase() == LeaguePhase::Rounds)
            return SimpleTips::showTips("尚未到达本次比赛时间");
        if (stage == Champions && !place.isChampions()) return SimpleTips::showTips("未获得冠军联赛资格");
        if (stage == Cup && !place.isCup()) return SimpleTips::showTips("未获得杯赛资格");
        for (int i = 0; i < 4; ++i) {
            clip(stageNames[i]).gotoAndStop(i == stage ? 2 : 1);
            text(std::string(stageNames[i]) + "/txtContent").setTextColour(i == stage ? 0x000000 : 0x8FA2B2);
        }
        if (stage == Current) return put(match_);
        if (stage == League) {
            if (!league_) league_ = std::make_unique<SuperLeagueSchedulePanel>(false);
            return put(league_);
        }
        if (season().phase() == LeaguePhase::Draw) return put(draw_);
        if (season().phase() == LeaguePhase::KnockOut) return put(tie_);
        if (!groups_) groups_ = std::make_unique<SuperLeagueSchedulePanel>(true);
        put(groups_);
    }

    template <class Panel>
    void put(std::unique_ptr<Panel>& panel) {
        if constexpr (std::is_default_constructible_v<Panel>)
            if (!panel) panel = std::make_unique<Panel>();
        if (panel_ && panel_ != panel.get()) {
            panel_->leave();
            panel_->removeFromParent();
        }
        panel_ = panel.get();
        panel_->placeIn(clip("panelHolder"));
        panel_->enter();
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
    LeaguePanel* panel_ = nullptr;
};

const ModuleClass<SuperLeagueControl> superLeague("SuperLeagueControl");

}  // namespace
}  // namespace korvale
