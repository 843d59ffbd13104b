/*
 * Shows the zones in a grid and remembers the one last tapped, or the one given to open() if none
 * was. Only the confirm button reports the choice, after closing the panel.
 */
#include "modules/login/ServerSelectPanel.h"

#include "data/ThemeColour.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

constexpr int columns = 4;

std::string numberOf(const ServerZoneVo& zone) {
    return fmt::format("{}区", zone.zoneId);
}

void fillGate(BaseView& gate, const ServerZoneVo& zone, ListRowState place) {
    gate.text("tfRank").setText(numberOf(zone));
    gate.text("tfName").setText(zone.zoneName);
    gate.part("selectMark").setVisible(place.selected);
    gate.text("tfRank").setTextColour(place.selected ? themeColour("night") : themeColour("text"));
}

}  // namespace

ServerSelectPanel::ServerSelectPanel()
    : PopUpPanel("com.app.login.select"), zones_(gates_, {.colNum = columns}, "com.app.login.serveritem", fillGate) {
    zones_.clicked.connect(scope_, [this](int index) { select(zones_[index]); });
    confirmBtn_.clicked.connect(scope_, [this] {
        close();
        chosen.emit(selectedZone_);
    });
}

void ServerSelectPanel::open(const std::vector<ServerZoneVo>& zones, const ServerZoneVo& selected) {
    // Centres a short list, and enlarges one or two entries.
    const auto side = float(std::clamp<std::size_t>(zones.size(), 1, columns));
    // With a width of 800 a column is 200 wide. Two zones at scale 1.5 take 600, so the grid moves
    // right by half of the remaining 200, that is 100. Four or more fill the width and don't move.
    const float scale = side <= 2 ? 1.5f : 1, gate = size_.x / columns;
    const bool oneRow = zones.size() <= columns;
    gates_.setScale(scale);
    gates_.setPosition(place_ + rt::Point{size_.x - gate * side * scale, oneRow ? size_.y - gate * scale : 0} * 0.5f);
    zones_.setData(zones);
    zones_.select(selected.zoneId);
    // Fills the fields above the list and makes this zone the choice, so confirming without a tap
    // emits it.
    select(selected);
    PopUpPanel::open();
}

void ServerSelectPanel::select(const ServerZoneVo& zone) {
    selectedZone_ = zone;
    tfRank_.setText(numberOf(zone));
    tfName_.setText(zone.zoneName);
}

}  // namespace korvale
