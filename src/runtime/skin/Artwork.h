#pragma once

#include "runtime/display/DisplayObject.h"
#include "runtime/display/Painter.h"
#include "runtime/skin/Length.h"
#include "runtime/skin/Outline.h"

#include <memory>
#include <optional>
#include <variant>
#include <vector>

namespace rt {

// The simple shapes that skins are drawn with.
namespace art {

struct Body {
    Place place;
    std::array<Length, 4> corners{};
};
struct Plate {
    Body body;
    Fill fill;
    Colour line{0, 0};
    float lineWidth = 0;
    bool shade = false;  // not included in bounds and hit areas
};
struct Ellipse {
    Place place;
    Colour fill{0, 0}, line{0, 0};
    float lineWidth = 0;
};
struct Polygon {
    std::vector<std::pair<Length, Length>> points;  // convex
    Colour fill;
};
struct Line {
    std::vector<std::pair<Length, Length>> points;
    Colour colour;
    float width = 1;
    bool closed = false;
};
// As many slanted stripes as fit; gaps are as wide as the stripes.
struct Stripes {
    Place place;
    float width = 8;
    Length lean;  // horizontal offset of the top from the bottom
    Colour colour;
};
struct Image {
    Place place;
    ImageRegion image;
};

struct Part {
    std::variant<Plate, Ellipse, Polygon, Line, Stripes, Image> look;
    std::optional<Body> cut;  // clipped to this body
};

// Parts laid out at one size, ready to draw.
struct Drawing {
    struct Picture {
        ImageRegion image;
        Rect target;
    };
    struct Oval {
        Rect area;
        Colour fill;
    };
    std::vector<std::variant<Box, Triangles, Picture, Oval>> items;
    std::vector<Rect> hitAreas;
    Rect bounds;
};

}  // namespace art

// A resizable drawing of simple shapes, shared by all objects that show it.
class Art {
public:
    explicit Art(Point size, std::vector<art::Part> parts = {}) : size(size), parts(std::move(parts)) {}

    Point size;
    std::vector<art::Part> parts;
    bool measuresSize = false;  // the bounds are the whole size, not those of the parts

    std::shared_ptr<const art::Drawing> drawing(Point at) const;

private:
    mutable std::shared_ptr<const art::Drawing> defaultDrawing_;  // cached at the original size
};

// Displays an Art. Setting the width or height lays it out again, so that corners, lines and stripes keep their size.
class Artwork final : public DisplayObject {
public:
    explicit Artwork(std::shared_ptr<const Art> art = std::make_shared<const Art>(Point{}));

    Rect localBounds() const override { return drawing_->bounds; }
    void setWidth(float width) override;
    void setHeight(float height) override;

protected:
    void paint(Painter& painter) override;
    bool containsLocal(Point own) const override;

private:
    void resize(Point size);

    std::shared_ptr<const Art> art_;
    std::shared_ptr<const art::Drawing> drawing_;
    Point size_;
};

}  // namespace rt
