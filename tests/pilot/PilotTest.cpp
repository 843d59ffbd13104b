/*
 * Tests the script commands of the pilot on a small window that is added to the stage of a running
 * client. The fixture builds a button from a plate and a label, and its run method turns the first
 * failing line into a text that the tests compare. The cases go through path lookup, clicks,
 * drags, typing, random clicks and the errors that end a script. Most of them rely on a short
 * timeout, and the last one uses a long one because it waits for another thread.
 */
#include "pilot/TestHome.h"
#include "runtime/display/Shape.h"
#include "runtime/text/TextInput.h"
#include "tools/pilot/Pilot.h"
#include "tools/pilot/Tree.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>

namespace korvale::pilot {
namespace {

using rt::make;
using rt::stage;

// The area is drawn inside the shape, whose own position stays at 0, 0. A button made from it
// therefore also starts at 0, 0.
std::shared_ptr<rt::Shape> plate(std::string name, rt::Rect area) {
    auto shape = make<rt::Shape>();
    shape->rect(area, rt::Colour{0x336699, 1});
    shape->setName(std::move(name));
    return shape;
}

// The home folder is declared before the pilot, so it is created first and deleted after the
// client has ended.
class PilotTest : public testing::Test {
protected:
    // With a short timeout, scripts that are expected to fail do so quickly. Scripts that must succeed, even on a slow
    // machine, need a long one.
    explicit PilotTest(rt::Millis patience = rt::Millis(100)) : pilot({home.path, home.path / "shots", patience}) {
        run("frames 1");
        button = make<rt::Container>();
        button->setName("button");
        button->add(plate("plate", {100, 100, 200, 50}));
        label = make<rt::TextField>();
        label->setName("label");
        label->setText("确 定");
        label->setPosition(110, 110);
        // The label lies on top of the plate and must not catch the pointer events meant for the
        // button.
        label->setInteractive(false);
        button->add(label);
        auto window = make<rt::Container>();
        window->setName("window");
        window->add(button);
        stage().add(window);
    }

    // Runs a script. Returns the line number and the error if it fails, otherwise an empty text.
    std::string run(const std::string& script) {
        std::istringstream in(script);
        for (const ScriptLine& line : readScript(in)) {
            try {
                pilot.run(line);
            } catch (const std::exception& e) {
                return std::to_string(line.number) + ": " + e.what();
            }
        }
        return "";
    }

