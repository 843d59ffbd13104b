#pragma once

#include "runtime/display/Image.h"
#include "runtime/text/Font.h"

#include <unordered_map>
#include <vector>

namespace rt {

// Caches rendered glyphs in a few alpha images (atlas pages). Glyphs of similar height share a row, so that a new text
// changes only a small area of a page. When there are too many, all are discarded at once; those still in use are soon
// rendered again.
class GlyphAtlas {
public:
    struct Glyph {
        ImageRegion image;  // none for blanks
        Point offset;       // from the pen position on the baseline, in pixels
    };
    // The result is valid until the glyphs are discarded.
    const Glyph& find(const Font& font, std::uint32_t glyph, const GlyphStyle& look);
    // Increases each time the glyphs are discarded.
    int generation() const { return generation_; }

    void clear();
    void limitSize();  // call before laying out a text: discards all glyphs if there are too many
    // Call when idle: discards all glyphs if there are at least two more atlas pages than the screen needed after the
    // last cleanup. Returns whether it did.
    bool trim();

private:
    struct Key {
        const Font* font;
        std::uint32_t glyph, size, rim, shift;
        bool bold;
        friend bool operator==(const Key&, const Key&) = default;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };
    struct Row {
        ImagePtr page;
        int top = 0, used = 0;
    };
    Row& rowFor(int width, int height);
    ImageRegion pack(const GlyphBitmap& bitmap, int rowHeight);

    std::unordered_map<Key, Glyph, Hash> glyphs_;
    std::vector<ImagePtr> pages_;
    int usedHeight_ = 0;                 // used height of the last page
    std::unordered_map<int, Row> rows_;  // position of the next glyph, by row height
    int generation_ = 0;
    bool wasCleared_ = false;      // by the last trim()
    std::size_t neededPages_ = 0;  // pages that the screen needed after the last cleanup
};

}  // namespace rt
