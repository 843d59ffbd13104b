#include "modules/clubfight/UnionFormationItem.h"

#include "runtime/text/TextField.h"

namespace korvale {

void UnionFormationItem::show(const UnionFightMemberInfo& slot, bool selected) {
    const bool taken = slot.isOccupied();
    text("txtName").setText(taken ? slot.user.name : "无球员参加");
    text("txtName").setTextColour(taken ? 0xF4F7FA : 0xB9C7D3);
    text("txtFight").setText(std::to_string(slot.user.fight));
    text("txtFight").setTextColour(taken ? 0xF9D906 : 0x8FA2B2);
    text("pos/txtPos").setText(std::to_string(slot.position + 1));
    part("pos").setVisible(slot.type != GameDefine::UNION_FIGHT_MASTER);
    part("mcHeadDefault").setVisible(!taken);
    part("mcSelect").setVisible(taken && selected);
    head_.show(taken ? slot.user.iconUrl() : "");
}

}  // namespace korvale
