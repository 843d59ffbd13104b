#pragma once

#include "runtime/files/Folder.h"

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace rt {

// Rendering options of a glyph. Sizes are in pixels.
struct GlyphStyle {
    float size = 0;
    float shift = 0;  // subpixel offset to the right, less than 1
    float rim = 0;    // width of the outline added on all sides
    bool bold = false;
};

struct GlyphBitmap {
    int width = 0, height = 0;
    int left = 0, top = 0;  // from the pen position on the baseline to the top left corner; positive is down
    std::vector<std::uint8_t> alpha;
};

// A font file.
class Font {
public:
    // A font that draws an empty box for every character, to make a missing font visible.
    Font();
    // Throws std::runtime_error with the reason if the file is invalid.
    explicit Font(SharedData file);
    explicit Font(const std::string& path);  // reads the file on demand, instead of loading it
    ~Font();

    struct Letter {
        std::uint32_t glyph = 0;  // 0: missing in the font
        float advance = 0;        // in ems
    };
    Letter letter(char32_t character) const;
    float lineHeight() const { return lineHeight_; }  // in ems

    // Rasterises the glyph at its final size.
    GlyphBitmap draw(std::uint32_t glyph, const GlyphStyle& look) const;

private:
    struct Face;
    explicit Font(std::unique_ptr<Face> opened);

    std::unique_ptr<Face> face_;
    float lineHeight_ = 1.2f;
    mutable std::unordered_map<char32_t, Letter> letters_;
};

}  // namespace rt
