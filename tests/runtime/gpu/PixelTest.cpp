/*
 * Renders small scenes through the whole renderer and compares single pixels with expected
 * colours. put() places objects on the stage, renderer.frame() or snapshot() turns them into an
 * image, and expect() checks points in it. The stage is new for each test, but the GPU and its
 * renderer live for the whole suite, so a test can meet the state that earlier ones left there.
 */
#include "runtime/display/Picture.h"
#include "runtime/display/Shape.h"
#include "runtime/gpu/Offscreen.h"

#include <gtest/gtest.h>

namespace rt::gpu {
namespace {

// Draws scenes on the real device and compares single pixels.
struct PixelTest : testing::Test {
    static inline std::unique_ptr<Offscreen> gpu;
    static void SetUpTestSuite() { gpu = std::make_unique<Offscreen>(); }
    static void TearDownTestSuite() { gpu.reset(); }

    Stage stage{200, 100};

    struct Case {
        const char* what;
        int x, y;
        std::uint32_t rgb;
    };
    static void expect(const Image& image, std::initializer_list<Case> cases) {
        for (const Case& c : cases) {
            const auto* p = image.pixels().data() + (std::size_t(c.y) * image.pixelWidth() + c.x) * 4;
            // Each channel may be off by 3. For 0x123456 the shifts 16, 8 and 0 give 0x12, 0x34
            // and 0x56.
            for (int i = 0; i < 3; ++i)
                EXPECT_NEAR(p[i], int(c.rgb >> (16 - 8 * i) & 255), 3) << c.what << ", colour " << i;
        }
    }
    // The colour has alpha in the highest byte, then blue, green and red: 0xFF0000FF is opaque
    // red, which a Case writes as 0xFF0000.
    static ImagePtr filled(int width, int height, std::uint32_t colour) {
        auto image = std::make_shared<Image>(width, height);
        image->fill({0, 0, float(width), float(height)}, colour);
        return image;
    }
    template <class T>
    T& put(std::shared_ptr<T> object, float x, float y) {
        object->setPosition(x, y);
        return stage.add(object);
    }
};

TEST_F(PixelTest, DrawsBoxesWithCornersLinesAndGradients) {
    auto& shape = stage.add(make<Shape>());
    // The gradient runs down the full 50 pixels, with the line drawn over it. Row 5 has its centre
    // at 5.5, which is 11% of the way, so blue is 28 of 255, or 0x1C, and red is 227, or 0xE3.
    shape.box({{0, 0, 100, 50}, Fill({0xFF0000}, {0x0000FF}), {20, 0, 20, 0}, {0xFFFFFF}, 4});
    // The fade starts at half the width, x = 150. At 175 it is halfway through, so the opacity is
    // a quarter and green is 0x40; at 120 it is still one half.
    shape.rect({100, 0, 100, 50}, Fill({0x00FF00, .5f}, {0x00FF00, 0}, Fill::Direction::Right, .5f));
    auto& bar = put(make<Shape>(), 0, 60);
    bar.rect({0, 0, 10, 10}, Colour{0xFFFF00});
    bar.setWidth(150);
    expect(*gpu->renderer.frame(stage), {{"round corner", 2, 2, 0},
                                         {"square corner", 98, 1, 0xFFFFFF},
                                         {"line on the left", 2, 25, 0xFFFFFF},
                                         {"above", 50, 5, 0xE3001C},
                                         {"below", 50, 44, 0x1C00E3},
                                         {"half transparent", 120, 25, 0x008000},
                                         {"fading", 175, 25, 0x004000},
                                         {"end of the stretched bar", 149, 65, 0xFFFF00},
                                         {"behind the bar", 150, 65, 0}});
}

TEST_F(PixelTest, AdjacentBoxesHaveNoGapWhenScaled) {
    auto& layer = stage.add(make<Container>());
    // The scale of about 1.067 puts the common edge at 35.2, inside pixel 35. Both boxes are half
    // transparent, so an overlap would make that pixel brighter and a gap would make it darker.
    layer.setScale(768.f / 720);
    auto& shape = layer.add(make<Shape>());
    shape.rect({0, 0, 33, 50}, Colour{0xFF0000, .5f});
    shape.rect({33, 0, 33, 50}, Colour{0xFF0000, .5f});
    shape.rect({0, 60, 100, 2}, Colour{0xFFFFFF});
    // Scaled, the lines cover 64 to 66.1 and 75.7 to 77.9. Each must fill exactly two rows, 64 and
    // 65 or 76 and 77, with no faint row below.
    shape.rect({0, 71, 100, 2}, Colour{0xFFFFFF});
    expect(*gpu->renderer.frame(stage), {{"left", 34, 20, 0x800000},
                                         {"border", 35, 20, 0x800000},
                                         {"right", 36, 20, 0x800000},
                                         {"line", 20, 64, 0xFFFFFF},
                                         {"line, second row", 20, 65, 0xFFFFFF},
                                         {"below the line", 20, 66, 0},
                                         {"second line", 20, 76, 0xFFFFFF},
                                         {"second line, second row", 20, 77, 0xFFFFFF},
                                         {"below the second line", 20, 78, 0}});
}

TEST_F(PixelTest, AppliesColourTransformsAndFilters) {
    const auto red = filled(20, 20, 0xFF0000FF);
    put(make<Picture>(red), 0, 0);
    put(make<Picture>(red), 20, 0).setColour(ColourTransform::tint(0x123456));
    put(make<Picture>(red), 40, 0).setColour(ColourTransform::lighten(100));
    put(make<Picture>(red), 60, 0).setAlpha(.5f);
    // Each row of five values makes one channel: factors for red, green, blue and alpha, then an
    // amount to add. Green becomes half of red, 0x80, and blue becomes 51, 0x33.
    put(make<Picture>(red), 80, 0).setFilter(std::make_shared<ColourMatrix>(ColourMatrix{0,  0, 0, 0, 0, .5f, 0,
                                                                                         0,  0, 0, 0, 0, 0,   0,
                                                                                         51, 0, 0, 0, 1, 0}));
    auto mixed = filled(80, 80, 0xFF00FF00);
    mixed->fill({0, 0, 40, 80}, 0xFFFF0000);
    // The left half of the image is blue, the rest green. The region ends at that border, so its
    // last pixel must stay blue although smoothing could reach the green beside it.
    put(make<Picture>(ImageRegion(mixed, {0, 0, 40, 40})), 100, 0).setScale(.5f);
    put(make<Picture>(filled(1100, 30, 0xFF00FFFF)), 0, 60);
    expect(*gpu->renderer.frame(stage), {{"plain", 10, 10, 0xFF0000},
                                         {"tinted", 30, 10, 0x123456},
                                         {"lightened", 50, 10, 0xFF6464},
                                         {"half transparent", 70, 10, 0x800000},
                                         {"colour matrix", 90, 10, 0x008033},
                                         {"edge of a scaled image region", 119, 10, 0x0000FF},
                                         {"outside the region", 120, 10, 0},
                                         {"large", 199, 75, 0xFFFF00}});
}

// Between pixels, each edge covers half a pixel. Neighbours and former images on the atlas page stay invisible.
TEST_F(PixelTest, EdgesBetweenPixelsAreSmooth) {
    // The first round puts larger green images on the atlas. The second shows red ones of 21
    // pixels instead, so green left on a page could appear at their edges.
    for (const std::uint32_t colour : {0xFF00FF00u, 0xFF0000FFu}) {
        stage.removeAll();
        const int side = colour == 0xFF0000FFu ? 21 : 30;
        for (int i = 0; i < 4; ++i) put(make<Picture>(filled(side, side, colour)), 10.5f + 40 * float(i), 10);
        gpu->renderer.frame(stage);
    }
    // The first picture reaches from 10.5 to 31.5, the others are 40 further each. Pixels 10 and
    // 31 are thus half covered, and 32 is free.
    for (const int x : {10, 50, 90, 130})
        expect(*gpu->renderer.frame(stage), {{"left edge", x, 15, 0x800000},
                                             {"inside", x + 10, 15, 0xFF0000},
                                             {"right edge", x + 21, 15, 0x800000},
                                             {"beside", x + 22, 15, 0},
                                             {"below", x + 10, 31, 0}});
}

TEST_F(PixelTest, AppliesClipsAndNestedMasks) {
    const auto white = filled(40, 40, 0xFFFFFFFF);
    auto& clipped = put(make<Container>(), 10, 10);
    // The rectangle's corner (5, 5) moves to the container's position, so the visible part covers
    // 10 to 20 on both axes of the stage.
    clipped.setScrollRect(Rect{5, 5, 10, 10});
    clipped.add(make<Picture>(white));

    // Masks of two shapes use the stencil, those of one are evaluated in the program. The second mask is nested in the
    // first.
    const auto holes = make<Shape>(), circle = make<Shape>();
    // The masks sit on the stage, so these are stage coordinates, whatever the position of the
    // objects they mask. The circle spans 50 to 80 and overlaps both rectangles.
    holes->rect({50, 0, 10, 40}, Colour{});
    holes->rect({70, 0, 10, 40}, Colour{});
    circle->circle({65, 20}, 15, Colour{});
    stage.add(holes);
    stage.add(circle);
    auto& outer = put(make<Container>(), 50, 0);
    outer.setMask(holes);
    outer.add(make<Picture>(white)).setMask(circle);
    // An unmasked picture drawn last shows whether the masks left anything behind in the stencil.
    put(make<Picture>(filled(10, 10, 0xFF0000FF)), 60, 50);
    expect(*gpu->renderer.frame(stage), {{"left of the clip", 9, 12, 0},
                                         {"in the clip", 10, 10, 0xFFFFFF},
                                         {"right of the clip", 20, 12, 0},
                                         {"in both masks", 55, 20, 0xFFFFFF},
                                         {"between the holes", 65, 20, 0},
                                         {"outside the circle", 51, 2, 0},
                                         {"after the masks", 65, 55, 0xFF0000}});
}

TEST_F(PixelTest, SnapshotsUseLocalCoordinates) {
    auto& shape = put(make<Shape>(), 90, 90);
    shape.rect({-10, -5, 20, 10}, Colour{0x00FF00});
    shape.rect({-10, -5, 5, 5}, Colour{0xFF0000});
    shape.setRotation(45);
    // The shape's bounds are 20 by 10 units from (-10, -5), so a scale of 2 gives 40 by 20 pixels.
    // Its position and rotation don't count.
    const auto image = gpu->renderer.snapshot(shape, 2);
    EXPECT_EQ(image->pixelWidth(), 40);
    EXPECT_EQ(image->width(), 20);
    expect(*image, {{"first corner", 0, 0, 0xFF0000}, {"last corner", 39, 19, 0x00FF00}});
}

TEST_F(PixelTest, ImagesAreUploadedAgainAfterTheGpuWasLost) {
    const auto red = Image::decode(filled(20, 20, 0xFF0000FF)->encodePng());
    put(make<Picture>(red), 0, 0);
    gpu->renderer.frame(stage);
    gpu->device->lose();
    gpu->device->restore();
    expect(*gpu->renderer.frame(stage), {{"drawn again", 10, 10, 0xFF0000}});
}

// Redraws only the dirty rectangles, and compares the screen with a complete redraw.
TEST_F(PixelTest, PartialRedrawsMatchCompleteOnes) {
    // Builds the same scene and runs the same steps for both modes. Each step works on what the
    // earlier ones left, so the order of the steps matters and a wrong dirty rectangle can show in
    // later frames too.
    const auto pixelsOf = [&](bool complete) {
        stage.removeAll();
        const auto red = filled(40, 40, 0xFF0000FF), glyphs = std::make_shared<Image>(32, 32, Image::Format::Alpha);
        glyphs->fill({0, 0, 8, 8}, 0xFFFFFFFF);
        auto& ground = put(make<Shape>(), 0, 0);
        ground.rect({0, 0, 200, 100}, Fill({0x204060}, {0x402010}));
        auto& picture = put(make<Picture>(red), 10, 10);
        auto& shape = put(make<Shape>(), 60, 10);
        shape.circle({20, 20}, 15, Colour{0xFFFF00, 0.5f});
        const auto mask = make<Shape>();
        mask->circle({120, 30}, 20, Colour{});
        mask->circle({150, 30}, 20, Colour{});
        stage.add(mask);
        put(make<Picture>(filled(90, 50, 0xFF00FF00)), 100, 5).setMask(mask);
        auto& text = put(make<Picture>(glyphs), 60, 60);

        const std::pair<const char*, std::function<void()>> steps[] = {
            {"first", [] {}},
            {"moved", [&] { picture.setPosition(14, 13); }},
            {"turned", [&] { picture.setRotation(30); }},
            {"pixels changed in place",
             [&] {
                 red->fill({10, 10, 9, 9}, 0xFFFFFFFF);
             }},
            {"glyphs added to their page",
             [&] {
                 glyphs->fill({20, 20, 9, 9}, 0xFFFFFFFF);
             }},
            {"mask moved", [&] { mask->setPosition(-8, 4); }},
            {"filter", [&] { picture.setFilter(std::make_shared<ColourMatrix>()); }},
            {"another added", [&] { put(make<Picture>(red), 50, 0); }},
            {"one removed", [&] { shape.removeFromParent(); }},
            {"faded", [&] { text.setAlpha(0.5f); }},
            {"nothing", [] {}},
            {"most of the screen", [&] { ground.setAlpha(0.5f); }},
        };
        std::vector<std::pair<std::string, std::vector<std::uint8_t>>> frames;
        for (const auto& [what, step] : steps) {
            step();
            stage.requestDraw();
            if (complete) gpu->renderer.snapshot(stage);  // forces a complete redraw
            gpu->renderer.draw(stage);
            frames.emplace_back(what, gpu->device->read({0, 0, 200, 100}));
        }
        return frames;
    };
    const auto changes = pixelsOf(false), whole = pixelsOf(true);
    for (std::size_t i = 0; i < changes.size(); ++i) EXPECT_TRUE(changes[i] == whole[i]) << changes[i].first;
}

TEST_F(PixelTest, AtlasPagesKeepVisibleImagesWhenTheirNumberChanges) {
    // Each image shrinks to a box 5 wide, so the 40 fill the stage's 200 pixels side by side. The
    // red value 6 * i tells them apart and fits a byte: the last is 234.
    for (int i = 0; i < 40; ++i)
        put(make<Picture>(filled(300 + i, 300, 0xFF000000 | 6 * i)), 5 * float(i), 0).setBox(Point{5, 100});
    const auto look = [&](int step) {
        const auto image = gpu->renderer.frame(stage);
        for (int i = 0; i < 40; i += step) expect(*image, {{"picture", 5 * i + 2, 50, std::uint32_t(6 * i) << 16}});
    };
    look(1);
    for (int i = 0; i < 40; ++i) stage.children()[std::size_t(i)]->setVisible(i % 8 == 0);
    // Five pictures remain visible. The 35 frames give the renderer time to reuse the places of
    // the hidden images, which must come back intact afterwards.
    for (int frame = 0; frame < 35; ++frame) look(8);
    for (const auto& picture : stage.children()) picture->setVisible(true);
    look(1);
}

}  // namespace
}  // namespace rt::gpu
