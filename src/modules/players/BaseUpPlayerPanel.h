#pragma once

#include "data/squad/GrowthRules.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"

#include <functional>
#include <optional>
#include <vector>

namespace korvale {

// Base of the panels in which the user selects the materials for one upgrade of a player. The player's level and power
// fade between their current values and those after the upgrade.
class BaseUpPlayerPanel : public PopUpPanel {
public:
    // Called after the panel has closed, with the selected materials, or null if the user cancelled.
    using Answered = std::function<void(const std::vector<PlayerPtr>* materials)>;
    void ask(const PlayerPtr& player, Answered answered);

protected:
    BaseUpPlayerPanel(GrowthStep step, Skin skin, int columns, float padding);

    void onOpen() override;
    void onClose() final;

    virtual void selectionChanged(int index) = 0;  // an entry was selected or deselected by a tap
    virtual void listChanged() = 0;                // entries were added or removed
    virtual std::int32_t cost() const = 0;         // in euro
    virtual bool isReady() const = 0;              // shows a message if the reason isn't visible
    void startPreview(const PlayerInfo& future);
    void stopPreview();

    struct Figures {
        std::int32_t level = 0, power = 0;
    };
    const Figures& now() const { return now_; }
    const Figures& future() const { return future_; }  // without a preview, the same as now()

    const PlayerInfo& player() const { return *player_; }

    const GrowthStep step_;
    ScrollList<ItemCell, PlayerPtr, &PlayerInfo::id> list_;
    PlayerAvatarCard card_;
    HButton upBtn_{clip("upBtn")};

private:
    static Figures figuresOf(const PlayerInfo& player);
    void write(const Figures& figures);
    void fade(bool toFuture);
    void confirm();
    void upgrade();
    void showEuro();

    std::optional<HButton> addEuroBtn_;
    PlayerPtr player_;
    Answered answered_;
    bool isConfirmed_ = false;
    Figures now_, future_;
    float seen_ = 1;
    rt::Scope preview_;
};

}  // namespace korvale
