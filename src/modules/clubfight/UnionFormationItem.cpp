/*
 * Draws one position, either with its member or as a free place. The type of the battlefield
 * decides between the large portrait and the small head, and the user's own name is highlighted.
 */
#include "modules/clubfight/UnionFormationItem.h"

#include "data/ThemeColour.h"
#include "data/user/UserData.h"
#include "runtime/text/TextField.h"

namespace korvale {

void UnionFormationItem::show(const UnionFightMemberInfo& slot, bool selected) {
    const bool taken = slot.isOccupied(), own = slot.user.id == UserData::instance().userInfo.id;
    text("txtName").setText(taken ? slot.user.name : "无球员参加");
    // The user's own colour comes before that of other members, and a free place gets a third one.
    text("txtName").setTextColour(own ? themeColour("hi") : taken ? themeColour("text") : themeColour("text2"));
    text("txtFight").setText(std::to_string(slot.user.fight));
    text("txtFight").setTextColour(taken ? themeColour("hi") : themeColour("text3"));
    // Positions count from 0, so position 0 is shown as 1.
    text("pos/txtPos").setText(std::to_string(slot.position + 1));
    part("pos").setVisible(slot.type != GameDefine::UNION_FIGHT_MASTER);
    part("mcHeadDefault").setVisible(!taken);
    part("mcSelect").setVisible(taken && selected);
    // The tiles of masters and huge stars are enlarged.
    const bool large = slot.type == GameDefine::UNION_FIGHT_MASTER || slot.type == GameDefine::UNION_FIGHT_HUGE;
    part("large").setVisible(taken && large);
    // At most one of the two pictures is given an image, and a free place gives one to neither,
    // which clears what a reused row showed before.
    portrait_.show(taken && large ? slot.user.icon : "");
    head_.show(taken && !large ? slot.user.iconUrl() : "");
}

}  // namespace korvale
