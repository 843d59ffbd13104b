#pragma once

#include "runtime/display/Picture.h"
#include "runtime/skin/Library.h"
#include "ui/image/ImageCache.h"

#include <string>

namespace korvale {

// A place for a picture of the cache. Whatever order pictures arrive in, it shows the one that was asked for last:
//
//     PictureSlot face_{picture("head")};
//     face_.show(player.config.iconUrl());
class PictureSlot {
public:
    explicit PictureSlot(rt::Picture& place) : place_(place) {}

    // Empty until the picture has come. The same path again costs nothing; an empty one clears the place.
    void show(const std::string& path) {
        if (path == path_) return;
        clear();
        path_ = path;
        if (path.empty()) return;
        if (rt::ImagePtr image = ImageCache::instance().find(path)) return place_.setImage(std::move(image));
        ImageCache::instance().loadImage(loading_, path, [this](const rt::ImagePtr& image) {
            place_.setImage(image ? rt::ImageRegion(image) : lost());
            if (!image) path_.clear();  // the next call tries again
        });
    }
    void clear() {
        loading_.end();
        path_.clear();
        place_.setImage({});
    }
    const std::string& path() const { return path_; }

private:
    // Stands in a cell for what can't be had. A background without a size stays empty.
    rt::ImageRegion lost() const {
        constexpr std::string_view mark = "icon.lost";
        const bool drawn = place_.box() && rt::Library::stands() && rt::library().hasPicture(mark);
        return drawn ? rt::library().picture(mark) : rt::ImageRegion();
    }

    rt::Picture& place_;
    std::string path_;
    rt::Scope loading_;
};

}  // namespace korvale
