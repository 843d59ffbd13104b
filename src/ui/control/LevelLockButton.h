#pragma once

#include "data/tables/user/ModuleOpenConfig.h"
#include "ui/control/HButton.h"
#include "ui/tips/LvLockTips.h"

namespace korvale {

// The lock over a feature that a later level unlocks. When clicked, it shows that level; it is hidden once the user
// reaches it.
class LevelLockButton : public HButton {
public:
    LevelLockButton(Skin skin, int openLevel, rt::Point tipOffset = {});

    LevelLockButton(Skin skin, std::string_view function, rt::Point tipOffset = {})
        : LevelLockButton(std::move(skin), ModuleOpenConfig::instance().getOpenLevel(function), tipOffset) {}

    int openLevel() const { return openLevel_; }

protected:
    void dispatchClick() override {
        HButton::dispatchClick();
        LvLockTips::instance().showTip(openLevel_, content(), tipOffset_);
    }

private:
    int openLevel_;
    rt::Point tipOffset_;
};

}  // namespace korvale
