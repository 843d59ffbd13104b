/*
 * Turns the shapes of an Art into a Drawing for one size, and shows it as a display object.
 * Art::drawing() passes its parts in order through a Layout, which resolves their lengths against
 * the size and collects paint items, hit areas and bounds. Artwork keeps the finished Drawing, so
 * painting and hit tests do no layout; a change of width or height fetches another one. Drawings
 * at the Art's own size are cached and shared between its objects.
 */
#include "runtime/skin/Artwork.h"

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

// Lays out parts at one size.
class Layout {
public:
    explicit Layout(Point size) : size_(size) {}

    void add(const art::Part& part) {
        // The cut belongs to one part and must be settled before lay() runs, because fill() and
        // addArea() read it.
        cut_.reset();
        if (part.cut) cut_ = roundedOutline(part.cut->place.of(size_), corners(*part.cut));
        std::visit([this](const auto& look) { lay(look); }, part.look);
    }

    art::Drawing out;

private:
    std::array<float, 4> corners(const art::Body& body) const {
        std::array<float, 4> radii{};
        // A length may come out negative at some sizes; the radius then becomes 0.
        for (std::size_t i = 0; i < 4; ++i) radii[i] = std::max(0.f, body.corners[i].of(size_));
        return radii;
    }
    std::vector<Point> points(const std::vector<std::pair<Length, Length>>& lengths) const {
        std::vector<Point> points;
        for (const auto& [x, y] : lengths) points.push_back({x.of(size_), y.of(size_)});
        return points;
    }

    void lay(const art::Plate& plate) {
        const Rect area = plate.body.place.of(size_);
        if (area.empty()) return;
        out.items.emplace_back(Box{area, plate.fill, corners(plate.body), plate.line, plate.lineWidth});
        if (!plate.shade) addArea(area);
    }
    void lay(const art::Ellipse& ellipse) {
        const Rect area = ellipse.place.of(size_);
        if (area.empty()) return;
        // An uncut circle is a box whose corner radii are half its width, such as 20 for 40 x 40.
        // Other ellipses get an Oval for the fill and triangles for the line. With a cut the fill
        // needs triangles too, because fill() is where outlines are clipped.
        if (!cut_ && area.width == area.height) {
            const float r = area.width / 2;
            out.items.emplace_back(Box{area, ellipse.fill, {r, r, r, r}, ellipse.line, ellipse.lineWidth});
        } else {
            if (ellipse.fill.alpha > 0 && !cut_)
                out.items.emplace_back(art::Drawing::Oval{area, ellipse.fill});
            else if (ellipse.fill.alpha > 0)
                fill(outlineOf(ellipsePoints(area)), ellipse.fill);
            if (ellipse.lineWidth > 0)
                line(ellipsePoints(area.grown(-ellipse.lineWidth / 2)), ellipse.lineWidth, true, ellipse.line);
        }
        addArea(area);
    }
    void lay(const art::Polygon& polygon) {
        const std::vector<Point> corners = points(polygon.points);
        fill(outlineOf(corners), polygon.fill);
        addArea(boundsOf(corners));
    }
    void lay(const art::Line& l) {
        const std::vector<Point> path = points(l.points);
        line(path, l.width, l.closed, l.colour);
        // A line extends the bounds but adds no hit area, so containsLocal() doesn't react to it.
        out.bounds = out.bounds.united(boundsOf(path));
    }
    void lay(const art::Stripes& stripes) {
        const Rect area = stripes.place.of(size_);
        const float w = stripes.width, lean = stripes.lean.of(size_);
        // One step covers a stripe and its gap. In an area from 0 to 100 with width 8, stripes
        // start at 0, 16, 32, 48, 64 and 80; one at 96 would end at 104 and is left out. Stripes
        // affect neither bounds nor hit areas.
        for (float x = area.x; x + w <= area.right(); x += 2 * w)
            fill(outlineOf(std::array<Point, 4>{
                     {{x + lean, area.y}, {x + lean + w, area.y}, {x + w, area.bottom()}, {x, area.bottom()}}}),
                 stripes.colour);
    }
    void lay(const art::Image& image) {
        Rect area = image.place.of(size_);
        // A zero side takes the image's own size, separately for each axis: a 100 x 80 image in a
        // place of 0 x 50 is drawn at 100 x 50.
        if (area.width == 0) area.width = image.image.width();
        if (area.height == 0) area.height = image.image.height();
        out.items.emplace_back(art::Drawing::Picture{image.image, area});
        addArea(area);
    }

