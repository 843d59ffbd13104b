#pragma once

#include "data/club/UnionInfo.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

namespace korvale {

// The club's log, the latest entry first.
class UnionLogView final : public PopUpPanel {
public:
    UnionLogView();

private:
    void onOpen() override;
    void refresh() override;

    ScrollList<BaseView, UnionLogInfo, &UnionLogInfo::time> logs_;
};

}  // namespace korvale
