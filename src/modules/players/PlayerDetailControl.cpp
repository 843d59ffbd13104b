/*
 * Opens the details of the footballer whose id came with the request, and registers this screen
 * under its class name.
 */
#include "data/tables/squad/PlayerConfig.h"
#include "modules/players/PlayerDetailView.h"

namespace korvale {
namespace {

// The screen with the details of a footballer.
class PlayerDetailControl final : public OpenedWith<PlayerDetails, FullScreenModuleControl> {
public:
    using OpenedWith::OpenedWith;

private:
    std::string_view background() const override { return "teamblur"; }
    void onOpen() override {
        // Without data, or with an id the table doesn't have, the view is left unfilled.
        const auto* player = data() ? PlayerConfig::instance().getPlayerConfig(data()->id) : nullptr;
        if (player) view_.show(*player, data()->keys);
    }

    PlayerDetailView view_{clip("facts")};
};

const ModuleClass<PlayerDetailControl> detail("PlayerDetailControl");

}  // namespace
}  // namespace korvale
