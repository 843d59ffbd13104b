#pragma once

#include "modules/lineup/LineupDraft.h"
#include "ui/pitch/FormationDiagram.h"
#include "ui/view/BaseView.h"

#include <string>
#include <vector>

namespace korvale {

// A formation, with the club's level in it.
struct FormItemData {
    static std::vector<FormItemData> all(const LineupDraft& draft);
    static FormItemData of(std::int32_t formID, const LineupDraft& draft);

    static constexpr const char* notEnoughMen = "此阵形某些位置上没有足够的球员";
    std::string levelName() const;

    std::int32_t formID = 0;
    std::int32_t lv = 0;   // 0: not owned
    bool fillable = true;  // the club has a player for each position

    friend bool operator==(const FormItemData&, const FormItemData&) = default;
};

// A formation in a list, or as a single card with a rim in the colour of its level.
class FormationListItem final : public BaseView {
public:
    explicit FormationListItem(Skin skin = "assets.player.FormItemView") : BaseView(std::move(skin)) {}

    void show(const FormItemData& data, bool selected = false);

private:
    const float width_ = clip("figure").width();
    FormationDiagram& figure_ = FormationDiagram::in(clip("figure"));
};

}  // namespace korvale