    void fill(const Outline& area, Colour colour) { triangles(colour).add(cut_ ? cut(area, *cut_) : area); }
    void line(const std::vector<Point>& path, float width, bool closed, Colour colour) {
        for (const Outline& piece : lineOutlines(path, width, closed)) fill(piece, colour);
    }
    // Consecutive areas of one colour share a drawing call.
    Triangles& triangles(Colour colour) {
        // Looks no further back than the last item, because joining an earlier one would change
        // what covers what: red, blue, red stays three items.
        auto* last = out.items.empty() ? nullptr : std::get_if<Triangles>(&out.items.back());
        if (last && last->colour == colour) return *last;
        return std::get<Triangles>(out.items.emplace_back(Triangles{{}, {}, colour}));
    }

    void addArea(Rect area) {
        // Clipped to the rectangle around the cut, since hit areas are plain rectangles.
        if (cut_) area = area.intersected(boundsOf(*cut_));
        out.hitAreas.push_back(area);
        out.bounds = out.bounds.united(area);
    }
    static Rect boundsOf(const std::vector<Point>& points) {
        if (points.empty()) return {};
        // Starts from the first point, not from zero, so the origin isn't drawn in: (10, 20) and
        // (30, 5) give x 10, y 5, width 20, height 15.
        Point min = points.front(), max = min;
        for (const Point p : points) {
            min = {std::min(min.x, p.x), std::min(min.y, p.y)};
            max = {std::max(max.x, p.x), std::max(max.y, p.y)};
        }
        return {min.x, min.y, max.x - min.x, max.y - min.y};
    }
    static Rect boundsOf(const Outline& outline) {
        std::vector<Point> points;
        for (const Corner& corner : outline) points.push_back(corner.at);
        return boundsOf(points);
    }

    Point size_;
    std::optional<Outline> cut_;
};

// Draws an ellipse as a scaled circle.
void drawOval(const art::Drawing::Oval& oval, Painter& painter) {
    const Matrix before = painter.look.matrix;
    const Rect& area = oval.area;
    // An area of 80 x 40 becomes a circle of radius 40 with its height scaled by 0.5, moved to the
    // area's corner. The matrix is restored below for the items that follow.
    painter.look.matrix = before * Matrix{1, 0, 0, area.height / area.width, area.x, area.y};
    const float r = area.width / 2;
    painter.box({{0, 0, area.width, area.width}, oval.fill, {r, r, r, r}});
    painter.look.matrix = before;
}

}  // namespace

std::shared_ptr<const art::Drawing> Art::drawing(Point at) const {
    // The cache isn't renewed when the public members change, so they must be settled before the
    // first drawing at `size`.
    if (defaultDrawing_ && at == size) return defaultDrawing_;
    Layout layout(at);
    for (const art::Part& part : parts) layout.add(part);
    if (measuresSize) layout.out.bounds = {0, 0, at.x, at.y};
    auto made = std::make_shared<const art::Drawing>(std::move(layout.out));
    if (at == size) defaultDrawing_ = made;
    return made;
}

Artwork::Artwork(std::shared_ptr<const Art> art)
    : art_(std::move(art)), drawing_(art_->drawing(art_->size)), size_(art_->size) {}

void Artwork::setWidth(float width) {
    // `width` includes the object's scale, but the layout doesn't: 200 at scale 2 is laid out at
    // 100. abs() covers mirrored objects, and a scale of 0 gives 0 instead of a division by zero.
    resize({scaleX() == 0 ? 0 : width / std::abs(scaleX()), size_.y});
}

void Artwork::setHeight(float height) {
    resize({size_.x, scaleY() == 0 ? 0 : height / std::abs(scaleY())});
}

void Artwork::resize(Point size) {
    if (size == size_) return;
    size_ = size;
    drawing_ = art_->drawing(size);
    invalidate();
}

bool Artwork::containsLocal(Point own) const {
    return std::ranges::any_of(drawing_->hitAreas, [own](const Rect& area) { return area.contains(own); });
}

void Artwork::paint(Painter& painter) {
    // Painted in layout order, so later parts cover earlier ones.
    for (const auto& item : drawing_->items) {
        if (const auto* box = std::get_if<Box>(&item))
            painter.box(*box);
        else if (const auto* triangles = std::get_if<Triangles>(&item))
            painter.triangles(triangles->points, triangles->edges, triangles->colour);
        else if (const auto* picture = std::get_if<art::Drawing::Picture>(&item))
            painter.picture(picture->image, picture->target);
        else if (const auto* oval = std::get_if<art::Drawing::Oval>(&item))
            drawOval(*oval, painter);
    }
}

}  // namespace rt
