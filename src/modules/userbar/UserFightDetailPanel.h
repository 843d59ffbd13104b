#pragma once

#include "ui/view/BaseView.h"

namespace korvale {

// The panel of the parts of the line-up's fighting power, until the next tap anywhere.
class UserFightDetailPanel : public BaseView {
public:
    UserFightDetailPanel() : BaseView("assest.user.userFightDetail") {}

    void setFightDetail(bool shown);
    bool fightDetailVisible() const { return content().onStage(); }

private:
    rt::Scope shown_;
};

}  // namespace korvale
