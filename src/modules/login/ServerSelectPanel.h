#pragma once

#include "data/tables/ChannelConfig.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

#include <vector>

namespace korvale {

// The list of game servers. A tapped row is shown above the list; the button confirms the choice.
class ServerSelectPanel final : public PopUpPanel {
public:
    ServerSelectPanel();

    void open(const std::vector<ServerZoneVo>& zones, const ServerZoneVo& selected);
    rt::Signal<const ServerZoneVo&> chosen;

private:
    void select(const ServerZoneVo& zone);

    rt::TextField &tfRank_ = text("tfRank"), &tfName_ = text("tfName");
    HButton confirmBtn_{clip("btnConfirm")};
    rt::Clip& gates_ = clip("container");
    const rt::Point place_ = gates_.position(), size_{gates_.width(), gates_.height()};
    ScrollList<BaseView, ServerZoneVo, &ServerZoneVo::zoneId> zones_;
    ServerZoneVo selectedZone_;
};

}  // namespace korvale
