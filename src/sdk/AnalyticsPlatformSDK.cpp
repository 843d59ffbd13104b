/*
 * Opens the analytics service and handles the reports that need more than plain forwarding: one
 * split into two requests, one with a translated task type and one with an optional label.
 */
#include "sdk/AnalyticsPlatformSDK.h"

#include "data/AnalyticsEventId.h"
#include "sdk/SdkRecords.h"

#include <map>
#include <stdexcept>

namespace korvale {
namespace {
const std::map<std::string_view, const char*> taskKinds{
    {AnalyticsTaskType::TASK_MAIN, "mainLine"},
    {AnalyticsTaskType::TASK_DAILY, "daily"},
    {AnalyticsTaskType::TASK_ACHIEVEMENT, "branchLine"},
    {AnalyticsTaskType::TASK_UNION, "other"},
};
}  // namespace

AnalyticsPlatformSDK::AnalyticsPlatformSDK() : service_(rt::extensions().open(extensionId)) {
    // Later methods use service_ without testing it.
    if (!service_) throw std::runtime_error("no analytics service");
}

void AnalyticsPlatformSDK::submitExtendData(const SdkSubmitData& data) {
    send("gameServer", {data.serverName});
    upLevel(data.level);
}

void AnalyticsPlatformSDK::taskBegin(const std::string& taskId, const std::string& taskType) {
    // Tasks of a type that isn't in the map are not reported at all.
    if (const auto kind = taskKinds.find(taskType); kind != taskKinds.end()) send("taskBegin", {taskId, kind->second});
}

void AnalyticsPlatformSDK::customEvents(const std::string& eventId, const std::string& label) {
    // An empty label is left out instead of being sent as an empty argument.
    label.empty() ? send("event", {eventId}) : send("event", {eventId, label});
}

}  // namespace korvale
