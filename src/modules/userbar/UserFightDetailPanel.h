#pragma once

#include "ui/module/ModuleView.h"

namespace korvale {

// The parts of the line-up's fighting power, until the next tap anywhere.
class UserFightDetailPanel : public ModuleView {
public:
    UserFightDetailPanel() : ModuleView("assest.user.userFightDetail") {}

    void setFightDetail(bool shown);
    bool fightDetailVisible() const { return content().onStage(); }

private:
    rt::Scope shown_;
};

}  // namespace korvale
