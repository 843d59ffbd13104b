/*
 * Operates scrolling lists by touches, frames and new data, and compares the position, the visible
 * entries and the clicks. A list is given a function that fills a row from an entry, creates rows
 * only near the visible part, and moves on with each frame after a release. The helpers therefore
 * press, move and release separately and let time pass in between, since the same way can be a
 * drag, a flick or a tap. Later fixtures use entries with keys, where update() has to recognise an
 * entry whose content has changed, and lists within lists, where just one of them may react.
 */
#include "ui/TestScreen.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"

#include <gmock/gmock.h>

#include <numeric>

using namespace korvale;
using testing::ElementsAre;

namespace {

// Counts the rows of all tests, so a test that compares it has to set it to 0 first.
int rowsMade = 0;

// Ten rows of 100 in a view of 400 by 250, on a screen 1.5 times as large as the design.
struct Lists : TestScreen {
    struct Row : BaseView {
        Row() : BaseView(TestScreen::clip(400, 100)) {
            ++rowsMade;
            // A text on the row lets a test touch a child instead of the row itself.
            content().add(TestScreen::text("words", "words"));
        }
        int value = -1;
        bool selected = false;
    };
    using List = ScrollList<Row, int>;

    explicit Lists(ListOptions look = {}, int count = 10)
        : TestScreen(1920, 1080), list(clip(400, 250), look, [](Row& row, int value, ListRowState place) {
              row.value = value;
              row.selected = place.selected;
          }) {
        show(list);
        list.setData(numbers(count));
        // Records the entry and not its index, so that a wrong mapping between the two would show.
        list.clicked.connect(scope,
                             [this](int index) { events += fmt::format("{} ", list.data()[std::size_t(index)]); });
        frame();
    }
    // Each value equals its index, so the expected entries can be read off the position.
    static std::vector<int> numbers(int count) {
        std::vector<int> all(std::size_t(count), 0);
        std::iota(all.begin(), all.end(), 0);
        return all;
    }

    // Drags by `dy` in the list's units, over this number of frames.
    void drag(float dy, int frames, bool release = true) {
        // One move follows each frame, so `dy` and the number of frames together set the speed. A
        // negative `dy` scrolls towards the end.
        down(200, 125);
        for (int i = 1; i <= frames; ++i) frame(), move(200, 125 + dy * float(i) / float(frames));
        if (release) up();
    }
    // The stage is measured in pixels of the screen, the list in units of the design.
    void down(float x, float y) { stage.pointerDown(rt::Point{x, y} * 1.5f); }
    void move(float x, float y) { stage.pointerMove(rt::Point{x, y} * 1.5f); }
    void up() { stage.pointerUp(stage.pointer()); }
    void tap(float y) { down(200, y), frame(), up(); }

    float after(double seconds) {
        run(rt::Seconds(seconds));
        return list.position();
    }
    // The entries of the visible rows, from top to bottom.
    std::vector<int> seen() const {
        // Sorted by their place, because a row that is reused may stand anywhere. Rows side by
        // side have the same y and replace each other, so with several columns only the last one
        // of each line is returned.
        std::map<float, int> rows;
        // A row that only touches an edge, at -100 or 250, exists but isn't visible.
        for (int i = 0; i < list.count(); ++i)
            if (const Row* row = list.rowAt(i); row && row->y() > -100 && row->y() < 250) rows[row->y()] = row->value;
        std::vector<int> values;
        for (const auto& [y, value] : rows) values.push_back(value);
        return values;
    }

    List list;
    std::string events;
};

}  // namespace

TEST(ScrollList, FollowsTheFingerAndStaysWhereItIsReleased) {
    Lists game;
    game.drag(-130, 10, false);
    EXPECT_FLOAT_EQ(game.list.position(), 130);
    // The pause takes the speed out of the drag, so the list stays at 130. Rows 1 to 3 then stand
    // at -30, 70 and 170.
    game.run(rt::Seconds(0.3));
    game.up();
    EXPECT_EQ(game.after(1), 130);
    EXPECT_THAT(game.seen(), ElementsAre(1, 2, 3));
    EXPECT_EQ(game.events, "");

    game.drag(600, 10, false);  // no more than a third of the view beyond the start
    // The limit is 250 / 3, cut to 83, although the finger has gone much further.
    EXPECT_FLOAT_EQ(game.list.position(), -83);
    game.up();
    EXPECT_EQ(game.after(1), 0);
}

