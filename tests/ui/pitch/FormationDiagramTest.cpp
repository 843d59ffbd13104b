/*
 * Checks which slots of a formation count as neighbours, comparing the pairs with the slot points
 * from PitchPoints. Both use the same slot indices, and a pair lists the lower index first. One
 * test checks rules that hold for all formations, the other exact neighbours in a few of them.
 */
#include "ui/TestHud.h"
#include "ui/pitch/FormationDiagram.h"
#include "ui/pitch/PitchPoints.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace korvale {
namespace {

using testing::Contains;
using testing::UnorderedElementsAre;

struct FormationDiagramTest : testing::Test {
    TestHud game;
    PitchPoints places;
};

TEST_F(FormationDiagramTest, IsSymmetric) {
    for (const std::int32_t formID : FormationLayout::getFormationIds()) {
        const auto points = places.of(formID, PitchPoints::designSize, {});
        // Finds the slot mirrored across the pitch's long middle line. If there is none, the
        // result is points.size(), which is no slot, so the check of the pairs below fails.
        const auto opposite = [&](std::size_t place) {
            const rt::Point there{PitchPoints::designSize.x - points[place].x, points[place].y};
            return std::size_t(std::ranges::find(points, there) - points.begin());
        };
        const auto joins = FormationDiagram::neighbourPairs(formID);
        for (std::size_t place = 0; place < points.size(); ++place)
            EXPECT_TRUE(std::ranges::any_of(joins, [&](auto& join) { return std::ranges::count(join, place) > 0; }))
                << formID << " " << place << " has no neighbour";
        for (const auto& [a, b] : joins) {
            const std::size_t from = opposite(a), to = opposite(b);
            // Mirroring can reverse the order of a pair, so it is sorted again before the search.
            EXPECT_THAT(joins, Contains(FormationDiagram::NeighbourPair{std::min(from, to), std::max(from, to)}))
                << formID;
        }
    }
}

TEST_F(FormationDiagramTest, TheKeeperIsLinkedToTheNearestDefenders) {
    // A link is stored once, so the slot may be on either side of the pair.
    const auto beside = [](std::int32_t formID, std::size_t place) {
        std::vector<std::size_t> neighbours;
        for (const auto& [a, b] : FormationDiagram::neighbourPairs(formID))
            if (a == place || b == place) neighbours.push_back(a == place ? b : a);
        return neighbours;
    };
    // Slot 10 is the keeper. Four defenders have two in the middle, 7 and 8, while three have just
    // one, 8.
    EXPECT_THAT(beside(442, 10), UnorderedElementsAre(7, 8));
    EXPECT_THAT(beside(352, 10), UnorderedElementsAre(8));
    EXPECT_THAT(beside(541, 0), UnorderedElementsAre(1, 2, 3, 4)) << "a single forward is linked to the whole line";
    EXPECT_TRUE(FormationDiagram::neighbourPairs(0).empty());
}

}  // namespace
}  // namespace korvale
