#pragma once

#include "engine/Notifier.h"

namespace korvale {

// Events of the club fight.
struct UnionFightNotifier : Notifier<UnionFightNotifier> {
    rt::Signal<> onUnionFightInfo;        // positions
    rt::Signal<> onUnionFightRst;         // matches
    rt::Signal<> onUnionFightRankUpdate;  // ranking
};

}  // namespace korvale
