/*
 * Asks first and sends the removal only for button 1, the confirming one; a tip follows if the
 * removal succeeded, and any other button changes nothing.
 */
#include "modules/friend/Unfriend.h"

#include "data/social/FriendData.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"

namespace korvale {

void askToUnfriend(rt::Scope& scope, std::int32_t userId) {
    MsgBox::showMsgBox(scope, {.message = "确认删除好友？", .buttonLabels = {"取 消", "确 定"}}, [userId](int button) {
        if (button != 1) return;
        FriendData::instance().removeFriend(userId, [](Outcome outcome) {
            if (outcome.succeeded()) SimpleTips::showTips("删除好友成功");
        });
    });
}

}  // namespace korvale
