/*
 * Loads images through a cache and checks what reaches the callback, the memory and the device's
 * cache folder. Each test writes files into a server zone that the fixture sets as the resource
 * base, requests them by relative path and then runs frames, because answers arrive only while
 * frames run. After an unload, the next load has to go back to the stored file or to the zone, and
 * the width of the result tells which version was found. The last tests place slots and portraits
 * on top of the same loading and check which image stays visible.
 */
#include "data/device/TestDevice.h"
#include "runtime/TestRuntime.h"
#include "runtime/files/Package.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"
#include "ui/image/ImageCache.h"
#include "ui/image/MoodPortrait.h"
#include "ui/image/PictureSlot.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

// A device, and a server zone with the files that the test writes.
struct ImageCacheTest : testing::Test, TestRuntime {
    rt::UrlLoader loader{frames};
    TestDevice device;
    // Its path is taken from the device, so it has to be declared after it.
    rt::Folder zone{device.place / "zone"};
    ImageCache images;

    ImageCacheTest() { device.paths.resourceBase = zone.root().string() + "/"; }

    // Height and content stay the same, so the width alone tells one version of a file from
    // another.
    static rt::Data png(int width) { return rt::Image(width, 4).encodePng(); }

    // Runs frames, in real time as well, until a condition holds.
    template <class F>
    bool until(F holds) {
        // The comma operator first advances the clock by 5 ms and then returns the condition, so
        // time passes with each check.
        return rt::stepUntil(frames, [&] { return clock.advance(rt::Millis(5)), holds(); });
    }
    // Returns the width of the image; 0 if it can't be loaded.
    int load(const std::string& path) {
        // -1 means that there is no answer yet, which keeps it apart from the 0 of a failed load.
        int width = -1;
        images.loadImage(scope, path, [&](const rt::ImagePtr& image) { width = image ? image->pixelWidth() : 0; });
        EXPECT_EQ(width, -1) << "called synchronously";
        EXPECT_TRUE(until([&] { return width >= 0; }));
        return width;
    }
};

TEST_F(ImageCacheTest, SimultaneousRequestsShareOneLoad) {
    zone.write("img/a.png", png(3));
    std::vector<rt::ImagePtr> loaded;
    for (int i = 0; i < 2; ++i)
        images.loadImage(scope, "img/a.png", [&](const rt::ImagePtr& image) { loaded.push_back(image); });
    // This request is made for the same path, but its scope ends before a frame has run. Its
    // callback must be dropped without taking the result from the other two.
    rt::Scope ended;
    images.loadImage(ended, "img/a.png",
                     [&](const rt::ImagePtr&) { ADD_FAILURE() << "called after the end of its scope"; });
    ended.end();
    ASSERT_TRUE(until([&] { return loaded.size() == 2; }));
    EXPECT_TRUE(loaded[0]);
    EXPECT_EQ(loaded[0], loaded[1]);

    // Without the file on the server, a width of 3 can only come from what was kept: first from
    // memory and, after unload(), from the cache folder.
    zone.remove("img/a.png");
    EXPECT_EQ(load("img/a.png"), 3);
    images.unload("img/a.png");
    EXPECT_FALSE(images.isLoaded("img/a.png"));
    EXPECT_EQ(load("img/a.png"), 3) << "from the cache";
}

TEST_F(ImageCacheTest, CorruptImagesAreReportedAndNotCached) {
    EXPECT_EQ(load("img/missing.png"), 0);

    // Half of an encoded PNG still has its beginning, so the damage shows only when the image is
    // decoded.
    rt::Data half = png(5);
    half.resize(half.size() / 2);
    zone.write("img/b.png", half);
    EXPECT_EQ(load("img/b.png"), 0);
    // If the damaged file were stored, the next load could find it there instead of fetching the
    // repaired one.
    EXPECT_FALSE(device.files.cache().has("img/b.png"));
    zone.write("img/b.png", png(5));
    EXPECT_EQ(load("img/b.png"), 5);

    // A corrupt file in the cache is replaced. After a power failure, files may be empty.
    int width = 5;
    // The two rounds expect widths of 6 and 7. A new width each time proves that the image was
    // fetched again, neither kept in memory nor read from the cache folder.
    for (const rt::Data& damaged : {half, rt::Data()}) {
        device.files.cache().write("img/b.png", damaged);
        // An image that is still in memory would hide the damaged file.
        images.unload("img/b.png");
        zone.write("img/b.png", png(++width));
        EXPECT_EQ(load("img/b.png"), width);
        EXPECT_EQ(device.files.cache().read("img/b.png"), png(width));
    }
}

