#pragma once

#include "data/bags/Gear.h"
#include "ui/cells/PlayerIconItemBase.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace korvale {

// A piece of equipment or an endorsement card: its name, its level and a line for each attribute ("tfAttr1"…). Its
// skin is `row.gear` of the theme, or a part with the same children.
class PlayerAttrItem : public PlayerIconItemBase {
public:
    explicit PlayerAttrItem(Skin skin);

    void show(const PlayerEquipInfo& equip);
    void show(const AdCardItemInfo& card);
    void clean() override;

private:
    void tell(std::string_view name, std::int32_t level, std::string_view attributes);

    rt::TextField &name_ = text("nameTxt"), &level_ = text("lvMark/lvTxt");
    rt::Clip& exclusive_ = clip("mcZS");
    std::vector<rt::TextField*> lines_;
};

}  // namespace korvale
