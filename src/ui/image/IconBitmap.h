#pragma once

#include "runtime/display/Container.h"
#include "runtime/display/Picture.h"
#include "ui/image/PictureSlot.h"

#include <cstdint>
#include <string>

namespace korvale {

// Many diamonds are pictured as a heap that tells how many; empty: the picture of the thing itself does.
rt::ImageRegion heapOf(std::int32_t propID, std::uint32_t count);

// The picture of anything the game has (goods, players, chips), 133 by 128: a frame in the colour of its quality, the
// picture itself, and a border. Made with rt::make<IconBitmap>().
class IconBitmap final : public rt::Container {
public:
    static constexpr float fullWidth = 133, fullHeight = 128;

    IconBitmap();

    std::int32_t propID() const { return propID_; }
    // An evolved player has a frame of his own. Without an id, or with one that no table knows, nothing is pictured.
    void show(std::int32_t propID, std::int32_t evolve = 0, std::uint32_t count = 1);
    void clean() { show(0); }

    // A cell's plate covers the foot of the picture; players without one are larger, to stand on the frame.
    void setPlated(bool plated);

    bool highlight() const { return highlight_; }
    void setHighlight(bool highlight);

    // Cells hide the frame, and lay marks between the parts.
    rt::Picture& quality() { return quality_; }
    rt::Picture& border() { return border_; }

private:
    void place();
    void drawBorder();

    rt::Picture& quality_ = add(rt::make<rt::Picture>());
    rt::Picture& icon_ = add(rt::make<rt::Picture>());
    rt::Picture& border_ = add(rt::make<rt::Picture>());
    PictureSlot picture_{icon_};
    std::string path_;
    std::int32_t propID_ = 0, evolve_ = 0;
    bool highlight_ = false, chip_ = false, person_ = false, plated_ = false, heap_ = false;
};

}  // namespace korvale
