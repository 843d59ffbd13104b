/*
 * Draws a CellLook into the skin shared by goods and players. show() sets or hides the parts anew
 * on each call, so a cell can be reused for other goods. Name, stars and count move with the
 * content; their offsets start from positions read once from the skin, so repeated calls don't add
 * up. showPlace() builds on an empty look, and pop() animates only the icon.
 */
#include "ui/cells/ItemCell.h"

#include "runtime/base/Utf8.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"

#include <algorithm>

namespace korvale {
namespace {

// In pixels; the name and the stars move up by this much to make room for the bar.
constexpr float vitalityBarHeight = 7;

// Frame 1 isn't used here; 0 hides the clip in show().
int exclusiveFrame(ExclusiveKind kind) {
    return kind == ExclusiveKind::Club ? 2 : kind == ExclusiveKind::Player ? 3 : kind == ExclusiveKind::Place ? 4 : 0;
}

}  // namespace

// The first evolution level is 2.
int starFrame(std::int32_t stars, std::int32_t evolve) {
    // Frames 1 to 6 stand for none to five stars, and evolution continues from there: five stars
    // with level 2 give 7, with level 3 give 8. Level 1 still gives 6.
    return evolve >= 2 && stars >= 5 ? stars + evolve : stars + 1;
}

rt::ImageRegion starPicture(std::int32_t place, std::int32_t stars, std::int32_t evolve) {
    // At evolution level 3, places 0 and 1 get the evolved image and places 2 to 4 the plain one.
    return rt::library().picture(stars >= 5 && place < evolve - 1 ? "mark.star.evolved" : "mark.star");
}

ItemCell::ItemCell(Skin skin) : BaseView(std::move(skin)) {
    // Index 0 puts the icon behind the texts and marks of the skin.
    content().insert(icon_, 0);
    setSize(IconBitmap::fullWidth, IconBitmap::fullHeight);
    show({});
}

void ItemCell::show(const CellLook& look) {
    icon_->show(look.icon, look.evolve, look.count);
    icon_->setColour(look.owned ? rt::ColourTransform() : rt::ColourTransform::multiply(0.3f));
    // A mark left by showPlace() would otherwise cover the new goods.
    if (place_) place_->removeFromParent();
    setName(look.name);

    lvTxt_.setVisible(look.level.has_value());
    lvBg_.setVisible(look.level.has_value());
    if (look.level) lvTxt_.setText(std::to_string(*look.level));
    showCount(look);

    const bool starred = look.stars.value_or(0) > 0;
    // The lower edge has one background at a time: vitality comes before stars, and stars before
    // the plain name plate.
    nameBg_.setVisible(!starred && !look.vitality && !look.name.empty());
    starBg_.setVisible(starred && !look.vitality);
    icon_->setPlated(starred || look.vitality || !look.name.empty());
    hpBg_.setVisible(look.vitality.has_value());
    hpBar_.setVisible(look.vitality.has_value());
    if (look.vitality) vitality_.show(*look.vitality);
    const float raised = look.vitality ? vitalityBarHeight : 0;
    nameTxt_.setY(nameY_ - raised);
    stars_.setY(-raised);
    // Without a value the clip returns to frame 1, the same as for zero stars.
    stars_.gotoAndStop(look.stars ? starFrame(*look.stars, look.evolve) : 1);

    // Frame 0 hides the clip.
    const auto frame = [](rt::Clip& clip, int number) {
        clip.setVisible(number > 0);
        if (number > 0) clip.gotoAndStop(number);
    };
    frame(position_, look.pos);
    frame(famous_, look.famous);
    frame(exclusive_, exclusiveFrame(look.exclusive));
    // The order of CellMark is the order of the frames: New is 1, Taken is 5. Reordering the enum
    // would show wrong marks.
    frame(mark_, int(look.mark));
}

void ItemCell::showPlace(std::int32_t openLevel) {
    // Must come first: it empties the cell and removes an earlier mark before place_ is replaced.
    show({});
    place_ = rt::library().skin(openLevel > 0 ? "assets.unify.benchUnlockMark" : "assets.unify.benchLockMark");
    if (openLevel > 0) rt::Children(*place_).text("txt").setText(std::to_string(openLevel) + "级开启");
    content().add(place_);
}

void ItemCell::showCount(const CellLook& look) {
    constexpr std::size_t maxLength = 7;  // characters at the default size
    constexpr float defaultSize = 26, smaller = 22;
    const std::string count = countText(look.count);
    rt::TextStyle style = numTxt_.style();
    // Seven characters keep size 26, eight get 22.
    style.size = rt::utf8::length(count) > maxLength ? smaller : defaultSize;
    if (style.size != numTxt_.style().size) numTxt_.setStyle(std::move(style));
    numTxt_.setText(count);
    numFade_.setVisible(!count.empty());
    // Without a name plate the count moves down to the lower edge of the cell.
    const float lowered = look.name.empty() ? nameBg_.height() : 0;
    numTxt_.setY(numY_ + lowered);
    // The fade moves 8 pixels less than the number: with a plate 30 high, the number moves by 30
    // and the fade by 22. Plates up to 8 high leave it in place.
    numFade_.setY(fadeY_ + std::max(0.f, lowered - 8));
}

void ItemCell::setName(const std::string& name) {
    // Longer names get a smaller font, to fit into the cell.
    const std::size_t letters = rt::utf8::length(name);
    // Five letters get size 20, six get 18 and seven or more get 16.
    nameTxt_.setTextSize(letters < 6 ? 20 : letters < 7 ? 18 : 16);
    nameTxt_.setText(name);
}

void ItemCell::pop() {
    constexpr float grown = 1.2f;
    constexpr double there = 0.18, back = 0.1;
    // A pop that starts during another one would otherwise begin from a half-grown icon.
    icon_->setScale(1), icon_->setPosition(0, 0);
    const auto to = [this](float scale, double time, rt::TweenOptions options) {
        // Scaling starts at the upper left corner, so the icon moves by half of its growth to stay
        // centred: at 1.2 and a width of 133, x is -13.3.
        const double x = IconBitmap::fullWidth * (1 - scale) / 2, y = IconBitmap::fullHeight * (1 - scale) / 2;
        rt::tweens().to(popping_, *icon_, time,
                        {{rt::Property::Scale, scale}, {rt::Property::X, x}, {rt::Property::Y, y}}, std::move(options));
    };
    // The callback holds a copy of the lambda, because pop() has returned by the time the first
    // tween ends.
    to(grown, there, {.onEnd = [to] { to(1, back, {}); }});
}

void showAward(ItemCell& cell, const GoodsInfo& goods) {
    cell.show(awardLook(goods));
}

}  // namespace korvale
