#pragma once

#include "modules/pvp/LadderPanels.h"

namespace korvale {

// The list of talks with the pieces that were lost in them.
class RobLogList {
public:
    explicit RobLogList(rt::Clip& holder);
    void request(rt::Scope& scope);

private:
    ScrollList<RankLogItem, MatchLine> list_;
};

class RobViewLogPanel final : public PopUpPanel {
public:
    RobViewLogPanel() : PopUpPanel("com.app.pvp.robviewlog") {}

private:
    void onOpen() override { log_.request(openScope_); }

    RobLogList log_{clip("listHolder")};
};

}  // namespace korvale
