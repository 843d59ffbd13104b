#pragma once

#include "ui/image/IconBitmap.h"
#include "ui/view/BaseView.h"

namespace korvale {

struct GoodsInfo;

// A gift with its name and number below the picture, as reward views list them.
class GiftItemBox : public BaseView {
public:
    explicit GiftItemBox(Skin skin = "assets.GiftItemView");

    void show(const GoodsInfo& goods);
    void setHighlight(bool highlight) { icon_->setHighlight(highlight); }

private:
    rt::TextField &nameTxt_ = text("nameTxt"), &numTxt_ = text("numTxt");
    std::shared_ptr<IconBitmap> icon_ = rt::make<IconBitmap>();
};

}  // namespace korvale
