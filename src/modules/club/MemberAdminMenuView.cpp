/*
 * Shows one club member in a pop-up and carries out the action chosen there. openFor() stores the
 * member's id, and refresh() looks the member up again whenever a job or friendship changes. Both
 * refresh() and choose() derive the actions from entriesFor(), so a button's label and its effect
 * follow the same order. The pop-up closes when the member leaves the club, when the player does,
 * or after an action.
 */
#include "modules/club/MemberAdminMenuView.h"

#include "data/Markup.h"
#include "data/Notifiers.h"
#include "data/club/UnionData.h"
#include "data/social/FriendData.h"
#include "modules/friend/Unfriend.h"
#include "ui/module/ModuleManager.h"
#include "ui/msgbox/MsgBox.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <iterator>
#include <vector>

namespace korvale {
namespace {

using UnionRules::RoleAction;

// The question is a format string whose {} takes the member's name. A null question means that the
// action runs at once, and then yes is unused.
struct Entry {
    const char* label;
    RoleAction action;
    const char *question = nullptr, *yes = nullptr;  // for actions that the player can't undo himself
};
// The order here is the order on the buttons, because filtering keeps it.
constexpr std::array entries{
    Entry{"转让盟主", RoleAction::GiveLeadership, "确定要把盟主之位转让给{}？\n你将成为普通成员", "转 让"},
    Entry{"转让副盟主", RoleAction::GiveDeputyship, "确定要把副盟主之位转让给{}？\n你将成为普通成员", "转 让"},
    Entry{"开除成员", RoleAction::Dismiss, "确定要把{}开除出联盟？", "开 除"},
    Entry{"设为成员", RoleAction::MakeMember}, Entry{"设为副盟主", RoleAction::MakeDeputy}};

constexpr std::size_t always = 2;  // buttons that are always shown: profile and friendship

// Returns the actions that the player's job allows on a member.
std::vector<Entry> entriesFor(std::int32_t userId) {
    const UnionData& club = UnionData::instance();
    // Either can be null, for instance once the member has left. The result is then empty, which
    // callers rely on as a sign that there is nothing to do.
    const UnionMemberInfo *self = club.self(), *member = club.getMember(userId);
    std::vector<Entry> allowed;
    if (self && member)
        std::ranges::copy_if(entries, std::back_inserter(allowed), [&](const Entry& entry) {
            return UnionRules::mayAct(self->job, entry.action, member->job);
        });
    return allowed;
}

}  // namespace

MemberAdminMenuView::MemberAdminMenuView() : PopUpPanel("assest.union.unionMemberAdminSkin") {
    for (std::size_t i = 0; i < buttons_.size(); ++i) buttons_[i].clicked.connect(scope_, [this, i] { choose(i); });
}

void MemberAdminMenuView::openFor(std::int32_t userId) {
    // Must come before open(), as onOpen() fills the panel for this id.
    userId_ = userId;
    open();
}

void MemberAdminMenuView::onOpen() {
    UnionNotifier& notifier = UnionNotifier::e();
    notifier.onMemberJobChange.connect(openScope_, [this](const UnionMemberInfo&) { refresh(); });
    notifier.onDelMember.connect(openScope_, [this](const UnionMemberInfo& gone) {
        if (gone.id == userId_) close();
    });
    notifier.onSelfExitUnionSuccess.connect(openScope_, [this] { close(); });
    FriendNotifier::e().onAddFriendPush.connect(openScope_, [this](std::int32_t) { refresh(); });
    FriendNotifier::e().onDelFriendPush.connect(openScope_, [this](std::int32_t) { refresh(); });
    refresh();
}

void MemberAdminMenuView::refresh() {
    const UnionMemberInfo* member = UnionData::instance().getMember(userId_);
    // Keeps the last texts if the member is no longer known.
    if (!member) return;
    text("txtName").setText(member->name);
    text("txtLv").setText(fmt::format("等级 {}", member->lv));
    text("txtFight").setText(std::to_string(member->fight));
    text("txtJob").setText(member->jobName());
    icon_.show(member->iconUrl());
    // choose() asks isFriend() again on a click, so the button does what the current state calls
    // for.
    buttons_[1].setLabel(FriendData::instance().isFriend(userId_) ? "删除好友" : "加为好友");
    const std::vector<Entry> entries = entriesFor(userId_);
    part("team").setVisible(entries.empty());
    // With two allowed actions, buttons 2 and 3 get their labels and button 4 is hidden.
    for (std::size_t i = always; i < buttons_.size(); ++i) {
        buttons_[i].setVisible(i - always < entries.size());
        if (buttons_[i].visible()) buttons_[i].setLabel(entries[i - always].label);
    }
}

void MemberAdminMenuView::choose(std::size_t button) {
    FriendData& friends = FriendData::instance();
    if (button == 0) return ModuleManager::instance().open(ModuleIds::OtherUserInfoModule, userId_);
    if (button == 1) return friends.isFriend(userId_) ? askToUnfriend(openScope_, userId_) : friends.addFriend(userId_);
    // Computed anew from the current jobs. The list can be shorter than when the buttons were
    // labelled, hence the range check.
    const std::vector<Entry> entries = entriesFor(userId_);
    if (button - always >= entries.size()) return;
    const Entry& entry = entries[button - always];
    // The action is copied because entry refers to a local vector, which is gone by the time the
    // message box is answered.
    const auto act = [this, action = entry.action] {
        UnionData::instance().act(userId_, action);
        close();
    };
    if (!entry.question) return act();
    // Can't be null here: without the member, entriesFor() returns an empty list and the range
    // check has already left.
    const UnionMemberInfo* member = UnionData::instance().getMember(userId_);
    // The message is read as markup, so the name is escaped first; a "<" in it would otherwise be
    // taken for a tag. The highlight is added afterwards to keep its own tags intact.
    const std::string name = highlight(escapeMarkup(member->name));
    MsgBox::showMsgBox(
        openScope_, {.message = fmt::format(fmt::runtime(entry.question), name), .buttonLabels = {"取 消", entry.yes}},
        [act](int chosen) {
            // Button 0 cancels and button 1 confirms, in the order of buttonLabels.
            if (chosen == 1) act();
        });
}

}  // namespace korvale
