#pragma once

#include "data/tables/goods/AdCardConfig.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

// A sponsor's picture on cards, 302 by 175 pixels, with his name on a dark band.
class SponsorPicture : public BaseView {
public:
    explicit SponsorPicture(Skin skin = "com.app.pvp.sponsor") : BaseView(std::move(skin)) {}

    void show(const AdCardVo& card) {
        clip("ground").gotoAndStop(card.id % clip("ground").totalFrames() + 1);
        icon_.show(card.iconUrl());
        text("nameTxt").setText(card.name);
    }

private:
    PictureSlot icon_{picture("icon")};
};

}  // namespace korvale
