#pragma once

#include "ui/celebration/CelebrationStage.h"
#include "ui/module/PopUpPanel.h"
#include "ui/pitch/FormationDiagram.h"
#include "ui/tips/FightChangeTips.h"

#include <memory>
#include <string>
#include <vector>

namespace korvale {

// A formation or a tactics has reached another level: it stands on the stage of joy, between what has grown.
class LineupLevelUpPanel final : public PopUpPanel {
public:
    LineupLevelUpPanel();

    // From the request on. The club's power is news once the level has been celebrated.
    void wait() { held_ = FightChangeTips::instance().hold(); }
    void giveUp() { held_.reset(); }

    // Wherever the player is by then.
    void tellFormation(std::int32_t formID, std::int32_t level);
    void tellTactics(std::int32_t tacticsId, std::int32_t level);

private:
    void showFormation(std::int32_t formID, std::int32_t level);
    void showTactics(std::int32_t tacticsId, std::int32_t level);
    struct Gain {
        std::string words{}, now{};  // with the value before, and that of the new level
        bool isDemand = false;       // what it asks of the men grows too
    };
    void show(std::string_view name, std::string_view level, std::string_view news, const std::vector<Gain>& gains);

    rt::DisplayObject* backdrop() override { return &stage_->content(); }
    rt::Nanos inputBlockedFor() const override { return rt::Millis{250}; }
    void onOpen() override;
    void onOpened() override;
    void onClose() override { giveUp(); }

    std::shared_ptr<CelebrationStage> stage_ = CelebrationStage::shared();
    FormationDiagram& figure_ = FormationDiagram::in(clip("card/formation/figure"));
    rt::DisplayObject& badge_ = part("badge");
    struct Row {
        rt::Clip& row;
        float x;
        bool seen = false;
    };
    std::vector<Row> rows_;
    FightChangeTips::Hold held_;
};

}  // namespace korvale
