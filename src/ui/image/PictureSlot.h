#pragma once

#include "runtime/display/Picture.h"
#include "ui/image/ImageCache.h"

#include <string>

namespace korvale {

// Shows images of the ImageCache in a picture of a skin. Only the image requested last is shown, in whatever order they
// arrive:
//
//     PictureSlot face_{picture("head")};
//     face_.show(player.config.iconUrl());
class PictureSlot {
public:
    explicit PictureSlot(rt::Picture& place) : place_(place) {}

    // The slot is empty until the image is loaded. Another call with the same path does nothing; an empty path clears
    // the slot.
    void show(const std::string& path);
    // For backgrounds: the current image stays until the new one is loaded, also if that fails.
    void showWhenLoaded(const std::string& path);
    void clear();
    const std::string& path() const { return path_; }

private:
    void load(const std::string& path, bool showsPlaceholder);
    rt::ImageRegion placeholder() const;

    rt::Picture& place_;
    std::string path_;
    rt::Scope loading_;
};

}  // namespace korvale
