#pragma once

#include "ui/view/BaseView.h"

namespace korvale {

// The panel that splits up the line-up's fighting power. Any tap closes it.
class UserFightDetailPanel : public BaseView {
public:
    UserFightDetailPanel() : BaseView("assest.user.userFightDetail") {}

    void setFightDetail(bool shown);
    bool fightDetailVisible() const { return content().onStage(); }

private:
    rt::Scope shown_;
};

}  // namespace korvale
