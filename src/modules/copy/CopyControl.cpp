/*
 * Runs the copies screen, where four tabs take turns in showing their page. onOpen() chooses a tab
 * from the target, or keeps the last one when the player returns, and the tab bar's changed signal
 * leads to showTab(), which hides all pages before it shows one. A career club to open waits in
 * wantedClub_ until the career page takes it. loadedKinds_ outlives closing, so that clubs aren't
 * requested again until a resync clears it.
 */
#include "data/Functions.h"
#include "data/Notifiers.h"
#include "data/tables/league/LeagueConfig.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/user/OpenFunctions.h"
#include "modules/copy/CareerLeaguePanel.h"
#include "modules/copy/CopyTarget.h"
#include "modules/copy/EliteCopyPanel.h"
#include "modules/copy/PveDifficultyPanel.h"
#include "runtime/base/Contains.h"
#include "ui/Screens.h"
#include "ui/guide/GuideTrigger.h"

#include <algorithm>
#include <array>
#include <utility>

namespace korvale {
namespace {

// A tab of the screen. Its index is the CopyKind.
struct Tab {
    std::string_view function;
    // days is the tip about opening days, empty for a tab without such a rule.
    const char *name, *days;
};
// The order must match CopyKind, since tab indexes are cast to it.
constexpr std::array<Tab, 4> tabs{{{functions::career, "生涯赛", ""},
                                   {functions::eliteCopies, "精英副本", ""},
                                   {functions::kingFeast, "王者盛宴", "周一、周三、周五、周日开启"},
                                   {functions::peakDuel, "巅峰对决", "周二、周四、周六、周日开启"}}};

// The screen of the matches against computer clubs: the career, the elite copies, the king's feast and the peak duel.
class CopyControl final : public OpenedWith<CopyTarget, FullScreenModuleControl> {
public:
    explicit CopyControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        tabGroup_.enlargeTabs({1.2f, 1.5f});
        tabGroup_.changed.connect(scope_, [this](int tab) { showTab(tab); });
        tabGroup_.lockedClicked.connect(scope_, [](int tab) { SimpleTips::showTips(lockReason(tab)); });
        btnFootball_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::LineupModule); });
        career_.titled.connect(scope_, [this](const std::string& title) { closeBtn()->setLabel(title); });
        // Follows the connection of titled, because hiding the career page emits the back label
        // and so gives the button its first text.
        hidePages();
        CounterManager::instance().bindBadge(Badge::COPY_SHENGYA, part("bagShengya"));
        ResyncNotifier::e().onResynced.connect(scope_, [this] {
            // After a resync no loaded clubs count as current. An open screen asks for its tab's
            // clubs at once, a closed one when a tab is shown again.
            loadedKinds_.clear();
            if (isShown()) requestClubs(CopyKind(tabGroup_.selected()));
        });
    }

private:
    std::string_view background() const override { return "mainbgblur"; }

    void onOpen() override {
        CopyNotifier::e().onUpdateCopy.connect(openScope_, [this] { refreshPages(); });
        UserNotifier::e().onUserLvUpgrade.connect(openScope_, [this](std::int32_t) { refreshLockedTabs(); });
        // Needed before isLocked() below, which must see the current locks.
        refreshLockedTabs();
        wantedClub_ = data() && !returning() ? data()->clubId : 0;
        const int wanted = returning() ? std::max(tabGroup_.selected(), 0) : data() ? data()->tab : 0;
        // A fresh opening starts on the road of a chapter, while a return keeps the page the
        // player left.
        if (!returning()) career_.currentStatus = CareerLeaguePanel::Clubs;
        const bool locked = tabGroup_.isLocked(wanted);
        if (locked) SimpleTips::showTips(lockReason(wanted));
        // A locked tab gives way to the selected one, or to the career if none is selected yet. If
        // tab 2 is locked and selected() is -1, tab 0 opens.
        tabGroup_.select(locked ? std::max(tabGroup_.selected(), 0) : wanted);
        triggerGuide(GuideTrigger::Copies, content());
    }
    void onClose() override { hidePages(); }

    void refreshLockedTabs() {
        std::vector<int> locked;
        // Starts at 1: the career is never locked, so there is always a tab to fall back on.
        for (int tab = 1; tab < int(tabs.size()); ++tab)
            if (!isFunctionOpen(tabs[std::size_t(tab)].function)) locked.push_back(tab);
        tabGroup_.setLockedTabs(locked);
    }

    // Names the first obstacle that applies: the manager level, then the opening days, then the
    // chapter to be finished. With a required level of 20, a manager of level 12 reads about the
    // level, and one of level 25 about the days if the tab has them.
    static std::string lockReason(int index) {
        const Tab& tab = tabs.at(std::size_t(index));
        const ModuleOpenVo* function = ModuleOpenConfig::instance().getOpenRecord(tab.function);
        if (function && UserData::instance().userInfo.lv() < function->level)
            return fmt::format("等级达到:{}级开启{}", function->level, tab.name);
        if (*tab.days) return tab.days;
        const LeagueVo* league = LeagueConfig::instance().getLeague(CopyData::instance().furthestLeagueId());
        return "请先通关" + (league ? league->leagueName : "") + "章节所有副本";
    }

    void showTab(int tab) {
        hidePages();
        const auto kind = CopyKind(tab);
        // Leaving the career tab forgets that its chapter list was open.
        if (kind != CopyKind::Career) career_.currentStatus = CareerLeaguePanel::Clubs;
        switch (kind) {
            case CopyKind::Career:
                // Taking the club resets it to 0, so its match panel opens once and not on each
                // later visit to the tab. The career page also skips the request below.
                return career_.show(std::exchange(wantedClub_, 0));
            case CopyKind::Elite:
                elite_.show();
                break;
            case CopyKind::King:
                king_.show();
                break;
            default:
                peak_.show();
                break;
        }
        requestClubs(kind);
    }

    // The elite clubs are requested each time, because more may have been unlocked. The others are requested once.
    void requestClubs(CopyKind kind) {
        if (kind == CopyKind::Career) return;
        if (kind != CopyKind::Elite && rt::contains(loadedKinds_, kind)) return;
        CopyData::instance().requestClubs(kind, rt::bound(scope_, [this, kind](Outcome outcome) {
                                              // Noted only on success, so a failed request is
                                              // repeated when the tab is shown again.
                                              if (outcome.succeeded()) loadedKinds_.push_back(kind);
                                          }));
    }

    void hidePages() {
        career_.hide();
        elite_.hide();
        king_.setVisible(false);
        peak_.setVisible(false);
    }

    // The career page is left out because it listens to onUpdateCopy itself while it is shown.
    void refreshPages() {
        refreshLockedTabs();
        elite_.refresh();
        king_.refresh();
        peak_.refresh();
    }

    TabBar tabGroup_{clip("tabGroup")};
    HButton btnFootball_{clip("btnFootball")};
    CareerLeaguePanel career_{clip("shengya"), clip("clubSelect")};
    EliteCopyPanel elite_{clip("jingying"), clip("jingying1")};
    KingFeastPanel king_{clip("wangzhe")};
    PveDifficultyPanel peak_{clip("dianfeng")};
    std::int32_t wantedClub_ = 0;        // career club whose match panel is to be opened
    std::vector<CopyKind> loadedKinds_;  // kinds whose clubs are loaded
};

const ModuleClass<CopyControl> copy("CopyControl");

}  // namespace
}  // namespace korvale
