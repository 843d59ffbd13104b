#pragma once

#include "ui/cells/CellLook.h"
#include "ui/control/FillBar.h"
#include "ui/image/IconBitmap.h"
#include "ui/view/BaseView.h"

#include <memory>

namespace korvale {

// The cell for all goods and players, 133 by 128.
class ItemCell : public BaseView {
public:
    explicit ItemCell(Skin skin = "assets.unify.ItemSkin");

    void show(const CellLook& look);
    // Shows an empty slot: unlocked, or locked with the level that unlocks it.
    void showPlace(std::int32_t openLevel = 0);

    std::int32_t iconId() const { return icon_->propID(); }  // for the tips of a tapped cell

    bool selected() const { return icon_->highlight(); }
    void setSelected(bool selected) { icon_->setHighlight(selected); }

    void pop();  // enlarges the icon briefly, when the user gets the goods

private:
    void setName(const std::string& name);
    void showCount(const CellLook& look);

    rt::TextField &nameTxt_ = text("nameTxt"), &lvTxt_ = text("lvTxt"), &numTxt_ = text("numTxt");
    rt::DisplayObject &lvBg_ = part("mcLvBg"), &nameBg_ = part("mcBg001"), &starBg_ = part("mcBg002");
    rt::DisplayObject &hpBg_ = part("mcBg003"), &hpBar_ = part("hpbar");
    rt::DisplayObject& numFade_ = part("numFade");
    rt::Clip &stars_ = clip("mcStars"), &famous_ = clip("mcMaxQuality"), &exclusive_ = clip("mcZS");
    rt::Clip &mark_ = clip("mcMark"), &position_ = clip("posMark");
    std::shared_ptr<IconBitmap> icon_ = rt::make<IconBitmap>();
    std::shared_ptr<rt::Clip> place_;
    FillBar vitality_{part("hpbar/hpmask")};
    float nameY_ = nameTxt_.y(), numY_ = numTxt_.y(), fadeY_ = numFade_.y();
    rt::Scope popping_;
};

int starFrame(std::int32_t stars, std::int32_t evolve);  // in the theme's `stars.all`
// Returns the image of star `place`, counted from 0. Once a player with five stars evolves, his stars turn red one by
// one.
rt::ImageRegion starPicture(std::int32_t place, std::int32_t stars, std::int32_t evolve);

// Renderer for lists of rewards.
void showAward(ItemCell& cell, const GoodsInfo& goods);

}  // namespace korvale
