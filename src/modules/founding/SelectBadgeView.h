#pragma once

#include "modules/founding/FoundingScene.h"
#include "modules/founding/Presenter.h"
#include "ui/list/HDisplayObjectList.h"

namespace korvale {

// The scene of the badge: badges pass over the new club's pennant, and the middle one is sewn on.
class SelectBadgeView final : public FoundingScene {
public:
    explicit SelectBadgeView(ClubFounding& founding);

private:
    void enter();
    void take();

    Presenter presenter_{*this};
    HDisplayObjectList badges_{clip("badgeList"), {1280, 196}};
};

}  // namespace korvale
