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

// A player takes a step on the stage of joy: he trains until the server has answered, then the ribbon says how it went,
// and beside him stands what has grown. Who has failed keeps what he had.
class UpResultPanel final : public PopUpPanel {
public:
    UpResultPanel();

    // A player as he counts in a line-up.
    struct PlayerSnapshot {
        PlayerSnapshot(const PlayerInfo& player, const LineupInfo& lineup);
        PlayerInfo player;
        std::int32_t power;
        PlayerProperty attributes;
    };
    void train(const PlayerSnapshot& player, const LineupInfo& lineup);

    struct Result {
        GrowthStep step;
        std::optional<PlayerSnapshot> after;  // none: he has failed
    };
    // Shown once the ribbon is full; `closed`, if the way goes on, is told when the panel has gone.
    void tell(Result result, std::function<void()> closed = {});

private:
    rt::DisplayObject* backdrop() override { return &stage_->content(); }
    void onOpen() override;
    void onClose() override;

    void fillRibbon();
    void hurry();
    void celebrate();
    void playLevelBar();
    void cheer(rt::Point at);
    void grow();  // his card shows what he has reached
    void rest();  // everything is seen as it is now
    void listChange();
    void showCard(const PlayerInfo& player);

    // A value that grows, in a row of the list.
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
    float filled_ = 0;  // of the ribbon
    PlayerAvatarCard card_;
    StarRow stars_{clip("stars")};
    LevelUpBar levelBar_{part("expBar"), clip("levels/showClip"), clip("levels/hideClip")};
    std::vector<Row> rows_;
    HButton completeBtn_{clip("completeBtn")};
    rt::Scope running_;
};

}  // namespace korvale
