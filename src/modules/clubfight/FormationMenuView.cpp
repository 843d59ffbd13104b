/*
 * Lets a member be appointed to a position in the club fight. show() remembers the member and sets
 * up one button for each entry of the table; appoint() then turns the chosen entry into a type and
 * position and sends the change. A member already among the stars is passed on to the second
 * pop-up, which offers the star positions one by one.
 */
#include "modules/clubfight/FormationMenuView.h"

#include "data/ErrorCodes.h"
#include "data/club/UnionFightData.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"

#include <array>

namespace korvale {
namespace {

struct Entry {
    const char* label;
    std::int32_t type, position;  // -1: the first free position
};
// The order is binding: entry i belongs to the skin's button "btn" plus i, and i is what the click
// passes to appoint().
constexpr std::array entries{Entry{"委任替补席", GameDefine::UNION_FIGHT_SUBSTITUTES, 0},
                             Entry{"委任明星赛", GameDefine::UNION_FIGHT_STAR, -1},
                             Entry{"委任巨星赛1", GameDefine::UNION_FIGHT_HUGE, 0},
                             Entry{"委任巨星赛2", GameDefine::UNION_FIGHT_HUGE, 1},
                             Entry{"委任巨星赛3", GameDefine::UNION_FIGHT_HUGE, 2},
                             Entry{"委任大师赛", GameDefine::UNION_FIGHT_MASTER, 0}};

// Position counts only for the HUGE type, which has an entry for each of its three positions. A
// member at HUGE position 1 matches only the entry with position 1, while a substitute at position
// 4 still matches the substitutes' entry, whose position is 0.
bool isThere(const UnionFightMemberInfo& member, const Entry& entry) {
    return member.type == entry.type &&
           (entry.type != GameDefine::UNION_FIGHT_HUGE || member.position == entry.position);
}

}  // namespace

UnionFormationChangeView::UnionFormationChangeView()
    : PopUpPanel("assest.union.unionFormationChangeView"),
      stars_(clip("mcContent"), {.colNum = 6, .padding = 30},
             [](UnionFormationItem& item, const UnionFightMemberInfo& slot, ListRowState place) {
                 item.show(slot, place.selected);
             }) {
    stars_.clicked.connect(scope_, [this](int index) {
        const UnionFightMemberInfo& place = stars_[index];
        // The member's own position changes nothing, and the pop-up stays open for another choice.
        if (place.user.id == userId_) return;
        UnionFightData::instance().signupChange(place.type, userId_, place.position);
        close();
    });
}

void UnionFormationChangeView::show(const UnionFightMemberInfo& member) {
    userId_ = member.user.id;
    stars_.setData(UnionFightData::instance().getSlots(GameDefine::UNION_FIGHT_STAR));
    // The position serves as the list index, so getSlots() has to return the slots in order of
    // position.
    stars_.select(member.position);
    open();
}

FormationMenuView::FormationMenuView() : PopUpPanel("assest.union.unionFightFormationMenu") {
    for (std::size_t i = 0; i < entries.size(); ++i) {
        buttons_.push_back(std::make_unique<HButton>(clip(fmt::format("btn{}", i))));
        buttons_[i]->clicked.connect(scope_, [this, i] { appoint(i); });
    }
}

void FormationMenuView::show(const UnionFightMemberInfo& member, bool mayAppoint) {
    // Kept as a copy, since appoint() needs it after this call has returned.
    member_ = member;
    for (std::size_t i = 0; i < entries.size(); ++i) {
        const bool star = entries[i].type == GameDefine::UNION_FIGHT_STAR;
        buttons_[i]->setLabel(star && member.type == GameDefine::UNION_FIGHT_STAR ? "明星赛调阵容" : entries[i].label);
        // Without the right to appoint, all buttons stay enabled but unusable, so a click still
        // reaches appoint() and gets the error message. With it, the member's present place is
        // disabled, except the star entry, which leads to the change of position.
        buttons_[i]->setEnabled(!mayAppoint || star || !isThere(member, entries[i]));
        buttons_[i]->setUsable(mayAppoint && buttons_[i]->enabled());
    }
    text("txtName").setText(member.user.name);
    text("txtLv").setText(fmt::format("LV.{}", member.user.lv));
    text("txtFight").setText(std::to_string(member.user.fight));
    head_.show(member.user.iconUrl());
    open();
}

void FormationMenuView::appoint(std::size_t entry) {
    if (!buttons_[entry]->usable()) return MsgBox::showErrorMsgBox(errors::NoRight);
    close();
    const auto& [label, type, place] = entries[entry];
    if (type == GameDefine::UNION_FIGHT_STAR && member_.type == type) return stars_.show(member_);
    UnionFightData& fight = UnionFightData::instance();
    // A negative place asks for the first free position of that type; if the result is negative
    // too, the type is full and nothing is sent.
    const std::int32_t position = place < 0 ? fight.firstFreePosition(type) : place;
    if (position < 0)
        return SimpleTips::showTips(fmt::format("{}位置已满!", GameDefine::UNION_FIGHT_STRING[std::size_t(type)]));
    fight.signupChange(type, member_.user.id, position);
}

}  // namespace korvale
