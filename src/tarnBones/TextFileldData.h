#pragma once

#include "tarnBones/DisplayData.h"
#include "tarnBones/TextFieldManager.h"

namespace korvale::tarn {

// One line of text: a quad for each letter, all from the shared page.
class TextFileldData : public DisplayData {
public:
    TextFileldData(TextFieldManager& letters, const TextureTable& textures) : letters_(letters), textures_(textures) {}

    void setText(std::string_view text);
    void write(FrameBatches& frame, const NodeLook& look) const override;

private:
    TextFieldManager& letters_;
    const TextureTable& textures_;
};

}  // namespace korvale::tarn
