#pragma once

#include "modules/main/LoginPopupFlow.h"
#include "modules/main/MainScene.h"
#include "modules/main/MenuBar.h"
#include "modules/main/SeasonReports.h"
#include "ui/control/LevelLockButton.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/tips/RollNoticeTimer.h"

#include <memory>
#include <optional>
#include <vector>

namespace korvale {

// The main screen, with entries to all functions, locks over those that aren't available yet, and badges. It exists
// until the player logs out.
class MainControl final : public FullScreenModuleControl {
public:
    explicit MainControl(ModuleSetup setup);

private:
    std::string_view background() const override;
    void onOpen() override;
    void onClose() override;
    void connectMenus();
    void makeLocks();

    void requestActivities();
    void requestSeason();
    void startFirstPopups();

    void openBottom(std::size_t index);
    void openRight(std::size_t index);
    void openMore(std::size_t index);
    void openTasks();
    void openFirstRecharge();
    void showOffer(HButton& offer, bool shown);  // a button of the row above the career
    void showSignUp();
    void showMaster();
    void showJourney();
    void showNotes();  // shows the labels of unlocked entries
    void closeMoreMenu() { moreMenuBar_.setVisible(false); }

    MenuBar bottomMenuBar_{clip("bottomMenuBar")}, rightMenuBar_{clip("rightMenuBar")};
    MoreMenuBar moreMenuBar_{clip("moreMenuBar")};
    HButton afcBtn_{clip("btnAFC")}, gatherBtn_{clip("gatherBtn")};
    HButton activityBtn_{clip("activityBtn")}, firstRechargeBtn_{clip("firstRechargeBtn")};
    HButton limitTimeMasterBtn_{clip("limitTimeMasterBtn")}, rechargeBtn_{clip("rechargeBtn")};
    rt::Clip& chat_ = clip("chat");
    ButtonRow offers_;
    struct Lock {
        std::unique_ptr<LevelLockButton> overlay;
        rt::DisplayObject* note;  // label of the entry, hidden by the lock; null: none
    };
    std::vector<Lock> locks_;

    MainScene scene_;
    LoginPopupFlow firstPopups_;
    RollNoticeTimer announcements_;
    rt::Scope seasonRequest_, openingTasks_;
    std::optional<CupReportPopup> cup_;
    std::optional<LeagueReportPopup> season_;
};

}  // namespace korvale
