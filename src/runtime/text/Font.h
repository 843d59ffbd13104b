#pragma once

#include "runtime/files/Folder.h"

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace rt {

// The look of a letter; sizes in pixels.
struct GlyphStyle {
    float size = 0;
    float shift = 0;  // of its outline to the right, less than a pixel
    float rim = 0;    // grown by so much on all sides
    bool bold = false;
};

struct GlyphBitmap {
    int width = 0, height = 0;
    int left = 0, top = 0;  // from the pen on the base line to its upper left corner, downwards positive
    std::vector<std::uint8_t> alpha;
};

// One font file.
class Font {
public:
    // Draws an empty frame for every letter, so that it is seen that a font is missing.
    Font();
    // Throws std::runtime_error that says what is wrong with the file.
    explicit Font(SharedData file);
    explicit Font(const std::string& path);  // of a file that is read as letters are asked for
    ~Font();

    struct Letter {
        std::uint32_t glyph = 0;  // 0: the font lacks it
        float advance = 0;        // in ems
    };
    Letter letter(char32_t character) const;
    float lineHeight() const { return lineHeight_; }  // in ems

    GlyphBitmap draw(std::uint32_t glyph, const GlyphStyle& look) const;

private:
    struct Face;
    explicit Font(std::unique_ptr<Face> opened);

    std::unique_ptr<Face> face_;
    float lineHeight_ = 1.2f;
    mutable std::unordered_map<char32_t, Letter> letters_;
};

}  // namespace rt
