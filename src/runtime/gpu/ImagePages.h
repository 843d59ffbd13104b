#pragma once

#include "runtime/display/Image.h"
#include "runtime/gpu/Device.h"
#include "runtime/gpu/PagePacker.h"

#include <functional>
#include <unordered_map>
#include <vector>

namespace rt::gpu {

// Images as they stand on the GPU. Those of up to 1024 pixels a side share pages, so that they are drawn together;
// larger ones have a texture of their own. Around each lies a clear frame, into which its edges fade. Both have smaller
// levels, for pictures that are shown at half their size and less; the full size comes only once it is needed, which on
// a small window is never. An image that is gone gives its place away; so do those that were shown longest ago, where
// others need room.
class ImagePages {
public:
    static constexpr int PageSize = 1024, Levels = 3;

    struct Place {
        const Texture* texture = nullptr;  // null: the image can't be drawn
        int x = 0, y = 0;
        int finest = 0;       // the image's level that stands there as the texture's first: 0 or 1
        bool framed = false;  // clear pixels lie around it
        Rect fresh = {};      // of the image's pixels: copied in this frame
    };

    // `beforeMove` is called before places given earlier become void.
    ImagePages(Device& device, std::function<void()> beforeMove);

    // Copies to the GPU what is new or has changed, at least from this level on.
    const Place& place(const ImagePtr& image, int level);
    // `patient`: where many images are packed, they are left out and stand in `missing`, to be unpacked beside the
    // frames.
    void beginFrame(bool patient);
    const std::vector<ImagePtr>& missing() const { return missing_; }
    void forgetAll();

private:
    struct Entry {
        std::weak_ptr<const Image> image;
        std::uint64_t version = 0, lastFrame = 0;
        Place place;
        TexturePtr own;
        PagePacker::Spot spot;
        std::int64_t pixels = 0;  // that it takes; none for one that is drawn
    };

    const Place& placeDrawn(const ImagePtr& image);
    bool leavesOut(const ImagePtr& image, int level);
    void admit(const Image& image, Entry& entry, int finest);
    void update(const Image& image, Entry& entry);
    void upload(const Image& image, Entry& entry, PixelRect area);
    void giveBack(const Entry& entry);
    void makeRoom(std::int64_t pixels);
    void stand(Entry& entry, const PagePacker::Spot& spot, int finest);
    Texture& textureOf(const Entry& entry);
    void frame(const Entry& entry, int width, int height);
    void clearEmptiest();

    Device& device_;
    std::function<void()> beforeMove_;
    struct Page {
        TexturePtr texture;  // null while it is empty
        std::int64_t used = 0;
    };
    std::vector<Page> pages_;
    PagePacker packer_;
    std::int64_t held_ = 0;      // pixels of all images
    std::int64_t triedAt_ = -1;  // so many were held when no page could be cleared
    std::uint64_t frame_ = 1;
    std::unordered_map<std::uint64_t, Entry> entries_;
    std::uint64_t last_ = 0;  // most pictures follow one of the same image
    Entry* lastEntry_ = nullptr;
    bool patient_ = false;
    std::int64_t unpacked_ = 0;  // pixels, in this frame
    std::vector<ImagePtr> missing_;
};

}  // namespace rt::gpu
