#pragma once

#include "modules/founding/ClubFounding.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

// The scene that presents the new club in its stadium, while other clubs are heard to be founded.
class ClubCreatedMovie final : public BaseView {
public:
    ClubCreatedMovie(Skin skin, const ClubFounding& founding);
    void remove();  // no more news of others

private:
    void announce();

    PictureSlot badge_{picture("badge")};
    rt::Scope news_;
};

}  // namespace korvale
