#pragma once

#include "modules/founding/FoundingScene.h"
#include "modules/founding/Presenter.h"
#include "ui/list/HDisplayObjectList.h"

namespace korvale {

// The scene in which the manager chooses a badge. The centred one is selected.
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
