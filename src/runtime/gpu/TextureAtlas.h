#pragma once

#include "runtime/display/Image.h"
#include "runtime/gpu/Device.h"
#include "runtime/gpu/ShelfPacker.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

namespace rt::gpu {

// Images as they stand on the GPU. Those of up to 1024 pixels a side share pages, so that they are drawn together;
// larger ones have a texture of their own. Around each lies a clear frame, into which its edges fade. Pages have
// smaller levels, for pictures that are shown at half their size and less, and so has a large image once it is shown in
// two sizes; the full size comes only once it is needed, which on a small window is never. An image that is gone gives
// its place away; so do those that haven't been shown lately, a whole texture at once, where all of them take too much.
class TextureAtlas {
public:
    static constexpr int pageSize = 1024, allLevels = 3;

    struct Place {
        const Texture* texture = nullptr;  // null: the image can't be drawn
        int x = 0, y = 0;
        int finest = 0;       // the image's level that stands there as the texture's first: 0 or 1
        bool framed = false;  // clear pixels lie around it
        Rect fresh = {};      // of the image's pixels: copied in this frame
    };

    // `beforeMove` is called before places given earlier become void.
    TextureAtlas(Device& device, std::function<void()> beforeMove);

    // Copies to the GPU what is new or has changed, at least from this level on.
    const Place& place(const ImagePtr& image, int level);
    // `patient`: where many images are packed, they are left out and stand in `missing`, to be unpacked beside the
    // frames.
    void beginFrame(bool patient);
    const std::vector<ImagePtr>& missing() const { return missing_; }
    // While nothing changes; says whether places have become void.
    bool rest();
    void forgetAll();

private:
    struct Entry {
        std::weak_ptr<const Image> image;
        std::uint64_t version = 0, lastFrame = 0;
        Place place;
        TexturePtr own;  // of one that the GPU draws itself
        ShelfPacker::Spot spot;
    };

    const Place& placeDrawn(const ImagePtr& image);
    bool leavesOut(const ImagePtr& image, int level);
    void admit(const Image& image, Entry& entry, int finest, int levels);
    void update(const Image& image, Entry& entry);
    void upload(const Image& image, Entry& entry, PixelRect area);
    void giveBack(const Entry& entry);
    struct Form {  // of a texture
        int width = 0, height = 0, levels = 0;
        friend bool operator==(const Form&, const Form&) = default;
    };
    std::optional<ShelfPacker::Spot> roomFor(int width, int height, const Form& form);
    void stand(Entry& entry, const ShelfPacker::Spot& spot, int finest);
    Texture& textureOf(const Entry& entry);
    void frame(const Entry& entry, int width, int height);

    std::int64_t pixels() const;
    void tidy(bool atRest);
    void forget(std::span<const int> pages);
    bool join(std::span<const int> pages);
    void move(Entry& entry, int page);
    static bool holds(const Entry& entry, int level) {  // one without a texture finds no room for others either
        const int own = level - entry.place.finest;
        return !entry.place.texture || (own >= 0 && own < entry.place.texture->shape.levels);
    }
    static bool stands(const Entry& entry) { return entry.place.texture && !entry.own; }  // on a page
    static bool standsOn(std::span<const int> pages, const Entry& entry) {
        return stands(entry) && std::ranges::find(pages, entry.spot.page) != pages.end();
    }
    bool isSeen(const Entry& entry) const;

    // Its texture stays while it is empty, for the next images, unless all take too much.
    struct Page {
        TexturePtr texture;
        Form form() const {
            return texture ? Form{texture->shape.width, texture->shape.height, texture->shape.levels} : Form();
        }
        std::int64_t pixels() const { return std::int64_t(form().width) * form().height; }
    };

    Device& device_;
    std::function<void()> beforeMove_;
    std::vector<Page> pages_;
    ShelfPacker packer_;
    std::uint64_t frame_ = 1;
    std::unordered_map<std::uint64_t, Entry> entries_;
    std::uint64_t last_ = 0;  // most pictures follow one of the same image
    Entry* lastEntry_ = nullptr;
    bool patient_ = false;
    std::int64_t unpacked_ = 0;  // pixels, in this frame
    std::vector<ImagePtr> missing_;
};

}  // namespace rt::gpu
