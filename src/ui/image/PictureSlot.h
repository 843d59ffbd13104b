#pragma once

#include "runtime/display/Picture.h"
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
    void show(const std::string& path);
    // For backgrounds: what is shown stays until the other picture has come, and for good when that can't be had.
    void showWhenLoaded(const std::string& path);
    void clear();
    const std::string& path() const { return path_; }

private:
    void load(const std::string& path, bool marksLost);
    rt::ImageRegion lost() const;

    rt::Picture& place_;
    std::string path_;
    rt::Scope loading_;
};

}  // namespace korvale
