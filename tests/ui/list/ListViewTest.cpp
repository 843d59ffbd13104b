/*
 * Shows rows of different heights and kinds in a vertical list and checks which row objects exist
 * and which index each of them was last given. Row types are registered under a name together with
 * a function that fills a row, and setRows() then refers to these names. Row objects are reused
 * while the list scrolls, which the count of constructed rows makes visible. The tests of the
 * selection tap on rows and then change the rows, to see that the selection stays with the right
 * ones.
 */
#include "ui/TestScreen.h"
#include "ui/list/ListView.h"
#include "ui/list/SelectView.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

struct Headline : BaseView {
    Headline() : BaseView(Skin(TestScreen::clip(200, 30))) {}
    int shows = -1;
};
struct Match : BaseView {
    Match() : BaseView(Skin(TestScreen::clip(200, 100))) { ++made; }
    int shows = -1;
    // Shared by all tests of this program, so the fixture sets it back to 0 before it counts.
    static inline int made = 0;
};

struct ListViewTest : testing::Test, TestScreen {
    ListView list{{200, 300}};

    ListViewTest() {
        Match::made = 0;
        list.registerRow<Headline>("headline", [](Headline& row, int i) { row.shows = i; });
        // The last function is called once for each row object, not for each index that it shows.
        list.registerRow<Match>(
            "match", [](Match& row, int i) { row.shows = i; }, [this](Match&) { ++prepared; });
        director.addToLayer(layer::modules, list.view().shared_from_this());
    }
    int prepared = 0;
    // Tells the kind and the index in one number: 3 is a match that shows entry 3, 1003 a headline
    // that does, and -1 means that no row exists for this index.
    int shownBy(int index) const {
        const auto* match = dynamic_cast<Match*>(list.rowAt(index));
        const auto* headline = dynamic_cast<Headline*>(list.rowAt(index));
        return match ? match->shows : headline ? 1000 + headline->shows : -1;
    }
};

