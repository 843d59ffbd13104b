/*
 * Works out which slots of a formation are neighbours and paints the lines between them, with dots
 * on request. show() recalculates the pairs and the fixed places only if the formation changes;
 * paint() takes the places either from there or, for moving players, from the callback. Pairs hold
 * slot indices, so they don't depend on the size of the pitch.
 */
#include "ui/pitch/FormationDiagram.h"

#include "data/ThemeColour.h"
#include "runtime/base/Contains.h"
#include "runtime/display/Painter.h"
#include "ui/pitch/PitchPoints.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {
namespace {

constexpr float maxHeightRatio = 1.1f;  // height / width
constexpr float glowWidth = 3.4f, haloSize = 1.9f;
constexpr float glowAlpha = 0.16f, haloAlpha = 0.12f, litAlpha = 0.95f, plainAlpha = 0.7f;
// Indexed by position minus FormationLayout::CF, so the order must follow the position values.
constexpr std::array starColours{themeColour("pos.CF"), themeColour("pos.CM"), themeColour("pos.CB"),
                                 themeColour("pos.GK")};

// Draws the line as a box with round ends, turned around its start. From (0, 0) to (30, 40) the
// length is 50, c is 0.6 and s is 0.8; with a width of 4, the box runs from -2 to 52 along the
// line.
void drawLine(rt::Painter& painter, rt::Point from, rt::Point to, float width, rt::Colour colour) {
    const float length = rt::distance(from, to);
    // Equal points would lead to a division by zero below.
    if (length == 0) return;
    const rt::Matrix own = painter.look.matrix;
    const float c = (to.x - from.x) / length, s = (to.y - from.y) / length, end = width / 2;
    painter.look.matrix = own * rt::Matrix{c, s, -s, c, from.x, from.y};
    painter.box({{-end, -end, length + width, width}, colour, {end, end, end, end}});
    // Later drawing must not inherit the rotation.
    painter.look.matrix = own;
}

void drawDisc(rt::Painter& painter, rt::Point middle, float radius, rt::Colour colour) {
    painter.box(
        {{middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, colour, {radius, radius, radius, radius}});
}

}  // namespace

std::vector<FormationDiagram::NeighbourPair> FormationDiagram::neighbourPairs(std::int32_t formID) {
    const auto* positions = FormationLayout::getPositions(formID);
    if (!positions) return {};
    // Only the horizontal distances between these points matter, so one fixed size will do.
    const PitchPoints::Points points = PitchPoints().of(formID, PitchPoints::designSize, {});
    std::vector<NeighbourPair> pairs;
    const auto join = [&](std::size_t a, std::size_t b) {
        // Sorted, so that a pair found from both sides is added once. paint() also relies on the
        // higher index being second.
        const NeighbourPair both{std::min(a, b), std::max(a, b)};
        if (!rt::contains(pairs, both)) pairs.push_back(both);
    };
    using Row = std::vector<std::size_t>;
    // Joins a player to the horizontally nearest of the others, and to those less than 1 further
    // away: from x 300, players at 200 and 400 are both joined. The others must not be empty,
    // because their minimum is dereferenced.
    const auto joinNearest = [&](std::size_t player, const Row& others) {
        const auto far = [&](std::size_t other) { return std::abs(points[player].x - points[other].x); };
        const float nearest = far(*std::ranges::min_element(others, {}, far));
        for (const std::size_t other : others)
            if (far(other) < nearest + 1) join(player, other);
    };

    std::array<Row, FormationLayout::GK> rows;
    for (std::size_t place = 0; place < positions->size(); ++place)
        rows[std::size_t((*positions)[place] - FormationLayout::CF)].push_back(place);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        // Joins a row in slot order, so slots of one row have to run across the pitch.
        for (std::size_t player = 1; player < rows[i].size(); ++player) join(rows[i][player - 1], rows[i][player]);
        if (i == 0) continue;
        // Each player of the smaller row picks his neighbours in the larger one. With 3 and 4
        // players, this could leave an outer one of the 4 without a line, so the two ends of the
        // larger row then look for neighbours as well.
        const bool grows = rows[i - 1].size() <= rows[i].size();
        const Row &smaller = rows[grows ? i - 1 : i], &larger = rows[grows ? i : i - 1];
        for (const std::size_t player : smaller) joinNearest(player, larger);
        // The ends are skipped at the last row: with 4 players in front of a single one, only
        // those nearest to him get a line.
        if (i + 1 == rows.size() || smaller.size() == larger.size()) continue;
        joinNearest(larger.front(), smaller);
        joinNearest(larger.back(), smaller);
    }
    return pairs;
}

