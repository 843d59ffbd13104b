/*
 * Builds a gallery page of bone-animated figures, stretched boards, blend modes and labels on a
 * GPU stage, plus a picture that shows a snapshot of that stage. The constructor starts the stage,
 * loads the shared figure data and adds the children from back to front. After that, signals drive
 * the page: frames call move(), resizes call fit(), and clicks on the picture call photograph().
 * Nearly all positions are in design units, because the nodes hang under page_, which fit() scales
 * to the window.
 */
#include "engine/AppStage.h"
#include "engine/Design.h"
#include "engine/GpuStage.h"
#include "runtime/Frames.h"
#include "runtime/gpu/Renderer.h"
#include "runtime/skin/Library.h"
#include "runtime/system/Application.h"
#include "runtime/text/TextField.h"
#include "tarnBones/Animation.h"
#include "tarnBones/DataNode.h"
#include "tarnBones/ImageData.h"
#include "tarnBones/Quad.h"
#include "tarnBones/TextFileldData.h"
#include "tools/pilot/gallery/Gallery.h"

#include <cmath>

namespace korvale::pilot {
namespace {

using namespace tarn;

// Returns a part of a bundle's image; `share` is in fractions of its size.
rt::ImagePtr partOf(const rt::ImageRegion& picture, const rt::Rect& share) {
    // The region may lie inside a larger image, so its own offset is added first. For a 256 by 256
    // region at (10, 20), a share of {0.25, 0.5, 0.25, 0.25} copies 64 by 64 pixels from (74,
    // 148).
    const rt::Rect area{picture.pixels.x + share.x * picture.pixels.width,
                        picture.pixels.y + share.y * picture.pixels.height, share.width * picture.pixels.width,
                        share.height * picture.pixels.height};
    auto part = std::make_shared<rt::Image>(int(area.width), int(area.height));
    part->copy(*picture.image, area, {0, 0});
    return part;
}

std::shared_ptr<ColorFilter> grey() {
    auto filter = std::make_shared<ColorFilter>();
    // -1 takes out all colour and leaves the brightness.
    filter->adjustSaturation(-1);
    return filter;
}

// The page with all its animations.
class TreePage {
public:
    explicit TreePage(rt::Container& ground);

private:
    void fit();
    void makeGround();
    void makeBoard();
    void makeBlends();
    Animation& run(DisplayObjectContainer& in, float x, float y);
    void name(float x, float top, std::string_view words);
    void smooth(std::uint32_t texture);
    void move(double seconds);
    void photograph();

