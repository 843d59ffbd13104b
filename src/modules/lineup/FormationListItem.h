#pragma once

#include "modules/lineup/LineupDraft.h"
#include "ui/pitch/FormationDiagram.h"
#include "ui/view/BaseView.h"

#include <string>
#include <vector>

namespace korvale {

// One of the seven formations, at the level that the club has reached.
struct FormItemData {
    static std::vector<FormItemData> all(const LineupDraft& draft);
    static FormItemData of(std::int32_t formID, const LineupDraft& draft);

    static constexpr const char* notEnoughMen = "此阵形某些位置上没有足够的球员";
    std::string levelName() const;

    std::int32_t formID = 0;
    std::int32_t lv = 0;   // 0: not owned
    bool fillable = true;  // the club has somebody for each place

    friend bool operator==(const FormItemData&, const FormItemData&) = default;
};

// A formation in a list, or as a card by itself, which has a rim in the colour of its level.
class FormationListItem final : public BaseView {
public:
    explicit FormationListItem(Skin skin = "assets.player.FormItemView") : BaseView(std::move(skin)) {}

    void show(const FormItemData& data, bool selected = false);

private:
    const float width_ = clip("figure").width();
    FormationDiagram& figure_ = FormationDiagram::in(clip("figure"));
};

}  // namespace korvale
