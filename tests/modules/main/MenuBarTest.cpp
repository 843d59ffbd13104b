/*
 * Hides and shows the first of three buttons and checks that the others close the gap and return,
 * with a badge following its button.
 */
#include "modules/main/MenuBar.h"
#include "ui/TestHud.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(ButtonRow, ClosesGapsAndMovesBadges) {
    TestHud game;
    BaseView screen("com.app.main");
    HButton activity(screen.clip("activityBtn")), first(screen.clip("firstRechargeBtn")),
        recharge(screen.clip("rechargeBtn"));
    rt::DisplayObject& badge = screen.part("firstRechargeTag");
    // Recorded before the row changes anything, as the expected places derive from them.
    const float firstPlace = activity.content().x(), secondPlace = first.content().x(), badgePlace = badge.x();
    ButtonRow row;
    row.add(activity);
    row.add(first, &badge);
    row.add(recharge);

    activity.setVisible(false);
    row.repack();
    EXPECT_EQ(first.content().x(), firstPlace);
    // The badge moves by the same distance as its button, so its offset stays the same.
    EXPECT_EQ(badge.x(), badgePlace - secondPlace + firstPlace);
    EXPECT_EQ(recharge.content().x(), secondPlace);

    activity.setVisible(true);
    row.repack();
    EXPECT_EQ(first.content().x(), secondPlace);
    EXPECT_EQ(badge.x(), badgePlace);
}

}  // namespace
}  // namespace korvale