TEST_F(ImageCacheTest, BackgroundsMayBeTextureFiles) {
    rt::Data file{'A', 'T', 'F', 0, 0, 0, 0, 2, 1, 1};  // 4 by 2 pixels, blue, green, red, alpha
    // Eight pixels of 4 bytes follow the 10 bytes of the header, 42 in all. Red is the third byte
    // of a pixel in the file but the first one in pixels(), so the load has to swap the channels.
    for (int i = 0; i < 8; ++i) file.insert(file.end(), {0, 0, 255, 255});
    zone.write("imgAssets/bg/a.atf", file);
    EXPECT_EQ(load("imgAssets/bg/a.atf"), 4);
    const rt::ImagePtr image = images.find("imgAssets/bg/a.atf");
    EXPECT_EQ(image->pixelHeight(), 2);
    EXPECT_EQ(image->pixels()[0], 255) << "red";
    // Only the header and two and a half pixels remain, too few for 4 by 2, so the load has to
    // fail instead of reading past the end.
    file.resize(20);
    zone.write("imgAssets/bg/b.atf", file);
    EXPECT_EQ(load("imgAssets/bg/b.atf"), 0);
}

// The columns that don't fit into the square texture are stored as rows.
TEST_F(ImageCacheTest, BackgroundsInSquareTexturesAreUnfolded) {
    constexpr int side = 1024;
    rt::Data file{'A', 'T', 'F', 0, 0, 0, 0, 10, 10, 1};
    // The fill of 255 differs from the marks 1 to 4, so a pixel taken from the wrong place is
    // noticed.
    file.resize(file.size() + side * side * 4, 255);
    // The offset skips the header of 10 bytes, and 2 more select red within blue, green, red,
    // alpha.
    const auto mark = [&](int x, int y, std::uint8_t red) { file[10 + std::size_t(y * side + x) * 4 + 2] = red; };
    mark(1023, 719, 1);
    // Row 721 + n of the texture holds column 1024 + n of the image, from top to bottom. So (0,
    // 721) becomes (1024, 0), (719, 721) becomes (1024, 719), and (5, 976) becomes (1279, 5), as
    // 976 - 721 = 255.
    mark(0, 721, 2);
    mark(719, 721, 3);
    mark(5, 976, 4);
    zone.write("imgAssets/bg/a.atf", file);
    EXPECT_EQ(load("imgAssets/bg/a.atf"), 1280);
    const rt::ImagePtr image = images.find("imgAssets/bg/a.atf");
    ASSERT_EQ(image->pixelHeight(), 720);
    const auto red = [&](int x, int y) { return int(image->pixels()[std::size_t(y * 1280 + x) * 4]); };
    EXPECT_EQ(red(1023, 719), 1);
    EXPECT_EQ(red(1024, 0), 2);
    EXPECT_EQ(red(1024, 719), 3);
    EXPECT_EQ(red(1279, 5), 4);
}

TEST_F(ImageCacheTest, OldFilesInTheCacheAreUpdated) {
    // Moves the write time of a file into the past, so that the test needn't wait for days.
    const auto age = [&](const rt::Folder& folder, int days) {
        std::filesystem::last_write_time(*folder.path("a.png"),
                                         std::filesystem::file_time_type::clock::now() - std::chrono::days{days});
    };
    zone.write("a.png", png(3));
    // The file on the server has to stay older than the copy in the cache, which gets an age of 2
    // days below. Otherwise it would look changed.
    age(zone, 9);
    load("a.png");
    age(device.files.cache(), 2);
    images.unload("a.png");
    EXPECT_EQ(load("a.png"), 3);
    // The check runs after the image has been delivered. It finds nothing new but renews the time
    // of the copy, and the next expectation depends on that.
    EXPECT_TRUE(until([&] { return device.paths.cachedAge("a.png") < std::chrono::hours{1}; }))
        << "the unchanged file counts as new";

    // The copy was renewed a moment ago, so this change stays unnoticed until the copy is made 2
    // days old again.
    zone.write("a.png", png(4));
    images.unload("a.png");
    EXPECT_EQ(load("a.png"), 3) << "checked only once a day";
    age(device.files.cache(), 2);
    images.unload("a.png");
    EXPECT_EQ(load("a.png"), 3) << "shown during the update";
    // The new image replaces the old one under the same path, without another request.
    EXPECT_TRUE(until([&] { return images.find("a.png")->pixelWidth() == 4; }));
    EXPECT_EQ(device.files.cache().read("a.png"), png(4));
}

