/*
 * Plays the server for TaskData: tests send messages written as protobuf text, then look at the
 * task lists, the rewards on offer and the requests sent. The fixture also records completed,
 * taken and new tasks in one string, so that a single comparison covers which events came and in
 * what order.
 */
#include "data/ModelTest.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/league/CopyData.h"
#include "data/tasks/TaskData.h"
#include "data/user/UserData.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;

struct TaskDataTest : ModelTest {
    BagData bags;
    UserData user;
    CopyData copies;
    TaskData tasks;
    std::string news;

    void SetUp() override {
        ModelTest::SetUp();
        load(&ModuleOpenConfig::loadTable, "items",
             "<f id='XT00401' weeks='0,1,2,3,4,5,6'/><f id='XT00600' level='9'/>");
        auto& hub = TaskNotifier::e();
        hub.onTaskComplete.connect(scope, [this](const TaskPtr& task) { news += "complete " + task->name + ' '; });
        hub.onTakeTaskReward.connect(scope, [this](const TaskPtr& task) { news += "taken " + task->name + ' '; });
        hub.onAddTask.connect(scope, [this](const TaskPtr& task) { news += "new " + task->name + ' '; });
    }
    // Loading starts before the message is sent, so the lists arrive as the answer to a request.
    void loadTasks(const std::string& lists) {
        tasks.load();
        serverSends<wire::MissionRspMsg>(lists);
    }
    std::vector<std::int32_t> ids(TaskInfo::Type type) const {
        std::vector<std::int32_t> ids;
        for (const TaskPtr& task : tasks.tasks(type)) ids.push_back(task->id);
        return ids;
    }
};

TEST_F(TaskDataTest, RewardsAreUnavailableUntilTheListsAreLoaded) {
    // Progress may come before the lists. It must not offer a reward for a task that isn't known
    // yet, and an answer with an error code leaves the data uninitialized.
    serverSends<wire::MissionNowStepRspMsg>("id: 1 type: 2 now_step: 1");
    EXPECT_FALSE(tasks.hasDailyReward());
    loadTasks("err_code: 5");
    EXPECT_FALSE(tasks.isInitialized());

    // Tasks of open functions come first. An invalid goods list only affects its own task.
    loadTasks(R"(day_mission_score: 25
        day_mission { id: 1 parent_type: 3 finish_count: 2 obtain: 'spoilt' }
        day_mission { id: 2 parent_type: 0 finish_count: 2 obtain: '[{"id":9000008,"count":5}]' }
        day_mission { id: 3 parent_type: 1 finish_count: 2 }
        day_mission_exchange { id: 1 finish_target: 30 is_take: -1 })");
    // Task 1 was sent first but moves to the end, while 2 and 3 keep the order in which they came.
    EXPECT_THAT(ids(TaskInfo::TYPE_DAILY), ElementsAre(2, 3, 1));
    EXPECT_EQ(tasks.findTask(TaskInfo::TYPE_DAILY, 2)->scoreReward(), 5u);
    EXPECT_EQ(tasks.findTask(TaskInfo::TYPE_DAILY, 3)->desc, "无描述");
    EXPECT_EQ(TaskData::score(), 25);
    EXPECT_FALSE(tasks.hasDailyReward());

    // The score goes from 25 to 30, which is the finish_target of the exchange, so reaching the
    // target exactly is enough.
    bags.gain(GoodsKind::Base, goods::TaskScore, 5);
    EXPECT_TRUE(tasks.hasDailyReward());
    tasks.takeScoreReward(1);
    EXPECT_EQ(request(), "MissionReqMsg placeholder: 100");
    // The answer has no fields, so the reward it belongs to must be known from the request.
    serverSends<wire::MissionFinishRspMsg>();
    EXPECT_FALSE(tasks.hasDailyReward());
}

TEST_F(TaskDataTest, ProgressWaitsWhileHeld) {
    loadTasks("achieve_mission { id: 1 name: 'A' finish_count: 3 }");
    // Progress is put off for as long as the returned object lives; resetting it applies what has
    // come in meanwhile.
    auto match = tasks.hold();
    for (const char* step : {"now_step: 2", "now_step: 3", "now_step: 4"})
        serverSends<wire::MissionNowStepRspMsg>(std::string("id: 1 type: 3 ") + step);
    // No task has the id 8. Its progress must be dropped without disturbing the others.
    serverSends<wire::MissionNowStepRspMsg>("id: 8 type: 3 now_step: 1");
    EXPECT_FALSE(tasks.hasAchieveReward());
    match.reset();
    EXPECT_TRUE(tasks.hasAchieveReward());
    EXPECT_EQ(tasks.findTask(TaskInfo::TYPE_ACHIEVE, 1)->progress(), "3/3");  // limited to the required count
    // Steps 3 and 4 both reach the required count of 3, but completion is announced once.
    EXPECT_EQ(news, "complete A ");
}

TEST_F(TaskDataTest, NextTasksReplaceFinishedOnes) {
    loadTasks(R"(achieve_mission { id: 1 name: 'A1' } achieve_mission { id: 2 name: 'A2' }
                 main_mission { id: 5 name: 'M1' } main_mission { id: 6 name: 'M2' } main_mission { id: 7 name: 'M3' })");
    // Three rewards are requested before the first answer. The answers name no finished task, so
    // they are matched to the requests in order: 1, then 5, then 7.
    tasks.takeReward(tasks.findTask(TaskInfo::TYPE_ACHIEVE, 1));
    tasks.takeReward(tasks.findTask(TaskInfo::TYPE_MAIN, 5));
    tasks.takeReward(tasks.findTask(TaskInfo::TYPE_MAIN, 7));
    serverSends<wire::MissionFinishRspMsg>("achieve_mission { id: 3 name: 'A3' }");
    // The new task comes in the achieve_mission field but belongs to the main list, because the
    // task taken was a main one. It gets the position of task 5, and no "new" is announced for it.
    serverSends<wire::MissionFinishRspMsg>("achieve_mission { id: 8 name: 'M4' }");
    // A refused request leaves task 7 in the list.
    serverSends<wire::MissionFinishRspMsg>("err_code: 1");
    EXPECT_THAT(ids(TaskInfo::TYPE_ACHIEVE), ElementsAre(2, 3));
    EXPECT_THAT(ids(TaskInfo::TYPE_MAIN), ElementsAre(8, 6, 7));
    EXPECT_EQ(news, "taken A1 new A3 taken M1 ");

    // The list is loaded again while a reward is being taken.
    tasks.takeReward(tasks.findTask(TaskInfo::TYPE_ACHIEVE, 2));
    loadTasks(
        "achieve_mission { id: 2 } achieve_mission { id: 3 } main_mission { id: 8 } main_mission { id: 6 } "
        "main_mission { id: 7 }");
    // The reloaded list replaced the tasks while the request was open, yet task 2 must still be
    // removed from it.
    serverSends<wire::MissionFinishRspMsg>();
    EXPECT_THAT(ids(TaskInfo::TYPE_ACHIEVE), ElementsAre(3));

    // With fewer new tasks than finished ones, the lists are requested again.
    tasks.takeMainRewards({6, 7});
    serverSends<wire::OneKeyFinishRspMsg>("missions { id: 9 }");
    // Task 9 takes the place of 6. Nothing came for 7, so it stays until the new lists arrive.
    EXPECT_THAT(ids(TaskInfo::TYPE_MAIN), ElementsAre(8, 9, 7));
    EXPECT_TRUE(until([&] { return asked.back().starts_with("MissionReqMsg"); }));
}

}  // namespace
}  // namespace korvale
