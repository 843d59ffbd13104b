/*
 * Lists the applicants and sends the leader's answers. Data flows from UnionData::applyList()
 * through refresh() into the rows, and a click goes back through answer() to UnionData. Nothing is
 * removed from the list here: the rows change when a notifier reports new data and refresh() runs
 * again.
 */
#include "modules/club/UnionApplyView.h"

#include "data/Notifiers.h"
#include "data/club/UnionData.h"
#include "ui/tips/SimpleTips.h"

namespace korvale {

void UnionApplyItemView::show(const UnionMemberInfo& applicant, ListRowState place) {
    text("txtName").setText(applicant.name);
    text("txtFight").setText(std::to_string(applicant.fight));
    text("txtLogin").setText(timeAgoText(applicant.lastLogin));
    // Rows with an odd index get a background, so that neighbours can be told apart.
    part("bg").setVisible(place.index % 2 == 1);
    for (HButton* button : {&agree, &refuse}) button->setUsable(UnionData::instance().isLedByPlayer());
    icon_.show(applicant.iconUrl());
}

UnionApplyView::UnionApplyView()
    : PopUpPanel("assets.union.ApplySkin"),
      applicants_(
          clip("listHolder"), {.padding = 4, .selectable = false}, [this] { return makeRow(); },
          [](UnionApplyItemView& row, const UnionMemberInfo& applicant, ListRowState place) {
              row.show(applicant, place);
          }) {}

std::unique_ptr<UnionApplyItemView> UnionApplyView::makeRow() {
    auto row = std::make_unique<UnionApplyItemView>();
    // The handlers capture the row and not an applicant, because a row is created empty and filled
    // later through show(). answer() finds out at the click whom the row stands for.
    row->agree.clicked.connect(scope_, [this, row = row.get()] { answer(*row, true); });
    row->refuse.clicked.connect(scope_, [this, row = row.get()] { answer(*row, false); });
    return row;
}

void UnionApplyView::onOpen() {
    UnionNotifier& notifier = UnionNotifier::e();
    // These two signals carry no argument while the next three pass a member, so they need
    // handlers of different types.
    for (auto* changed : {&notifier.onGetJoinApplyList, &notifier.onDelApplyJoinLog})
        changed->connect(openScope_, [this] { refresh(); });
    for (auto* changed : {&notifier.onUserApplyJion, &notifier.onAddMember, &notifier.onMemberJobChange})
        changed->connect(openScope_, [this](const UnionMemberInfo&) { refresh(); });
    notifier.onSelfExitUnionSuccess.connect(openScope_, [this] { close(); });
    refresh();
}

void UnionApplyView::refresh() {
    applicants_.update(UnionData::instance().applyList());
}

void UnionApplyView::answer(const UnionApplyItemView& row, bool agree) {
    // Checked again at the click, since the leadership can have changed after the row was drawn.
    if (!UnionData::instance().isLedByPlayer()) return SimpleTips::showTips("你没有权限操作");
    UnionData::instance().answerApply(applicants_[applicants_.indexOf(row)].id, agree);
}

}  // namespace korvale
