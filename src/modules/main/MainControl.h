#pragma once

#include "modules/main/MainScene.h"
#include "modules/main/MainView.h"
#include "modules/main/SeasonReports.h"
#include "startup/ModuleIds.h"
#include "ui/module/ModuleControl.h"
#include "ui/tips/RollNoticeTimer.h"

#include <optional>

namespace korvale {

// The main screen, from which the player reaches everything. It stays for as long as he is logged in.
class MainControl final : public FullScreenModuleControl {
public:
    MainControl() : FullScreenModuleControl(ModuleIds::MainModule) {}

    void setSkin(std::shared_ptr<rt::Clip> skin) override;

protected:
    std::string backgroundUrl() const override;
    void addEvents() override;
    void onShow() override;
    void onHide() override;

private:
    void requestActivities();
    void requestSeason();

    void openBottom(std::size_t index);
    void openRight(std::size_t index);
    void openMore(std::size_t index);
    void openTasks();
    void openFirstRecharge();
    void refreshMaster();
    void fold() { view_->moreMenuBar.setVisible(false); }

    MainView* view_ = nullptr;
    MainScene scene_;
    std::optional<RollNoticeTimer> announcements_;
    rt::Scope seasonAwaited_;
    std::optional<CupReportPopup> cup_;
    std::optional<LeagueReportPopup> season_;
};

}  // namespace korvale
