/*
 * Runs a whole application without a window of its own, from SDL events to the pixels it draws.
 * Helpers fill in the few event fields that matter and push them to SDL's queue, where they wait
 * until step or run takes them. The stage, the frames and the renderer are reached through global
 * functions, which the tests call after they have made their Application. What draw returns tells
 * whether a new frame was made.
 */
#include "runtime/base/Numbers.h"
#include "runtime/display/Picture.h"
#include "runtime/display/Shape.h"
#include "runtime/system/Application.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstring>
#include <ctime>
#include <filesystem>

namespace rt {
namespace {

class ApplicationTest : public testing::Test {
protected:
    // The Application is a local of the test's body, so it's gone before its storage is removed.
    ~ApplicationTest() override { std::filesystem::remove_all(home); }

    Application::Options options() const {
        return {.id = "test",
                .version = "1.2",
                .title = "",
                .width = 200,
                .height = 100,
                .window = false,
                .storage = home,
                .arguments = {"address"}};
    }
    static void push(SDL_Event event) { SDL_PushEvent(&event); }
    static void push(std::uint32_t type, std::uint8_t windowEvent) {
        SDL_Event event{};
        event.type = type;
        event.window.event = windowEvent;
        push(event);
    }
    static void button(std::uint32_t type, int x, int y) {
        SDL_Event event{};
        event.type = type;
        // SDL gives this id to mouse events that it makes from touches. A finger is nowhere once
        // it's lifted, so the first test expects left right after the click.
        event.button.which = SDL_TOUCH_MOUSEID;
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x, event.button.y = y;
        push(event);
    }
    static void press(SDL_Keycode code, std::uint16_t with = 0) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        event.key.keysym.mod = with;
        push(event);
    }

    const std::filesystem::path home = std::filesystem::path(testing::TempDir()) / ("app-" + std::to_string(getpid()));
};

TEST_F(ApplicationTest, SystemEventsReachTheStage) {
    ManualClock clock;
    Application application(options(), clock);
    std::string events;
    application.invoked.connect([&](const std::vector<std::string>& what) { events += "invoked " + what[0] + ";"; });
    application.activated.connect([&] { events += "front;"; });
    application.deactivated.connect([&] { events += "back;"; });
    stage().textInput.connect([&](const std::string& text) { events += text + ";"; });
    stage().keyDown.connect([&](KeyEvent& key) {
        events += std::to_string(key.code) + (key.control ? "^" : "") + ";";
        // Without this the Back key below would end the application, and there would be an exit
        // code.
        key.handled = true;
    });
    const auto shape = make<Shape>();
    shape->rect({50, 20, 100, 60}, Colour{0xFF0000, 1});
    shape->clicked.connect([&](PointerEvent& event) { events += "click " + shortest(event.stage.x) + ";"; });
    shape->left.connect([&](PointerEvent&) { events += "lifted;"; });
    stage().add(shape);

    button(SDL_MOUSEBUTTONDOWN, 60, 30);
    button(SDL_MOUSEBUTTONUP, 61, 30);
    push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_LOST);
    // The second loss of focus in a row must not be reported again: the expected text has "back;"
    // once.
    push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_LOST);
    push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_GAINED);
    SDL_Event text{};
    text.type = SDL_TEXTINPUT;
    std::strcpy(text.text.text, "足球");
    push(text);
    press(SDLK_a, KMOD_LCTRL);
    press(SDLK_AC_BACK);
    application.step();
    // The click has the x of the release, 61, not that of the press. SDL's code for the letter a,
    // 97, arrives as 65. The arguments from options() come after the input, although invoked was
    // connected first.
    EXPECT_EQ(events, "click 61;lifted;back;front;足球;65^;" + std::to_string(key::Back) + ";invoked address;");
    EXPECT_FALSE(application.exitCode());
}

TEST_F(ApplicationTest, TheBackKeyExitsUnlessHandled) {
    SystemClock clock;
    Application application(options(), clock);
    Scope scope;
    int backs = 0;
    stage().keyDown.connect(scope, [&](KeyEvent& event) {
        if (event.code == key::Back) event.handled = true, ++backs;
    });
    // Escape arrives as key::Back, just as SDLK_AC_BACK does in the test above.
    press(SDLK_ESCAPE);
    application.step();
    EXPECT_EQ(backs, 1);
    // Disconnects the handler, so the next Back stays unhandled and run returns instead of waiting
    // for more events.
    scope.end();
    press(SDLK_ESCAPE);
    EXPECT_EQ(application.run(), 0);
}

