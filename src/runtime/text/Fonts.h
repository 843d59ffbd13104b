#pragma once

#include "runtime/text/Font.h"
#include "runtime/text/GlyphAtlas.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace rt {

// Fonts by name, and their glyph atlas. Fonts are never unloaded, except for the system's Chinese font, the fallback
// until the first one is added.
class Fonts {
public:
    // A font can have several names. Unknown names give the first font.
    const Font& add(std::string_view name, SharedData file);
    void addName(std::string_view name, const Font& font);

    const Font& find(std::string_view name);

    GlyphAtlas atlas;

private:
    const Font& first();

    std::unique_ptr<Font> systemFont_;
    std::vector<std::unique_ptr<Font>> fonts_;
    std::map<std::string, const Font*, std::less<>> names_;
};

// The fonts of all text fields.
Fonts& fonts();

}  // namespace rt
