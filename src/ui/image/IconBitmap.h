#pragma once

#include "runtime/display/Container.h"
#include "runtime/display/Picture.h"
#include "ui/image/PictureSlot.h"

#include <cstdint>
#include <string>

namespace korvale {

// Returns the image of a pile of diamonds that suits the count; empty for other goods and small counts.
rt::ImageRegion heapOf(std::int32_t propID, std::uint32_t count);

// Returns the path of the goods' image; empty for unknown goods.
std::string iconPathOf(std::int32_t propID);

// The icon of any goods or player, 133 by 128: a frame in the colour of its quality, the image and a border. Create it
// with rt::make<IconBitmap>().
class IconBitmap final : public rt::Container {
public:
    static constexpr float fullWidth = 133, fullHeight = 128;

    IconBitmap();

    std::int32_t propID() const { return propID_; }
    // Evolved players have a different frame. For id 0 nothing is shown.
    void show(std::int32_t propID, std::int32_t evolve = 0, std::uint32_t count = 1);
    void clean() { show(0); }

    // Whether a name plate covers the lower edge of the icon. Without one, players are drawn larger, down to the frame.
    void setPlated(bool plated);

    bool highlight() const { return highlight_; }
    void setHighlight(bool highlight);

    // For cells, which hide the frame and insert marks between the parts.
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
