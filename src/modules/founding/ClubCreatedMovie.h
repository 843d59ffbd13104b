#pragma once

#include "modules/founding/ClubFounding.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

// Presents the new club in its stadium, with notices about other new clubs.
class ClubCreatedMovie final : public BaseView {
public:
    ClubCreatedMovie(Skin skin, const ClubFounding& founding);
    void remove();  // stops the notices

private:
    void announce();

    PictureSlot badge_{picture("badge")};
    rt::Scope news_;
};

}  // namespace korvale
