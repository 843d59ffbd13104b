#pragma once

#include "modules/founding/ClubFounding.h"
#include "ui/view/BaseView.h"

namespace korvale {

// One of the scenes in which a new manager founds his club. It fills in what he chooses there.
class FoundingScene : public BaseView {
public:
    FoundingScene(Skin skin, ClubFounding& founding) : BaseView(std::move(skin)), founding_(founding) {}

    rt::Signal<> done;  // once

protected:
    ClubFounding& founding_;
};

}  // namespace korvale