TEST_F(ApplicationTest, DrawsOnlyAfterVisibleChanges) {
    SystemClock clock;
    Application application(options(), clock);
    const auto shape = make<Shape>();
    shape->rect({50, 20, 100, 60}, Colour{0xFF0000, 1});
    stage().add(shape);
    application.step();
    EXPECT_TRUE(application.draw());
    // Nothing has changed since the last frame, so there is nothing to draw.
    EXPECT_FALSE(application.draw());
    const ImagePtr shot = application.shot();
    ASSERT_EQ(shot->pixelWidth(), 200);
    // A pixel has four bytes, the first of which is red. The index relies on rows of 200 pixels,
    // hence the assertion before it.
    const auto red = [&](int x, int y) { return shot->pixels()[std::size_t(y * 200 + x) * 4]; };
    EXPECT_EQ(red(100, 50), 255);
    EXPECT_EQ(red(20, 50), 0);

    shape->setVisible(false);
    EXPECT_TRUE(application.draw());
    shape->setX(5);
    EXPECT_FALSE(application.draw()) << "the changed object is hidden";
    shape->setVisible(true);
    EXPECT_TRUE(application.draw());

    Scope scope;
    frames().after(scope, Millis(500), [&] { application.restart(); });
    // std::clock counts processor time, not elapsed time. The loop runs for 500 ms until the
    // restart but may use less than 100 ms of the processor, so it has to sleep between frames.
    const std::clock_t before = std::clock();
    EXPECT_EQ(application.run(), Application::restartCode);
    EXPECT_LT(double(std::clock() - before) / CLOCKS_PER_SEC, 0.1);
}

TEST_F(ApplicationTest, KeepsTheLastFrameWhileLargeImagesAreDecoded) {
    SystemClock clock;
    Application application(options(), clock);
    const auto middle = [] { return gpu::Renderer::current().device().read({100, 50, 1, 1}); };
    const auto ground = make<Shape>();
    ground->rect({0, 0, 200, 100}, Colour{0x00FF00});
    stage().add(ground);
    EXPECT_TRUE(application.draw());

    Image large(1000, 600);
    // Opaque red; the four bytes read the same in either order.
    large.fill({0, 0, 1000, 600}, 0xFF0000FF);
    stage().add(make<Picture>(Image::decodeLazily(large.encodePng())));
    // The picture is on the stage but not decoded yet, so no frame is made and the green one
    // stays.
    EXPECT_FALSE(application.draw());
    EXPECT_EQ(middle(), (std::vector<std::uint8_t>{0, 255, 0, 255}));
    // Ends with the first frame that is drawn. The limit of 60 s keeps a failure from hanging the
    // test.
    for (const Nanos end = clock.now() + std::chrono::seconds(60); clock.now() < end && !application.draw();)
        application.step();
    EXPECT_EQ(middle(), (std::vector<std::uint8_t>{255, 0, 0, 255}));
}

TEST_F(ApplicationTest, DrawsAgainAfterTheGpuContextWasReplaced) {
    ManualClock clock;
    Application application(options(), clock);
    auto image = std::make_shared<Image>(200, 100);
    image->fill({0, 0, 200, 100}, 0xFF0000FF);
    stage().add(make<Picture>(image));
    EXPECT_TRUE(application.draw());

    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    // The new context has none of the old one's textures or other objects. SDL makes it current at
    // once, so it's the event pushed below that tells the application to create them again.
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    ASSERT_TRUE(SDL_GL_CreateContext(window));
    push(SDL_RENDER_DEVICE_RESET, 0);
    application.step();
    EXPECT_TRUE(application.draw());
    // The red byte of the pixel at (100, 50).
    EXPECT_EQ(application.shot()->pixels()[4 * (50 * 200 + 100)], 255);
}

}  // namespace
}  // namespace rt
