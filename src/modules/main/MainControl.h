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

// The main screen, from which the player reaches everything: entries, the overlays that lock them, the badges on them.
// It stays for as long as he is logged in.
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
    void showOffer(HButton& offer, bool shown);  // one of the row above the story
    void showMaster();
    void showJourney();
    void showNotes();  // of entries that are open
    void fold() { moreMenuBar_.setVisible(false); }

    MenuBar bottomMenuBar_{clip("bottomMenuBar")}, rightMenuBar_{clip("rightMenuBar")};
    MoreMenuBar moreMenuBar_{clip("moreMenuBar")};
    HButton afcBtn_{clip("btnAFC")}, gatherBtn_{clip("gatherBtn")};
    HButton activityBtn_{clip("activityBtn")}, firstRechargeBtn_{clip("firstRechargeBtn")};
    HButton limitTimeMasterBtn_{clip("limitTimeMasterBtn")}, rechargeBtn_{clip("rechargeBtn")};
    rt::Clip& chat_ = clip("chat");
    ButtonRow offers_;
    struct Lock {
        std::unique_ptr<LevelLockButton> overlay;
        rt::DisplayObject* note;  // of the entry, in whose place the lock stands; null: none
    };
    std::vector<Lock> locks_;

    MainScene scene_;
    LoginPopupFlow firstPopups_;
    RollNoticeTimer announcements_;
    rt::Scope seasonAwaited_;
    std::optional<CupReportPopup> cup_;
    std::optional<LeagueReportPopup> season_;
};

}  // namespace korvale
