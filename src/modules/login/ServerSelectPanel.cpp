#include "modules/login/ServerSelectPanel.h"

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
    zones_.clicked.connect(scope_, [this](int index) { select(zones_[index]); });
    confirmBtn_.clicked.connect(scope_, [this] {
        close();
        chosen.emit(selectedZone_);
    });
}

void ServerSelectPanel::open(const std::vector<ServerZoneVo>& zones, const ServerZoneVo& selected) {
    zones_.setData(zones);
    zones_.select(selected.zoneId);
    select(selected);
    PopUpPanel::open();
}

void ServerSelectPanel::select(const ServerZoneVo& zone) {
    selectedZone_ = zone;
    tfRank_.setText(std::to_string(zone.zoneId));
    tfName_.setText(zone.zoneName);
}

}  // namespace korvale
