/*
 * Runs the line-up screen with its tabs for the eleven, the formation and player development. The
 * first two panels are given the same draft, while the third is told its player on opening.
 * Opening resets the draft, chooses the player and sets the locks before it selects a tab, and may
 * then pass on to a function's own screen. The request decides on tab and player, except on a
 * return, when the screen goes by what it showed before.
 */
#include "data/Functions.h"
#include "data/squad/FormationData.h"
#include "data/squad/GrowthRules.h"
#include "data/tables/league/LeagueConfig.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/user/GuideFlags.h"
#include "data/user/OpenFunctions.h"
#include "modules/lineup/FormationSelectPanel.h"
#include "modules/lineup/LineupTab.h"
#include "modules/lineup/ReplaceFieldPlayerPanel.h"
#include "modules/players/PlayerDevelopPanel.h"
#include "ui/Screens.h"
#include "ui/control/TabPanel.h"
#include "ui/guide/GuideTrigger.h"

namespace korvale {
namespace {

// The line-up screen: the eleven, the formation, and player development.
class LineupControl final : public OpenedWith<LineupTab, FullScreenModuleControl> {
public:
    explicit LineupControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        tabs_.tab().enlargeTabs({1.3f, 1.5f});
        tabs_.changed.connect(scope_, [this](int tab) {
            showBackground(backgroundOf(tab));
            // Indexed by tab, so the order has to match the numbers in LineupTab; at() throws for
            // a tab beyond these three.
            constexpr std::array moments{GuideTrigger::Eleven, GuideTrigger::Formations, GuideTrigger::Players};
            triggerGuide(moments.at(std::size_t(tab)), content());
            if (tab == LineupTab::Eleven) eleven_->triggerStarGuide();
        });
        tabs_.tab().lockedClicked.connect(scope_, [this](int tab) { SimpleTips::showTips(lockReason(tab)); });
        matchBtn_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::CopyModule); });
        auto& eleven = tabs_.setPanel(LineupTab::Eleven, std::make_unique<ReplaceFieldPlayerPanel>(draft_));
        // The handler of `changed` uses this pointer, so it has to be set before the tab of the
        // eleven is selected.
        eleven_ = &eleven.eleven();
        tabs_.setPanel(LineupTab::Formations, std::make_unique<FormationSelectPanel>(draft_));
        eleven_->strengthened.connect(scope_, [](const PlayerPtr& player) {
            ModuleManager::instance().open(LineupTab::module, {LineupTab::Players, player});
        });
    }

private:
    std::string_view background() const override { return backgroundOf(wantedTab()); }
    static std::string_view backgroundOf(int tab) { return tab == LineupTab::Players ? "teamblur" : "team"; }

    void onOpen() override {
        // Has to come first, since the choice of the player and showLocks() read it. Without data
        // it is false.
        superLeague_ = data() && data()->superLeague;
        // Does nothing while a request is pending; the last answer then resets the draft.
        draft_.renew();
        // A new opening takes the requested player, or else the guide's, who may be null. On a
        // return, the panel's own player is chosen again, and only if his tab is wanted.
        if (!returning())
            players_.choose(data() && data()->player ? data()->player : guidedStar(), superLeague_);
        else if (wantedTab() == LineupTab::Players)
            players_.choose(players_.player(), superLeague_);
        showLocks();
        // A new level may open the formations while the screen is up.
        UserNotifier::e().onUserLvUpgrade.connect(openScope_, [this](std::int32_t) { showLocks(); });
        const int wanted = wantedTab();
        const bool locked = tabs_.tab().isLocked(wanted);
        if (locked) SimpleTips::showTips(lockReason(wanted));
        // A locked tab isn't selected: the one shown last stays, and a negative index becomes tab
        // 0.
        tabs_.selectTab(locked ? std::max(tabs_.shownIndex(), 0) : wanted);
        openChild();
    }
    // Some functions have a screen of their own, which returns to this one.
    void openChild() {
        // On a return the name is left empty, as the child screen would otherwise open again as
        // soon as the user came back from it.
        const std::string_view child =
            SystemOpenUtil::childModuleId(data() && !returning() ? data()->child : std::string_view());
        if (child.empty() || child == ModuleIds::LineupModule) return;
        rt::frames().next(openScope_, [this, child] { leaveFor(child); });  // this screen is still being opened
    }
    // When the player returns to the screen, it shows the last tab again.
    int wantedTab() const {
        if (returning() && tabs_.shownIndex() >= 0) return tabs_.shownIndex();
        return data() ? data()->tab : LineupTab::Eleven;
    }

    // For the guide to player stars: the player chosen at the start, or else the first one who can get a star.
    static PlayerPtr guidedStar() {
        // Outside this guide no player is suggested.
        if (GuideFlags::instance().currentGuideId() != functions::playerStars) return nullptr;
        const auto& players = FormationData::instance().players();
        auto star = std::ranges::find(players, UserData::instance().userInfo.selectPlayer,
                                      [](auto& each) { return each->srcID; });
        const auto canRise = [](auto& each) { return !GrowthRules::obstacle(GrowthStep::Star, *each); };
        // The chosen player is passed over if he isn't in the club or something stands in the way
        // of his star. If nobody can get one, the result is null.
        if (star == players.end() || !canRise(*star)) star = std::ranges::find_if(players, canRise);
        return star == players.end() ? nullptr : *star;
    }

    // The super league locks the eleven and the formations but not the players. Formations also
    // need their function to be open, and the last two tabs are locked as long as they have no
    // panel.
    void showLocks() {
        const bool formations = !superLeague_ && isFunctionOpen(functions::formations);
        std::vector<int> locked;
        if (superLeague_) locked.push_back(LineupTab::Eleven);
        if (!formations || !tabs_.getPanel(LineupTab::Formations)) locked.push_back(LineupTab::Formations);
        if (!tabs_.getPanel(LineupTab::Players)) locked.push_back(LineupTab::Players);
        tabs_.tab().setLockedTabs(locked);
        part("lockRepPlayer").setVisible(superLeague_);
        part("lockRepFormationBtn").setVisible(!formations);
        matchBtn_.setVisible(!superLeague_);
    }

    std::string lockReason(int tab) const {
        // The order matters: once a missing panel and the super league are ruled out, the closed
        // formations function is the lock left to explain. If its record leads to a club, the text
        // names that club; otherwise it gives the level, for instance 12 from the record, or 1
        // without one.
        if (!tabs_.getPanel(tab)) return "暂未开放";
        if (superLeague_) return "超级联赛不开放此功能";
        const ModuleOpenVo* function = ModuleOpenConfig::instance().getOpenRecord(functions::formations);
        const LeagueClubVo* club = function ? LeagueConfig::instance().getClub(function->copyId) : nullptr;
        return club ? "需通关第一赛季中" + club->clubName : fmt::format("等级 {}", function ? function->level : 1);
    }

    ElevenView* eleven_ = nullptr;  // owned by its tab
    bool superLeague_ = false;
    // Declared before the tabs so that it is destroyed after them: their panels hold references to
    // it.
    LineupDraft draft_;
    TabPanel tabs_{skin()};
    // Initialised from tabs_, which owns the panel, so it has to be declared after it.
    PlayerDevelopPanel& players_ = tabs_.setPanel(LineupTab::Players, std::make_unique<PlayerDevelopPanel>());
    HButton matchBtn_{clip("matchBtn")};
};

const ModuleClass<LineupControl> lineup("LineupControl");

}  // namespace
}  // namespace korvale
