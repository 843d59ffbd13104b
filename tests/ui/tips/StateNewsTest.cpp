/*
 * Completes three tasks through the notifier and reads the name on the top layer as time passes.
 * Two are achievements and appear in order of completion.
 */
#include "data/Notifiers.h"
#include "data/tasks/TaskInfo.h"
#include "ui/Hud.h"
#include "ui/tips/StateNews.h"

#include "shop.pb.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(StateNews, AchievementsComeOneAfterAnother) {
    Hud game;
    StateNews news;
    const auto complete = [](const char* name, TaskInfo::Type type) {
        wire::MissionMsg mission;
        mission.set_name(name);
        TaskNotifier::e().onTaskComplete.emit(std::make_shared<TaskInfo>(mission, type));
    };
    const auto shown = [&]() -> std::string {
        if (game.top().count() == 0) return "";
        return dynamic_cast<rt::Container&>(game.top().at(0)).findAs<rt::TextField>("txtName")->text();
    };
    complete("甲", TaskInfo::TYPE_ACHIEVE);
    complete("乙", TaskInfo::TYPE_ACHIEVE);
    // A daily task is no news, so the layer is empty once the second achievement has left.
    complete("丙", TaskInfo::TYPE_DAILY);
    game.run(rt::Seconds(1));
    EXPECT_EQ(shown(), "甲");
    // 3.5 seconds in total: the first has ended and the second is showing.
    game.run(rt::Seconds(2.5));
    EXPECT_EQ(shown(), "乙");
    game.run(rt::Seconds(3));
    EXPECT_EQ(shown(), "");
}
