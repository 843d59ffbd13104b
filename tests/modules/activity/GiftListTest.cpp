#include "data/ModelTest.h"
#include "data/activity/ActivityData.h"
#include "data/activity/TimedActivities.h"
#include "data/bags/BagData.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "modules/activity/GiftList.h"

using namespace korvale;

struct GiftListTest : ModelTest {
    BagData bags;
    UserData user;
    ActivityData activities;
    TimedActivities timed;
};

TEST_F(GiftListTest, RepeatedRewardsAreTakenAfterTheLastTime) {
    using enum GiftRow::PressAction;
    using enum GiftRow::Mark;
    const struct {
        const char* row;
        GiftRow::PressAction action;
        GiftRow::Mark mark;
    } cases[] = {{"state: 0 cur_num: 1", Take, GiftRow::Mark::None},
                 {"state: -1 cur_num: 1", Go, GiftRow::Mark::None},
                 {"state: 1 cur_num: 1", Go, GiftRow::Mark::None},
                 {"state: 1 cur_num: 3", GiftRow::PressAction::None, Taken}};
    for (const auto& [row, action, mark] : cases) {
        SCOPED_TRACE(row);
        serverSends<wire::SingleChargeFeedBackRspMsg>(fmt::format("items {{ id: 1 max_num: 3 {} }}", row));
        const GiftPage page = singleChargeFeedBack();
        ASSERT_EQ(page.rows.size(), 1u);
        EXPECT_EQ(page.rows[0].action, action);
        EXPECT_EQ(page.rows[0].mark, mark);
    }
}

TEST_F(GiftListTest, VipGiftsScrollToTheFirstThatIsNotBought) {
    std::string all;
    for (int level = 0; level <= VipConfig::instance().maxVipLevel(); ++level)
        all += fmt::format("vip_lv_ids: {} ", level);
    const struct {
        std::string bought;
        int next;
    } cases[] = {{"", 0}, {"vip_lv_ids: 0 vip_lv_ids: 1 vip_lv_ids: 3", 2}, {all, 0}};
    for (const auto& [bought, next] : cases) {
        activities.requestGifts();
        serverSends<wire::VipLvGiftHistoryRspMsg>(bought);
        EXPECT_EQ(vipGifts().next, next) << bought;
    }
}
