#include "modules/login/ServerSelectPanel.h"

#include <algorithm>

namespace korvale {

namespace {

void fillRow(BaseView& row, const ServerZoneVo& zone, ListPlace place) {
    row.text("tfRank").setText(std::to_string(zone.zoneId));
    row.text("tfName").setText(zone.zoneName);
    row.part("bg").setVisible(place.index % 2 == 1);
    row.part("selectMark").setVisible(place.selected);
    row.clip("mcState");  // rests on its first frame: no state is shown
}

}  // namespace

ServerSelectPanel::ServerSelectPanel()
    : PopUpPanel("com.app.login.select"), zones_(clip("container"), {}, "com.app.login.serveritem", fillRow) {
    zones_.clicked.connect(scope_, [this](int index) { select(zones_.data()[std::size_t(index)]); });
    confirmBtn_.clicked.connect(scope_, [this] {
        close();
        chosen.emit(selectedZone_);
    });
}

void ServerSelectPanel::open(const std::vector<ServerZoneVo>& zones, const ServerZoneVo& selected) {
    zones_.setData(zones);
    const auto at = std::ranges::find(zones, selected.zoneId, &ServerZoneVo::zoneId);
    if (at != zones.end()) {
        zones_.selectIndex(int(at - zones.begin()));
        zones_.scrollToIndex(int(at - zones.begin()));
    }
    select(selected);
    PopUpPanel::open();
}

void ServerSelectPanel::select(const ServerZoneVo& zone) {
    selectedZone_ = zone;
    tfRank_.setText(std::to_string(zone.zoneId));
    tfName_.setText(zone.zoneName);
}

}  // namespace korvale
