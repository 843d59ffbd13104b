#pragma once

#include "engine/Notifier.h"

#include <string>

namespace korvale {

// News of what the player does that is worth counting. Models and screens tell it; reports of the platform listen.
struct UsageNotifier : Notifier<UsageNotifier> {
    rt::Signal<const std::string&, const std::string&> onEvent;      // one of AnalyticsEventId, and what it was about
    rt::Signal<const std::string&, const std::string&> onTaskBegin;  // its name, and one of AnalyticsTaskType
    rt::Signal<const std::string&> onTaskComplete;
    rt::Signal<const std::string&> onLevelBegin;                 // a match of the copies, by its club
    rt::Signal<const std::string&, bool> onLevelEnd;             // and whether it was won
    rt::Signal<const std::string&, const std::string&> onError;  // title and message
};

}  // namespace korvale
