#pragma once

#include "data/tasks/TaskInfo.h"

#include "shop.pb.h"

#include <google/protobuf/message.h>

#include <cstdint>
#include <optional>

// The tasks that there are. Features of the game know nothing of them.
namespace korvale::server {

using enum TaskInfo::Deed;
using enum TaskInfo::Condition;

std::int32_t deedFor(std::int32_t condition);  // what has to be done, 0 for what is open to all and not counted

void beginTasks(wire::MissionRspMsg& tasks);       // achievements and main tasks
void beginDailyTasks(wire::MissionRspMsg& tasks);  // the others, with the gifts for the day's score

// The task that takes the place of one that is done.
std::optional<wire::MissionMsg> nextTask(const wire::MissionMsg& done, std::int32_t list);  // a TaskInfo::Type

struct TaskEvent {
    std::int32_t deed = 0, count = 0;
    bool won = true;  // main tasks count victories
};
TaskEvent taskEventOf(const google::protobuf::Message& request, const google::protobuf::Message* answer);

}  // namespace korvale::server
