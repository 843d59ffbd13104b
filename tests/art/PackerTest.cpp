/*
 * Tests the packer by reading its output back with the runtime's own classes. The font test
 * compares a subset with the full font, glyph by glyph. The other tests write a small SVG sheet to
 * a temporary folder, pack it together with the art library and inspect the resulting bundle or
 * the error message. Each call of pack() overwrites the sheet and the archive of the call before.
 */
#include "runtime/base/SourceFolder.h"
#include "runtime/skin/Bundle.h"
#include "runtime/text/Font.h"
#include "tools/packer/Bundle.h"
#include "tools/packer/Font.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace korvale::packer {
namespace {
namespace fs = std::filesystem;
using Packing = pictures::Canvas::Packing;

TEST(Font, SubsetIsSmallerAndDrawsTheSameGlyphs) {
    // The test reads this font from the system, so it must be installed.
    const std::string file = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", slim = subsetFont(file);
    const auto fontOf = [](const auto& data) {
        return rt::Font(std::make_shared<const rt::Data>(data.begin(), data.end()));
    };
    const rt::Data whole = *rt::readFile(file);
    // The subset must save more than a third of the file.
    EXPECT_LT(slim.size(), whole.size() * 2 / 3);
    const rt::Font before = fontOf(whole), after = fontOf(slim);
    EXPECT_EQ(after.lineHeight(), before.lineHeight());
    for (const char32_t letter : U"Ag7%é，。国籍赢「龙」・") {
        // The glyph numbers may differ between the two fonts, so only advances and drawn pixels
        // are compared.
        const auto old = before.letter(letter), now = after.letter(letter);
        EXPECT_EQ(now.advance, old.advance);
        for (const float size : {17.f, 40.f})
            EXPECT_EQ(after.draw(now.glyph, {.size = size}).alpha, before.draw(old.glyph, {.size = size}).alpha)
                << std::uint32_t(letter);
    }
    // Glyph 0 is the one for missing characters: Hangul must have been dropped from the subset.
    EXPECT_EQ(after.letter(U'한').glyph, 0u);
}

struct PackerTest : testing::Test {
    // The process number keeps test processes that run at the same time out of each other's
    // folders.
    fs::path place = fs::path(testing::TempDir()) / ("packer-" + std::to_string(getpid()));
    PackerTest() { fs::create_directories(place); }
    ~PackerTest() override { fs::remove_all(place); }

