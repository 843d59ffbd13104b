/*
 * Builds the quads of a text either from the shared glyph atlas or from one picture, whichever was
 * set last. The index own_ switches between the two: setText() frees that texture and returns to
 * the atlas, updateBitmapData() creates or refills it. Drawing is skipped while the chosen texture
 * isn't on the GPU.
 */
#include "tarnBones/TextFileldData.h"

namespace korvale::tarn {

void TextFileldData::setText(std::string_view text) {
    textures_.disposeTextureByIndex(std::exchange(own_, TextureTable::none));
    clearQuads();
    const auto size = float(letters_.format.size), page = float(letters_.format.imageSize);
    float pen = TextFieldManager::leading;
    for (const TextFieldManager::Letter& letter : letters_.getIndexArray(text)) {
        // Skips letters for which the atlas had no cell left; the pen still moves on.
        if (float(letter.row + 1) * size <= page)
            addQuad({pen, 0}, {size, size},
                    {float(letter.column) * size / page, float(letter.row) * size / page, size / page, size / page});
        // Dropping the fraction keeps the quads at whole coordinates: from 2, an advance of 7.7
        // leads to 9.
        pen += float(int(letter.advance));
    }
    updateBounds();
}

void TextFileldData::updateBitmapData(rt::ImagePtr picture) {
    if (own_ == TextureTable::none) {
        own_ = textures_.createTextureByBitmapData(std::move(picture));
        textures_.getTarnTexture(own_)->smoothing = TextureSmoothing::None;
    } else {
        textures_.getTarnTexture(own_)->setData(std::move(picture));
    }
    const TarnTexture& texture = *textures_.getTarnTexture(own_);
    const rt::Point size{float(texture.width()), float(texture.height())};
    clearQuads();
    // The picture may fill only part of its texture: 100 pixels of 128 end at 0.78125.
    addQuad({}, size, {0, 0, size.x / float(texture.textureWidth()), size.y / float(texture.textureHeight())});
    updateBounds();
}

void TextFileldData::write(FrameBatches& frame, const NodeLook& look) const {
    if (textures_.checkTextureIndex(textureIndex())) writeQuads(frame, look, textureIndex());
}

}  // namespace korvale::tarn
