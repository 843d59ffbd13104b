#include "data/device/TestDevice.h"
#include "runtime/TestRuntime.h"
#include "runtime/files/Package.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"
#include "ui/image/ImageCache.h"
#include "ui/image/PictureSlot.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

// A device with a zone whose files the test writes.
struct ImageCacheTest : testing::Test, TestRuntime {
    rt::UrlLoader loader{frames};
    TestDevice device;
    rt::Folder zone{device.place / "zone"};
    ImageCache images;

    ImageCacheTest() { device.paths.resourceBase = zone.root().string() + "/"; }

    static rt::Data png(int width) { return rt::Image(width, 4).encodePng(); }

    // Frames pass, in real time as well, until something holds.
    template <class F>
    bool until(F holds) {
        return rt::stepUntil(frames, [&] { return clock.advance(rt::Millis(5)), holds(); });
    }
    // Its width; 0 for a picture that can't be had.
    int load(const std::string& path) {
        int width = -1;
        images.loadImage(scope, path, [&](const rt::ImagePtr& image) { width = image ? image->pixelWidth() : 0; });
        EXPECT_EQ(width, -1) << "told within the call";
        EXPECT_TRUE(until([&] { return width >= 0; }));
        return width;
    }
};

TEST_F(ImageCacheTest, oneLoadServesAllWhoAsk) {
    zone.write("img/a.png", png(3));
    std::vector<rt::ImagePtr> came;
    for (int i = 0; i < 2; ++i)
        images.loadImage(scope, "img/a.png", [&](const rt::ImagePtr& image) { came.push_back(image); });
    rt::Scope gone;
    images.loadImage(gone, "img/a.png", [&](const rt::ImagePtr&) { ADD_FAILURE() << "told after its end"; });
    gone.end();
    ASSERT_TRUE(until([&] { return came.size() == 2; }));
    EXPECT_TRUE(came[0]);
    EXPECT_EQ(came[0], came[1]);

    zone.remove("img/a.png");
    EXPECT_EQ(load("img/a.png"), 3);
    images.unload("img/a.png");
    EXPECT_FALSE(images.isLoaded("img/a.png"));
    EXPECT_EQ(load("img/a.png"), 3) << "the copy on the device";
}

TEST_F(ImageCacheTest, badPicturesAreToldAndNeverKept) {
    EXPECT_EQ(load("img/missing.png"), 0);

    rt::Data half = png(5);
    half.resize(half.size() / 2);
    zone.write("img/b.png", half);
    EXPECT_EQ(load("img/b.png"), 0);
    EXPECT_FALSE(device.files.cache().has("img/b.png"));
    zone.write("img/b.png", png(5));
    EXPECT_EQ(load("img/b.png"), 5);

    // A copy that went bad on the device makes room for a good one.
    device.files.cache().write("img/b.png", half);
    images.unload("img/b.png");
    zone.write("img/b.png", png(6));
    EXPECT_EQ(load("img/b.png"), 6);
    EXPECT_EQ(device.files.cache().read("img/b.png"), png(6));
}

TEST_F(ImageCacheTest, aCopyThatIsOldIsRenewed) {
    const auto age = [&](const rt::Folder& folder, int days) {
        std::filesystem::last_write_time(*folder.path("a.png"),
                                         std::filesystem::file_time_type::clock::now() - std::chrono::days{days});
    };
    zone.write("a.png", png(3));
    age(zone, 9);
    load("a.png");
    age(device.files.cache(), 2);
    images.unload("a.png");
    EXPECT_EQ(load("a.png"), 3);
    EXPECT_TRUE(until([&] { return device.paths.cachedAge("a.png") < std::chrono::hours{1}; }))
        << "it is as good as new";

    zone.write("a.png", png(4));
    images.unload("a.png");
    EXPECT_EQ(load("a.png"), 3) << "asked for once a day";
    age(device.files.cache(), 2);
    images.unload("a.png");
    EXPECT_EQ(load("a.png"), 3) << "nobody waits for the new one";
    EXPECT_TRUE(until([&] { return images.find("a.png")->pixelWidth() == 4; }));
    EXPECT_EQ(device.files.cache().read("a.png"), png(4));
}

TEST_F(ImageCacheTest, aGroupWaitsForAllThatCanBeHad) {
    zone.write("a.png", png(1));
    int told = 0;
    images.waitForImages(scope, std::vector<std::string>{"a.png", "none.png", "a.png"}, [&] { ++told; });
    images.waitForImages(scope, {}, [&] { ++told; });
    EXPECT_EQ(told, 0);
    EXPECT_TRUE(until([&] { return told == 2; }));
    EXPECT_TRUE(images.isLoaded("a.png"));
}

TEST_F(ImageCacheTest, aSlotShowsWhatWasAskedForLast) {
    zone.write("a.png", png(1));
    zone.write("b.png", png(2));
    rt::Picture place;
    PictureSlot slot(place);
    slot.show("a.png");
    slot.show("none.png");
    slot.show("b.png");
    ASSERT_TRUE(until([&] { return bool(place.image()); }));
    EXPECT_EQ(place.image().pixels.width, 2);
    EXPECT_EQ(load("a.png"), 1);
    EXPECT_EQ(place.image().pixels.width, 2);
    slot.showWhenLoaded("none.png");  // a background keeps what it has
    ASSERT_TRUE(until([&] { return slot.path().empty(); }));
    EXPECT_EQ(place.image().pixels.width, 2);
    slot.showWhenLoaded("a.png");
    EXPECT_EQ(place.image().pixels.width, 1);
    slot.show("");
    EXPECT_FALSE(place.image());
}

TEST_F(ImageCacheTest, aCellShowsThatItsPictureIsMissing) {
    rt::Library library;
    library.load("HUD.swf", rt::readFile(rt::builtPackage() / "swfAssets/HUD.swf").value());
    rt::Picture cell, background;
    cell.setBox(rt::Point{97, 97});
    PictureSlot inCell(cell), behind(background);
    behind.show("a.png");
    inCell.show("a.png");
    EXPECT_TRUE(until([&] { return bool(cell.image()); }));
    EXPECT_FALSE(background.image());
    inCell.show("");
    EXPECT_FALSE(cell.image()) << "nothing is missing from an empty cell";
    zone.write("a.png", png(3));
    inCell.show("a.png");
    EXPECT_TRUE(until([&] { return cell.image().pixels.width == 3; }));
}

}  // namespace
}  // namespace korvale
