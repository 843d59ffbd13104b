#include "tarnBones/ImageData.h"

#include <cmath>

namespace korvale::tarn {
namespace {

// Tiles are taken a little wider than the grid, under their right neighbour, so that no gap shows between them.
constexpr float underlap = 2;
constexpr float maxTiles = 512;  // to each side

// One side of a stretched image: a border, tiles, a border.
struct Side {
    float border, grid, image, wanted;  // the first border, the grid, the whole image, and how long it is to be

    float other() const { return image - border - grid; }
    // Borders that don't fit are cut in proportion, and no middle remains.
    float cut() const { return wanted > image - grid ? 1 : std::max(0.f, wanted / (image - grid)); }
    float middle() const { return std::max(0.f, wanted - image + grid); }
    int tiles() const { return grid > 0 ? int(std::min(maxTiles, std::ceil(middle() / grid))) : 0; }
    float share(int tile) const { return std::min(1.f, middle() / grid - float(tile)); }  // of a tile that is seen
};

}  // namespace

void ImageData::setTexture(std::uint32_t index) {
    index_ = index;
    lay();
}

void ImageData::setTexCoordsTo(std::size_t vertex, float u, float v) {
    corners_.at(vertex) = {u, v};
    if (!grid_) lay();
}

void ImageData::setScale9Grid(std::optional<rt::Rect> grid) {
    grid_ = grid;
}

void ImageData::setNewWidthAndNewHeight(float width, float height) {
    wanted_ = {width, height};
    lay();
}

void ImageData::lay() {
    const TarnTexture* texture = textures_.getTarnTexture(index_);
    if (!texture) return;
    clearQuads();
    if (grid_) {
        stretch();
    } else {
        const rt::Point size{float(texture->width()), float(texture->height())};
        addQuad({}, size, {});
        for (std::size_t i = 0; i < 4; ++i)
            uv_.set(i * sizeof(rt::Point), rt::Point{corners_[i].x * size.x / float(texture->textureWidth()),
                                                     corners_[i].y * size.y / float(texture->textureHeight())});
    }
    updateBounds();
}

void ImageData::stretch() {
    const TarnTexture& texture = *textures_.getTarnTexture(index_);
    const rt::Point whole{float(texture.textureWidth()), float(texture.textureHeight())};
    const rt::Rect& g = *grid_;
    const Side across{g.x, g.width, float(texture.width()), wanted_.x > 0 ? wanted_.x : float(texture.width())};
    const Side down{g.y, g.height, float(texture.height()), wanted_.y > 0 ? wanted_.y : float(texture.height())};

    const auto put = [&](rt::Point place, const rt::Rect& piece, float shareX, float shareY) {
        const rt::Point size{std::trunc(piece.width * shareX), std::trunc(piece.height * shareY)};
        if (size.x <= 0 || size.y <= 0) return;
        addQuad({place.x, -place.y}, size, {piece.x / whole.x, piece.y / whole.y, size.x / whole.x, size.y / whole.y});
    };
    const float left = g.x * across.cut(), top = g.y * down.cut();
    const float right = left + across.middle(), bottom = top + down.middle();
    const float wide = g.width + underlap;
    for (int row = 0; row < down.tiles(); ++row)
        for (int column = 0; column < across.tiles(); ++column)
            put({left + float(column) * g.width, top + float(row) * g.height}, {g.x, g.y, wide, g.height},
                across.share(column), down.share(row));
    for (int row = 0; row < down.tiles(); ++row) {
        const float y = top + float(row) * g.height;
        put({0, y}, {0, g.y, g.x, g.height}, across.cut(), down.share(row));
    }
    for (int column = 0; column < across.tiles(); ++column)
        put({left + float(column) * g.width, 0}, {g.x, 0, wide, g.y}, across.share(column), down.cut());
    for (int row = 0; row < down.tiles(); ++row)
        put({right, top + float(row) * g.height}, {g.right(), g.y, across.other(), g.height}, across.cut(),
            down.share(row));
    for (int column = 0; column < across.tiles(); ++column)
        put({left + float(column) * g.width, bottom}, {g.x, g.bottom(), wide, down.other()}, across.share(column),
            down.cut());
    put({0, 0}, {0, 0, g.x, g.y}, across.cut(), down.cut());
    put({right, 0}, {g.right(), 0, across.other(), g.y}, across.cut(), down.cut());
    put({0, bottom}, {0, g.bottom(), g.x, down.other()}, across.cut(), down.cut());
    put({right, bottom}, {g.right(), g.bottom(), across.other(), down.other()}, across.cut(), down.cut());
}

std::unique_ptr<ImageData> ImageData::clone() const {
    auto other = std::make_unique<ImageData>(textures_);
    other->setTexture(index_);
    return other;
}

void ImageData::write(FrameBatches& frame, const NodeLook& look) const {
    if (textures_.checkTextureIndex(index_)) writeQuads(frame, look, index_);
}

}  // namespace korvale::tarn
