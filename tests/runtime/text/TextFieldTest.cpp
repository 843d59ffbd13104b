/*
 * Checks how a TextField sizes itself, when it asks for a redraw, how clicks reach its links and
 * whether its glyphs end up sharp. The first tests use a field alone and read its geometry; the
 * later ones put it on a Stage, which passes on pointer events and renders into a PictureRecorder.
 * The recorder keeps just the pictures, because glyphs are judged by where and how large those are
 * drawn.
 */
#include "runtime/display/Stage.h"
#include "runtime/text/TextField.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace rt;

namespace {

// Records the rectangles of all pictures, in pixels.
struct PictureRecorder final : Painter {
    struct Place {
        Rect at;
        float imageWidth;
    };
    std::vector<Place> pictures;

    void picture(const ImageRegion& image, const Rect& target, Colour) override {
        // The target is in the coordinates of the drawn object, so the current matrix is applied
        // to get pixels. Comparing its width with that of the image then tells whether the image
        // is stretched.
        pictures.push_back({look.matrix.bound(target), image.pixels.width});
    }
    void box(const Box&) override {}
    void triangles(std::span<const Point>, std::span<const std::uint8_t>, Colour) override {}
    void beginMask() override {}
    void endMask() override {}
    void popMask() override {}

    // A picture counts as sharp if it is drawn at its own width and starts on a whole pixel,
    // within 0.01. A frame without pictures isn't sharp, so a field that draws nothing fails the
    // test.
    bool sharp() const {
        for (const Place& p : pictures)
            if (std::abs(p.at.width - p.imageWidth) > 0.01f || std::abs(p.at.x - std::round(p.at.x)) > 0.01f)
                return false;
        return !pictures.empty();
    }
};

const TextStyle small{.size = 10, .lineHeight = 12};

}  // namespace

TEST(TextField, AutoSizeKeepsTheAlignedSideInPlace) {
    const struct {
        AutoSize size;
        // The box spans 100 to 160 and the text is 20 wide. Centre keeps the middle at 130, so x
        // becomes 120; Right keeps the edge at 160, so x becomes 140.
        float x, width;
    } cases[] = {
        {AutoSize::None, 100, 60}, {AutoSize::Left, 100, 20}, {AutoSize::Centre, 120, 20}, {AutoSize::Right, 140, 20}};
    for (const auto& c : cases) {
        TextField field(small, {60, 30});
        field.setX(100);
        field.setAutoSize(c.size);
        field.setText("球队");
        EXPECT_FLOAT_EQ(field.x(), c.x);
        EXPECT_FLOAT_EQ(field.width(), c.width);
        EXPECT_FLOAT_EQ(field.textWidth(), 20);
        EXPECT_FLOAT_EQ(field.height(), c.size == AutoSize::None ? 30 : 12);
    }
}

TEST(TextField, SettingTheWidthResizesTheBox) {
    TextField field(small);
    field.setWrap(true);
    field.setScale(2);
    field.setText("恭喜曙光竞技球队");
    // The width is given in the parent's units: at scale 2 the box is 50 wide inside and holds
    // five letters of 10, so eight letters take two lines of 12, doubled to 48.
    field.setWidth(100);
    EXPECT_FLOAT_EQ(field.scaleX(), 2);
    EXPECT_FLOAT_EQ(field.width(), 100);
    EXPECT_FLOAT_EQ(field.height(), 48);  // two lines at scale 2
}

TEST(TextField, SettingTheSameTextRequestsNoRedraw) {
    Stage stage(100, 100);
    PictureRecorder recorder;
    TextField& field = stage.add(make<TextField>(small));
    EXPECT_TRUE(field.setMarkup("<b>12</b>"));
    EXPECT_EQ(field.text(), "12");
    // Without this frame the stage would still want to draw because of the first text, and
    // needsDraw() below would prove nothing.
    stage.render(recorder);
    EXPECT_FALSE(field.setMarkup("<b>12</b>"));
    EXPECT_FALSE(stage.needsDraw());
    EXPECT_TRUE(field.setText("12"));  // no longer bold
    EXPECT_FALSE(field.setText("12"));
    EXPECT_TRUE(field.setMarkup(""));
    EXPECT_EQ(field.text(), "");
}

TEST(TextField, ClicksOnLinksEmitTheirEvent) {
    Stage stage(100, 100);
    TextField& field = stage.add(make<TextField>(small));
    field.setMarkup("球队<a href='event:join,7'>申请</a>");
    field.setScale(2);
    std::string links;
    field.linkClicked.connect([&](const std::string& link) { links += link + ";"; });
    // The link covers the third and fourth letter, 20 to 40 inside the field and 40 to 80 on the
    // stage. So 50 and 79 hit it, while 30 and 81 miss.
    for (const float x : {30.f, 50.f, 79.f, 81.f}) stage.pointerDown({x, 10}), stage.pointerUp({x, 10});
    EXPECT_EQ(links, "join,7;join,7;");
}

TEST(TextField, GlyphsBecomeSharpAtEveryScale) {
    Stage stage(1000, 1000);
    const auto layer = make<Container>();
    stage.add(layer);
    TextField& field = layer->add(make<TextField>(TextStyle{.size = 17}));
    field.setText("球队 united");
    for (const float scale : {1.f, 1.5f, 1.37f, 0.6f, 4.f}) {
        layer->setScale(scale);
        // The shifts add up, which puts the field at fractional positions as well as at new
        // scales.
        field.setX(field.x() + 0.3f);
        int frames = 0;
        // Glyphs may take several frames to settle. The pictures are cleared before each frame, so
        // sharp() judges the last one alone.
        PictureRecorder recorder;
        while (stage.needsDraw() && frames++ < 10) recorder.pictures.clear(), stage.render(recorder);
        EXPECT_TRUE(recorder.sharp()) << scale;
        EXPECT_LT(frames, 10);  // no more redraws
    }
}
