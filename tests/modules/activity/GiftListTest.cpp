/*
 * Sends a charge reward message to the model and checks the button action and mark of the
 * resulting row.
 */
#include "data/ModelTest.h"
#include "data/activity/ActivityData.h"
#include "data/activity/TimedActivities.h"
#include "modules/activity/GiftList.h"

using namespace korvale;

struct GiftListTest : ModelTest {
    ActivityData activities;
    TimedActivities timed;
};

TEST_F(GiftListTest, RepeatedRewardsAreTakenAfterTheLastTime) {
    using Action = GiftRow::PressAction;
    using Mark = GiftRow::Mark;
    // All rows allow three times. State 1 with one time used still offers Go; with all three used,
    // the row is marked as taken.
    const struct {
        const char* row;
        Action action;
        Mark mark;
    } cases[] = {{"state: 0 cur_num: 1", Action::Take, Mark::None},
                 {"state: -1 cur_num: 1", Action::Go, Mark::None},
                 {"state: 1 cur_num: 1", Action::Go, Mark::None},
                 {"state: 1 cur_num: 3", Action::None, Mark::Taken}};
    for (const auto& [row, action, mark] : cases) {
        SCOPED_TRACE(row);
        // Doubled braces are literal ones in fmt; the single pair takes the row's fields.
        serverSends<wire::SingleChargeFeedBackRspMsg>(fmt::format("items {{ id: 1 max_num: 3 {} }}", row));
        const GiftPage page = singleChargeFeedBack();
        ASSERT_EQ(page.rows.size(), 1u);
        EXPECT_EQ(page.rows[0].action, action);
        EXPECT_EQ(page.rows[0].mark, mark);
    }
}