TEST_F(ImageCacheTest, WaitingForImagesEndsIfOneFails) {
    zone.write("a.png", png(1));
    int calls = 0;
    // The list names one file twice and one that doesn't exist. Neither may keep the callback from
    // being called, nor call it more than once.
    images.waitForImages(scope, std::vector<std::string>{"a.png", "none.png", "a.png"}, [&] { ++calls; });
    // An empty list is answered as well, but later and not within the call, as the 0 below shows.
    images.waitForImages(scope, {}, [&] { ++calls; });
    EXPECT_EQ(calls, 0);
    EXPECT_TRUE(until([&] { return calls == 2; }));
    EXPECT_TRUE(images.isLoaded("a.png"));
}

TEST_F(ImageCacheTest, SlotsShowTheLastRequestedImage) {
    zone.write("a.png", png(1));
    zone.write("b.png", png(2));
    rt::Picture place;
    PictureSlot slot(place);
    // All three requests are made before a frame runs. The first image to appear must already be
    // the last one requested, with a width of 2.
    slot.show("a.png");
    slot.show("none.png");
    slot.show("b.png");
    ASSERT_TRUE(until([&] { return bool(place.image()); }));
    EXPECT_EQ(place.image().pixels.width, 2);
    // Even when the image of an outdated request has arrived, the slot must not switch to it.
    EXPECT_EQ(load("a.png"), 1);
    EXPECT_EQ(place.image().pixels.width, 2);
    slot.showWhenLoaded("none.png");  // backgrounds keep their image
    // The failed request clears the path, which is the sign that it has ended. The image shown
    // before stays.
    ASSERT_TRUE(until([&] { return slot.path().empty(); }));
    EXPECT_EQ(place.image().pixels.width, 2);
    // This image is in memory since the load above, so it appears without a frame in between.
    slot.showWhenLoaded("a.png");
    EXPECT_EQ(place.image().pixels.width, 1);
    slot.show("");
    EXPECT_FALSE(place.image());
}

TEST_F(ImageCacheTest, CellsShowAPlaceholderForMissingImages) {
    rt::Library library;
    library.load("HUD.swf", rt::readFile(rt::builtPackage() / "swfAssets/HUD.swf").value());
    rt::Picture cell, background;
    // Only this picture gets a box, and only this one is expected to show a placeholder.
    cell.setBox(rt::Point{97, 97});
    PictureSlot inCell(cell), behind(background);
    behind.show("a.png");
    inCell.show("a.png");
    EXPECT_TRUE(until([&] { return bool(cell.image()); }));
    EXPECT_FALSE(background.image());
    inCell.show("");
    EXPECT_FALSE(cell.image()) << "no placeholder in an empty cell";
    // The earlier failure must not be remembered: the same path is requested again and now
    // succeeds.
    zone.write("a.png", png(3));
    inCell.show("a.png");
    EXPECT_TRUE(until([&] { return cell.image().pixels.width == 3; }));

    // Portraits are loaded again, too.
    MoodPortrait face(cell, MoodPortrait::Size::Normal);
    // The second player has a mood, but only the file without a mood is written. The width of 5
    // shows that this file is used instead.
    for (const std::string player : {"b", "c"}) {
        const char* mood = player == "b" ? "" : "warm";
        // Without this, the wait below would end at once with the image of the step before.
        cell.setImage({});
        face.show(player, mood);
        EXPECT_TRUE(until([&] { return bool(cell.image()); }));
        zone.write("imgAssets/player/big/" + player + ".png", png(5));
        face.show(player, mood);
        EXPECT_TRUE(until([&] { return cell.image().pixels.width == 5; })) << player;
    }
}

}  // namespace
}  // namespace korvale