    const TestHome home;
    Pilot pilot;
    std::shared_ptr<rt::Container> button;
    std::shared_ptr<rt::TextField> label;
    rt::Scope scope;
};

TEST_F(PilotTest, FindsObjectsByPath) {
    const struct {
        const char* path;
        std::size_t found;
    } rows[] = {{"window/button/label", 1}, {"button/label", 1}, {"window/label", 0},    {"window/*/label", 1},
                {"button/#1", 1},           {"button/#2", 0},    {"button/=确 定", 1},   {"=确*", 3},
                {"button/plate/label", 0},  {"plate", 1},        {"window/*/*/plate", 1}};
    for (const auto& row : rows) EXPECT_EQ(findAll(stage(), row.path).size(), row.found) << row.path;
    EXPECT_EQ(describe(*button, 0).find("plate"), std::string::npos);
    EXPECT_NE(describe(*button, 1).find("plate"), std::string::npos);
}

TEST_F(PilotTest, ClicksOnlyVisibleAndUncoveredObjects) {
    // The text changes 60 frames after the click, so the script passes only if "expect" keeps
    // trying.
    button->clicked.connect(
        [&](rt::PointerEvent&) { rt::frames().inFrames(scope, 60, [&] { label->setText("好"); }); });
    EXPECT_EQ(run("# a remark\n\nclick button\nexpect label 好\nexpect button *"), "");

    // An invisible mask with an alpha of 0 still catches clicks, so the pilot must report it
    // instead of clicking through.
    stage().add(plate("mask", {0, 0, 1280, 720})).setAlpha(0);
    EXPECT_EQ(run("frames 1\nclick window/button"), "2: mask covers window/button");
    stage().find("mask")->removeFromParent();
    EXPECT_EQ(run("click button\nexpect label 坏"), "2: window/button/label shows \"好\"");
    button->setVisible(false);
    EXPECT_EQ(run("gone label\nclick label"), "2: label is hidden");
    EXPECT_EQ(run("click missing"), "1: missing not found");
    EXPECT_EQ(run("click"), "1: PATH is missing");
    EXPECT_EQ(run("jump"), "1: no such command");
}

TEST_F(PilotTest, DragsObjectsAndTypesText) {
    button->pressed.connect([&](rt::PointerEvent&) { stage().startDrag(*button); });
    EXPECT_EQ(run("drag button 30 -20"), "");
    EXPECT_EQ(button->position(), (rt::Point{30, -20}));

    stage().add(plate("goal", {600, 300, 100, 100}));
    // "carry" brings centre to centre. The plate's centre is at 200, 125 within the button and the
    // goal's centre at 650, 350, so the button ends at 450, 225, wherever the drag before has left
    // it.
    EXPECT_EQ(run("carry button goal"), "");
    EXPECT_EQ(button->position(), (rt::Point{450, 225}));

    auto input = make<rt::TextInput>(rt::TextStyle{}, rt::Point{200, 40});
    input->setName("name");
    input->setText("old");
    stage().add(input);
    // Typing replaces the old text. Backspace removes a whole character, not one of its UTF-8
    // bytes, and the quotes keep the space at the end.
    EXPECT_EQ(run("type name 梅 西\nexpect name \"梅 西\"\nkey Backspace\nexpect name \"梅 \""), "");
    EXPECT_EQ(run("type plate x"), "1: plate takes no text");
    EXPECT_EQ(run("shot a.png"), "");
    EXPECT_TRUE(std::filesystem::exists(home.path / "shots/a.png"));
}

TEST_F(PilotTest, MonkeyOnlyClicksInsideTheGivenObject) {
    int within = 0, outside = 0;
    button->clicked.connect(scope, [&](rt::PointerEvent&) { ++within; });
    auto other = plate("other", {400, 100, 600, 500});
    other->clicked.connect(scope, [&](rt::PointerEvent&) { ++outside; });
    stage().add(other);
    EXPECT_EQ(run("monkey 60 window 3"), "");
    EXPECT_GT(within, 10);
    EXPECT_EQ(outside, 0);
    // Without a path the other plate is hit as well, so the zero before is due to the restriction
    // and not to chance.
    EXPECT_EQ(run("monkey 60"), "");
    EXPECT_GT(outside, 10);
}

TEST_F(PilotTest, CommandsFailAfterAnExitOrALoggedError) {
    rt::application().exit();
    // "ended" accepts the exit, while a command that needs the client fails until "restart".
    EXPECT_EQ(run("ended\nclick button"), "2: the client has ended");
    EXPECT_EQ(run("restart\nframes 2"), "");
    // An exception in a frame callback ends up in the log, and the pilot turns the logged error
    // into a failure of the current command.
    rt::frames().next(scope, [] { throw std::runtime_error("no picture"); });
    EXPECT_NE(run("frames 1").find("the client logged an error: no picture"), std::string::npos);
}

struct PatientPilotTest : PilotTest {
    PatientPilotTest() : PilotTest(rt::Millis(60'000)) {}
};

// The answer takes 50 ms of real time. While the token from beginExternalWork is held, waiting
// must hardly move the simulated clock, or timeouts in the game would depend on the speed of the
// machine.
TEST_F(PatientPilotTest, ExternalWorkPausesTheSimulatedClock) {
    auto outside = rt::frames().beginExternalWork();
    std::thread answer([&frames = rt::frames(), &outside, this] {
        std::this_thread::sleep_for(rt::Millis(50));
        // Posted to the frames, so the label is changed and the token released on the thread that
        // runs them and not on this one.
        frames.post([&] { label->setText("answer"), outside.reset(); });
    });
    const auto before = rt::frames().clock().now();
    EXPECT_EQ(run("expect label answer"), "");
    EXPECT_LT(rt::frames().clock().now() - before, rt::Millis(100));
    // The thread refers to local variables and must have ended before they go.
    answer.join();
}

}  // namespace
}  // namespace korvale::pilot
