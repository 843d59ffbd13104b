#pragma once

#include "tarnBones/DisplayData.h"
#include "tarnBones/TextFieldManager.h"

namespace korvale::tarn {

// One line of text, with a quad for each glyph of the shared atlas page. Or an image of a text, with a texture of its
// own. Must be destroyed before its tree.
class TextFileldData : public DisplayData {
public:
    TextFileldData(TextFieldManager& letters, TextureTable& textures) : letters_(letters), textures_(textures) {}
    ~TextFileldData() override { textures_.disposeTextureByIndex(own_); }

    void setText(std::string_view text);
    void updateBitmapData(rt::ImagePtr picture);
    std::uint32_t textureIndex() const { return own_ == TextureTable::none ? letters_.textureIndex() : own_; }
    void write(FrameBatches& frame, const NodeLook& look) const override;

private:
    TextFieldManager& letters_;
    TextureTable& textures_;
    std::uint32_t own_ = TextureTable::none;  // of the image
};

}  // namespace korvale::tarn
