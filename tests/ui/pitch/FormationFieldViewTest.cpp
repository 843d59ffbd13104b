#include "ui/pitch/FormationFieldView.h"

#include "ui/Hud.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

struct Cell : BaseView {
    Cell() : BaseView(Screen::clip(100, 80)) {}
};

struct FormationFieldViewTest : testing::Test {
    Hud game;
    FormationLayout layout;
    std::shared_ptr<rt::Clip> holder = Screen::clip(531, 270);
    int filled = 0;
    FormationFieldView<Cell> pitch{*holder, [this](Cell&, const PlayerPtr&) { ++filled; }, 0.5f};

    void SetUp() override {
        layout.initPitchPoints(*rt::library().create("assets.FormPositionSkin"));
        game.director.addToLayer(layer::modules, holder);
    }
    std::vector<rt::Point> places() const {
        std::vector<rt::Point> all;
        for (std::size_t slot = 0; slot < FormationLayout::slotCount; ++slot)
            all.push_back(pitch.cellAt(slot).content().position());
        return all;
    }
    void expectFormation(std::int32_t formID) const {
        const auto points = layout.getSlotPoints(formID, {531, 270}, {50, 40});
        for (std::size_t slot = 0; slot < points.size(); ++slot) {
            EXPECT_NEAR(places()[slot].x, points[slot].x, 0.01) << formID << " " << slot;
            EXPECT_NEAR(places()[slot].y, points[slot].y, 0.01) << formID << " " << slot;
        }
    }
};

TEST_F(FormationFieldViewTest, CellsComeOneByOneAndStay) {
    pitch.show(442, {});
    EXPECT_EQ(filled, 1);
    game.run(rt::Seconds(1));
    EXPECT_EQ(filled, 11);
    expectFormation(442);

    pitch.show(343, {});
    EXPECT_EQ(filled, 22);
    game.run(rt::Seconds(1));
    EXPECT_EQ(holder->count(), 12u);  // with its own plate
    expectFormation(343);
}

TEST_F(FormationFieldViewTest, AnotherFormationWhileTheyComeIsTakenByAll) {
    pitch.show(442, {});
    game.run(rt::Seconds(0.1));
    pitch.show(541, {});
    game.run(rt::Seconds(1));
    expectFormation(541);
}

}  // namespace
}  // namespace korvale
