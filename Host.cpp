/*
 * Ties a full-screen module to the name "LineupControl"; its tab panel receives one
 * PlayerDevelopPanel, at index 2, so opening the module selects tab 2 straight away.
 */
#include "modules/players/PlayerDevelopPanel.h"
namespace korvale {
namespace {
class LineupControl final : public FullScreenModuleControl {
public:
    explicit LineupControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        tabs_.setPanel(2, std::make_unique<PlayerDevelopPanel>());
    }

private:
    std::string_view background() const override { return "teamblur"; }
    void onOpen() override { tabs_.selectTab(2); }
    TabPanel tabs_{skin()};
};
const ModuleClass<LineupControl> lineup("LineupControl");
}  // namespace
}  // namespace korvale
