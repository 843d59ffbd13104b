/*
 * Switches one picture between a wide image with an expression and the narrower normal portrait,
 * which is also the fallback when the former can't be loaded. Images with an expression are set
 * directly, normal ones through normal_, so each switch must end what the other side is still
 * loading.
 */
#include "ui/image/MoodPortrait.h"

#include "data/user/UserData.h"

#include <fmt/format.h>

namespace korvale {
namespace {
constexpr float normalShare = 96 / 121.f;  // of a wide picture's width: the part that normal portraits show
}

MoodPortrait::MoodPortrait(rt::Picture& place, Size size) : place_(place), size_(size) {}

void MoodPortrait::show(const std::string& icon, std::string_view mood) {
    if (icon == icon_ && mood == mood_ && place_.image()) {
        if (isNormal_) showNormal();  // loads the image if that has failed
        return;
    }
    // Otherwise an earlier expression that arrives late would replace the new picture.
    loading_.end();
    if (icon != icon_) normal_.clear();
    icon_ = icon;
    mood_ = mood;
    if (icon.empty()) return;
    if (mood.empty()) return showNormal();
    const std::string shirt = mood == "laugh" ? "." + UserData::instance().userInfo.icon : "";
    const std::string path = fmt::format("imgAssets/player/mood/{}{}/{}.png", mood, shirt, icon);
    if (const rt::ImagePtr image = ImageCache::instance().find(path)) return showMood(image);
    ImageCache::instance().loadImage(loading_, path,
                                     [this](const rt::ImagePtr& image) { image ? showMood(image) : showNormal(); });
}

void MoodPortrait::showNormal() {
    isNormal_ = true;
    if (size_ == Size::Wide) {
        // In a wide place of 121 units the portrait takes 96 and moves right by 12.5.
        place_.setBox(rt::Point{width_ * normalShare, height_});
        place_.setX(x_ + width_ * (1 - normalShare) / 2);
    }
    normal_.show("imgAssets/player/big/" + icon_ + ".png");
}

void MoodPortrait::showMood(const rt::ImagePtr& image) {
    isNormal_ = false;
    // Must precede setImage(), as it empties the picture. It also makes the slot forget its path;
    // otherwise a later showNormal() would take the portrait for shown and leave this image in
    // place.
    normal_.clear();
    rt::ImageRegion shown(image);
    if (size_ == Size::Normal) {
        // Cuts equal strips off both sides: of 242 pixels, 192 remain, from x = 25. x needs the
        // full width, so it is set first.
        shown.pixels.x = shown.pixels.width * (1 - normalShare) / 2;
        shown.pixels.width *= normalShare;
    }
    place_.setBox(rt::Point{width_, height_});
    place_.setX(x_);
    place_.setImage(shown);
}

}  // namespace korvale
