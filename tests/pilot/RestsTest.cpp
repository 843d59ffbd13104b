/*
 * Checks that the "rests" command fails when something still asks for frames, and that its error
 * names the path of the view responsible. A window with a shape and a canvas picture is left to
 * settle first. Each row then schedules one change and expects the command to throw.
 */
#include "pilot/TestHome.h"
#include "runtime/display/Picture.h"
#include "runtime/display/Shape.h"
#include "runtime/gpu/Canvas.h"
#include "tools/pilot/Pilot.h"

#include <gmock/gmock.h>

#include <functional>
#include <stdexcept>
#include <string>

namespace korvale::pilot {
namespace {

// None of these changes shows in the view's geometry or text.
TEST(Rests, NamesTheViewThatRequestsAFrameWhileIdle) {
    const TestHome home;
    Pilot pilot({home.path, {}, rt::Millis(100)});
    pilot.run("frames 1");
    const auto window = rt::make<rt::Container>();
    window->setName("window");
    const auto plate = rt::make<rt::Shape>();
    plate->rect({0, 0, 100, 50}, rt::Colour{0x336699});
    plate->setName("plate");
    rt::gpu::Canvas canvas({.width = 64, .height = 48}, [](rt::gpu::Device&) {});
    const auto scene = rt::make<rt::Picture>(canvas.image());
    scene->setName("scene");
    window->add(plate);
    window->add(scene);
    rt::stage().add(window);
    // Proves that the scene is at rest before the first change, so a later report can only come
    // from a row.
    pilot.run("seconds 2\nrests");

    const struct {
        std::function<void()> change;
        const char* path;
    } rows[] = {{[&] { plate->setAlpha(plate->alpha() / 2); }, "window/plate"},
                {[&] { canvas.redraw(); }, "window/scene"}};
    for (const auto& row : rows) {
        rt::Scope scope;
        // Five frames later the command is already watching.
        rt::frames().inFrames(scope, 5, row.change);
        try {
            pilot.run("rests");
            // Reached only if the command didn't throw. ADD_FAILURE doesn't throw either, so the
            // handler below can't swallow it.
            ADD_FAILURE() << row.path << " isn't noticed";
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(std::string("requested by ") + row.path));
        }
    }
}

}  // namespace
}  // namespace korvale::pilot
