#include "engine/AppStage.h"
#include "engine/GpuStage.h"
#include "runtime/Frames.h"
#include "runtime/skin/Library.h"
#include "runtime/system/Application.h"
#include "tarnBones/Animation.h"
#include "tarnBones/ImageData.h"
#include "tarnBones/Quad.h"
#include "tarnBones/TextFileldData.h"
#include "tools/pilot/gallery/Gallery.h"

#include <cmath>

namespace korvale::pilot {

namespace {

using namespace tarn;

// A node that shows whatever is drawn from data.
template <class Data>
class Shown final : public DisplayObject {
public:
    template <class... Args>
    explicit Shown(Args&&... args) : data(std::forward<Args>(args)...) {
        data.changed.connect(scope_, [this] {
            setSize({data.boundRect().width, data.boundRect().height});
            setContent(data.boundRect(), &data.triangles());
        });
    }
    void render(FrameBatches& frame) override { data.write(frame, look()); }

    Data data;

private:
    rt::Scope scope_;
};

// A part of a bundle's picture, in shares of it.
rt::ImagePtr partOf(const rt::ImageRegion& picture, const rt::Rect& share) {
    const rt::Rect area{picture.pixels.x + share.x * picture.pixels.width,
                        picture.pixels.y + share.y * picture.pixels.height, share.width * picture.pixels.width,
                        share.height * picture.pixels.height};
    auto part = std::make_shared<rt::Image>(int(area.width), int(area.height));
    part->copy(*picture.image, area, {0, 0});
    return part;
}

std::shared_ptr<ColorFilter> hue(float turn) {
    auto filter = std::make_shared<ColorFilter>();
    filter->adjustHue(turn);
    return filter;
}

struct TreePage {
    AppStage stage{[](AppStage::Profile) {}};
    rt::Scope scope;
    double time = 0;
};

}  // namespace

void showTree(Sheet& sheet) {
    const auto page = std::make_shared<TreePage>();
    sheet.keep(page);
    page->stage.requestGpuContext();
    page->stage.onContextCreated("OpenGL");
    RenderManager& tree = page->stage.startGpuStage(sheet.ground()).tree();
    Stage& stage = tree.stage;

    // A pitch of quads that blend into each other.
    for (int i = 0; i < 10; ++i) stage.make<Quad>(128, 720, i % 2 ? 0x14693F : 0x18784A).setPosition(float(i) * 128, 0);
    constexpr std::array blends{Blend::Normal, Blend::Add, Blend::Multiply, Blend::Screen, Blend::Erase};
    for (std::size_t i = 0; i < blends.size(); ++i) {
        Quad& light = stage.make<Quad>(96, 96, 0xF9D906);
        light.setPosition(40 + 64 * float(i), 40 + (i % 2 ? 40.f : 0.f));
        light.setAlpha(0.7f);
        light.blendMode = blends[i];
    }

    const rt::ImageRegion parts = rt::library().picture("bones.runner");
    const std::uint32_t skin = tree.textures.createTextureByBitmapData(partOf(parts, {0, 0, 1, 1}));
    const std::uint32_t board =
        tree.textures.createTextureByBitmapData(partOf(parts, {72 / 256.f, 112 / 256.f, 48 / 256.f, 48 / 256.f}));
    const auto file = rt::application().package().read("bones/runner.bones").value();
    const auto figure = std::make_shared<AnimationData>(AnimationTables::read(file), tree.textures, std::vector{skin});

    // A stretched board with a text.
    auto& plate = stage.make<Shown<ImageData>>(tree.textures);
    const float side = float(tree.textures.getTarnTexture(board)->width()), edge = side / 3;
    plate.data.setTexture(board);
    plate.data.setScale9Grid(rt::Rect{edge, edge, edge, edge});
    plate.data.setNewWidthAndNewHeight(760, 96);
    plate.setPosition(480, 36);
    tree.letters.format = {.size = 36, .imageSize = 1024};
    auto& words = stage.make<Shown<TextFileldData>>(tree.letters, tree.textures);
    words.data.setText("点一下球员，他就欢呼");
    words.setPosition(520, 64);

    // One as he is with a trail, one in other colours, one that glows, and one in a blurred container.
    const auto run = [&](DisplayObjectContainer& in, float x, float y, float scale) -> Animation& {
        Animation& runner = in.make<Animation>(figure);
        runner.setPosition(x, y);
        runner.setScale(scale);
        runner.on(TouchType::Click).connect([&runner](TouchEvent&) {
            runner.playMovement(runner.movement() == "run" ? "cheer" : "run");
        });
        return runner;
    };
    auto& far = stage.make<DisplayObjectContainer>();
    run(far, 1010, 330, 0.9f);
    run(far, 1110, 340, 0.9f);
    far.setBlurFilter(std::make_shared<BlurFilter>(std::nullopt));
    run(stage, 240, 640, 1.5f).addColorFilter(hue(0.6f));
    run(stage, 1040, 640, 1.5f).setBlurFilter(std::make_shared<BlurFilter>(BlurFilter::Glow{0xF9D906, 1.6f}));
    Animation& first = run(stage, 640, 660, 2);
    first.setShadowEffect(1'000'000, 120, 360);

    rt::frames().motion.connect(page->scope, [page = page.get(), &first](double seconds) {
        page->time += seconds;
        first.setX(640 + 220 * float(std::sin(2.4 * page->time)));
    });
}

}  // namespace korvale::pilot
