/*
 * Checks how images are decoded, released, decoded again and combined. Most tests make a PNG from
 * a filled image and compare single pixels after reading it back. Damaged files throw when decoded
 * directly, but give transparent pixels when decoded lazily. Images keep track of changes, as
 * changed pixels can't be restored from the file.
 */
#include "runtime/display/Image.h"

#include <gmock/gmock.h>

#include <string>

namespace rt {
namespace {

using testing::HasSubstr;

// Puts red into the lowest byte and alpha into the highest, so 0x80402010 has alpha 80, blue 40,
// green 20 and red 10.
std::uint32_t pixel(const Image& image, int x, int y) {
    const auto* p = image.pixels().data() + (std::size_t(y) * image.pixelWidth() + x) * 4;
    return p[0] | p[1] << 8 | p[2] << 16 | std::uint32_t(p[3]) << 24;
}

std::vector<std::uint8_t> bytes(const std::string& text) {
    return {text.begin(), text.end()};
}

TEST(Image, PixelsSurvivePngEncodingAndReleasePixels) {
    Image drawn(3, 2);
    drawn.fill({0, 0, 2, 2}, 0x80402010);
    const auto read = Image::decode(drawn.encodePng(), 2);
    // The second argument of decode() is the scale: 3 pixels at scale 2 are 1.5 units wide.
    EXPECT_EQ(read->width(), 1.5f);
    EXPECT_EQ(pixel(*read, 1, 1), 0x80402010u);
    EXPECT_EQ(pixel(*read, 2, 1), 0u);
    read->releasePixels();
    // The pixels were released, so this access has to get them from the file again.
    EXPECT_EQ(pixel(*read, 1, 1), 0x80402010u);

    read->fill({0, 0, 1, 1}, 0xFFFFFFFF);
    read->releasePixels();  // without effect: the changed pixels can't be decoded again
    EXPECT_EQ(pixel(*read, 0, 0), 0xFFFFFFFFu);
}

TEST(Image, InvalidFilesThrowTheReason) {
    Image picture(40, 40);
    picture.fill({0, 0, 40, 40}, 0xFF336699);
    auto cutOff = picture.encodePng();
    cutOff.resize(cutOff.size() / 2);
    // The data contains NUL bytes, so its length is given; otherwise the string would end at the
    // first one.
    const std::string huge(
        "\xFF\xD8\xFF\xC0\0\x11\x08\x7F\xFF\x7F\xFF\3\1\x22\0\2\x11\1\3\x11\1\xFF\xDA\0\x0C\3\1\0\2\x11\3\x11\0\x3F\0",
        35);

    const struct {
        std::vector<std::uint8_t> file;
        const char* says;
    } cases[] = {
        {{}, "empty"},
        {bytes("<html>404</html>"), "neither PNG"},
        {cutOff, "bad PNG picture"},
        {bytes(huge), "invalid image size 32767 x 32767"},
        {bytes("\xFF\xD8\xFF\xE0 no more"), "invalid image size 0 x 0"},
        {bytes("RIFF____WEBPVP8 "), "bad WebP picture"},
    };
    for (const auto& c : cases) try {
            Image::decode(c.file);
            // Reached only if decode() didn't throw.
            ADD_FAILURE() << "decoded a file that should be " << c.says;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), HasSubstr(c.says));
        }
}

TEST(Image, DamagedPixelsStayTransparentAfterLazyDecoding) {
    Image picture(40, 40);
    picture.fill({0, 0, 40, 40}, 0xFF336699);
    auto cutOff = picture.encodePng();
    cutOff.resize(cutOff.size() / 2);
    const auto read = Image::decodeLazily(cutOff, 2);
    // The size is known although the pixel data is cut off: 40 pixels at scale 2.
    EXPECT_EQ(read->width(), 20);
    EXPECT_EQ(pixel(*read, 39, 39), 0u);
    read->releasePixels();
    EXPECT_EQ(pixel(*read, 39, 39), 0u);
}

TEST(Image, CopyReplacesAndMergeBlends) {
    Image below(4, 4), above(4, 4), mask(2, 2, Image::Format::Alpha);
    below.fill({0, 0, 4, 4}, 0xFF0000FF);
    above.fill({0, 0, 4, 4}, 0x80800000);
    mask.writablePixels()[0] = 255;  // opaque only in the first pixel

    // Only the first pixel of the mask lets the source through, so (2, 2) is blended and (3, 3)
    // keeps its colour. Colours are premultiplied: blue stays 80, and red becomes 255 * (1 - 128 /
    // 255) = 127, or 7F.
    below.merge(above, {1, 1, 2, 2}, {2, 2}, &mask);
    EXPECT_EQ(pixel(below, 2, 2), 0xFF80007Fu);
    EXPECT_EQ(pixel(below, 3, 3), 0xFF0000FFu);

    // Of the 3 x 3 area, the 2 x 2 pixels from (0, 0) remain after clipping. They replace the
    // alpha too, without blending.
    below.copy(above, {-1, -1, 3, 3}, {-1, -1});  // clipped by both images
    EXPECT_EQ(pixel(below, 1, 1), 0x80800000u);
    EXPECT_EQ(pixel(below, 2, 1), 0xFF0000FFu);
    EXPECT_EQ(below.dirtyArea(), (Rect{0, 0, 4, 4}));
}

}  // namespace
}  // namespace rt