TEST(ScrollList, ContinuesAfterAFlick) {
    Lists game({}, 100);
    game.drag(-120, 3);
    EXPECT_TRUE(game.list.isMoving());
    const float soon = game.after(0.1);
    EXPECT_GT(soon, 130);
    // The list is still moving after 0.1 seconds and then runs out by itself.
    EXPECT_GT(game.after(2), soon + 30);
    EXPECT_FALSE(game.list.isMoving());
}

TEST(ScrollList, AFlickContinuesBySpeedAndDistance) {
    Lists game({}, 100);
    game.down(200, 125);
    // The time is set by hand to make the speed exact: 40 units in 20 ms, for which a fling goes
    // on by 112.
    game.clock.advance(rt::Millis(20)), game.frames.step();
    game.move(200, 85);
    game.up();
    EXPECT_NEAR(game.after(1), 40 + 112, 1);
    const float before = game.list.position();
    game.drag(-600, 10);  // only the last 50 ms count
    // The finger moves 600, and the fling adds about 227. The tolerance is there because the
    // frames don't divide the measured time exactly.
    EXPECT_NEAR(game.after(2), before + 600 + 1.4 * 1.8 * 90, 15);
}

TEST(ScrollList, DoesntScrollIfAllEntriesAreVisible) {
    Lists game({}, 2);
    // Two rows take 200 of the 250, so there is nowhere to go. The movement still prevents a
    // click.
    game.drag(-120, 3, false);
    EXPECT_EQ(game.list.position(), 0);
    game.up();
    EXPECT_FALSE(game.list.isMoving());
    EXPECT_EQ(game.events, "");
}

TEST(ScrollList, BouncesBackFromItsEnd) {
    Lists game;
    game.list.scrollToIndex(7);
    game.frame();
    // The position starts at 700, and the end is 1000 - 250 = 750, so the drag goes past it.
    game.drag(-200, 2);
    float furthest = 0;
    // The way back is sampled every 0.03 seconds, as the final position alone wouldn't show that
    // the list went too far.
    for (int i = 0; i < 60; ++i) furthest = std::max(furthest, game.after(0.03));
    EXPECT_GT(furthest, 755);
    EXPECT_EQ(game.list.position(), 750);
    EXPECT_THAT(game.seen(), ElementsAre(7, 8, 9));
}

TEST(ScrollList, ATapStopsAMovingListAndClicksAnIdleOne) {
    Lists game({}, 100);
    game.drag(-120, 3);
    game.after(0.1);
    // This touch only stops the list and must not click the row beneath it.
    game.tap(50);
    const float stopped = game.list.position();
    // The list comes to rest on a whole number, so the fraction is cut off.
    EXPECT_EQ(game.after(1), std::trunc(stopped));
    EXPECT_EQ(game.events, "");

    game.list.scrollToIndex(5);
    game.frame();
    // At position 500, the point 150 belongs to 650 and so to entry 6.
    game.tap(150);
    EXPECT_EQ(game.events, "6 ");
    EXPECT_EQ(game.list.selectedIndex(), 6);
    EXPECT_TRUE(game.list.rowAt(6)->selected);

    game.list.scrollToIndex(0);
    game.frame();
    game.down(20, 20), game.up();  // on its text
    EXPECT_EQ(game.events, "6 0 ");
    game.down(100, 50);  // sideways movement is ignored
    game.move(180, 50);
    game.up();
    EXPECT_EQ(game.events, "6 0 0 ");
    // The finger moves by only 9, but it leaves row 0, which ends at 100.
    game.down(200, 95);  // released on the next row
    game.move(200, 104);
    game.up();
    EXPECT_EQ(game.events, "6 0 0 ");
    // An animation without any way to go must not count as movement, or the next tap would stop it
    // instead of clicking.
    game.list.scrollToIndex(0, true);  // it is already there
    game.tap(50);
    EXPECT_EQ(game.events, "6 0 0 0 ");
}

