/*
 * Collects the images of the main screen by running a real client and painting its stage into a
 * Collector. This painter draws nothing: it notes the region, matrix and colour factor of each
 * picture. Glyphs, boxes, triangles and masks are ignored, so a masked picture is noted whole.
 */
#include "tools/bench/MainPictures.h"

#include "runtime/base/Log.h"
#include "runtime/display/Painter.h"
#include "runtime/display/Stage.h"
#include "tools/pilot/FreshStorage.h"
#include "tools/pilot/Pilot.h"

namespace korvale::bench {
namespace {

struct Collector final : rt::Painter {
    std::vector<Shown> shown;

    void picture(const rt::ImageRegion& region, const rt::Rect& target, rt::Colour colour) override {
        if (region.image->format() == rt::Image::Format::Alpha || !region.image->hasPixels()) return;
        const rt::Rect& part = region.pixels;
        Shown& picture = shown.emplace_back(region);
        // Scales the region to the target's size, moves it there and then applies the current
        // matrix. A part 64 pixels wide with a target 32 wide is scaled by 0.5.
        picture.matrix = look.matrix * rt::Matrix::translation(target.x, target.y) *
                         rt::Matrix::scaling(target.width / part.width, target.height / part.height);
        picture.factor = look.colour.factor;
        picture.factor[3] *= colour.alpha;
    }
    void box(const rt::Box&) override {}
    void triangles(std::span<const rt::Point>, std::span<const std::uint8_t>, rt::Colour) override {}
    void beginMask() override {}
    void endMask() override {}
    void popMask() override {}
};

}  // namespace

std::vector<Shown> mainPictures() {
    rt::setLogEcho(rt::LogLevel::Warning);
    const pilot::FreshStorage device;
    Collector collector;
    {
        pilot::Pilot pilot({device.path, {}});
        pilot.run("server for emma rich\nlogin emma\nseconds 6");
        rt::stage().render(collector);
    }
    for (const Shown& picture : collector.shown)
        picture.image.image->writablePixels();  // prevents the images from being released
    // The list is a member of a local object, so without the move it would be copied.
    return std::move(collector.shown);
}

}  // namespace korvale::bench
