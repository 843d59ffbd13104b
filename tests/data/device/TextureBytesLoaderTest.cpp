/*
 * Loads a model, images and a bundle from a temporary package and checks what the loader keeps
 * after errors, repeated loads and disposal. The fixture collects progress and result in one
 * string, which load() returns, so a single comparison covers the whole course of a load.
 */
#include "data/device/TestDevice.h"
#include "data/device/TextureBytesLoader.h"
#include "runtime/TestRuntime.h"
#include "runtime/base/Numbers.h"
#include "runtime/files/Zip.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"

using namespace korvale;

namespace {
struct MatchFiles : TestRuntime {
    TestDevice device;
    rt::UrlLoader loader;
    rt::Library library;
    std::string heard;
    // An empty error means success. Otherwise the part before the colon is kept, which here is the
    // name of the failed file.
    TextureBytesLoader files{
        [this](auto& error) { heard += error.empty() ? "done" : error.substr(0, error.find(':')); },
        [this](double share) { heard += rt::shortest(share) + " "; }};

    MatchFiles() {
        device.package.write("ball", "model");
        device.package.write("grass.png", rt::Image(2, 1).encodePng());
        device.package.write(
            "ui.swf", rt::zipOf(device.place / "new.zip", {{"skins.xml", "<skins><skin class='a.UI'/></skins>"}}));
    }
    // Progress entries end with a space and the final word does not, which is how the loop knows
    // the end. When no outside work is pending, the manual clock is moved by 51 ms so that waiting
    // timers can fire.
    std::string load() {
        files.startLoading();
        rt::stepUntil(frames, [this] {
            if (!frames.hasExternalWork()) clock.advance(rt::Millis{51});
            return !heard.empty() && heard.back() != ' ';
        });
        return std::exchange(heard, "");
    }
};
}  // namespace

TEST(TextureBytesLoader, KeepsFilesUntilTheyAreDisposed) {
    MatchFiles match;
    match.files.addModel("ball", "ball");
    // The name is taken by the model. This second entry must be ignored, so there are four files
    // and progress goes in steps of 0.25.
    match.files.addImage("ball", "other.png");
    match.files.addImage("grass", "grass.png");
    match.files.addBundle("ui", "ui.swf");
    match.files.addImage("stand", "stand.png");
    // stand.png doesn't exist yet. The other three files stay loaded, and the following attempts
    // read just this one.
    EXPECT_EQ(match.load(), "0.25 0.5 0.75 stand") << "the file is missing";
    match.device.package.write("stand.png", "no picture");
    EXPECT_EQ(match.load(), "stand") << "the file is not an image";
    match.device.package.write("stand.png", rt::Image(1, 1).encodePng());
    EXPECT_EQ(match.load(), "1 done");
    // With nothing left to load, the end is reported without any progress.
    EXPECT_EQ(match.load(), "done");

    EXPECT_EQ(rt::textOf(*match.files.model("ball")), "model");
    EXPECT_EQ(match.files.image("grass")->pixelWidth(), 2);
    EXPECT_TRUE(match.files.bundle("ui"));
    EXPECT_FALSE(match.files.image("ball") || match.files.model("none"));
    EXPECT_NO_THROW(match.library.create("a.UI"));

    match.files.disposeItem("ui");
    match.files.disposeItem("none");
    // Ball, grass and stand remain; the unknown name changed nothing.
    EXPECT_EQ(match.files.count(), 3u);
    // The classes of a bundle leave the library together with it.
    EXPECT_ANY_THROW(match.library.create("a.UI"));
    match.files.addBundle("ui", "ui.swf");
    EXPECT_EQ(match.load(), "1 done");
    match.files.dispose();
    EXPECT_FALSE(match.files.image("grass"));
    // dispose() freed the contents but kept the list, so all four files are read again.
    EXPECT_EQ(match.load(), "0.25 0.5 0.75 1 done");
}
