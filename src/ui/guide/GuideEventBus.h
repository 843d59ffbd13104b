#pragma once

#include "engine/Notifier.h"

namespace korvale {

// A step of the guide on one screen wakes the next one on another. Most wait for it once:
//
//     GuideEventBus::e().formation.once(scope_, [this] { … });
struct GuideEventBus : Notifier<GuideEventBus> {
    rt::Signal<> formation;   // the talk that leads to the formation has ended
    rt::Signal<> db;          // an endorsement card was put on
    rt::Signal<> clubNewTip;  // the last talk after a match has ended
};

}  // namespace korvale
