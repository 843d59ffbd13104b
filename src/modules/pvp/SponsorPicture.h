#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <string_view>

namespace korvale {

// A sponsor as his cards show him, 302 by 175, with his name on a dark band.
class SponsorPicture : public BaseView {
public:
    explicit SponsorPicture(Skin skin = "com.app.pvp.sponsor") : BaseView(std::move(skin)) {}

    void show(std::int32_t id, std::int32_t icon, std::string_view name) {
        clip("ground").gotoAndStop(id % clip("ground").totalFrames() + 1);
        icon_.show("imgAssets/items/" + std::to_string(icon) + ".png");
        text("nameTxt").setText(std::string(name));
    }

private:
    PictureSlot icon_{picture("icon")};
};

}  // namespace korvale
