/*
 * Shows the club's players as a row of cards and leads from a tapped card to the line-up screen.
 * The list is read again at each opening, and both the cards and the taps refer to it by index.
 */
#include "data/squad/FormationData.h"
#include "modules/lineup/LineupTab.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/list/HDisplayObjectList.h"

namespace korvale {
namespace {

// The screen of all players of the club, as a row of cards.
class PlayerListControl final : public FullScreenModuleControl {
public:
    explicit PlayerListControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        cards_.look.minScale = 0.7f;
        cards_.look.pageSize = 5;
        cards_.clickItem.connect(scope_, [this](int index) { develop(players_[std::size_t(index)]); });
    }

private:
    std::string_view background() const override { return "team"; }
    void onOpen() override {
        // Kept as a member because the card function and clickItem look players up by index;
        // changing its order without showing the cards again would open the wrong player.
        players_ = FormationData::instance().players();
        cards_.show(int(players_.size()), [this](int index) {
            auto card = std::make_shared<PlayerAvatarCard>();
            card->showExpBar = true;
            card->show(*players_[std::size_t(index)], FormationData::instance().lineup());
            return cardOf(std::move(card));
        });
    }
    void develop(const PlayerPtr& player) {
        // This screen is hidden before the line-up module opens on its players tab with the chosen
        // player.
        hide();
        ModuleManager::instance().open(LineupTab::module, {LineupTab::Players, player});
    }

    std::vector<PlayerPtr> players_;
    HDisplayObjectList cards_{clip("listHolder"), {1280, 530}};
};

// Ties the class to its module name when the program starts.
const ModuleClass<PlayerListControl> playerList("PlayerListControl");

}  // namespace
}  // namespace korvale