    AppStage app_{[](AppStage::Profile) {}};
    // Set at the start of the constructor; the other methods use tree_ and page_ without a check,
    // so they may run only after that.
    RenderManager* tree_ = nullptr;
    DisplayObjectContainer* page_ = nullptr;  // scaled to the design, as the layers are
    std::shared_ptr<AnimationData> figure_;
    Animation* runner_ = nullptr;  // the figure with the trail
    std::shared_ptr<rt::Picture> photo_ = rt::make<rt::Picture>();
    double time_ = 0;
    // Declared last and therefore destroyed first, while the members that the connected handlers
    // use still exist.
    rt::Scope scope_;
};

constexpr float feet = 640, under = 660, size = 1.2f;  // of the figures
constexpr float middle = 370;                          // of the figure that runs back and forth
constexpr float density = 2;                           // of texts, for large windows

TreePage::TreePage(rt::Container& ground) {
    // The context is reported as created right after the request, without waiting for an event,
    // and the stage is started on it.
    app_.requestGpuContext();
    app_.onContextCreated("OpenGL");
    tree_ = &app_.startGpuStage(ground).tree();
    page_ = &tree_->stage.make<DisplayObjectContainer>();
    tree_->stage.resized.connect(scope_, [this] { fit(); });
    // Places the page for the current window; the signal above covers later changes. page_ must
    // exist by now.
    fit();
    // One texture of the whole picture serves both bundles, "runner" and "crown", as read() passes
    // the same index for each.
    const std::uint32_t skin =
        tree_->textures.createTextureByBitmapData(partOf(rt::library().picture("bones.runner"), {0, 0, 1, 1}));
    const auto read = [&](const std::string& figure) {
        const auto file = rt::application().package().read("bones/" + figure + ".bones").value();
        return std::make_shared<AnimationData>(AnimationTables::read(file), tree_->textures, std::vector{skin});
    };
    figure_ = read("runner");

    // Later children are drawn over earlier ones, so the pitch comes first, then the boards, then
    // what stands on them.
    makeGround();
    makeBoard();
    makeBlends();
    run(*page_, 125, feet).addColorFilter(grey());
    name(125, under, "灰度");
    const auto crown = read("crown");
    // Each wearer gets its own Animation, while the crown's data is shared.
    run(*page_, 640, feet).addAnimationByType(1, std::make_shared<Animation>(crown));
    name(640, under, "装备");
    Animation& glowing = run(*page_, 850, feet);
    glowing.addAnimationByType(1, std::make_shared<Animation>(crown));
    glowing.setBlurFilter(std::make_shared<BlurFilter>(BlurFilter::Glow{0xF9D906, 1.6f}));
    name(850, under, "发光");
    // The filter is set on the group, so it covers both figures at once. They stand at 1050 and
    // 1170, hence the label at 1110, halfway.
    auto& far = page_->make<DisplayObjectContainer>();
    far.setPosition(1050, feet);
    for (const float x : {0.f, 120.f}) run(far, x, 0);
    far.setBlurFilter(std::make_shared<BlurFilter>(std::nullopt));
    name(1110, under, "模糊");
    runner_ = &run(*page_, middle, feet);
    runner_->setShadowEffect(1'000'000, 90, 450);
    name(middle, under, "残影");

    // An image with a hit box; each click shows another one.
    photo_->setBox(rt::Point{392, 196});
    // Leaves a margin of 10 on each side of the second board in makeBoard(): 834 + 10 = 844, and
    // 844 + 392 = 1236 against the board's right edge at 1246.
    photo_->setPosition(844, 42);
    photo_->clicked.connect(scope_, [this](rt::PointerEvent&) { photograph(); });
    ground.add(photo_);
    // move() uses runner_, so this connection has to come after runner_ is set.
    rt::frames().displayFrame.connect(scope_, [this](double seconds) { move(seconds); });
    rt::frames().after(scope_, std::chrono::seconds(1), [this] { photograph(); });
}

void TreePage::fit() {
    const auto [scale, offset] = fitLayers(int(tree_->stage.stageWidth()), int(tree_->stage.stageHeight()));
    page_->setScale(scale.x, scale.y);
    page_->setPosition(offset.x, offset.y);
}

// Draws a pitch of quads.
void TreePage::makeGround() {
    constexpr int width = 128;
    // Whole stripes only: the width is covered exactly if it is a multiple of 128.
    for (int i = 0; i < int(design::fullBleed.width) / width; ++i) {
        Quad& stripe = page_->make<Quad>(width, int(design::fullBleed.height), i % 2 ? 0x14693F : 0x18784A);
        stripe.setPosition(design::fullBleed.x + float(i * width), design::fullBleed.y);
        stripe.touchable = false;
    }
}

// Draws scaled boards for a text and for the image.
void TreePage::makeBoard() {
    const std::uint32_t board = tree_->textures.createTextureByBitmapData(
        partOf(rt::library().picture("bones.runner"), {72 / 256.f, 112 / 256.f, 48 / 256.f, 48 / 256.f}));
    // The cut is three equal parts wide. At 48 pixels the edge is 16, so the grid is the middle 16
    // by 16 square, which stretches while the corners keep their size.
    const float side = float(tree_->textures.getTarnTexture(board)->width()), edge = side / 3;
    for (const rt::Rect& area : {rt::Rect{40, 32, 760, 96}, {834, 32, 412, 216}}) {
        auto& plate = page_->make<DataNode<ImageData>>(tree_->textures);
        plate.data.setTexture(board);
        plate.data.setScale9Grid(rt::Rect{edge, edge, edge, edge});
        plate.data.setNewWidthAndNewHeight(area.width, area.height);
        plate.setPosition(area.x, area.y);
    }
    // The glyphs are made at 36 * 2 = 72 and the node is scaled by 1/2 below, so the text appears
    // at size 36 with twice the pixels for large windows.
    tree_->letters.format = {.size = int(36 * density), .imageSize = 1024};
    auto& words = page_->make<DataNode<TextFileldData>>(tree_->letters, tree_->textures);
    words.data.setText("点一下球员，他就欢呼");
    words.setPosition(72, 62);
    words.setScale(1 / density);
    smooth(words.data.textureIndex());
}

void TreePage::smooth(std::uint32_t texture) {
    // Text textures are drawn scaled down by density and then scaled again with the page, so their
    // pixels seldom match those of the screen.
    tree_->textures.getTarnTexture(texture)->smoothing = TextureSmoothing::Bilinear;
}

// Draws lights with different blend modes over a white line.
void TreePage::makeBlends() {
    constexpr std::array<std::pair<Blend, std::string_view>, 5> blends{{{Blend::Normal, "正常"},
                                                                        {Blend::Add, "相加"},
                                                                        {Blend::Multiply, "相乘"},
                                                                        {Blend::Screen, "滤色"},
                                                                        {Blend::Erase, "擦除"}}};
    // Added before the lights, as blending needs something beneath. The line spans y 178 to 190
    // and the lights 148 to 220, so both are centred on 184.
    page_->make<Quad>(760, 12, 0xDFE8EE).setPosition(40, 178);
    for (std::size_t i = 0; i < blends.size(); ++i) {
        // The lights start at 76, 230, 384, 538 and 692; the last ends at 764, still within the
        // line, which ends at 800.
        const float x = 76 + 154 * float(i);
        Quad& light = page_->make<Quad>(72, 72, 0xF9D906);
        light.setPosition(x, 148);
        light.setAlpha(0.85f);
        light.blendMode = blends[i].first;
        name(x + 36, 226, blends[i].second);
    }
}

Animation& TreePage::run(DisplayObjectContainer& in, float x, float y) {
    // The figures share figure_, but each has its own movement and listener. The position is
    // relative to the given container, not to the page.
    Animation& runner = in.make<Animation>(figure_);
    runner.setPosition(x, y);
    runner.setScale(size);
    runner.on(TouchType::Click).connect([&runner](TouchEvent&) {
        // A click during "run" starts "cheer"; a click during any other movement goes back to
        // "run".
        runner.playMovement(runner.movement() == "run" ? "cheer" : "run");
    });
    return runner;
}

// Renders a text with outline through the display list, and shows it as an image.
void TreePage::name(float x, float top, std::string_view words) {
    const auto text = rt::make<rt::TextField>(
        rt::TextStyle{.size = 24, .colour = 0xF4F7FA, .bold = true, .glow = rt::Glow{.colour = 0x050C14, .width = 2}});
    text->setText(words);
    auto& label = page_->make<DataNode<TextFileldData>>(tree_->letters, tree_->textures);
    // The snapshot has density times the pixels of the text, which setScale() undoes below.
    label.data.updateBitmapData(rt::gpu::Renderer::current().snapshot(*text, density));
    smooth(label.data.textureIndex());
    label.setScale(1 / density);
    // x is the centre of the label. The width is read after scaling: a label 61 wide at x = 640
    // starts at 609.5, rounded to 610.
    label.setPosition(std::round(x - label.width() / 2), top);
    label.touchable = false;
}

void TreePage::move(double seconds) {
    time_ += seconds;
    // A full cycle takes 2π / 1.8, about 3.5 seconds, and x swings between 260 and 480.
    const double turn = 1.8 * time_;
    runner_->setX(middle + 110 * float(std::sin(turn)));
    // The cosine has the sign of the speed, so a negative one means running left, and the negative
    // x scale mirrors the figure. After 1 second turn is 1.8: x is about 477 and the figure
    // already faces left.
    runner_->setScale(std::cos(turn) < 0 ? -size : size, size);
}

void TreePage::photograph() {
    rt::gpu::Device& gpu = rt::gpu::Renderer::current().device();
    const int width = int(tree_->stage.stageWidth()), height = int(tree_->stage.stageHeight());
    const auto image = std::make_shared<rt::Image>(width, height);
    // Stays on until the callback given to drawBitmapData() turns it off.
    tree_->touches.isShow2D = true;
    tree_->drawBitmapData(image, [this] { tree_->touches.isShow2D = false; });
    // This draw goes to a texture of its own with the size of the stage; the target is reset
    // afterwards so that later drawing doesn't land in it.
    tree_->draw(gpu.makeTexture({.width = width, .height = height, .target = true}));
    gpu.setTarget(nullptr);
    const rt::Point scale = page_->scale();
    // Converts an area in design units to pixels of the image, which is as large as the stage.
    // With a scale of 1.5 and an offset of 30, x is 30 + 600 = 630 and the width 1125. The area is
    // 2:1 like the box of photo_, so it isn't distorted.
    photo_->setImage({image, {page_->x() + 400 * scale.x, page_->y() + 268 * scale.y, 750 * scale.x, 375 * scale.y}});
}

}  // namespace

void showTree(Sheet& sheet) {
    // The page has no other owner, and its handlers hold a plain pointer to it.
    sheet.keep(std::make_shared<TreePage>(sheet.ground()));
}

}  // namespace korvale::pilot
