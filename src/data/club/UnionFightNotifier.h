#pragma once

#include "engine/Notifier.h"

namespace korvale {

// News of the club's fight.
struct UnionFightNotifier : Notifier<UnionFightNotifier> {
    rt::Signal<> onUnionFightInfo;        // who has which place
    rt::Signal<> onUnionFightRst;         // the matches
    rt::Signal<> onUnionFightRankUpdate;  // the ranking of all fights
};

}  // namespace korvale
