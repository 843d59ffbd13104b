#pragma once

#include "ui/celebration/CelebrationStage.h"
#include "ui/module/PopUpPanel.h"
#include "ui/pitch/FormationDiagram.h"
#include "ui/tips/FightChangeTips.h"

#include <memory>
#include <string>
#include <vector>

namespace korvale {

// Celebrates the new level of a formation or a tactic, and lists the improvements.
class LineupLevelUpPanel final : public PopUpPanel {
public:
    LineupLevelUpPanel();

    // Call `wait` with the request: it holds back the message about the club's new power until the panel has closed.
    void wait() { held_ = FightChangeTips::instance().hold(); }
    void giveUp() { held_.reset(); }

    void celebrateFormation(std::int32_t formID, std::int32_t level);
    void celebrateTactics(std::int32_t tacticsId, std::int32_t level);

private:
    struct Gain {
        std::string words{}, now{};  // label with the old value, and the new value
        bool isDemand = false;       // a requirement, which also grows with the level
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
