/*
 * Declares the hall page and the row it uses for a member. The hall owns its list, buttons and
 * pop-ups as plain members, so they live exactly as long as the page. Most members look up their
 * skin parts in their initialisers, which works because the BaseView base is constructed with the
 * skin before them.
 */
#pragma once

#include "data/club/UnionInfo.h"
#include "modules/club/MemberAdminMenuView.h"
#include "modules/club/UnionApplyView.h"
#include "modules/club/UnionChangeDescPanel.h"
#include "modules/club/UnionLogView.h"
#include "ui/control/FillBar.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"

namespace korvale {

class UnionMemberView final : public BaseView {
public:
    UnionMemberView() : BaseView("assest.union.unionMemberItemView") {}

    void show(const UnionMemberInfo& member, ListRowState place);

private:
    PictureSlot icon_{picture("icon")};
};

// The club's hall: its pennant and its members, with a menu for each.
class UnionHallView final : public BaseView {
public:
    explicit UnionHallView(Skin skin);

    void show();
    void hide();

private:
    void refresh() override;
    void unroll();
    void showExp(std::int32_t exp);
    void askToLeave(const char* question, const char* yes);

    rt::DisplayObject& cloth_ = part("cloth");
    FillBar exp_{part("cloth/mcExp")};
    float unrolled_ = 1;  // visible fraction of the pennant
    PictureSlot icon_{picture("cloth/icon")};
    // Rows are keyed by member id, so ids must be unique within the club.
    ScrollList<UnionMemberView, UnionMemberInfo, &UnionMemberInfo::id> members_{
        clip("members/memberList"),
        {.padding = 4, .selectable = false},
        [](UnionMemberView& row, const UnionMemberInfo& member, ListRowState place) { row.show(member, place); }};
    HButton btnApply_{clip("btnApply")}, btnLog_{clip("btnLog")}, btnEditDesc_{clip("btnEditDesc")},
        btnExit_{clip("btnExit")};
    MemberAdminMenuView menu_;
    UnionApplyView applications_;
    UnionLogView log_;
    UnionChangeDescPanel manifesto_;
    // Holds what should last only while the hall is shown; show() and hide() both end it.
    rt::Scope shown_;
};

}  // namespace korvale
