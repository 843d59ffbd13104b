#pragma once

#include "runtime/display/Image.h"
#include "runtime/text/Font.h"

#include <unordered_map>
#include <vector>

namespace rt {

// Letters as pictures, drawn once and packed on few alpha images. Those of one size stand side by side, so
// that what a new text adds is one small area for the renderer to take over. All are forgotten at once where they
// take too much: what is still read is soon made anew.
class GlyphAtlas {
public:
    struct Letter {
        ImageRegion image;  // none for a blank
        Point offset;       // from the pen on the base line, in pixels
    };
    // Stands until all letters are forgotten.
    const Letter& find(const Font& font, std::uint32_t glyph, const GlyphStyle& look);
    // Counts how often they were.
    int generation() const { return generation_; }

    void forgetAll();
    void makeRoom();  // before a text: forgets all letters where there are more than any screen has
    // While nothing changes: the same where most are of earlier screens. Says whether it did.
    bool rest();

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

    std::unordered_map<Key, Letter, Hash> letters_;
    std::vector<ImagePtr> pages_;
    int filled_ = 0;                     // of the last page, from its top
    std::unordered_map<int, Row> rows_;  // where the next letter goes, by height
    int generation_ = 0;
    bool begunAnew_ = false;  // at the last rest
    std::size_t needed_ = 0;  // pages, by what was seen then
};

}  // namespace rt
