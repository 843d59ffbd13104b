#pragma once

#include "data/squad/LineupInfo.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/cells/PlayerInfoButtonTip.h"
#include "ui/tips/LevelUpBar.h"
#include "ui/tips/PlayerUpgradeEffect.h"

#include <array>
#include <functional>
#include <memory>

namespace korvale {

// The result of a step: first his card shows it, then his figures stand beside those that he had.
class UpResultPanel final : public PopUpPanel {
public:
    UpResultPanel();

    struct Result {
        PlayerUpgradeEffect::Kind kind;
        PlayerInfo before, after;
        PlayerProperty attributes;  // that he had before
        const LineupInfo& lineup;
    };
    void show(Result result, std::function<void()> closed);

private:
    void onOpen() override;
    void onClose() override;

    void playLevelBar();
    void playStars();
    void rest();  // everything is seen as it is now

    std::unique_ptr<Result> result_;
    std::function<void()> closed_;
    bool isRunning_ = false;
    PlayerAvatarCard card_;
    PlayerInfoButtonTip newProperty_{clip("change/propertyChangeArea/newProperty")};
    LevelUpBar levelBar_{part("expBar"), clip("levels/showClip"), clip("levels/hideClip")};
    std::array<std::unique_ptr<BaseView>, PlayerAvatarCard::mostStars> stars_;
    HButton completeBtn_{clip("completeBtn")};
    rt::Scope running_;
};

}  // namespace korvale
