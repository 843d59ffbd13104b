#pragma once

#include "data/tables/squad/FormationLayout.h"
#include "runtime/display/Clip.h"
#include "runtime/display/DisplayObject.h"

#include <array>
#include <functional>
#include <optional>
#include <vector>

namespace korvale {

// Draws a formation as lines between neighbouring players, and optionally a dot for each player.
class FormationDiagram final : public rt::DisplayObject {
public:
    using NeighbourPair = std::array<std::size_t, 2>;  // indices of two slots, the lower one first
    // The pairs of neighbouring positions: within each line of the formation, and between adjacent lines.
    static std::vector<NeighbourPair> neighbourPairs(std::int32_t formID);

    // The colour for the level of a formation.
    static std::uint32_t colourOf(std::int32_t level);

    struct Look {
        std::uint32_t colour;
        float line = 5;  // width of the lines
        float star = 0;  // radius of the dots; 0: no dots, because players are shown there
        bool lit = true;
    };

    // For a pitch of this size.
    explicit FormationDiagram(rt::Point size) : size_(size) {}
    // For players that move: called whenever the diagram is drawn. Missing positions are left out.
    using Places = std::function<std::vector<rt::Point>()>;
    explicit FormationDiagram(Places places) : getMovingPlaces_(std::move(places)) {}
    // Creates a diagram that fills a group of a skin.
    static FormationDiagram& in(rt::Clip& holder);

    void show(std::int32_t formID, const Look& look);
    // Highlights the lines of one slot.
    void mark(std::optional<std::size_t> place);

    rt::Rect localBounds() const override { return {}; }

protected:
    void paint(rt::Painter& painter) override;

private:
    void layOut();

    rt::Point size_{};
    const Places getMovingPlaces_;
    std::vector<rt::Point> fixedPlaces_;
    std::int32_t formID_ = 0;
    Look look_{};
    std::vector<NeighbourPair> pairs_;
    std::optional<std::size_t> marked_;
    rt::Scope scope_;
};

}  // namespace korvale