    std::shared_ptr<rt::Bundle> pack(const std::string& symbols, Packing packing = Packing::Fast) {
        // The temporary stream closes at the end of this statement, so the sheet is complete on
        // disk before the packer reads it.
        std::ofstream(place / "sheet.svg")
            << "<svg xmlns='http://www.w3.org/2000/svg'><defs>" << symbols << "</defs></svg>";
        // The library supplies shared symbols such as icon.mail, which the sheets below refer to.
        Bundle bundle(rt::sourceFolder() + "/art/library");
        bundle.add(place / "sheet.svg");
        bundle.write(place / "out.zip", packing);
        return std::make_shared<rt::Bundle>("out", *rt::readFile(place / "out.zip"));
    }
    std::string fault(const std::string& symbols) {
        try {
            pack(symbols);
        } catch (const std::exception& e) {
            // The message is returned for matching. The "none" below contains no expected text, so
            // a sheet that is wrongly accepted fails its test.
            return e.what();
        }
        return "none";
    }
};

TEST_F(PackerTest, SymbolsBecomePicturesAtTwiceTheirSize) {
    const auto bundle = pack(R"(
      <symbol id="assets.Red" viewBox="0 0 10 10"><rect x="-50" width="100" height="100" fill="#FF0000"/></symbol>
      <symbol id="assets.Blue" viewBox="0 0 10 10" width="40" height="20"><rect width="10" height="10" fill="#0000FF"/></symbol>
      <symbol id="assets.Mail" viewBox="0 0 48 48"><use href="#icon.mail" width="48" height="48"/></symbol>)");
    // Red has only a viewBox, which gives its size of 10. Blue's width and height override its
    // viewBox: 40 by 20, stored as 80 by 40 pixels. width() counts units, while `pixels` counts
    // stored pixels.
    const rt::ImageRegion red = bundle->picture("assets.Red"), blue = bundle->picture("assets.Blue");
    EXPECT_EQ(red.width(), 10);
    EXPECT_EQ(blue.width(), 40);
    EXPECT_EQ(blue.pixels.height, 40);
    EXPECT_TRUE(bundle->picture("assets.Mail"));

    const auto pixel = [](const rt::ImageRegion& picture, float x, float y) {
        // The region can lie anywhere in its image, so its origin is added first; a pixel takes
        // four bytes, in the order red, green, blue, alpha.
        const std::size_t at = (std::size_t(picture.pixels.y + y) * std::size_t(picture.image->pixelWidth()) +
                                std::size_t(picture.pixels.x + x)) *
                               4;
        const auto bytes = picture.image->pixels();
        return std::array{int(bytes[at]), int(bytes[at + 1]), int(bytes[at + 2]), int(bytes[at + 3])};
    };
    EXPECT_EQ(pixel(red, 0, 0), (std::array{255, 0, 0, 255}));
    // The last pixel of a picture of 10 units, which is stored with 20 pixels per side.
    EXPECT_EQ(pixel(red, 19, 19), (std::array{255, 0, 0, 255}));
    EXPECT_EQ(red.image->pixelWidth(), 20) << "what a symbol draws outside stays outside";
}

TEST_F(PackerTest, SmallPackingKeepsTheLookOfPictures) {
    // A gradient that fades to transparent, and an icon from the library.
    constexpr const char* symbols[] = {
        "<radialGradient id='halo'><stop offset='0' stop-color='#FFD940'/>"
        "<stop offset='1' stop-color='#2B60FF' stop-opacity='0'/></radialGradient>"
        "<symbol id='shown' viewBox='0 0 200 200'><circle cx='100' cy='100' r='100' fill='url(#halo)'/></symbol>",
        "<symbol id='shown' viewBox='0 0 96 96'><use href='#icon.mail' width='96' height='96'/></symbol>"};
    for (const char* symbol : symbols) {
        const auto whole = pack(symbol)->picture("shown");
        // Must be read before the next pack(), which overwrites out.zip.
        const auto size = fs::file_size(place / "out.zip");
        const auto small = pack(symbol, Packing::Small)->picture("shown");
        EXPECT_LE(fs::file_size(place / "out.zip"), size);
        // The largest difference of a single byte, so one bad pixel is enough to fail; an average
        // would hide it.
        int most = 0;
        for (std::size_t i = 0; i < whole->pixels().size(); ++i)
            most = std::max(most, std::abs(whole->pixels()[i] - small->pixels()[i]));
        EXPECT_LE(most, 8);
    }
}

TEST_F(PackerTest, ErrorsNameTheFile) {
    using testing::AllOf, testing::HasSubstr;
    // Without a viewBox, the symbol has no size.
    EXPECT_THAT(fault("<symbol id='a'/>"), AllOf(HasSubstr("sheet.svg"), HasSubstr("viewBox")));
    EXPECT_THAT(fault("<symbol id='a' viewBox='0 0 9 9'><use href='#icon.nobody'/></symbol>"),
                AllOf(HasSubstr("sheet.svg"), HasSubstr("'#icon.nobody'")));
    // The sheet clashes with the symbol of this name in the library.
    EXPECT_THAT(fault("<symbol id='icon.mail' viewBox='0 0 9 9'/>"), HasSubstr("'icon.mail' is defined twice"));
    // Broken XML must be reported with the file name too, though no symbol could be read.
    EXPECT_THAT(fault("<symbol"), HasSubstr("sheet.svg"));
}

}  // namespace
}  // namespace korvale::packer
