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

// Images on the GPU. Those up to 1024 × 1024 pixels share atlas pages, so that they can be drawn in one batch; larger
// ones have their own texture. Each has a transparent border, into which its edges fade. Atlas pages have mip levels; a
// large image gets them once it is drawn at two sizes. The full resolution is uploaded only when needed, which on a
// small window is never. Space is freed when an image is destroyed; over the memory budget, textures that weren't used
// lately are freed as a whole.
class TextureAtlas {
public:
    static constexpr int pageSize = 1024, allLevels = 3;

    struct Place {
        const Texture* texture = nullptr;  // null: the image can't be drawn
        int x = 0, y = 0;
        int firstLevel = 0;      // the image's mip level stored as the texture's first: 0 or 1
        bool hasBorder = false;  // transparent pixels around the image
        Rect dirty = {};         // pixels uploaded in this frame
    };

    // `beforeMove` is called before places returned earlier become invalid.
    TextureAtlas(Device& device, std::function<void()> beforeMove);

    // Returns the image's place. Uploads new and changed pixels, at least from this mip level on.
    const Place& place(const ImagePtr& image, int level);
    // `mayWait`: images that take too long to decode now are skipped and added to missing(), to be decoded on
    // background threads.
    void beginFrame(bool mayWait);
    const std::vector<ImagePtr>& missing() const { return missing_; }
    // Call when idle: frees memory over the budget. Returns whether places have become invalid.
    bool trim();
    void clear();

private:
    struct Entry {
        std::weak_ptr<const Image> image;
        std::uint64_t version = 0, lastFrame = 0;
        Place place;
        TexturePtr own;  // texture of an image drawn by the GPU
        ShelfPacker::Spot spot;
    };

    const Place& placeDrawn(const ImagePtr& image);
    bool postpones(const ImagePtr& image, int level);
    void insert(const Image& image, Entry& entry, int firstLevel, int levels);
    void update(const Image& image, Entry& entry);
    void upload(const Image& image, Entry& entry, PixelRect area);
    void release(const Entry& entry);
    struct Size {  // of a texture
        int width = 0, height = 0, levels = 0;
        friend bool operator==(const Size&, const Size&) = default;
    };
    std::optional<ShelfPacker::Spot> allocate(int width, int height, const Size& size);
    void setPlace(Entry& entry, const ShelfPacker::Spot& spot, int firstLevel);
    Texture& textureOf(const Entry& entry);
    void clearBorder(const Entry& entry, int width, int height);

    std::int64_t pixels() const;
    void enforceBudget(bool isIdle);
    void evict(std::span<const int> pages);
    bool merge(std::span<const int> pages);
    void move(Entry& entry, int page);
    // Whether the level is uploaded. Also true if the image has no texture, because the atlas has no space for it.
    static bool holds(const Entry& entry, int level) {
        const int own = level - entry.place.firstLevel;
        return !entry.place.texture || (own >= 0 && own < entry.place.texture->shape.levels);
    }
    static bool isOnPage(const Entry& entry) { return entry.place.texture && !entry.own; }
    static bool isOnPages(std::span<const int> pages, const Entry& entry) {
        return isOnPage(entry) && std::ranges::find(pages, entry.spot.page) != pages.end();
    }
    bool isVisible(const Entry& entry) const;

    // An empty page keeps its texture for the next images, unless the memory budget is exceeded.
    struct Page {
        TexturePtr texture;
        Size size() const {
            return texture ? Size{texture->shape.width, texture->shape.height, texture->shape.levels} : Size();
        }
        std::int64_t pixels() const { return std::int64_t(size().width) * size().height; }
    };

    Device& device_;
    std::function<void()> beforeMove_;
    std::vector<Page> pages_;
    ShelfPacker packer_;
    std::uint64_t frame_ = 1;
    std::unordered_map<std::uint64_t, Entry> entries_;
    std::uint64_t lastId_ = 0;  // the last image: consecutive pictures often share it
    Entry* lastEntry_ = nullptr;
    bool mayWait_ = false;
    std::int64_t decodedPixels_ = 0;  // pixels decoded in this frame
    std::vector<ImagePtr> missing_;
};

}  // namespace rt::gpu
