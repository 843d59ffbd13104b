#pragma once

#include "data/tables/squad/FormationLayout.h"
#include "runtime/display/Clip.h"
#include "runtime/display/DisplayObject.h"

#include <array>
#include <functional>
#include <optional>
#include <vector>

namespace korvale {

// A formation as a figure of the sky: the eleven are its stars, and who plays beside whom is joined by a line.
class FormationDiagram final : public rt::DisplayObject {
public:
    using NeighbourPair = std::array<std::size_t, 2>;  // two places, the lower one first
    // Neighbours in a row. Between two rows each man of the smaller one and the nearest of the other, and the outer
    // two of the larger one with their nearest; the keeper has only those before him.
    static std::vector<NeighbourPair> neighbourPairs(std::int32_t formID);

    // The colour of a formation's level: one for each rank.
    static std::uint32_t colourOf(std::int32_t level);

    struct Look {
        std::uint32_t colour;
        float line = 5;  // its width
        float star = 0;  // its radius; 0: somebody stands there
        bool lit = true;
    };

    // On a pitch of this size.
    explicit FormationDiagram(rt::Point size) : size_(size) {}
    // Tied to places that move: asked whenever it is drawn. Those that aren't there yet are left out.
    using Places = std::function<std::vector<rt::Point>()>;
    explicit FormationDiagram(Places places) : moving_(std::move(places)) {}
    // One that fills a group of a skin.
    static FormationDiagram& in(rt::Clip& holder);

    void show(std::int32_t formID, const Look& look);
    // The lines of one place in the colour of a choice.
    void mark(std::optional<std::size_t> place);

    rt::Rect localBounds() const override { return {}; }

protected:
    void paint(rt::Painter& painter) override;

private:
    void layOut();

    rt::Point size_{};
    const Places moving_;
    std::vector<rt::Point> resting_;
    std::int32_t formID_ = 0;
    Look look_{};
    std::vector<NeighbourPair> joins_;
    std::optional<std::size_t> marked_;
    rt::Scope scope_;
};

}  // namespace korvale
