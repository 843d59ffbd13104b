#pragma once

#include "runtime/display/Image.h"
#include "runtime/text/Font.h"

#include <unordered_map>
#include <vector>

namespace rt {

// Letters as pictures, drawn once and packed on few alpha images. Those of one size stand side by side, so
// that what a new text adds is one small area for the renderer to take over.
class LetterPages {
public:
    struct Letter {
        ImageRegion image;  // none for a blank
        Point offset;       // from the pen on the base line, in pixels
    };
    const Letter& find(const Font& font, std::uint32_t glyph, const LetterLook& look);

    // Counts how often all letters were forgotten, because too many sizes had been asked for. Pictures taken
    // before stay whole, but hold old pages in memory: take new ones.
    int generation() const { return generation_; }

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
    ImageRegion pack(const LetterBitmap& bitmap, int rowHeight);

    std::unordered_map<Key, Letter, Hash> letters_;
    std::vector<ImagePtr> pages_;
    int filled_ = 0;                     // of the last page, from its top
    std::unordered_map<int, Row> rows_;  // where the next letter goes, by height
    int generation_ = 0;
};

}  // namespace rt
