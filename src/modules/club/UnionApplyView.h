/*
 * Declares the pop-up with the club's applicants and the row that shows one of them. The view
 * creates the rows, connects their buttons and lets its list fill them.
 */
#pragma once

#include "data/club/UnionInfo.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

namespace korvale {

// A row of the list. It displays an applicant but doesn't remember who it is.
class UnionApplyItemView final : public BaseView {
public:
    UnionApplyItemView() : BaseView("assest.union.unionApplyItem") {}

    void show(const UnionMemberInfo& applicant, ListRowState place);

    // Public because the view that owns the list connects them.
    HButton agree{clip("agreeBtn")}, refuse{clip("refuseBtn")};

private:
    PictureSlot icon_{picture("icon")};
};

// The applicants who want to join the club.
class UnionApplyView final : public PopUpPanel {
public:
    UnionApplyView();

private:
    void onOpen() override;
    void refresh() override;
    std::unique_ptr<UnionApplyItemView> makeRow();
    void answer(const UnionApplyItemView& row, bool agree);

    // The applicant's id is the key of an item.
    ScrollList<UnionApplyItemView, UnionMemberInfo, &UnionMemberInfo::id> applicants_;
};

}  // namespace korvale