TEST(ScrollList, NewDataScrollsAMovingListToItsStart) {
    Lists game({}, 100);
    game.drag(-120, 3);
    game.after(0.1);
    // Unlike update(), which keeps the place, setData() goes back to the start. Equal entries are
    // allowed.
    game.list.setData({7, 7, 8});
    EXPECT_EQ(game.after(1), 0);
    EXPECT_THAT(game.seen(), ElementsAre(7, 7, 8));
}

TEST(ScrollList, ShowsItsFirstEntriesInTheSameFrame) {
    Lists game({}, 0);
    game.list.setData({7, 8});
    // No frame runs between the two lines: the rows must exist as soon as the data is set.
    EXPECT_THAT(game.seen(), ElementsAre(7, 8));
}

TEST(ScrollList, ShowsThePlaceholderOnceItIsKnownToBeEmpty) {
    TestScreen screen(1280, 720);
    const auto holder = TestScreen::clip(400, 250), placeholder = TestScreen::clip(400, 250),
               skeleton = TestScreen::clip(400, 250);
    // The list is only given the holder, so it finds these two parts by their names.
    placeholder->setName("empty"), skeleton->setName("waiting");
    holder->add(placeholder), holder->add(skeleton);
    ScrollList<Lists::Row, int> list(holder, {}, [](Lists::Row&, int) {});
    screen.show(list);
    // Applies a change, waits and tells which part is visible. The two may never be visible
    // together.
    const auto seenAfter = [&](double seconds, auto change) -> std::string {
        change();
        screen.run(rt::Seconds(seconds));
        EXPECT_FALSE(placeholder->visible() && skeleton->onStage());
        return placeholder->visible() ? "placeholder" : skeleton->onStage() ? "skeleton" : "";
    };
    constexpr double soon = 0.1, late = 0.4;
    EXPECT_EQ(seenAfter(soon, [] {}), "") << "not during a fast answer";
    // No data has been set so far, so the list counts as waiting. The skeleton appears only after
    // a delay, so that it doesn't flash up before a quick answer.
    EXPECT_EQ(seenAfter(late, [] {}), "skeleton");
    // An empty answer is an answer: the list is now known to be empty, whereas clean() returns it
    // to waiting.
    EXPECT_EQ(seenAfter(late, [&] { list.update({}); }), "placeholder");
    EXPECT_EQ(seenAfter(soon, [&] { list.add(7); }), "");
    EXPECT_EQ(seenAfter(soon, [&] { list.remove(7); }), "placeholder");
    EXPECT_EQ(seenAfter(late, [&] { list.clean(); }), "skeleton");
    EXPECT_EQ(seenAfter(late, [&] { list.setData({7}); }), "") << "removed after the entries have faded in";
    EXPECT_EQ(seenAfter(soon, [&] { list.clean(), list.setData({8}); }), "");
}

TEST(ScrollList, AddsAndRemovesEntries) {
    Lists game;
    game.list.selectIndex(4);
    // Inserted at index 1 without scrolling to it. The selected entry moves from index 4 to 5.
    game.list.add(99, 1, false);
    game.frame();
    EXPECT_THAT(game.seen(), ElementsAre(0, 99, 1));
    EXPECT_EQ(game.list.selectedIndex(), 5);
    game.list.remove(99);
    game.list.remove(0);
    game.after(1);
    EXPECT_THAT(game.seen(), ElementsAre(1, 2, 3));
    // Without an index the entry goes to the end, and the list scrolls there.
    game.list.add(42);
    EXPECT_EQ(game.after(1), 750);
    EXPECT_THAT(game.seen(), ElementsAre(8, 9, 42));
    while (game.list.count() > 1) game.list.removeIndex(0);
    game.after(1);
    EXPECT_THAT(game.seen(), ElementsAre(42));
    // Only 42 is left, so there is no entry 0 to remove.
    EXPECT_THROW(game.list.remove(0), std::logic_error);
}

