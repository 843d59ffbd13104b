#include "ui/image/PictureSlot.h"

#include "runtime/skin/Library.h"

namespace korvale {

void PictureSlot::show(const std::string& path) {
    if (path == path_ && !path.empty()) return;  // without a path the place may show what failed to come
    clear();
    load(path, true);
}

void PictureSlot::showWhenLoaded(const std::string& path) {
    if (path.empty() || path != path_) load(path, false);
}

void PictureSlot::clear() {
    loading_.end();
    path_.clear();
    place_.setImage({});
}

void PictureSlot::load(const std::string& path, bool marksLost) {
    if (path.empty()) return clear();
    loading_.end();
    path_ = path;
    if (rt::ImagePtr image = ImageCache::instance().find(path)) return place_.setImage(std::move(image));
    ImageCache::instance().loadImage(loading_, path, [this, marksLost](const rt::ImagePtr& image) {
        if (image || marksLost) place_.setImage(image ? rt::ImageRegion(image) : lost());
        if (!image) path_.clear();  // the next call tries again
    });
}

// Stands in a cell for what can't be had. A place without a size stays empty.
rt::ImageRegion PictureSlot::lost() const {
    constexpr std::string_view mark = "icon.lost";
    const bool drawn = place_.box() && rt::Library::exists() && rt::library().hasPicture(mark);
    return drawn ? rt::library().picture(mark) : rt::ImageRegion();
}

}  // namespace korvale
