/*
 * Emits completed tasks through the task notifier and reads the name shown in the first object of
 * the top layer. Achievements queue up and follow each other, while a daily task is ignored. A
 * hold taken from the task data delays the next one until it is released.
 */
#include "data/Notifiers.h"
#include "data/tasks/TaskData.h"
#include "protocol/TestServer.h"
#include "ui/TestHud.h"
#include "ui/tips/GlobalNotifications.h"

#include "shop.pb.h"

#include <gtest/gtest.h>

using namespace korvale;

namespace {

struct Achievements : testing::Test {
    TestHud game;
    GlobalNotifications news;

    static void complete(const char* name, TaskInfo::Type type = TaskInfo::TYPE_ACHIEVE) {
        wire::MissionMsg mission;
        mission.set_name(name);
        TaskNotifier::e().onTaskComplete.emit(std::make_shared<TaskInfo>(mission, type));
    }
    std::string shown() {
        if (game.top().count() == 0) return "";
        return dynamic_cast<rt::Container&>(game.top().at(0)).findAs<rt::TextField>("txtName")->text();
    }
};

TEST_F(Achievements, AreShownOneAfterAnother) {
    complete("甲");
    complete("乙");
    complete("丙", TaskInfo::TYPE_DAILY);
    game.run(rt::Seconds(1));
    EXPECT_EQ(shown(), "甲");
    // At 3.5 seconds the first has made way for the second.
    game.run(rt::Seconds(2.5));
    EXPECT_EQ(shown(), "乙");
    game.run(rt::Seconds(3));
    EXPECT_EQ(shown(), "");
}

TEST_F(Achievements, WaitForCelebrations) {
    TestHost host;
    SocketManager sockets{host, game.frames};
    ProtocolManager protocol{sockets, host};
    Net net{protocol, game.frames};
    TaskData tasks;
    complete("甲");
    complete("乙");
    game.run(rt::Seconds(1));
    // The hold begins while the first achievement is on screen. That one still ends, but the
    // second must wait.
    TaskData::Hold celebration = TaskData::hold();
    game.run(rt::Seconds(5));
    EXPECT_EQ(shown(), "");
    // Releasing the hold is enough to resume the queue, with no further task completed.
    celebration.reset();
    game.run(rt::Seconds(1));
    EXPECT_EQ(shown(), "乙");
}

}  // namespace
