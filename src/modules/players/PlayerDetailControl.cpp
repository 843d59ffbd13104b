#include "data/tables/squad/PlayerConfig.h"
#include "modules/players/PlayerDetailView.h"

namespace korvale {
namespace {

// The screen with the details of a footballer, opened with his id in the player table.
class PlayerDetailControl final : public OpenedWith<std::int32_t, FullScreenModuleControl> {
public:
    using OpenedWith::OpenedWith;

private:
    std::string_view background() const override { return "teamblur"; }
    void onOpen() override {
        if (const auto* player = PlayerConfig::instance().getPlayerConfig(data().value_or(0))) view_.show(*player);
    }

    PlayerDetailView view_{clip("facts")};
};

const ModuleClass<PlayerDetailControl> detail("PlayerDetailControl");

}  // namespace
}  // namespace korvale
