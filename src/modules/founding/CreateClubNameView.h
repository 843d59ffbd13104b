#pragma once

#include "modules/founding/ClubFounding.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"

#include <string>

namespace korvale {

// The scene in which the club gets its name.
class CreateClubNameView final : public BaseView {
public:
    CreateClubNameView(Skin skin, const ClubFounding& founding);

    rt::Signal<> registered;  // emitted once

private:
    void sign();
    void applyRegistration(const std::string& name);

    const ClubFounding founding_;
    rt::TextInput& name_ = input("nameTxt");
    HButton okBtn_{clip("okBtn")}, randomBtn_{clip("randomBtn")};
    PictureSlot badge_{picture("pennant/badge")};
};

}  // namespace korvale
