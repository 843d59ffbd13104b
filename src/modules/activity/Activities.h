#pragma once

#include "data/activity/ActivityType.h"
#include "data/badges/Badges.h"
#include "modules/activity/ActivityPanel.h"

#include <memory>

namespace korvale {

// A row of the table of activities; docs/activities.md explains how to add one.
struct Activity {
    ActivityType type;
    const char* title;
    const char* icon;  // class name without "assets.activity."
    Badge badge;       // its signals also refresh the panel
    std::unique_ptr<ActivityPanelBase> (*makePanel)();
};

const Activity& activityOf(ActivityType type);

}  // namespace korvale
