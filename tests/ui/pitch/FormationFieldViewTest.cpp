/*
 * Shows a formation of player cells on a pitch and plays taps, long touches and drags on it. The
 * fixture records filled cells, chosen slots and swaps, and compares cell positions with those
 * that PitchPoints gives for the same field. Cells arrive over time after show(), so most tests
 * run the clock before they touch slots or look at all cells. A drag goes through press(), a
 * pointer move and a release, followed by time for the cells to settle.
 */
#include "data/tables/Load.h"
#include "ui/TestHud.h"
#include "ui/pitch/FormationFieldView.h"
#include "ui/tips/SimpleTips.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Slots = std::vector<std::size_t>;

struct Cell : BaseView {
    Cell() : BaseView(TestScreen::clip(100, 80)) {}
};

struct FormationFieldViewTest : testing::Test {
    TestHud game;
    GameTables tables;
    PitchPoints places;
    SimpleTips tips;
    std::shared_ptr<rt::Clip> holder = TestScreen::clip(531, 270);
    int filled = 0;
    // Half scale turns the 100 by 80 cells into 50 by 40, the default cell size in
    // expectFormation(). The holder must be declared before this member, which takes it by
    // reference.
    FormationFieldView<Cell> pitch{*holder, [this](Cell&, const PlayerPtr&, std::size_t) { ++filled; }, 0.5f};
    FormationField::Players players;
    std::vector<Slots> swaps;
    Slots taps;
    rt::Scope scope;

    void SetUp() override {
        game.director.addToLayer(layer::modules, holder);
        load(&PlayerConfig::parseList, "playerses",
             "<p id='1' place='1'/><p id='2' place='2'/><p id='3' place='3'/><p id='4' place='4'/>");
        // The position of the slot serves as the player's id, and the table above gives ids 1 to 4
        // the matching place, so these players fit their slots. Slots of one position still hold
        // distinct objects, which lets the tests compare pointers.
        for (std::size_t slot = 0; slot < players.size(); ++slot)
            players[slot] = std::make_shared<PlayerInfo>((*FormationLayout::getPositions(442))[slot]);
        pitch.chosen.connect(scope, [this](std::size_t slot) { taps.push_back(slot); });
    }
    // Kept out of SetUp() because a listener on `swapped` is what makes dragging possible.
    void enableSwaps() {
        pitch.swapped.connect(scope, [this](std::size_t a, std::size_t b) { swaps.push_back({a, b}); });
    }
    // An item size of zero gives the centre of the slot. The field size is fixed, so this doesn't
    // fit a pitch whose height has been changed.
    rt::Point middle(std::size_t slot) const {
        return holder->toStage(places.of(pitch.formID(), {531, 270}, {0, 0})[slot]);
    }
    // The default of 0.2 seconds is long enough to pick up a cell; with 0.1 the touch is still a
    // tap.
    void press(std::size_t slot, rt::Seconds time = rt::Seconds(0.2)) {
        game.stage.pointerDown(middle(slot));
        game.run(time);
    }
    void carry(std::size_t from, std::size_t to) {
        press(from);
        game.stage.pointerMove(middle(to));
        game.stage.pointerUp(middle(to));
        game.run(rt::Seconds(1));
    }
    void expectFormation(std::int32_t formID, rt::Point field = {531, 270}, rt::Point cell = {50, 40}) const {
        const auto points = places.of(formID, field, cell);
        for (std::size_t slot = 0; slot < points.size(); ++slot) {
            const rt::Point place = pitch.cellAt(slot).content().position();
            EXPECT_NEAR(place.x, points[slot].x, 0.01) << formID << " " << slot;
            EXPECT_NEAR(place.y, points[slot].y, 0.01) << formID << " " << slot;
        }
    }
    Slots lit() const {
        Slots all;
        for (std::size_t slot = 0; slot < players.size(); ++slot)
            if (pitch.cellAt(slot).content().at(0).visible()) all.push_back(slot);
        return all;
    }
};

TEST_F(FormationFieldViewTest, CellsAreAddedOneByOneAndReused) {
    pitch.show(442, {});
    EXPECT_EQ(filled, 1);
    game.run(rt::Seconds(1));
    EXPECT_EQ(filled, 11);
    expectFormation(442);

    pitch.animateMoves = true;
    pitch.show(343, {});
    // All eleven cells exist by now, so they are refilled at once: 11 + 11 = 22.
    EXPECT_EQ(filled, 22);
    game.run(rt::Seconds(1));
    EXPECT_EQ(holder->count(), 12u);  // including the clip's own plate
    expectFormation(343);
}

TEST_F(FormationFieldViewTest, TheFormationMayChangeWhileCellsAreAdded) {
    pitch.show(442, {});
    game.run(rt::Seconds(0.1));
    // Cells that are already there have to move, and those still to come must use the new
    // formation too.
    pitch.show(541, {});
    game.run(rt::Seconds(1));
    expectFormation(541);
}

