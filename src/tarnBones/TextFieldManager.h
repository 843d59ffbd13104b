#pragma once

#include "tarnBones/TextureTable.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace korvale::tarn {

// A glyph atlas with a single page: each character is drawn once, into a cell of its own. When the page is full, new
// characters remain blank.
class TextFieldManager {
public:
    struct Format {
        std::string font = "宋体";
        std::uint32_t colour = 0xFFFFFF;
        int size = 14;  // of the glyphs and their cells, in pixels
        bool bold = true;
        int imageSize = 2048;  // a power of two
    };
    explicit TextFieldManager(TextureTable& textures) : textures_(textures) {}

    Format format;  // set before the first text
    static constexpr int leading = 2;

    struct Letter {
        int row = 0, column = 0;
        float advance = 0;
    };
    std::vector<Letter> getIndexArray(std::string_view text);  // one for each character
    std::uint32_t textureIndex() const { return index_; }

private:
    Letter draw(char32_t character);

    TextureTable& textures_;
    rt::ImagePtr page_;
    std::uint32_t index_ = TextureTable::none;
    std::map<char32_t, Letter> letters_;
    Letter next_;
};

}  // namespace korvale::tarn
