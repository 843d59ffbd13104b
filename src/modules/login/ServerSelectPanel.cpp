#include "modules/login/ServerSelectPanel.h"

namespace korvale {

namespace {

struct ServerListItem final : BaseView {
    ServerListItem(const ServerZoneVo& zone, std::size_t index) : BaseView("com.app.login.serveritem") {
        text("tfRank").setText(std::to_string(zone.zoneId));
        text("tfName").setText(zone.zoneName);
        part("bg").setVisible(index % 2 == 1);
        clip("mcState");
    }
};

}  // namespace

ServerSelectPanel::ServerSelectPanel() : ModuleView("com.app.login.select") {
    confirmBtn_.clicked.connect(scope_, [this] {
        close();
        chosen.emit(selectedZone_);
    });
    if (HButton* button = closeBtn()) button->clicked.connect(scope_, [this] { close(); });
}

ServerSelectPanel::~ServerSelectPanel() = default;

void ServerSelectPanel::open(std::span<const ServerZoneVo> zones, const ServerZoneVo& selected) {
    rows_.clear();
    float y = 0;
    for (const ServerZoneVo& zone : zones) {
        BaseView& row = *rows_.emplace_back(std::make_unique<ServerListItem>(zone, rows_.size()));
        row.setPosition(0, y);
        row.content().clicked.connect([this, zone](rt::PointerEvent&) { select(zone); });
        container_.add(row.content().shared_from_this());
        y += row.height();
    }
    select(selected);
    PopLayerManager::instance().openPanel(*this);
}

void ServerSelectPanel::select(const ServerZoneVo& zone) {
    selectedZone_ = zone;
    tfRank_.setText(std::to_string(zone.zoneId));
    tfName_.setText(zone.zoneName);
}

}  // namespace korvale
