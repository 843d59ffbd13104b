/*
 * Checks how the renderer groups, skips and limits its drawing, on a recording device whose calls
 * can be counted. A test fills the stage, calls draw() and compares the instance count of each
 * draw call, or looks into the recorded vertices, textures and scissors. Since an unchanged stage
 * draws nothing, a test must change something or call requestDraw() before it expects another
 * frame.
 */
#include "runtime/display/Picture.h"
#include "runtime/display/Shape.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Recorder.h"
#include "runtime/gpu/Renderer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>

namespace rt::gpu {
namespace {

struct BatchTest : testing::Test {
    Recorder device{320, 240};
    Renderer renderer{device};
    Stage stage{320, 240};

    ImagePtr image(int side, Image::Format format = Image::Format::Rgba) {
        return std::make_shared<Image>(side, side, format);
    }
    Picture& show(const ImagePtr& image, float x = 0, float y = 0) {
        Picture& picture = stage.add(make<Picture>(image));
        picture.setPosition(x, y);
        return picture;
    }
    Shape& showBox(const Rect& area, float corner = 0) {
        Shape& shape = stage.add(make<Shape>());
        shape.rect(area, Colour{0xFF0000}, corner);
        return shape;
    }
    // Gives one number per draw call: how many instances it drew. The record starts empty each
    // time, so the tests see the latest frame alone.
    std::vector<int> draw() {
        device.drawn.clear();
        if (!renderer.draw(stage)) device.drawn.clear();  // ignore the draw calls that only prepare programs
        std::vector<int> instances;
        for (const auto& drawn : device.drawn) instances.push_back(drawn.instances);
        return instances;
    }
    // Joins the instances of the recorded draw calls in drawing order. The vertices are recorded
    // as raw bytes, so they are copied back into Instance objects.
    std::vector<Instance> drawnInstances() const {
        std::vector<Instance> all;
        for (const auto& drawn : device.drawn) {
            const std::size_t before = all.size(), count = std::size_t(drawn.instances);
            all.resize(before + count);
            std::memcpy(&all[before], drawn.vertices.data(), count * sizeof(Instance));
        }
        return all;
    }
};

using Instances = std::vector<int>;

TEST_F(BatchTest, BoxesGlyphsAndClippedPicturesShareOneDraw) {
    for (int i = 0; i < 3; ++i) {
        showBox({0, 0, 9, 9}, 3);
        show(image(40 + i));
        show(image(64, Image::Format::Alpha));
        auto& list = stage.add(make<Container>());
        list.setScrollRect(Rect{0, 0, 50, 50});
        list.add(make<Picture>(image(30)));
        list.add(make<Picture>(image(30))).setPosition(60, 0);  // outside the scroll rectangle
    }
    // Each round leaves four visible objects: the box, two images and the picture inside the
    // scroll rectangle. Three rounds give 12.
    EXPECT_EQ(draw(), Instances{12});
    EXPECT_EQ(draw(), Instances{}) << "nothing has changed";
    device.restore();
    EXPECT_EQ(draw(), Instances{12});
}

TEST_F(BatchTest, CommonProgramsAreCreatedWhileIdle) {
    Picture& picture = show(image(20));
    for (int step = 0; step < 40; ++step) {
        picture.setX(float(step));
        // The first draw has a moved picture to show. The second has nothing to do, which gives
        // the renderer an idle frame for creating programs.
        draw();
        EXPECT_EQ(draw(), Instances{});
    }
    const int made = device.programs;
    Picture& face = show(image(20));
    face.setFilter(std::make_shared<ColourMatrix>());
    face.setMask(showBox({0, 0, 9, 9}, 3).shared_from_this());
    show(image(20)).setRotation(30);
    EXPECT_FALSE(draw().empty());
    EXPECT_EQ(device.programs, made);
}

TEST_F(BatchTest, OnlyLargeImagesAndColourMatricesBreakABatch) {
    show(image(1500));
    showBox({0, 0, 9, 9});
    show(image(20));
    const auto grey = std::make_shared<ColourMatrix>();
    show(image(20)).setFilter(grey);
    show(image(20));
    show(image(20)).setFilter(std::make_shared<ColourMatrix>());  // equal values
    // The image of 1500 pixels is drawn alone. The other five objects share a call, although two
    // have a matrix and three have none.
    EXPECT_EQ(draw(), (Instances{1, 5}));
}

TEST_F(BatchTest, ObjectsBelowAnOpaqueBoxAreSkipped) {
    const struct {
        const char* name;
        Rect area;
        float alpha, corner;
        int drawn;  // how many of three small boxes below are drawn
    } cases[] = {
        {"over all", {-10, -10, 400, 300}, 1, 0, 0},     {"half clear", {-10, -10, 400, 300}, 0.5f, 0, 3},
        {"smaller", {0, 0, 300, 240}, 1, 0, 0},          {"with corners", {0, 0, 320, 240}, 1, 8, 0},
        {"with one corner", {5, 5, 300, 200}, 1, 40, 1}, {"beside", {60, 0, 260, 240}, 1, 0, 3},
    };
    for (const auto& c : cases) {
        stage.removeAll();
        // The small boxes cover 10 to 19, 25 to 34 and 40 to 49 on both axes. In the case with one
        // corner, the radius of 40 is centred on (45, 45): the point (10, 10) is 49.5 away, so the
        // first box shows, while (25, 25) is 28.3 away and hidden.
        for (int i = 0; i < 3; ++i) showBox({10 + 15.f * float(i), 10 + 15.f * float(i), 9, 9});
        showBox(c.area, c.corner).setAlpha(c.alpha);
        draw();
        EXPECT_EQ(std::ranges::count(drawnInstances(), 9, &Instance::width), c.drawn) << c.name;
    }
}

// The visible part of a box below is drawn in strips around the upper one.
TEST_F(BatchTest, NoPixelIsDrawnTwiceBelowAnOpaqueBox) {
    showBox({0, 0, 320, 240}).setAlpha(0.5f);
    showBox({40, 20, 200, 100});
    draw();
    float pixels = 0;
    // The clip holds left, top, right and bottom. The upper box has 20,000 pixels, so the strips
    // must add up to 56,800 for the 76,800 of the stage.
    for (const Instance& i : drawnInstances()) pixels += (i.clip[2] - i.clip[0]) * (i.clip[3] - i.clip[1]);
    EXPECT_EQ(pixels, 320 * 240);
}

TEST_F(BatchTest, SingleBoxMasksNeedNoStencil) {
    // One call means that the picture's own draw also applies the mask. An empty mask hides the
    // picture, so nothing is drawn.
    const struct {
        const char* name;
        std::function<void(Shape&)> shape;
        Instances draws;
    } cases[] = {
        {"rectangle",
         [](Shape& s) {
             s.rect({0, 0, 20, 20}, Colour{});
         },
         {1}},
        {"circle",
         [](Shape& s) {
             s.circle({20, 20}, 15, Colour{});
         },
         {1}},
        {"nothing", [](Shape&) {}, {}},
        {"two circles",
         [](Shape& s) {
             s.circle({20, 20}, 15, Colour{});
             s.circle({40, 20}, 15, Colour{});
         },
         {2, 1, 1}},  // stencil incremented, picture drawn, stencil decremented
    };
    for (const auto& c : cases) {
        stage.removeAll();
        const auto mask = make<Shape>();
        c.shape(*mask);
        stage.add(mask);
        show(image(60)).setMask(mask);
        EXPECT_EQ(draw(), c.draws) << c.name;
    }
}

TEST_F(BatchTest, VisibleImagesKeepTheirPages) {
    show(std::make_shared<Image>(8, 1024));
    Picture& moving = show(std::make_shared<Image>(1024, 8));
    // Moves the picture by one pixel to force a frame, and returns the texture of the last draw
    // call.
    const auto page = [&] {
        moving.setX(moving.x() + 1);
        draw();
        return device.drawn.back().textures.front();
    };
    const Texture* before = page();
    for (int frame = 0; frame < 3; ++frame) EXPECT_EQ(page(), before);
}

TEST_F(BatchTest, ImagesStayWhenMergingPagesIsImpossible) {
    Picture &gone = show(image(1000)), &left = show(image(600)), &right = show(image(600));
    const auto pages = [&] {
        left.setX(left.x() + 1);
        right.setX(right.x() + 1);
        draw();
        std::vector<const Texture*> all;
        for (const auto& drawn : device.drawn) all.push_back(drawn.textures.front());
        return all;
    };
    pages();
    gone.removeFromParent();
    // These frames give the renderer time to rearrange its pages after the removal. From then on
    // the textures must stay the same, not change back and forth.
    for (int frame = 0; frame < 2; ++frame) pages();
    const auto settled = pages();
    for (int frame = 0; frame < 4; ++frame) EXPECT_EQ(pages(), settled);
}

TEST_F(BatchTest, TrimMergesVisibleImagesOfAlmostEmptyPages) {
    std::vector<Picture*> large, small;
    for (int i = 0; i < 4; ++i) {
        large.push_back(&show(image(950)));
        small.push_back(&show(image(40), 50 * float(i)));
    }
    EXPECT_GE(draw().size(), 4u);
    for (Picture* picture : large) picture->setVisible(false);
    draw();
    renderer.trim();
    stage.requestDraw();
    EXPECT_EQ(draw(), Instances{4});
}

TEST_F(BatchTest, LargeImagesGetMipLevelsOnceTheyAreScaledDown) {
    Picture& ground = show(image(1100));
    // The steps build on each other: the levels appear at 0.3 and stay when the picture returns to
    // full size.
    for (const auto& [scale, levels] : {std::pair(1.f, 1), {0.9f, 1}, {0.3f, 3}, {1.f, 3}}) {
        ground.setScale(scale);
        draw();
        ASSERT_FALSE(device.drawn.empty());
        EXPECT_EQ(device.drawn.back().textures.front()->shape.levels, levels) << scale;
    }
}

TEST_F(BatchTest, OnlyTheDirtyRectangleIsRedrawn) {
    showBox({0, 0, 320, 240});
    Picture& picture = show(image(20), 100, 50);
    for (const float x : {101.f, 100.f, 104.f}) {
        draw();
        picture.setPosition(x, 50);
    }
    draw();
    ASSERT_TRUE(device.drawn.back().state.scissor);
    const PixelRect& area = *device.drawn.back().state.scissor;
    // The last move goes from 100 to 104, so the old and new places span 100 to 124 and 50 to 70.
    // The limit of 28 by 24 leaves two pixels on each side.
    EXPECT_LE(area.x, 100);
    EXPECT_GE(area.x + area.width, 124);
    EXPECT_LE(area.width * area.height, 28 * 24);
}

TEST_F(BatchTest, DistantChangesHaveSeparateDirtyRectangles) {
    showBox({0, 0, 320, 240});
    Picture &left = show(image(20)), &right = show(image(20), 290, 210);
    draw();
    for (int frame = 0; frame < 2; ++frame) {  // the first one fills the back buffer
        left.setX(left.x() + 1);
        right.setX(right.x() + 1);
        draw();
    }
    int pixels = 0;
    for (const auto& drawn : device.drawn) pixels += drawn.state.scissor->width * drawn.state.scissor->height;
    EXPECT_EQ(device.drawn.size(), 4u);  // a box and a picture in each rectangle
    // One common rectangle would span nearly the whole stage of 76,800 pixels; the limit for all
    // four calls together is 3,600.
    EXPECT_LT(pixels, 4 * 30 * 30);
}

TEST_F(BatchTest, OnlyChangedPixelsAreUploaded) {
    const auto glyphs = image(256, Image::Format::Alpha);
    show(glyphs);
    draw();
    device.texturePixels = 0;
    glyphs->fill({10, 10, 20, 20}, 0xFFFFFFFF);
    stage.requestDraw();
    draw();
    EXPECT_GT(device.texturePixels, 0u);
    // The filled area is 20 by 20 pixels, so the upload may have a margin of four on each side.
    // The whole image has 65,536.
    EXPECT_LE(device.texturePixels, 28u * 28u);
}

}  // namespace
}  // namespace rt::gpu
