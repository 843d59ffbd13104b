/*
 * Answers the two sign-in requests of the login popups one after the other and checks that the
 * callback runs exactly once, at once or after the daily sign-in is closed.
 */
#include "data/ModelTest.h"
#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "modules/main/LoginPopupFlow.h"
#include "ui/module/ModuleNotifier.h"

#include "account.pb.h"
#include "activity.pb.h"

using namespace korvale;

using LoginPopups = ModelTest;

TEST_F(LoginPopups, CallBackAfterTheDailySignIn) {
    ActivityData activities;
    SignData signs;
    // With cur_sign_day 1 the callback follows the answer directly, while 0 makes it wait.
    const struct {
        const char* signList;
        bool waits;
    } days[] = {{"err_code: 0 cur_sign_day: 1", false}, {"err_code: 0 cur_sign_day: 0", true}};
    for (const auto& day : days) {
        SCOPED_TRACE(day.signList);
        LoginPopupFlow flow;
        int called = 0;
        flow.start([&] { ++called; });
        EXPECT_TRUE(request().starts_with("NewSSignStatusReqMsg"));
        EXPECT_EQ(host.waiting, 0);
        serverSends<wire::NewSSignStatusRspMsg>("err_code: 0 now_day: 3 sign_mark: '2210000'");
        EXPECT_TRUE(request().starts_with("SignListReqMsg"));
        EXPECT_EQ(host.waiting, 0);  // no waiting panel
        serverSends<wire::SignListRspMsg>(day.signList);
        EXPECT_EQ(called, day.waits ? 0 : 1);
        // Closing another module must not end the wait. On the day without a wait, neither event
        // may call back again.
        ModuleNotifier::e().onHideModule.emit("BagModule");
        EXPECT_EQ(called, day.waits ? 0 : 1);
        ModuleNotifier::e().onHideModule.emit("DailySignModule");
        EXPECT_EQ(called, 1);
    }
}
