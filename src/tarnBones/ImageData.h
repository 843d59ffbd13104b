#pragma once

#include "tarnBones/DisplayData.h"
#include "tarnBones/TextureTable.h"

#include <array>
#include <memory>

namespace korvale::tarn {

// A texture drawn as one quad, or stretched: with a grid, the borders keep their size and the middle is tiled.
class ImageData : public DisplayData {
public:
    explicit ImageData(const TextureTable& textures) : textures_(textures) {}

    void setTexture(std::uint32_t index);
    std::uint32_t textureIndex() const { return index_; }
    // Texture coordinates of the unstretched image, as fractions of the image.
    void setTexCoordsTo(std::size_t vertex, float u, float v);

    // The middle part, in pixels of the image. Without it the image isn't stretched.
    void setScale9Grid(std::optional<rt::Rect> grid);
    void setNewWidthAndNewHeight(float width, float height);

    std::unique_ptr<ImageData> clone() const;  // copies the texture, but not the grid

    void write(FrameBatches& frame, const NodeLook& look) const override;

private:
    void updateQuads();
    void stretch();

    const TextureTable& textures_;
    std::uint32_t index_ = TextureTable::none;
    std::array<rt::Point, 4> corners_{{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
    std::optional<rt::Rect> grid_;
    rt::Point wanted_;
};

}  // namespace korvale::tarn
