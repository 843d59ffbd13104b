/*
 * Tests how fonts are found by name and how the atlas keeps the images of their glyphs. Lookups
 * fall back to the first font instead of failing. The atlas tests fill pages with many glyphs or
 * sizes, then trim or limit the atlas and look at what is left.
 */
#include "runtime/text/Fonts.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace rt;

TEST(Fonts, UnknownNamesGiveTheFirstFont) {
    Fonts fonts;
    const Font& first = fonts.find("a name that nobody gave");
    // Glyph 0 stands for a missing letter, so the first font must have Chinese ones.
    EXPECT_GT(first.letter(U'队').glyph, 0u);
    fonts.addName("AmarilloUSAF", first);
    EXPECT_EQ(&fonts.find("AmarilloUSAF"), &first);
    // Three bytes aren't a font. The failed call must not leave the name behind, as the next line
    // checks.
    EXPECT_THROW(fonts.add("broken", std::make_shared<Data>(3)), std::runtime_error);
    EXPECT_EQ(&fonts.find("broken"), &first);
}

TEST(Fonts, WithoutAFontGlyphsAreEmptyBoxes) {
    const GlyphBitmap frame = Font().draw(1, {.size = 20});
    EXPECT_EQ(frame.alpha.front(), 255);
    EXPECT_EQ(frame.alpha[frame.alpha.size() / 2 + frame.width / 2], 0);
}

TEST(Fonts, TrimDiscardsGlyphsOfEarlierScreens) {
    Fonts fonts;
    const Font& font = fonts.find("");
    const auto read = [&](float size) {  // fills about one atlas page
        for (char32_t letter = U'一'; letter < U'一' + 120; ++letter)
            fonts.atlas.find(font, font.letter(letter).glyph, {.size = size});
    };
    for (const float size : {40.f, 41.f}) read(size);
    EXPECT_TRUE(fonts.atlas.trim());
    for (const float size : {40.f, 41.f}) read(size);  // both sizes are visible
    // What counts is the glyphs read since the last trim. Sizes 40 and 41 were both read again, so
    // nothing can go; once 42 and 43 are read instead, they are left over.
    EXPECT_FALSE(fonts.atlas.trim());
    for (const float size : {42.f, 43.f}) read(size);
    EXPECT_TRUE(fonts.atlas.trim());
}

TEST(Fonts, GlyphImagesStayValidAfterTheAtlasWasCleared) {
    Fonts fonts;
    const Font& font = fonts.find("");
    const std::uint32_t glyph = font.letter(U'队').glyph;
    const auto covered = [&](const ImageRegion& image) {
        const auto pixels = image.image->pixels();
        std::uint64_t sum = 0;
        for (int y = 0; y < int(image.pixels.height); ++y)
            for (int x = 0; x < int(image.pixels.width); ++x)
                sum += pixels[(int(image.pixels.y) + y) * image.image->pixelWidth() + int(image.pixels.x) + x];
        // The region's x and y are its offset in the atlas page, whose rows are pixelWidth() long.
        return sum;
    };
    std::vector<std::pair<ImageRegion, std::uint64_t>> made;
    for (float size = 10; size < 700; size += 3) {
        fonts.atlas.limitSize();
        const ImageRegion image = fonts.atlas.find(font, glyph, {.size = size}).image;
        // Drawn directly, without the atlas, as the reference for the pixels that the region must
        // still have at the end.
        const GlyphBitmap bitmap = font.draw(glyph, {.size = size});
        std::uint64_t sum = 0;
        for (const std::uint8_t alpha : bitmap.alpha) sum += alpha;
        made.emplace_back(image, sum);
    }
    EXPECT_GT(fonts.atlas.generation(), 0);  // the limit was exceeded
    for (const auto& [image, sum] : made) ASSERT_EQ(covered(image), sum) << image.width();
}
