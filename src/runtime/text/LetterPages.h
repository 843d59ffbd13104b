#pragma once

#include "runtime/display/Image.h"
#include "runtime/text/Font.h"

#include <unordered_map>
#include <vector>

namespace rt {

// Letters as pictures, drawn once and packed side by side on few alpha images.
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
    struct Shelf {
        int top, height, used;
    };
    Point place(int width, int height);
    ImageRegion pack(const LetterBitmap& bitmap);

    std::unordered_map<Key, Letter, Hash> letters_;
    std::vector<ImagePtr> pages_;
    std::vector<Shelf> shelves_;  // of the last page, from its top
    int generation_ = 0;
};

}  // namespace rt
