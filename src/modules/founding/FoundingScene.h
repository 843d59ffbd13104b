#pragma once

#include "modules/founding/ClubFounding.h"
#include "ui/view/BaseView.h"

namespace korvale {

// A scene in which a new manager founds his club. It writes his choice to `founding`.
class FoundingScene : public BaseView {
public:
    FoundingScene(Skin skin, ClubFounding& founding) : BaseView(std::move(skin)), founding_(founding) {}

    rt::Signal<> done;  // emitted once

protected:
    ClubFounding& founding_;
};

}  // namespace korvale
