#include "tarnBones/TextFileldData.h"

namespace korvale::tarn {

void TextFileldData::setText(std::string_view text) {
    clearQuads();
    const auto size = float(letters_.format.size), page = float(letters_.format.imageSize);
    float pen = TextFieldManager::leading;
    for (const TextFieldManager::Letter& letter : letters_.getIndexArray(text)) {
        addQuad({pen, 0}, {size, size},
                {float(letter.column) * size / page, float(letter.row) * size / page, size / page, size / page});
        pen += float(int(letter.advance));
    }
    updateBounds();
}

void TextFileldData::write(FrameBatches& frame, const NodeLook& look) const {
    if (textures_.checkTextureIndex(letters_.textureIndex())) writeQuads(frame, look, letters_.textureIndex());
}

}  // namespace korvale::tarn