TEST(ScrollList, RemovingAnEntryStopsAMovingList) {
    Lists game;
    game.drag(-240, 2);
    const float position = game.after(0.1);
    // Nine rows will end at 900 - 250 = 650. The test needs a place before that, so that the list
    // has no reason to scroll back.
    ASSERT_LT(position, 650);
    game.list.removeIndex(9);
    EXPECT_EQ(game.after(3), std::trunc(position));
}

TEST(ScrollList, ScrollsBackWhenItBecomesShorter) {
    const std::pair<const char*, std::function<void(Lists&)>> cases[] = {
        {"undisturbed", [](Lists& game) { game.list.update(Lists::numbers(2)); }},
        {"stopped by a tap",
         [](Lists& game) {
             // The list is on its way back when the tap stops it. It must still reach its start,
             // as no entry would justify the position.
             game.list.update(Lists::numbers(2));
             game.after(0.1);
             game.tap(50);
         }},
        {"shorter while it is pressed",
         [](Lists& game) {
             // The finger holds the list while it becomes shorter, so the way back can only begin
             // with the release.
             game.down(200, 30);
             game.list.update(Lists::numbers(2));
             game.frame();
             game.up();
         }},
        {"shorter while it scrolls back",
         [](Lists& game) {
             // With three entries the way back ends at 50. The second change has to move that
             // target to 0.
             game.list.update(Lists::numbers(3));
             game.after(0.1);
             game.list.update(Lists::numbers(2));
         }},
    };
    for (const auto& [name, shorten] : cases) {
        Lists game({}, 4);
        game.list.scrollToIndex(3);
        // Four rows end at 400 - 250 = 150. Two rows fit completely, so each case has to lead back
        // to 0.
        ASSERT_EQ(game.after(0.1), 150);
        shorten(game);
        // The list moves back gradually and doesn't jump.
        EXPECT_GT(game.after(0.1), 0) << name;
        EXPECT_EQ(game.after(1), 0) << name;
    }
}

