#pragma once

#include "tarnBones/DisplayData.h"
#include "tarnBones/TextFieldManager.h"

namespace korvale::tarn {

// One line of text: a quad for each letter, all from the shared page. Or a picture of text that somebody has drawn,
// with a texture of its own. It must go before its tree does.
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
    std::uint32_t own_ = TextureTable::none;  // of a picture
};

}  // namespace korvale::tarn
