/*
 * Builds the quads of an image whenever its texture, size or unstretched coordinates change, and
 * writes them to the frame later. Without a grid there is one quad. With a grid, each axis is
 * divided by a Side into border, tiles and border, and stretch combines the two axes into the
 * middle, the edges and the corners.
 */
#include "tarnBones/ImageData.h"

#include <cmath>

namespace korvale::tarn {
namespace {

// Tiles are slightly wider than the grid and extend below their right neighbour, so that there are no visible gaps.
constexpr float overlap = 2;
// Limits the number of quads when a tiny grid meets a large target.
constexpr float maxTiles = 512;  // per axis

// One axis of a stretched image: border, tiles, border.
struct Side {
    // For example, border 40, grid 20, image 100 and target 130 leave a middle of 50: three tiles
    // with fractions 1, 1 and 0.5. With target 40, both borders shrink to half and there are no
    // tiles.
    float border, grid, image, wanted;  // first border, grid, whole image, target size

    float other() const { return image - border - grid; }
    // If the borders don't fit, they are truncated in proportion, and the middle is left out.
    float borderFraction() const { return wanted > image - grid ? 1 : std::max(0.f, wanted / (image - grid)); }
    float middle() const { return std::max(0.f, wanted - image + grid); }
    // The test for a positive grid also protects the division in tileFraction, which is called
    // only for existing tiles.
    int tiles() const { return grid > 0 ? int(std::min(maxTiles, std::ceil(middle() / grid))) : 0; }
    float tileFraction(int tile) const { return std::min(1.f, middle() / grid - float(tile)); }
};

}  // namespace

void ImageData::setTexture(std::uint32_t index) {
    index_ = index;
    updateQuads();
}

void ImageData::setTexCoordsTo(std::size_t vertex, float u, float v) {
    // Throws std::out_of_range for a vertex above 3.
    corners_.at(vertex) = {u, v};
    if (!grid_) updateQuads();
}

void ImageData::setScale9Grid(std::optional<rt::Rect> grid) {
    // Doesn't rebuild the quads; the grid takes effect with the next setTexture or
    // setNewWidthAndNewHeight.
    grid_ = grid;
}

void ImageData::setNewWidthAndNewHeight(float width, float height) {
    wanted_ = {width, height};
    updateQuads();
}

void ImageData::updateQuads() {
    const TarnTexture* texture = textures_.getTarnTexture(index_);
    // Without a texture the previous quads stay as they are.
    if (!texture) return;
    clearQuads();
    if (grid_) {
        stretch();
    } else {
        const rt::Point size{float(texture->width()), float(texture->height())};
        addQuad({}, size, {});
        // The corners are fractions of the image, but the shader needs fractions of the whole
        // texture, which may be larger.
        for (std::size_t i = 0; i < 4; ++i)
            uv_.set(i * sizeof(rt::Point), rt::Point{corners_[i].x * size.x / float(texture->textureWidth()),
                                                     corners_[i].y * size.y / float(texture->textureHeight())});
    }
    updateBounds();
}

void ImageData::stretch() {
    const TarnTexture& texture = *textures_.getTarnTexture(index_);
    const rt::Point textureSize{float(texture.textureWidth()), float(texture.textureHeight())};
    const rt::Rect& g = *grid_;
    // A target size of zero or less means the image's own size.
    const Side across{g.x, g.width, float(texture.width()), wanted_.x > 0 ? wanted_.x : float(texture.width())};
    const Side down{g.y, g.height, float(texture.height()), wanted_.y > 0 ? wanted_.y : float(texture.height())};

    const auto put = [&](rt::Point place, const rt::Rect& piece, float shareX, float shareY) {
        // Cuts the piece to whole pixels instead of squeezing it, and the texture area below
        // shrinks with it. Pieces under one pixel are dropped.
        const rt::Point size{std::trunc(piece.width * shareX), std::trunc(piece.height * shareY)};
        if (size.x <= 0 || size.y <= 0) return;
        // Places are counted downward here, while quads have y upward.
        addQuad({place.x, -place.y}, size,
                {piece.x / textureSize.x, piece.y / textureSize.y, size.x / textureSize.x, size.y / textureSize.y});
    };
    const float left = g.x * across.borderFraction(), top = g.y * down.borderFraction();
    const float right = left + across.middle(), bottom = top + down.middle();
    const float wide = g.width + overlap;
    // The middle comes first, then the edges, then the corners, so that later quads cover the
    // overlap of the earlier ones.
    for (int row = 0; row < down.tiles(); ++row)
        for (int column = 0; column < across.tiles(); ++column)
            put({left + float(column) * g.width, top + float(row) * g.height}, {g.x, g.y, wide, g.height},
                across.tileFraction(column), down.tileFraction(row));
    for (int row = 0; row < down.tiles(); ++row) {
        const float y = top + float(row) * g.height;
        put({0, y}, {0, g.y, g.x, g.height}, across.borderFraction(), down.tileFraction(row));
    }
    for (int column = 0; column < across.tiles(); ++column)
        put({left + float(column) * g.width, 0}, {g.x, 0, wide, g.y}, across.tileFraction(column),
            down.borderFraction());
    for (int row = 0; row < down.tiles(); ++row)
        put({right, top + float(row) * g.height}, {g.right(), g.y, across.other(), g.height}, across.borderFraction(),
            down.tileFraction(row));
    for (int column = 0; column < across.tiles(); ++column)
        put({left + float(column) * g.width, bottom}, {g.x, g.bottom(), wide, down.other()},
            across.tileFraction(column), down.borderFraction());
    put({0, 0}, {0, 0, g.x, g.y}, across.borderFraction(), down.borderFraction());
    put({right, 0}, {g.right(), 0, across.other(), g.y}, across.borderFraction(), down.borderFraction());
    put({0, bottom}, {0, g.bottom(), g.x, down.other()}, across.borderFraction(), down.borderFraction());
    put({right, bottom}, {g.right(), g.bottom(), across.other(), down.other()}, across.borderFraction(),
        down.borderFraction());
}

std::unique_ptr<ImageData> ImageData::clone() const {
    auto other = std::make_unique<ImageData>(textures_);
    // The target size and texture coordinates start from their defaults as well.
    other->setTexture(index_);
    return other;
}

void ImageData::write(FrameBatches& frame, const NodeLook& look) const {
    if (textures_.checkTextureIndex(index_)) writeQuads(frame, look, index_);
}

}  // namespace korvale::tarn
