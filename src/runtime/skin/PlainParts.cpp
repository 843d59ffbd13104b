/*
 * Turns the attributes of one element into the value that describes its drawing, chosen by the
 * element's name. readPlainPart() reads the outline first and then builds the alternative for the
 * kind, resolving colours and fills through the library's theme. A malformed outline, a wrong
 * number of corners or an unknown kind throws a runtime_error, so no half-read part is returned.
 */
#include "runtime/skin/PlainParts.h"

#include "runtime/base/Numbers.h"
#include "runtime/skin/Library.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace rt {
namespace {

struct Edge {
    Colour colour{0, 0};
    float width = 0;
};

// line="3 chalk .16"
Edge readEdge(const Attributes& a, const Theme& theme) {
    const std::string text = a.text("line");
    if (text.empty()) return {};
    // In "3 chalk .16" the blank is at 1, so "3" is the width and the rest, with its leading
    // blank, goes to the theme. A width alone is an error.
    const std::size_t blank = text.find(' ');
    const auto width = parseDouble(std::string_view(text).substr(0, blank));
    if (!width || blank == std::string::npos) throw std::runtime_error("line must be a width and a colour");
    return {theme.colour(std::string_view(text).substr(blank)), float(*width)};
}

}  // namespace

std::array<Length, 4> readCorners(const Attributes& a, const Place& place) {
    const std::string text = a.text("r");
    const auto parts = splitText(text);
    if (parts.size() > 1 && parts.size() != 4)
        throw std::runtime_error("r must be one radius, or four from the top left clockwise");
    std::array<Length, 4> out{};
    // One radius is used for all corners, since i % 1 is 0; four are taken in order. Without radii
    // the test on empty() prevents a modulo by zero.
    for (std::size_t i = 0; i < 4 && !parts.empty(); ++i) out[i] = readLength(parts[i % parts.size()], place);
    return out;
}

decltype(art::Part::look) readPlainPart(std::string_view kind, const Attributes& a, const Place& place,
                                        const Library& library) {
    const Theme& theme = library.theme();
    const auto colour = [&] { return a.has("fill") ? theme.colour(a.text("fill")) : Colour{0, 0}; };
    // Read for every kind, so a malformed line also fails on kinds without an outline.
    const Edge edge = readEdge(a, theme);
    if (kind == "box" || kind == "shade") {
        const Fill fill = a.has("fill") ? theme.fill(a.text("fill")) : Fill();
        return art::Plate{{place, readCorners(a, place)}, fill, edge.colour, edge.width, kind == "shade"};
    }
    if (kind == "ellipse") return art::Ellipse{place, colour(), edge.colour, edge.width};
    if (kind == "polygon") return art::Polygon{a.points("points", place), colour()};
    if (kind == "line")
        return art::Line{a.points("points", place), colour(), a.number("width", 2), a.is("closed", false)};
    if (kind == "stripes")
        return art::Stripes{place, std::max(1.f, a.number("width", 8)), readLength(a.text("lean", "0"), place),
                            colour()};
    if (kind == "picture") {
        Place where = place;
        if (!a.has("size")) where.width = where.height = {};  // 0: the size of the image
        return art::Image{where, library.pictureOrMark(a.text("src"))};
    }
    throw std::runtime_error(fmt::format("unknown element <{}>", kind));
}

}  // namespace rt
