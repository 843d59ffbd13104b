#pragma once

#include "modules/main/MenuBar.h"
#include "ui/control/LevelLockButton.h"
#include "ui/module/ModuleView.h"

#include <memory>
#include <vector>

namespace korvale {

// The main screen's skin: entries, the overlays that lock them, the badges on them.
class MainView : public ModuleView {
public:
    explicit MainView(Skin skin);

    MenuBar bottomMenuBar{clip("bottomMenuBar")}, rightMenuBar{clip("rightMenuBar")};
    MoreMenuBar moreMenuBar{clip("moreMenuBar")};
    HButton afcBtn{clip("btnAFC")}, gather{clip("gatherBtn")};
    HButton activityBtn{clip("activityBtn")}, firstRechargeBtn{clip("firstRechargeBtn")};
    HButton limitTimeMasterBtn{clip("limitTimeMasterBtn")}, rechargeBtn{clip("rechargeBtn")};
    rt::Clip& notices = clip("marqueeHolder");
    rt::Clip& chat = clip("chat");

    void refreshLocks(std::int32_t userLevel);
    void showOffer(HButton& offer, bool shown);  // one of the row above the story

private:
    struct Lock {
        std::unique_ptr<LevelLockButton> overlay;
        rt::DisplayObject* note;  // of the entry, in whose place the lock stands; null: none
    };
    std::vector<Lock> locks_;
    ButtonRow offers_;
};

}  // namespace korvale