TEST_F(FormationFieldViewTest, CellsGrowWithTheHeightOfThePitch) {
    pitch.show(442, {});
    game.run(rt::Seconds(0.1));
    holder->extraHeightChanged.emit(135);  // before all cells have been added
    game.run(rt::Seconds(1));
    // The height grows from 270 to 405, by a half, but the cells only by a quarter: 50 by 40
    // becomes 62.5 by 50.
    expectFormation(442, {531, 405}, {62.5f, 50});
    holder->extraHeightChanged.emit(0);
    game.run(rt::Seconds(0.1));
    expectFormation(442);
}

TEST_F(FormationFieldViewTest, PlayersOfOnePositionCanBeSwapped) {
    enableSwaps();
    pitch.show(442, players);
    game.run(rt::Seconds(1));
    // Taken before the drag to show that the cells themselves change slots, rather than being
    // refilled in place.
    const Cell &second = pitch.cellAt(2), &fifth = pitch.cellAt(5);

    press(2);
    // While a player is held, the other slots of the same position light up, without the slot it
    // came from.
    EXPECT_THAT(lit(), ElementsAre(3, 4, 5));
    game.stage.pointerMove(middle(5));
    game.stage.pointerUp(middle(5));
    game.run(rt::Seconds(1));
    EXPECT_THAT(swaps, ElementsAre(Slots{2, 5}));
    EXPECT_EQ(pitch.players()[2], players[5]);
    EXPECT_EQ(pitch.players()[5], players[2]);
    EXPECT_EQ(&pitch.cellAt(5), &second);
    EXPECT_EQ(&pitch.cellAt(2), &fifth);
    EXPECT_THAT(lit(), IsEmpty());
    EXPECT_THAT(taps, IsEmpty());
    expectFormation(442);

    carry(0, 10);  // a forward on the keeper's slot
    EXPECT_EQ(game.top().count(), 1u) << "a tip explains why not";
    press(7);  // dropped beside the pitch
    game.stage.pointerMove({1200, 700});
    game.stage.pointerUp({1200, 700});
    game.run(rt::Seconds(1));
    // Still only the first swap: both failed drops must send their cell back.
    EXPECT_EQ(swaps.size(), 1u);
    expectFormation(442);
}

TEST_F(FormationFieldViewTest, ATapSelectsASlotWithoutSwapping) {
    pitch.show(442, players);
    game.run(rt::Seconds(1));
    carry(2, 5);  // `swapped` has no listener yet
    enableSwaps();
    press(3, rt::Seconds(0.1));
    game.stage.pointerUp(middle(3));
    press(4, rt::Seconds(0.1));
    // Leaving early rules out both results: the release is no tap on slot 4, and waiting longer
    // doesn't start a drag.
    game.stage.pointerMove(middle(5));  // left the cell before the long touch
    game.run(rt::Seconds(0.5));
    game.stage.pointerUp(middle(5));
    EXPECT_THAT(taps, ElementsAre(3));
    EXPECT_THAT(swaps, IsEmpty());
    expectFormation(442);
}

TEST_F(FormationFieldViewTest, UpdatesDuringADragKeepOrCancelIt) {
    struct Case {
        const char* what;
        std::function<void()> happens;
        bool swaps;
    };
    // A copy that differs only in slot 0, the slot being dragged, and there by pointer.
    auto others = players;
    others[0] = std::make_shared<PlayerInfo>(1);
    const Case cases[] = {
        {"cells are still being added", [] {}, true},
        {"the same players", [&] { pitch.show(442, players); }, true},
        {"another player in the slot", [&] { pitch.show(442, others); }, false},
        {"another formation", [&] { pitch.show(433, players); }, false},
        {"replaced", [&] { pitch.replace(0, others[0]); }, false},
        {"the screen closes", [&] { holder->removeFromParent(); }, false},
        {"the pointer is lost", [&] { game.stage.pointerMove(middle(1)), game.stage.pointerCancel(); }, false},
    };
    enableSwaps();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        swaps.clear();
        // Undoes what the previous case did to the formation and the players.
        pitch.show(442, players);
        game.run(rt::Seconds(0.3));  // in the first case, some cells are still missing
        press(0);
        each.happens();
        game.stage.pointerMove(middle(1));
        game.stage.pointerUp(middle(1));
        game.run(rt::Seconds(1));
        EXPECT_EQ(!swaps.empty(), each.swaps);
        // One case switches to 433, so the expected places follow the current formation.
        expectFormation(pitch.formID());
        // One case takes the holder off the stage, and the next case needs it back.
        game.director.addToLayer(layer::modules, holder);
    }
}

TEST_F(FormationFieldViewTest, SlotsOfAPositionCanBeHighlighted) {
    // Set before any cell exists, so cells have to pick up the highlight as they are added.
    pitch.light(FormationLayout::CB);
    pitch.show(442, players);
    game.run(rt::Seconds(1));
    EXPECT_THAT(lit(), ElementsAre(6, 7, 8, 9));
    pitch.light(0);
    EXPECT_THAT(lit(), IsEmpty());
}

}  // namespace
}  // namespace korvale
