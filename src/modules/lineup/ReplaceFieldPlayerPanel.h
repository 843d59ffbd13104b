#pragma once

#include "modules/lineup/ElevenView.h"
#include "ui/control/LevelLockButton.h"
#include "ui/control/TabPanel.h"
#include "ui/guide/GuideLabel.h"

#include <memory>

namespace korvale {

// The page on which the user arranges the eleven, or has the best one selected.
class ReplaceFieldPlayerPanel final : public IPanel {
public:
    explicit ReplaceFieldPlayerPanel(LineupDraft& draft);

    void show() override;

    ElevenView& eleven() { return eleven_; }

private:
    void recommend();
    void showBenchHint();

    LineupDraft& draft_;
    ElevenView eleven_;
    HButton recommendBtn_{clip("recommendBtn")}, playerListBtn_{clip("playerListBtn")};
    HButton tacticsBtn_{clip("tacticsBtn")}, benchBtn_{clip("benchBtn")};
    LevelLockButton benchLock_;
    std::unique_ptr<GuideLabel> benchHint_;
    bool benchHintShown_ = false;
};

}  // namespace korvale
