#pragma once

#include "data/squad/GrowthRules.h"
#include "data/squad/LineupInfo.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"

#include <functional>
#include <optional>
#include <vector>

namespace korvale {

// The panel on which the player chooses who or what is given for a step of one of his players, whose level and power
// change to what they will be, and back.
class BaseUpPlayerPanel : public PopUpPanel {
public:
    // Told once it has gone; null: the step wasn't confirmed.
    using Answered = std::function<void(const std::vector<PlayerPtr>* materials)>;
    void ask(const PlayerPtr& player, Answered answered);

protected:
    BaseUpPlayerPanel(GrowthStep step, Skin skin, int columns, float padding);

    void onOpen() override;
    void onClose() final;

    virtual void chosen(int index) = 0;     // an entry of the list was tapped, and is selected or no longer
    virtual void listed() = 0;              // the list has gained or lost entries
    virtual std::int32_t cost() const = 0;  // in euro
    virtual bool isReady() const = 0;       // says why not, if that isn't seen
    void startPreview(const PlayerInfo& future);
    void stopPreview();

    const PlayerInfo& player() const { return *player_; }

    const GrowthStep step_;
    ScrollList<ItemCell, PlayerPtr, &PlayerInfo::id> list_;
    PlayerAvatarCard card_;
    HButton upBtn_{clip("upBtn")};

private:
    struct Figures {
        std::string level, power;
    };
    static Figures figuresOf(const PlayerInfo& player);
    void write(const Figures& figures);
    void fade(bool toFuture);
    void confirm();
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