TEST_F(ListViewTest, OnlyVisibleRowsAreCreated) {
    list.setRows(std::vector<ListView::Row>(10'000, {100, "match"}));
    // Steps of 30 let rows leave and enter one at a time, which would reveal rows that are created
    // instead of reused.
    for (float y = 0; y < 5000; y += 30) list.scrollTo({0, y}, false);
    list.scrollToRow(9'999);
    // 10,000 * 100 - 300: the last row rests at the lower edge, not at the upper one.
    EXPECT_FLOAT_EQ(list.position().y, 999'700);
    EXPECT_EQ(shownBy(9'999), 9'999);
    EXPECT_LE(Match::made, 5);
    EXPECT_EQ(prepared, Match::made);
}

TEST_F(ListViewTest, ArrangesRowsOfDifferentKinds) {
    list.setHeader(plate(200, 50), 50);
    list.setFooter(plate(200, 20), 20);
    list.setRows({{30, "headline"}, {100, "match"}, {100, "match"}, {30, "headline"}, {100, "match"}});
    // The header of 50 and the first row of 30. The whole content is 50 + 360 + 20 = 430.
    EXPECT_FLOAT_EQ(list.rowOffset(1), 80);
    EXPECT_FLOAT_EQ(list.contentSize().y, 430);
    EXPECT_EQ(shownBy(0), 1000);
    EXPECT_EQ(shownBy(1), 1);

    list.insertRow(0, {100, "match"});
    // The headline has moved to index 1 and has to be filled again, or it would still show 1000.
    EXPECT_EQ(shownBy(0), 0);
    EXPECT_EQ(shownBy(1), 1001);
    list.scrollTo({0, 1000}, false);
    // The content is now 530 high, so the position is limited to 530 - 300 = 230. Row 0 ends at
    // 150 and is out of sight.
    EXPECT_FLOAT_EQ(list.position().y, 230);
    EXPECT_EQ(shownBy(0), -1);
    // A headline and a match remain. With header and footer they take 200, less than the view, so
    // the position has to return to 0.
    for (int i = 0; i < 4; ++i) list.removeRow(0);
    EXPECT_FLOAT_EQ(list.position().y, 0);
    EXPECT_EQ(shownBy(0), 1000);
    list.setRows({});
    EXPECT_EQ(list.indexAt(0), -1);
}

TEST(SelectView, SelectsOneRowOrUpToTheMaximum) {
    TestScreen game;
    SelectView list({200, 500});
    list.registerRow<Match>("match", [](Match&, int) {});
    list.setRows(std::vector<ListView::Row>(5, {100, "match"}));
    game.director.addToLayer(layer::modules, list.view().shared_from_this());
    std::vector<int> changes;
    list.selectionChanged.connect(game.scope, [&](int row) { changes.push_back(row); });
    const auto tap = [&](int row) { game.click(50, 50 + 100 * float(row)); };

    tap(1), tap(3);
    // With a single selection, the second tap replaces the first one.
    EXPECT_EQ(list.selectedRows(), std::vector{3});
    list.allowMultipleSelection = true;
    list.maxSelectionCount = 2;
    tap(0), tap(4);
    // The order is that of the taps, not of the rows. The tap on row 4 is refused, and the row is
    // dimmed while the maximum is reached.
    EXPECT_EQ(list.selectedRows(), (std::vector{3, 0})) << "no more than the maximum";
    EXPECT_LT(list.rowAt(4)->content().alpha(), 1);
    // Tapping row 3 again deselects it, which makes room for row 4.
    tap(3), tap(4);
    EXPECT_EQ(list.selectedRows(), (std::vector{0, 4}));
    // The refused tap isn't reported.
    EXPECT_EQ(changes, (std::vector{1, 3, 0, 3, 4}));

    // A button in a row doesn't select the row, and is disabled together with it.
    int pressed = 0;
    auto& button = list.rowAt(4)->skin().add(game.clip(20, 20));
    button.clicked.connect(game.scope, [&](auto&) { ++pressed; });
    game.click(10, 410);
    // Two selected rows reach the maximum, so row 4 and its button are disabled and the second
    // click has no effect. Setting the selection by code isn't reported either.
    list.setSelectedRows({0, 1});
    game.click(10, 410);
    EXPECT_EQ(pressed, 1);
    EXPECT_EQ(changes.size(), 5u);

    const rt::DisplayObject& row = list.rowAt(0)->content();
    game.stage.pointerDown({50, 50});
    EXPECT_NE(row.colour(), rt::ColourTransform());
    // Moving on to the next row takes the highlight back before the release.
    game.stage.pointerMove({50, 150});
    EXPECT_EQ(row.colour(), rt::ColourTransform());
}

TEST(SelectView, SelectionsFollowTheirRows) {
    TestScreen game;
    SelectView list({200, 500});
    list.registerRow<Match>("match", [](Match&, int) {});
    // Row 7 is dropped later, because only five rows arrive.
    list.setSelectedRows({1, 3, 7});
    list.setRows(std::vector<ListView::Row>(5, {100, "match"}));
    EXPECT_EQ(list.selectedRows(), (std::vector{1, 3})) << "selected before the rows were set";
    list.removeRow(1);
    // Row 1 takes its selection with it, and the former row 3 is now row 2.
    EXPECT_EQ(list.selectedRows(), std::vector{2});
    list.insertRow(0, {100, "match"});
    EXPECT_EQ(list.selectedRows(), std::vector{3});
    list.setRows(std::vector<ListView::Row>(3, {100, "match"}));
    EXPECT_EQ(list.selectedRows(), std::vector<int>{});
    // The third value identifies a row across setRows(). Rows a and b are selected, a disappears,
    // and b is found again at index 1.
    list.setRows({{100, "match", "a"}, {100, "match", "b"}, {100, "match", "c"}});
    list.setSelectedRows({0, 1});
    list.setRows({{100, "match", "c"}, {100, "match", "b"}});
    EXPECT_EQ(list.selectedRows(), std::vector{1});
}

}  // namespace
}  // namespace korvale
