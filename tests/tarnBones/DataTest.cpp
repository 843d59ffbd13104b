/*
 * Tests the data behind the nodes without a tree: batches of quads, images, textures, filters and
 * text. Display data writes its corners and commands into a FrameBatches, which splits them into
 * pipes. Images and texts refer to their textures by an index into a TextureTable, so many checks
 * are about which index is taken, kept or released. The recording device takes the uploads, counts
 * their pixels and can be lost and restored.
 */
#include "runtime/gpu/Recorder.h"
#include "tarnBones/BlurFilter.h"
#include "tarnBones/ColorFilter.h"
#include "tarnBones/ImageData.h"
#include "tarnBones/Quad.h"
#include "tarnBones/TextFileldData.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace korvale::tarn {
namespace {

using testing::ElementsAre;
using testing::FloatNear;

// Builds a file header followed by zeroed data. Width and height are given as powers of two, so 3
// and 2 mean 8 by 4 pixels. The last argument counts bytes: kind 0 needs 8 * 4 * 4 = 128 of them,
// kind 4 only 32.
std::vector<std::uint8_t> textureFile(std::uint8_t kind, std::uint8_t wide, std::uint8_t high, std::size_t pixels) {
    std::vector<std::uint8_t> file{'A', 'T', 'F', 0, 0, 0, kind, wide, high, 1};
    file.resize(file.size() + pixels);
    return file;
}

TEST(FrameBatches, UnitsAreNotSplitBetweenPipes) {
    FrameBatches frame;
    // Fills the first pipe completely, so that the next reservation has to start another one.
    for (std::size_t i = 0; i < FrameBatches::quadsPerPipe; ++i) ASSERT_TRUE(frame.reserve(32, 2));
    EXPECT_EQ(frame.pipes().size(), 1u);
    // Reserving doesn't write anything. A new pipe starts at the current ends of the buffers, here
    // 96 and 40 bytes.
    frame.xy.append(std::vector<std::byte>(96));
    frame.control.append(std::vector<std::byte>(40));
    ASSERT_TRUE(frame.reserve(32, 2));
    ASSERT_EQ(frame.pipes().size(), 2u);
    EXPECT_EQ(frame.pipes()[1].vertices, 96u);
    EXPECT_EQ(frame.pipes()[1].control, 40u);
    EXPECT_EQ(frame.pipes()[0].commands, 2 * FrameBatches::quadsPerPipe);
    // A refused reservation must leave the current pipe as it was, with its 2 commands.
    EXPECT_FALSE(frame.reserve(FrameBatches::pipeBytes + 32, 1)) << "too large for any pipe";
    EXPECT_EQ(frame.pipes()[1].commands, 2u);
}

TEST(FrameBatches, CommandsHaveTheLengthThatTheRendererReads) {
    rt::gpu::Recorder device;
    TextureTable textures(device);
    QuadData quad;
    quad.setVertexData(100, 50, 0xFF8000);
    EXPECT_EQ(quad.boundRect(), (rt::Rect{0, 0, 100, 50}));
    ImageData image(textures);
    image.setTexture(textures.createTextureByBitmapData(std::make_shared<rt::Image>(100, 60)));
    const std::vector<std::byte> colours(160), blur(48);
    const RenderContainerData container{.width = 64, .height = 64, .corner = {}};
    // The renderer finds the next command by the length of the last, so each combination has a
    // fixed size. Colour matrices extend the 76 bytes of an image by their own 160 to 236. A blur
    // changes the command only without a container; with one, the image is written like a plain
    // one.
    const struct {
        const DisplayData* data;
        NodeLook look;
        std::size_t bytes;
        std::uint32_t commands;
    } cases[]{
        {&quad, {}, 84, 1},
        {&image, {}, 76, 2},
        {&image, {.transform = {}, .colourMatrices = colours}, 236, 2},
        {&image, {.transform = {}, .blur = blur}, 116, 1},
        {&image, {.transform = {.scaleX = 1, .scaleY = 1}, .blur = blur, .container = &container}, 76, 2},
    };
    for (const auto& c : cases) {
        FrameBatches frame;
        c.data->write(frame, c.look);
        EXPECT_EQ(frame.control.size(), c.bytes);
        EXPECT_EQ(frame.pipes().back().commands, c.commands);
        // Four corners with two floats each take 32 bytes, whatever the look.
        EXPECT_EQ(frame.xy.size(), 32u);
        EXPECT_EQ(frame.uv.size(), 32u);
    }
    // The image keeps its index after this, so writing has to check that the texture still exists.
    textures.disposeTextureByIndex(image.textureIndex());
    FrameBatches frame;
    image.write(frame, {});
    EXPECT_TRUE(frame.control.empty()) << "its texture was disposed";
}

TEST(ImageData, StretchingTilesTheMiddleAndKeepsTheBorders) {
    rt::gpu::Recorder device;
    TextureTable textures(device);
    ImageData image(textures);
    image.setTexture(textures.createTextureByBitmapData(std::make_shared<rt::Image>(30, 30)));
    image.setScale9Grid(rt::Rect{10, 10, 10, 10});
    // The grid leaves borders of 10 and a middle tile of 10 by 10. At 50 by 40 the middle is 30 by
    // 20, which takes 3 by 2 tiles; with the borders that is 5 * 4 = 20 quads. A width of 45 needs
    // a third, narrower tile. At a width of 10 only the two border columns remain: 2 * 4 = 8.
    const struct {
        float width, height;
        std::size_t quads;
        rt::Rect bounds;
    } cases[]{
        {50, 40, 20, {0, 0, 50, 40}},
        {45, 40, 20, {0, 0, 45, 40}},  // the last tiles are truncated
        {10, 40, 8, {0, 0, 10, 40}},   // the borders don't fit
        {30, 30, 9, {0, 0, 30, 30}},
    };
    for (const auto& c : cases) {
        image.setNewWidthAndNewHeight(c.width, c.height);
        // Each quad has four corners in this list.
        EXPECT_EQ(image.triangles().size(), c.quads * 4) << c.width;
        EXPECT_EQ(image.boundRect(), c.bounds) << c.width;
    }
    image.setScale9Grid(rt::Rect{10, 10, 0, 0});
    image.setNewWidthAndNewHeight(50, 40);
    // Only the four corner pieces are left: 4 * 4 = 16.
    EXPECT_EQ(image.triangles().size(), 16u) << "a grid without a size has no tiles";
}

TEST(TextureTable, ReusesFreeIndicesAndRefusesInvalidFiles) {
    rt::gpu::Recorder device;
    TextureTable textures(device);
    for (std::uint32_t i = 0; i < 3; ++i) EXPECT_EQ(textures.createTexture(textureFile(0, 3, 2, 128), "a"), i);
    textures.disposeTextureByIndex(0);
    EXPECT_FALSE(textures.checkTextureIndex(0));
    // The new texture takes the free index 0 instead of 3, so the length stays 3.
    EXPECT_EQ(textures.createTexture(textureFile(4, 3, 2, 32), "b"), 0u);
    EXPECT_EQ(textures.textureLength(), 3u);
    // Index 0 now belongs to "b", so the first texture with path "a" is the one at 1.
    EXPECT_EQ(textures.getTarnTextureByPath("a"), textures.getTarnTexture(1));
    EXPECT_EQ(textures.getTarnTexture(0)->width(), 8);
    // Three textures exist, but two of them share a path and count once.
    EXPECT_EQ(textures.getAllTarnTexture().size(), 2u);
    AtfData part(textureFile(0, 3, 2, 128));
    // Only 5 by 3 pixels of the texture are in use. Its real width remains 8.
    part.setSize(5, 3);
    const std::uint32_t fourth = textures.createTarnTexture(part);
    EXPECT_EQ(textures.getTarnTexture(fourth)->width(), 5);
    EXPECT_EQ(textures.getTarnTexture(fourth)->textureWidth(), 8);
    textures.disposeTexture(textures.getTarnTexture(fourth));

    // An empty file, a header that ends early, an unknown kind, an impossible width and data that
    // is one byte short. None of them may leave an entry in the table.
    const std::vector<std::uint8_t> bad[]{
        {}, {'A', 'T', 'F'}, textureFile(9, 3, 2, 128), textureFile(0, 40, 2, 128), textureFile(0, 3, 2, 127)};
    for (const auto& file : bad) EXPECT_THROW(textures.createTexture(file, "c"), std::invalid_argument);
    EXPECT_EQ(textures.textureLength(), 3u);

    device.lose();
    // An index is assigned even while the device is lost. The texture becomes valid once the
    // device is back, without another call.
    const std::uint32_t late = textures.createTexture(textureFile(0, 1, 1, 16), "d");
    EXPECT_FALSE(textures.checkTextureIndex(late));
    device.restore();
    EXPECT_TRUE(textures.checkTextureIndex(late));
}

TEST(Filters, ComputeMatricesSizesAndWeights) {
    ColorFilter colours;
    EXPECT_FALSE(colours.isSet());
    // A hue of 1 is half a turn. Each row becomes twice the brightness weights minus the identity:
    // 2 * 0.299 - 1 = -0.402, 2 * 0.587 = 1.174 and 2 * 0.114 = 0.228.
    colours.adjustHue(1);
    const auto row = [&](std::size_t i) {
        return std::vector(colours.matrix().begin() + std::ptrdiff_t(4 * i),
                           colours.matrix().begin() + std::ptrdiff_t(4 * i + 3));
    };
    EXPECT_THAT(row(0), ElementsAre(FloatNear(-0.402f, 1e-3f), FloatNear(1.174f, 1e-3f), FloatNear(0.228f, 1e-3f)));
    EXPECT_THAT(row(2), ElementsAre(FloatNear(0.598f, 1e-3f), FloatNear(1.174f, 1e-3f), FloatNear(-0.772f, 1e-3f)));
    // Without saturation, each row has the plain brightness weights. The earlier change of hue has
    // no effect on them, as it preserves brightness.
    colours.adjustSaturation(-1);
    EXPECT_THAT(row(1), ElementsAre(FloatNear(0.299f, 1e-6f), FloatNear(0.587f, 1e-6f), FloatNear(0.114f, 1e-6f)));

    BlurFilter blur;
    // The cases run in this order on one filter, which keeps its size between them. A height of 20
    // takes 64 and not 32, because a margin is added. Smaller bounds don't shrink the texture. A
    // width of 2040 with its margin exceeds 2048, and the size goes back to 32 by 32.
    const struct {
        rt::Rect bounds;
        bool grows;
        int width, height;
    } sizes[]{{{0, 0, 10, 10}, true, 32, 32},
              {{0, 0, 100, 20}, true, 128, 64},
              {{0, 0, 40, 20}, false, 128, 64},
              {{0, 0, 2040, 10}, true, 32, 32}};
    for (const auto& c : sizes) {
        EXPECT_EQ(blur.updateRenderFilterSize(c.bounds), c.grows);
        EXPECT_EQ(blur.currentImageWidthSize(), c.width);
        EXPECT_EQ(blur.currentImageHeightSize(), c.height);
    }
    for (int pass = 0; pass < 6; ++pass) {
        const BlurFilter::Pass p = BlurFilter::getImageOffsets(pass, 1, 1);
        // The middle sample counts once and the two others on both sides. A sum of 1 keeps the
        // brightness.
        EXPECT_NEAR(p.weights[0] + 2 * p.weights[1] + 2 * p.weights[2], 1, 1e-5);
        // The first two passes blur horizontally, the others vertically.
        EXPECT_NEAR(p.offsets[pass < 2 ? 0 : 1], 1.37499, 1e-3);
        EXPECT_NEAR(p.offsets[pass < 2 ? 2 : 3], 3.2185, 1e-3);
    }
}

TEST(ImageData, CloneCopiesOnlyTheTexture) {
    rt::gpu::Recorder device;
    TextureTable textures(device);
    ImageData image(textures);
    image.setTexture(textures.createTextureByBitmapData(std::make_shared<rt::Image>(30, 30)));
    image.setScale9Grid(rt::Rect{10, 10, 10, 10});
    image.setNewWidthAndNewHeight(60, 60);
    const auto clone = image.clone();
    EXPECT_EQ(clone->textureIndex(), image.textureIndex());
    // The clone has neither the grid nor the new size, so it is as large as the picture.
    EXPECT_EQ(clone->boundRect(), (rt::Rect{0, 0, 30, 30}));
    EXPECT_EQ(ImageData(textures).clone()->triangles().size(), 0u);
}

TEST(TextFileldData, ImagesHaveTheirOwnTexture) {
    rt::gpu::Recorder device;
    TextureTable textures(device);
    TextFieldManager letters(textures);
    {
        TextFileldData text(letters, textures);
        text.updateBitmapData(std::make_shared<rt::Image>(100, 20));
        EXPECT_EQ(text.boundRect(), (rt::Rect{0, 0, 100, 20}));
        const std::uint32_t own = text.textureIndex();
        text.updateBitmapData(std::make_shared<rt::Image>(300, 20));
        // A larger picture replaces the texture but keeps the index. 300 pixels need a texture of
        // 512.
        EXPECT_EQ(text.textureIndex(), own);
        EXPECT_EQ(textures.getTarnTexture(own)->textureWidth(), 512);
        text.setText("球");
        // Text is drawn from the shared atlas, and the picture's own texture is released.
        EXPECT_EQ(text.textureIndex(), letters.textureIndex());
        EXPECT_EQ(textures.textureLength(), 1u) << "only the glyph atlas";
        // Creates an own texture again, which has to disappear with the object at the end of this
        // block.
        text.updateBitmapData(std::make_shared<rt::Image>(8, 8));
    }
    EXPECT_EQ(textures.textureLength(), 1u);
}

TEST(TextFileldData, CharactersRemainBlankWhenTheAtlasIsFull) {
    rt::gpu::Recorder device;
    TextureTable textures(device);
    TextFieldManager letters(textures);
    letters.format = {.size = 16, .imageSize = 64};
    TextFileldData text(letters, textures);
    text.setText("abcdefghijklmnopqrstuvwxyz");
    // An atlas of 64 with characters of 16 has 4 * 4 = 16 cells. The other 10 of the 26 letters
    // get no quad.
    EXPECT_EQ(text.triangles().size(), 16u * 4);
}

TEST(TextFieldManager, DrawsEachCharacterOnce) {
    rt::gpu::Recorder device;
    TextureTable textures(device);
    TextFieldManager letters(textures);
    letters.format = {.size = 16, .imageSize = 64};
    // The result has one entry per character and not per byte. The repeated character shares the
    // cell of the first.
    const auto first = letters.getIndexArray("球球探");
    ASSERT_EQ(first.size(), 3u);
    EXPECT_EQ(first[0].column, 0);
    EXPECT_EQ(first[1].column, 0);
    EXPECT_EQ(first[2].column, 1);
    const std::size_t drawn = device.texturePixels;
    letters.getIndexArray("探球");
    // Both characters are in the atlas already, so nothing is uploaded.
    EXPECT_EQ(device.texturePixels, drawn);
    // Rows 0 to 3 exist. Row 4 marks a character that found no cell.
    EXPECT_EQ(letters.getIndexArray("abcdefghijklmnopqrstuvwxyz").back().row, 4) << "the atlas is full";
}

}  // namespace
}  // namespace korvale::tarn