TEST(ScrollList, OnlyVisibleRowsAreCreated) {
    rowsMade = 0;
    Lists game({}, 10'000);
    // Long animated ways must not create the rows that they pass.
    for (const int index : {9'999, 5'000, 20}) {
        game.list.scrollToIndex(index, true);
        game.after(1);
    }
    EXPECT_LE(rowsMade, 6);
}

TEST(ScrollList, MultiSelectAllowsSeveralEntries) {
    Lists game({.multiSelect = true});
    game.tap(50);
    game.tap(150);
    EXPECT_THAT(game.list.selectedData(), ElementsAre(0, 1));
    // A second tap on a selected entry takes it out of the selection.
    game.tap(50);
    EXPECT_THAT(game.list.selectedData(), ElementsAre(1));
    game.list.clearSelection();
    // The visible row has to be filled again, or it would still look selected.
    EXPECT_FALSE(game.list.rowAt(1)->selected);
    Lists single;
    EXPECT_THROW(single.list.clearSelection(), std::logic_error);
}

// Rows may change their colour while a press highlights them.
TEST(ScrollList, ATappedRowKeepsANewColour) {
    Lists game;
    const rt::DisplayObject& row = game.list.rowAt(0)->content();
    const auto grey = rt::ColourTransform::multiply(0.5f);
    // The colour changes while the highlight of the press is still there. When that ends, the list
    // must not put back the colour from before the press.
    game.list.clicked.connect(game.scope, [&](int) { game.list.rowAt(0)->content().setColour(grey); });
    game.tap(50);
    game.after(0.5);
    EXPECT_EQ(row.colour(), grey);
    game.list.rowAt(0)->content().setColour({});
    game.down(200, 50);
    game.after(0.1);
    EXPECT_NE(row.colour(), rt::ColourTransform());
    game.up();
    // The click has made the row grey once more. Resetting it here must last as well, until the
    // highlight has faded.
    game.list.rowAt(0)->content().setColour({});
    game.after(0.5);
    EXPECT_EQ(row.colour(), rt::ColourTransform());
}

// Buttons in a row handle their own clicks, and a listener may destroy the list.
TEST(ScrollList, ButtonsInARowKeepTheirClicks) {
    Lists game;
    const auto part = TestScreen::clip(50, 50);
    part->clicked.connect(game.scope, [&](auto&) { game.events += "part "; });
    game.list.rowAt(0)->content().add(part);
    game.down(20, 20), game.up();
    EXPECT_EQ(game.events, "part ");

    // This part covers the row and contains a text, but nobody listens for clicks on the part
    // itself, so the click belongs to the row.
    const auto plate = TestScreen::clip(400, 100);
    plate->add(TestScreen::text("name", "words"));  // text fields listen for clicks on links
    game.list.rowAt(1)->content().add(plate);
    game.down(5, 105), game.up();
    EXPECT_EQ(game.events, "part 1 ");

    auto closing = std::make_unique<Lists::List>(TestScreen::clip(400, 250), ListOptions{}, [](Lists::Row&, int) {});
    game.show(*closing);
    closing->setData({1, 2});
    // The list is destroyed within its own signal, so after emitting it must not touch its
    // members.
    closing->clicked.connect(game.scope, [&](int) { closing.reset(); });
    game.frame();
    game.tap(50);
    EXPECT_FALSE(closing);
}

TEST(ScrollList, ScaledRowsReactOnTheirWholeArea) {
    Lists game;
    Lists::List small(
        TestScreen::clip(400, 250), {},
        [] {
            auto row = std::make_unique<Lists::Row>();
            // Without children, only the area of the row itself can receive the touch.
            row->content().removeAll();
            row->content().setScale(0.5f);
            row->setSize(200, 50);
            return row;
        },
        [](Lists::Row&, int) {});
    game.show(small);
    small.setData({1, 2});
    small.clicked.connect(game.scope, [&](int index) { game.events += fmt::format("small {} ", index); });
    game.frame();
    // The touch at a height of 40 is within the size of 50. If the scale of 0.5 were applied to
    // that size again, the row would end at 25.
    game.down(180, 40), game.up();
    EXPECT_EQ(game.events, "small 0 ");
}

TEST(ScrollList, PartsBeyondTheSizeOfARowReact) {
    Lists game({}, 1);
    const auto foot = TestScreen::clip(400, 50);
    game.list.rowAt(0)->content().add(foot);
    // The row ends at 100, and this part extends it to 150. So a touch at 125 counts and one at
    // 175 doesn't.
    foot->setPosition(0, 100);
    game.tap(125);
    EXPECT_EQ(game.events, "0 ");
    game.tap(175);
    EXPECT_EQ(game.events, "0 ");
}

TEST(ScrollList, EntriesCanBeDraggedOutAfterALongTouch) {
    Lists game({.longTouchEnabled = true});
    game.list.longTouchStarted.connect(game.scope, [&](int i) { game.events += fmt::format("take{} ", i); });
    game.list.longTouchEnded.connect(game.scope, [&](int i) { game.events += fmt::format("drop{} ", i); });
    game.down(200, 150);
    game.run(rt::Seconds(0.1));
    game.move(600, 400);
    const rt::Container& top = game.director.getLayer(layer::top);
    ASSERT_EQ(top.count(), 1u);
    // The dragged row, 400 by 100, is centred on the finger: 600 - 200 and 400 - 50.
    EXPECT_EQ(top.at(0).position(), rt::Point(400, 350));
    game.up();
    EXPECT_EQ(game.events, "take1 drop1 ");
    EXPECT_EQ(top.count(), 0u);
    // The list must not scroll along with the finger while an entry is carried.
    EXPECT_EQ(game.list.position(), 0);

    // An entry that is removed meanwhile is neither picked up nor dropped.
    game.events.clear();
    game.down(200, 150);
    // The entry disappears before the touch has lasted long enough, so nothing may be picked up.
    game.list.setData({});
    game.run(rt::Seconds(0.2));
    game.up();
    game.list.setData({1, 2, 3});
    game.frame();
    game.down(200, 150);
    game.run(rt::Seconds(0.2));
    // Here the entry has already been picked up. Its picture has to leave the top layer at once,
    // and the release must not report a drop for an index that now means another entry.
    game.list.removeIndex(1);
    EXPECT_EQ(top.count(), 0u);
    game.up();
    EXPECT_EQ(game.events, "take1 ");
}

namespace {

struct Mail {
    int id;
    std::string title;
};

// Ten mails, numbered from 0, in a view with space for two and a half.
struct Mails : TestScreen {
    struct Row : BaseView {
        Row() : BaseView(TestScreen::clip(400, 100)) { take.content().setName("take"), addChild(take); }
        std::string title;
        HButton take{TestScreen::clip(50, 50)};
    };
    Mails() {
        show(list);
        list.setData(mails);
        frame();
    }
    // From `from` up to but not including `to`, with the number as the title.
    static std::vector<Mail> numbered(int from, int to) {
        std::vector<Mail> all;
        for (int i = from; i < to; ++i) all.push_back({i, std::to_string(i)});
        return all;
    }
    std::string seen(int index) const { return list.rowAt(index)->title; }

    std::vector<Mail> mails = numbered(0, 10);
    // The third argument names the member that identifies an entry. Two mails with the same id are
    // the same entry, even if their titles differ.
    ScrollList<Row, Mail, &Mail::id> list{
        TestScreen::clip(400, 250), {}, [](Row& row, const Mail& mail) { row.title = mail.title; }};
};

}  // namespace

TEST(ScrollList, UpdatesKeepTheVisibleEntriesInPlace) {
    Mails game;
    game.list.selectIndex(4);
    game.list.scrollToIndex(3);
    game.frame();

    game.mails[4].title = "read";
    game.mails.insert(game.mails.begin(), {{20, "new"}, {21, "new"}});
    game.list.update(game.mails);
    game.frame();
    // Two rows were added above the position of 300, so it grows by 200.
    EXPECT_EQ(game.list.position(), 500);  // the visible entries stay where they are
    EXPECT_EQ(game.list.selected()->id, 4);
    EXPECT_EQ(game.seen(6), "read");

    // If the selected entry is removed, the next one is selected.
    std::erase_if(game.mails, [](const Mail& mail) { return mail.id == 4; });
    // The removed entry was at index 6, below the upper edge at 500, so the position needn't
    // change.
    game.list.update(game.mails);
    game.frame();
    EXPECT_EQ(game.list.position(), 500);
    EXPECT_EQ(game.list.selected()->id, 5);

    // Sorting one entry to another position doesn't scroll the list.
    std::rotate(game.mails.begin(), game.mails.begin() + 6, game.mails.begin() + 7);
    // Entry 5, the selected one, has moved from index 6 to the front. Following the entry at the
    // upper edge would lead to 600, but the position stays at 500.
    game.list.update(game.mails);
    game.frame();
    EXPECT_EQ(game.list.position(), 500);
    EXPECT_EQ(game.list.selected()->id, 5);

    game.list.update(Mails::numbered(0, 4));
    game.run(rt::Seconds(1));
    // Four entries end at 400 - 250 = 150.
    EXPECT_EQ(game.list.position(), 150);
    game.list.update({});
    game.frame();
    EXPECT_FALSE(game.list.selected());
    game.list.update(Mails::numbered(0, 4));
    // After the list was empty, the first of the new entries is selected.
    EXPECT_EQ(game.list.selected()->id, 0);
}

// The position lies beyond the end of the new entries.
TEST(ScrollList, AScrolledListShowsFewerEntriesAtOnce) {
    const struct {
        const char* name;
        ListOptions look;
        std::vector<int> entries, seen;
        int scrolledTo = 99;
    } cases[] = {
        {"other entries", {}, {200, 201, 202, 203}, {201, 202, 203}},
        {"only entries above the visible ones", {}, {0, 1, 2, 3}, {1, 2, 3}},
        {"the row at the upper edge is the only one left", {}, {0, 1, 2, 96}, {1, 2, 96}, 97},
        {"columns", {.colNum = 2}, {200, 201, 202, 203, 204, 205, 206, 207}, {203, 205, 207}},
        {"pages", {.pages = true}, {200, 201, 202, 203}, {201, 202, 203}},
    };
    for (const auto& [name, look, entries, seen, scrolledTo] : cases) {
        SCOPED_TRACE(name);
        Lists game(look, 100);
        // Index 99 leads to the end at 9750, and 97 to 9700, where row 96 just touches the upper
        // edge. Four rows end at 150, so the first one is hidden and the second one half visible.
        game.list.scrollToIndex(scrolledTo);
        game.frame();
        game.list.update(entries);
        game.frame();
        EXPECT_EQ(game.seen(), seen);
    }
}

TEST(ScrollList, AMovingListStopsAtItsNewEnd) {
    Lists game({}, 100);
    game.list.scrollToIndex(60);
    game.frame();
    // The list is on its way from 6000 to 5700 when it loses its last entries.
    game.list.scrollToIndex(57, true);
    while (game.list.position() >= 5800) game.frame();
    // With 58 entries the end is 5800 - 250 = 5550, so the target of 5700 is no longer valid. The
    // movement has to go on to the new end instead of breaking off.
    game.list.update(Lists::numbers(58));
    EXPECT_TRUE(game.list.isMoving());
    EXPECT_EQ(game.after(1), 5550);
}

TEST(ScrollList, EntriesAreFoundByTheirKeys) {
    Mails game;
    game.list.setEntry({1, "taken"});
    EXPECT_EQ(game.seen(1), "taken");
    // An entry with an unknown key is ignored and not added.
    game.list.setEntry({77, "unknown"});
    EXPECT_TRUE(game.list.select(8));
    game.frame();
    // Entry 8 ends at 900, and 900 - 250 just brings it into view.
    EXPECT_EQ(game.list.position(), 650);  // no further than needed
    EXPECT_FALSE(game.list.select(77));
    // The title is different, but the id is enough to find the entry.
    game.list.remove({8, "whatever it says"});
    EXPECT_EQ(game.list.indexOf(9), 8);
    // Nine entries are left, so 8 is the last index. Adding at 9 would still mean the end, but 10
    // leaves a gap.
    for (const int nowhere : {-1, 9}) EXPECT_THROW(game.list.removeIndex(nowhere), std::logic_error);
    EXPECT_THROW(game.list.add({}, 10), std::logic_error);
}

// An answer often arrives during a press.
TEST(ScrollList, APressSurvivesNewData) {
    Mails game;
    std::string events;
    game.list.clicked.connect(game.scope, [&](int i) { events += game.list[i].title + " "; });
    auto& row = *game.list.rowAt(1);
    // The button asks for the index of its row at the time of the click, because a row may show
    // another entry by then.
    row.take.clicked.connect(game.scope, [&] { events += "take" + game.list[game.list.indexOf(row)].title + " "; });
    for (const bool replace : {false, true}) {
        const auto send = [&] { replace ? game.list.setData(game.mails) : game.list.update(game.mails); };
        // Hits the button in the corner of row 1. The row itself must not report this click.
        game.click(20, 120);
        send();
        game.run(rt::Seconds(1));
        game.stage.pointerDown({200, 150});
        game.frame();
        // The new data arrives between press and release. The row under the finger must still
        // count as the same one, with update() and with setData().
        send();
        game.frame();
        game.stage.pointerUp({200, 150});
        game.run(rt::Seconds(1));
    }
    EXPECT_EQ(events, "take1 1 take1 1 ");
}

namespace {

// Rows of 100 with a horizontal list of five entries each, 300 wide.
struct Strips : TestScreen {
    struct Strip : BaseView {
        Strip() : BaseView(TestScreen::clip(400, 100)) { addChild(things), things.setData({0, 1, 2, 3, 4}); }
        struct Thing : BaseView {
            Thing() : BaseView(TestScreen::clip(100, 100)) {}
        };
        // Five entries of 100 in a width of 300, so each strip can scroll by up to 200.
        ScrollList<Thing, int> things{
            TestScreen::clip(300, 100), {.orientation = ListOptions::Orientation::Horizontal}, [](Thing&, int) {}};
    };
    Strips() {
        show(list);
        list.setData({0, 1, 2, 3, 4, 5});
        list.clicked.connect(scope, [this](int i) { events += std::to_string(i); });
        run(rt::Seconds(0.1));
    }
    // Starts on row 1 and returns the positions of the outer list and of this row's strip. They
    // are read before the release and after a rest, so neither snapping nor a fling changes them.
    std::pair<float, float> drag(rt::Point by) {
        stage.pointerDown({150, 150});
        for (int i = 1; i <= 10; ++i) frame(), stage.pointerMove(rt::Point{150, 150} + by * (float(i) / 10));
        run(rt::Seconds(0.3));
        const std::pair places(list.position(), list.rowAt(1)->things.position());
        stage.pointerUp(stage.pointer());
        run(rt::Seconds(1));
        return places;
    }
    ScrollList<Strip, int> list{TestScreen::clip(400, 250), {}, [](Strip&, int) {}};
    std::string events;
};

}  // namespace

TEST(ScrollList, OnlyOneOfTwoNestedListsScrolls) {
    Strips game;
    // The larger part of the movement decides which list gets all of it: here the strip moves by
    // 80 and the outer list not at all.
    EXPECT_EQ(game.drag({-80, -30}), std::pair(0.f, 80.f));
    // Now the outer list moves. The strip keeps the 80 from the first drag.
    EXPECT_EQ(game.drag({-30, -80}), std::pair(80.f, 80.f));
    EXPECT_EQ(game.events, "");
    game.list.scrollToIndex(0);
    game.frame();
    // Nobody listens to the strip yet, so the click reaches the row of the outer list.
    game.click(150, 150);
    EXPECT_EQ(game.events, "1");
    std::string strip;
    game.list.rowAt(1)->things.clicked.connect(game.scope, [&](int i) { strip += std::to_string(i); });
    game.click(150, 150);
    // With a listener the strip takes the click itself. It is scrolled by 80, so the point 150
    // belongs to 230 and to its entry 2, and the outer list reports nothing more.
    EXPECT_EQ(game.events + "/" + strip, "1/2");
}

TEST(ScrollList, FlicksScrollByOnePage) {
    Lists game({.pages = true});  // two and a half rows fit, so a page has two
    EXPECT_EQ(game.list.pageCount(), 5);
    // The last page would begin at 800 but is limited to the end at 750. A further flick has
    // nowhere to go.
    for (const float to : {200.f, 400.f, 600.f, 750.f, 750.f}) {
        game.drag(-120, 3);
        EXPECT_EQ(game.after(1), to);
    }
    EXPECT_EQ(game.list.page(), 4);
    game.drag(120, 3);
    // Back from 750, the page before begins at 600, not at 550.
    EXPECT_EQ(game.after(1), 600);
    game.drag(-25, 10);  // too short for a page
    EXPECT_EQ(game.after(1), 600);
    game.list.scrollPrev();
    EXPECT_EQ(game.after(1), 400);
}

TEST(ScrollList, TooManyPagesForDotsAreShownAsANumber) {
    // Four entries fit into the width of 400, so these are 10 and 100 pages.
    for (const auto& [entries, words] : {std::pair{40, ""}, std::pair{400, "1/100"}}) {
        TestScreen screen;
        ScrollList<Strips::Strip::Thing, int> list{TestScreen::clip(400, 100),
                                                   {.orientation = ListOptions::Orientation::Horizontal},
                                                   [](Strips::Strip::Thing&, int) {}};
        screen.show(list);
        list.setData(std::vector<int>(std::size_t(entries)));
        screen.run(rt::Seconds(0.1));
        const auto* count = list.content().findAs<rt::TextField>("pageTxt");
        // If the text field doesn't exist, that counts as no words.
        EXPECT_EQ(count ? count->text() : "", words);
    }
}
