#pragma once

#include "modules/players/BaseUpPlayerPanel.h"

#include <array>
#include <optional>
#include <string_view>

namespace korvale {

// The panel for upgrades that take items and often other players: star, stage, evolution and breakthrough.
class StarCardSelectPanel final : public BaseUpPlayerPanel {
public:
    explicit StarCardSelectPanel(GrowthStep step);

private:
    struct NeedView {  // an item that the upgrade takes
        NeedView(BaseView& panel, std::string_view place, std::int32_t goods, std::array<std::string_view, 4> parts);
        bool show(std::int32_t needed);  // returns whether there is enough

        rt::DisplayObject& place;
        std::int32_t goods;
        rt::TextField &owned, &wanted;
        rt::Clip& line;
        ItemCell icon;
    };

    void onOpen() override;
    void selectionChanged(int index) override;
    void listChanged() override;
    std::int32_t cost() const override { return needs_.euro; }
    bool isReady() const override;
    void showNeeds();
    void showChange(std::string_view label, std::int32_t before, std::int32_t after);

    GrowthRules::Needs needs_;
    bool isChosen_ = false;  // enough players are selected
    NeedView starCards_, stageCards_;
    std::optional<HButton> scoutBtn_;  // belongs to the frame for this step
};

}  // namespace korvale
