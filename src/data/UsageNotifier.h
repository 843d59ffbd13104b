#pragma once

#include "engine/Notifier.h"

#include <string>

namespace korvale {

// Usage events for analytics. Models and screens emit them; the platform's reports listen.
struct UsageNotifier : Notifier<UsageNotifier> {
    rt::Signal<const std::string&, const std::string&> onEvent;      // one of AnalyticsEventId, and a label
    rt::Signal<const std::string&, const std::string&> onTaskBegin;  // name, and one of AnalyticsTaskType
    rt::Signal<const std::string&> onTaskComplete;
    rt::Signal<const std::string&> onLevelBegin;                 // a story match; the club's name
    rt::Signal<const std::string&, bool> onLevelEnd;             // the club's name, and whether the match was won
    rt::Signal<const std::string&, const std::string&> onError;  // title and message
};

}  // namespace korvale
