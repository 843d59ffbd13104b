/*
 * Opens font files with FreeType, measures letters in ems and rasterises glyphs to alpha bitmaps.
 * letter() gives the glyph index that draw() takes; it remembers its results, while draw() renders
 * anew on each call. Both load into the single glyph slot of the face, so a font must not be used
 * by two threads at once. A font without a face draws boxes instead.
 */
#include "runtime/text/Font.h"

#include <ft2build.h>

#include <cmath>
#include <stdexcept>
#include <string>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace rt {
namespace {

// Converts pixels to FreeType's units of 1/64 pixel.
FT_Pos units(float pixels) {
    return std::lround(pixels * 64);
}

void check(FT_Error error, const char* what) {
    if (error != 0) throw std::runtime_error(std::string("font: ") + what + ", error " + std::to_string(error));
}

// At size 20 the box is 16 pixels wide and high and stands on the baseline. The minimum of 3
// leaves a hole inside the border.
GlyphBitmap emptyBox(const GlyphStyle& look) {
    GlyphBitmap frame;
    frame.width = frame.height = std::max(3, int(look.size * 0.8f));
    frame.top = -frame.height;
    frame.alpha.resize(std::size_t(frame.width * frame.height));
    for (int y = 0; y < frame.height; ++y)
        for (int x = 0; x < frame.width; ++x)
            if (x == 0 || y == 0 || x == frame.width - 1 || y == frame.height - 1)
                frame.alpha[std::size_t(y * frame.width + x)] = 255;
    return frame;
}

}  // namespace

// Owns the FreeType library and face of one font. Each font has a library of its own, so closing
// one doesn't affect others.
struct Font::Face {
    explicit Face(SharedData bytes) : file(std::move(bytes)) {
        open([&] { return FT_New_Memory_Face(library, file->data(), FT_Long(file->size()), 0, &face); });
    }
    explicit Face(const std::string& path) {
        open([&] { return FT_New_Face(library, path.c_str(), 0, &face); });
    }
    template <class Read>
    void open(Read read) {
        check(FT_Init_FreeType(&library), "no library");
        if (const FT_Error error = read()) {
            // The destructor doesn't run when a constructor throws, so the library is freed before
            // check() throws.
            FT_Done_FreeType(library);
            check(error, "the file can't be read");
        }
    }
    ~Face() { FT_Done_FreeType(library); }  // also frees the face
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    // FreeType reads from this memory as long as the face is open, so it must live as long.
    SharedData file;
    FT_Library library = nullptr;
    FT_Face face = nullptr;
};

Font::Font() = default;
Font::~Font() = default;

Font::Font(SharedData file) : Font(std::make_unique<Face>(std::move(file))) {}
Font::Font(const std::string& path) : Font(std::make_unique<Face>(path)) {}

Font::Font(std::unique_ptr<Face> opened) : face_(std::move(opened)) {
    const FT_Face face = face_->face;
    // Only scalable faces have a meaningful units_per_EM, which the division below and letter()
    // rely on.
    if (!FT_IS_SCALABLE(face)) throw std::runtime_error("font: not scalable");
    lineHeight_ = float(face->height) / face->units_per_EM;
}

Font::Letter Font::letter(char32_t character) const {
    if (!face_) return {1, 1};
    const auto [at, isNew] = letters_.try_emplace(character);
    if (isNew) {
        at->second.glyph = FT_Get_Char_Index(face_->face, character);
        // Unscaled metrics are in font units, so one cached advance serves all sizes: 1000 of 2000
        // units per em are 0.5. It stays 0 if the glyph can't be loaded.
        FT_Fixed advance = 0;
        if (FT_Load_Glyph(face_->face, at->second.glyph, FT_LOAD_NO_SCALE) == 0)
            advance = face_->face->glyph->metrics.horiAdvance;
        at->second.advance = float(advance) / face_->face->units_per_EM;
    }
    return at->second;
}

GlyphBitmap Font::draw(std::uint32_t glyph, const GlyphStyle& look) const {
    if (!face_) return emptyBox(look);
    const FT_Face face = face_->face;
    // Light hinting aligns only horizontal strokes to whole pixels, so the widths stay as laid out.
    if (FT_Set_Char_Size(face, units(look.size), 0, 72, 72) != 0 ||
        FT_Load_Glyph(face, glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0 ||
        face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return {};
    if (look.bold) {
        // Emboldening grows the outline to the right and upwards; moving it back by half keeps it
        // centred. At size 48 it grows by 2 pixels and moves by 1. The advance from letter()
        // doesn't change.
        const FT_Pos strength = units(look.size / 24);
        FT_Outline_Embolden(&face->glyph->outline, strength);
        FT_Outline_Translate(&face->glyph->outline, -strength / 2, -strength / 2);
    }
    FT_Glyph image = nullptr;
    if (FT_Get_Glyph(face->glyph, &image) != 0) return {};
    if (look.rim > 0) {
        FT_Stroker stroker = nullptr;
        if (FT_Stroker_New(face_->library, &stroker) == 0) {
            FT_Stroker_Set(stroker, units(look.rim), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            // Takes the outer border only, which gives the whole shape enlarged by the rim, not a
            // hollow ring. The last argument frees the glyph that is replaced.
            FT_Glyph_StrokeBorder(&image, stroker, false, true);
            FT_Stroker_Done(stroker);
        }
    }
    GlyphBitmap out;
    FT_Vector shift{units(look.shift), 0};
    // On success the bitmap replaces the outline in `image`; on failure the outline stays and the
    // result is empty. Either way FT_Done_Glyph() below frees what is left.
    if (FT_Glyph_To_Bitmap(&image, FT_RENDER_MODE_NORMAL, &shift, true) == 0) {
        const auto& rendered = *reinterpret_cast<FT_BitmapGlyph>(image);
        out.width = int(rendered.bitmap.width);
        out.height = int(rendered.bitmap.rows);
        out.left = rendered.left;
        out.top = -rendered.top;
        for (int y = 0; y < out.height; ++y) {
            // Rows in FreeType's buffer are `pitch` bytes apart and may be padded; the copy has no
            // gaps.
            const std::uint8_t* row = rendered.bitmap.buffer + y * rendered.bitmap.pitch;
            out.alpha.insert(out.alpha.end(), row, row + out.width);
        }
    }
    FT_Done_Glyph(image);
    return out;
}

}  // namespace rt
