#pragma once

#include "data/tasks/TaskInfo.h"

#include "shop.pb.h"

#include <google/protobuf/message.h>

#include <cstdint>
#include <optional>

// The tasks, and the requests that count for them. Other features don't depend on this.
namespace korvale::server {

using enum TaskInfo::Deed;
using enum TaskInfo::Condition;

std::int32_t deedFor(std::int32_t condition);  // the deed that counts for it; 0: none

void beginTasks(wire::MissionRspMsg& tasks);       // achievements and main tasks
void beginDailyTasks(wire::MissionRspMsg& tasks);  // daily and club tasks, and the gifts for the daily score

// The task that replaces a completed one.
std::optional<wire::MissionMsg> nextTask(const wire::MissionMsg& done, std::int32_t list);  // a TaskInfo::Type

struct TaskEvent {
    std::int32_t deed = 0, count = 0;
    bool won = true;  // main tasks count only victories
};
TaskEvent taskEventOf(const google::protobuf::Message& request, const google::protobuf::Message* answer);

}  // namespace korvale::server
