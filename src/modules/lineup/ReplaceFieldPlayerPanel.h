#pragma once

#include "modules/lineup/ElevenView.h"
#include "ui/control/LevelLockButton.h"
#include "ui/control/TabPanel.h"
#include "ui/guide/GuideLabel.h"

#include <memory>

namespace korvale {

// The page on which the player puts up his eleven, or lets the game recommend the best ones.
class ReplaceFieldPlayerPanel final : public IPanel {
public:
    explicit ReplaceFieldPlayerPanel(LineupDraft& draft);

    void show() override;

    ElevenView& eleven() { return eleven_; }

private:
    void recommend();
    void praiseBench();

    LineupDraft& draft_;
    ElevenView eleven_;
    HButton recommendBtn_{clip("recommendBtn")}, playerListBtn_{clip("playerListBtn")};
    HButton tacticsBtn_{clip("tacticsBtn")}, benchBtn_{clip("benchBtn")};
    LevelLockButton benchLock_;
    std::unique_ptr<GuideLabel> praise_;
    bool praised_ = false;
};

}  // namespace korvale
