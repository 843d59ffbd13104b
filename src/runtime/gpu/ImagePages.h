#pragma once

#include "runtime/display/Image.h"
#include "runtime/gpu/Device.h"
#include "runtime/gpu/PagePacker.h"

#include <functional>
#include <unordered_map>

namespace rt::gpu {

// Images as they stand on the GPU. Those of up to 1024 pixels a side share the pages of one texture array, so
// that they are drawn together; larger ones have a texture of their own. Both have two smaller levels, for
// pictures that are shown at half their size and less. An image that is gone, or hasn't been drawn for long,
// gives its place away.
class ImagePages {
public:
    static constexpr int PageSize = 1024, Levels = 3;

    struct Place {
        const Texture* texture = nullptr;  // null: the image can't be drawn
        int layer = 0, x = 0, y = 0;
    };

    // `beforeMove` is called before places given earlier become void.
    ImagePages(Device& device, std::function<void()> beforeMove);

    // Copies to the GPU what is new or has changed.
    const Place& place(const ImagePtr& image);
    void beginFrame();
    void forgetAll();

private:
    struct Entry {
        std::weak_ptr<const Image> image;
        std::uint64_t version = 0, lastFrame = 0;
        Place place;
        TexturePtr own;
        PagePacker::Spot spot;
    };

    void admit(const Image& image, Entry& entry);
    void update(const Image& image, Entry& entry);
    void upload(const Image& image, const Entry& entry, PixelRect area);
    void dropUnused();
    void extend();
    void rearrange(int width, int height);

    Device& device_;
    std::function<void()> beforeMove_;
    TexturePtr pages_;
    PagePacker packer_{PageSize};
    std::int64_t used_ = 0;  // pixels on the pages
    std::uint64_t frame_ = 1;
    std::unordered_map<std::uint64_t, Entry> entries_;
    std::uint64_t last_ = 0;  // most pictures follow one of the same image
    Entry* lastEntry_ = nullptr;
};

}  // namespace rt::gpu