// Levels 1 to 3 get q2, 4 to 6 q3, 7 to 10 q4, and 11 upwards q5; 0 and below get text3.
std::uint32_t FormationDiagram::colourOf(std::int32_t level) {
    constexpr std::int32_t middle = 4, high = 7, master = 11;  // the first level of each rank
    if (level >= master) return themeColour("q5");
    if (level >= high) return themeColour("q4");
    if (level >= middle) return themeColour("q3");
    return level > 0 ? themeColour("q2") : themeColour("text3");
}

FormationDiagram& FormationDiagram::in(rt::Clip& holder) {
    auto& figure = holder.add(rt::make<FormationDiagram>(rt::Point{holder.width(), holder.height()}));
    // The signal gives the extra over the design height, so it is added to the captured height and
    // not to the current one, which would add up over several changes.
    holder.extraHeightChanged.connect(figure.scope_, [&figure, designHeight = figure.size_.y](float by) {
        figure.size_.y = designHeight + by;
        figure.layOut();
    });
    return figure;
}

void FormationDiagram::show(std::int32_t formID, const Look& look) {
    const bool other = std::exchange(formID_, formID) != formID;
    look_ = look;
    if (other) pairs_ = neighbourPairs(formID);
    if (other) layOut();
    invalidate();
}

// If the pitch is much higher than wide, the formation keeps its proportions and is centred.
void FormationDiagram::layOut() {
    // On a pitch of 400 x 600, the formation is 440 high and moves down by 80.
    const float height = std::min(size_.y, maxHeightRatio * size_.x);
    const PitchPoints::Points points = PitchPoints().of(formID_, {size_.x, height}, {});
    fixedPlaces_.clear();
    for (const rt::Point& point : points) fixedPlaces_.push_back(point + rt::Point{0, (size_.y - height) / 2});
    invalidate();
}

void FormationDiagram::mark(std::optional<std::size_t> place) {
    if (place == marked_) return;
    marked_ = place;
    invalidate();
}

void FormationDiagram::paint(rt::Painter& painter) {
    const std::vector<rt::Point> places = getMovingPlaces_ ? getMovingPlaces_() : fixedPlaces_;
    const auto draw = [&](float width, float alpha) {
        for (const auto& [from, to] : pairs_) {
            // There may be fewer moving places than slots. The first index is the lower one, so
            // checking the second covers both.
            if (to >= places.size()) continue;
            const bool marked = marked_ == from || marked_ == to;
            drawLine(painter, places[from], places[to], width, {marked ? themeColour("hi") : look_.colour, alpha});
        }
    };
    // The wide, faint glow comes first, so that the sharp lines and then the dots lie on top of
    // it.
    if (look_.lit) draw(look_.line * glowWidth, glowAlpha);
    draw(look_.line, look_.lit ? litAlpha : plainAlpha);
    const auto* positions = look_.star > 0 ? FormationLayout::getPositions(formID_) : nullptr;
    for (std::size_t i = 0; positions && i < places.size(); ++i) {
        if (look_.lit) drawDisc(painter, places[i], look_.star * haloSize, {themeColour("chalk"), haloAlpha});
        drawDisc(painter, places[i], look_.star, {starColours[std::size_t((*positions)[i] - FormationLayout::CF)], 1});
    }
}

}  // namespace korvale
