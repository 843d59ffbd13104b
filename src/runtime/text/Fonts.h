#pragma once

#include "runtime/text/Font.h"
#include "runtime/text/GlyphAtlas.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace rt {

// The fonts that texts name, and the pictures of their letters. They stay to the end, but for the Chinese one of the
// system, which is there until the first has been added.
class Fonts {
public:
    // Several names may stand for one font. The first font is shown where a text names none that is known.
    const Font& add(std::string_view name, SharedData file);
    void addName(std::string_view name, const Font& font);

    const Font& find(std::string_view name);

    GlyphAtlas pages;

private:
    const Font& first();

    std::unique_ptr<Font> installed_;
    std::vector<std::unique_ptr<Font>> fonts_;
    std::map<std::string, const Font*, std::less<>> names_;
};

// The one set that text fields use.
Fonts& fonts();

}  // namespace rt
