#pragma once

#include "data/squad/GrowthRules.h"
#include "data/squad/LineupInfo.h"
#include "modules/players/StarRow.h"
#include "ui/Screens.h"
#include "ui/celebration/CelebrationStage.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/tips/LevelUpBar.h"

#include <functional>
#include <optional>
#include <vector>

namespace korvale {

// Shows the upgrade of a player: a training animation until the server has answered, then success or failure and a list
// of the improved values.
class UpResultPanel final : public PopUpPanel {
public:
    UpResultPanel();

    // A player's values in a line-up.
    struct PlayerSnapshot {
        PlayerSnapshot(const PlayerInfo& player, const LineupInfo& lineup);
        PlayerInfo player;
        std::int32_t power;
        PlayerProperty attributes;
    };
    void train(const PlayerSnapshot& player, const LineupInfo& lineup);

    struct Result {
        GrowthStep step;
        std::optional<PlayerSnapshot> after;  // empty: the upgrade has failed
    };
    // Shows the result as soon as the ribbon is full. `closed` is called after the panel has closed.
    void showResult(Result result, std::function<void()> closed = {});

    rt::Signal<> leaving;  // emitted while the stage still covers the screen

private:
    rt::DisplayObject* backdrop() override { return &stage_->content(); }
    void onOpen() override;
    void onClose() override;

    void fillRibbon();
    void skipAhead();
    bool isLevelUnchanged() const;  // training that doesn't reach the next level
    void celebrate();
    void playLevelBar();
    void cheer(rt::Point at);
    void grow();             // shows the upgraded card
    void finishAnimation();  // skips to the end of the animation
    void listChange();
    void showCard(const PlayerInfo& player);

    // A row of the list, with a value before and after the upgrade.
    struct Row {
        rt::Clip& row;
        rt::TextField &before, &now, &more;
        float x;
        std::int32_t from = 0, to = 0;
    };
    Row rowOf(std::string_view name);

    std::shared_ptr<CelebrationStage> stage_ = CelebrationStage::shared();
    const LineupInfo* lineup_ = nullptr;
    std::optional<PlayerSnapshot> before_;
    std::optional<Result> result_;
    std::function<void()> closed_;
    bool isRunning_ = false;
    float filled_ = 0;  // fraction of the ribbon
    PlayerAvatarCard card_;
    StarRow stars_{clip("stars")};
    LevelUpBar levelBar_{part("expBar"), clip("levels/showClip"), clip("levels/hideClip")};
    std::vector<Row> rows_;
    HButton completeBtn_{clip("completeBtn")};
    rt::Scope running_;
};

}  // namespace korvale
