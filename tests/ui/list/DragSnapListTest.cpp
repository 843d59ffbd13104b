/*
 * Drags a strip of two pages by simulated pointer events and checks where it is held and which
 * page it snaps to after the release. The cases run on one list, so each starts where the one
 * before came to rest.
 */
#include "ui/TestScreen.h"
#include "ui/list/DragSnapList.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

// Two pages of 800 by 200.
struct DragSnapListTest : testing::Test, TestScreen {
    std::shared_ptr<rt::Clip> panel = clip(0, 0), pages = clip(1600, 200);
    std::unique_ptr<DragSnapList> list;

    DragSnapListTest() {
        panel->add(pages);
        list = std::make_unique<DragSnapList>(*pages, rt::Point{800, 200});
        director.addToLayer(layer::modules, panel);
    }
    void drag(float dx) {
        stage.pointerDown({400, 100});
        frame();
        stage.pointerMove({400 + dx, 100});
        frame();
    }
    // Half a second lets the snapping finish. The sign is turned, so that positions grow towards
    // the later pages.
    float release() {
        stage.pointerUp(stage.pointer());
        run(rt::Seconds(0.5));
        return -pages->x();
    }
};

TEST_F(DragSnapListTest, SnapsToTheNearestPage) {
    const struct {
        float dx, held, rests;
        int page;
    } cases[] = {{-8, 0, 0, 0},      {-390, 390, 0, 0}, {-410, 410, 800, 1}, {-399, 1066, 800, 1},
                 {390, 410, 800, 1}, {790, 10, 0, 0},   {390, -266, 0, 0}};
    // Half a page, 400, decides: 390 returns to 0 and 410 goes on to 800. Beyond either end the
    // strip follows by a third of a page at most, 800 / 3 = 266, hence 1066 and -266.
    for (const auto& c : cases) {
        drag(c.dx);
        EXPECT_FLOAT_EQ(-pages->x(), c.held) << c.dx;
        EXPECT_FLOAT_EQ(release(), c.rests) << c.dx;
        EXPECT_EQ(list->page(), c.page) << c.dx;
    }
    drag(-500);
    release();
    list->resetToFirst();
    run(rt::Seconds(0.5));
    EXPECT_EQ(list->page(), 0);
    list->dragEnabled = false;
    drag(-500);
    EXPECT_FLOAT_EQ(release(), 0);
}

}  // namespace
}  // namespace korvale
