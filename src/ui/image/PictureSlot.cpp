#include "ui/image/PictureSlot.h"

#include "runtime/skin/Library.h"

namespace korvale {

void PictureSlot::show(const std::string& path) {
    if (path == path_ && !path.empty()) return;  // an empty path also clears the placeholder of a failed image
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

void PictureSlot::load(const std::string& path, bool showsPlaceholder) {
    if (path.empty()) return clear();
    loading_.end();
    path_ = path;
    if (rt::ImagePtr image = ImageCache::instance().find(path)) return place_.setImage(std::move(image));
    ImageCache::instance().loadImage(loading_, path, [this, showsPlaceholder](const rt::ImagePtr& image) {
        if (image || showsPlaceholder) place_.setImage(image ? rt::ImageRegion(image) : placeholder());
        if (!image) path_.clear();  // so that the next call tries again
    });
}

// Returns the placeholder for an image that couldn't be loaded. Pictures without a size stay empty.
rt::ImageRegion PictureSlot::placeholder() const {
    constexpr std::string_view mark = "icon.lost";
    const bool drawn = place_.box() && rt::Library::exists() && rt::library().hasPicture(mark);
    return drawn ? rt::library().picture(mark) : rt::ImageRegion();
}

}  // namespace korvale
