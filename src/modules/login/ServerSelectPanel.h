#pragma once

#include "data/tables/ChannelConfig.h"
#include "ui/module/ModuleView.h"

#include <memory>
#include <span>
#include <vector>

namespace korvale {

// The list of game servers. A tapped row is shown above it, and chosen when the player confirms.
class ServerSelectPanel final : public ModuleView {
public:
    ServerSelectPanel();
    ~ServerSelectPanel() override;

    void open(std::span<const ServerZoneVo> zones, const ServerZoneVo& selected);
    rt::Signal<const ServerZoneVo&> chosen;

private:
    void select(const ServerZoneVo& zone);
    void close() { PopLayerManager::instance().closePanel(*this); }

    rt::TextField &tfRank_ = text("tfRank"), &tfName_ = text("tfName");
    rt::Clip& container_ = clip("container");
    HButton confirmBtn_{clip("btnConfirm")};
    std::vector<std::unique_ptr<BaseView>> rows_;
    ServerZoneVo selectedZone_;
};

}  // namespace korvale
