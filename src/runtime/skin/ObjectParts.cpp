/*
 * Turns the attributes of skin elements into the plain data of a SkinPart, from which the objects
 * are made later. Text starts from a style of the theme, which the element's own attributes then
 * change. readKeys() continues from the part that readObject() returns, and needs its `from` to be
 * set before.
 */
#include "runtime/skin/ObjectParts.h"

#include "runtime/base/Numbers.h"
#include "runtime/skin/Library.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <string_view>

namespace rt {
namespace {

// Only a written `size` counts; without it the area holds a default, which is reported as no size.
std::optional<Point> ownSize(const Attributes& a, const Rect& area) {
    return a.has("size") ? std::optional(Point{area.width, area.height}) : std::nullopt;
}

Align readAlign(const Attributes& a) {
    const std::string align = a.text("align", "left");
    if (align == "left") return Align::Left;
    if (align == "center") return Align::Centre;
    if (align == "right") return Align::Right;
    throw std::runtime_error(fmt::format("'{}' isn't an alignment", align));
}

// "yes", "no", or a width and a colour: "2 night".
std::optional<Glow> readGlow(std::string_view text, const Theme& theme) {
    if (text == "no") return std::nullopt;
    if (text == "yes") return Glow{theme.colour("glow")};
    const std::size_t blank = text.find(' ');
    const auto width = parseDouble(text.substr(0, blank));
    // "night" fails for lack of a width, "2" for lack of a blank.
    if (!width || blank == std::string_view::npos)
        throw std::runtime_error("glow must be yes, no, or a width and a colour");
    return Glow{theme.colour(text.substr(blank)), float(*width)};
}

// Replaces theme colours in font tags by their values.
std::string substituteColours(std::string markup, const Theme& theme) {
    constexpr std::string_view key = "color=\"";
    for (std::size_t at = 0; (at = markup.find(key, at)) != std::string::npos;) {
        at += key.size();
        const std::size_t length = markup.find('"', at) - at;
        // Padded to six digits: 0xFF becomes "#0000FF".
        markup.replace(at, length, fmt::format("#{:06X}", theme.colour(markup.substr(at, length)).rgb));
    }
    return markup;
}

}  // namespace

SkinPart::Text readText(const pugi::xml_node& node, const Attributes& a, const Rect& area, const Parameters& parameters,
                        const Theme& theme) {
    SkinPart::Text out;
    out.style = theme.letters(a.text("style", "body"));
    if (a.has("colour")) out.style.colour = theme.colour(a.text("colour"));
    // For alignment, boldness and line height a missing attribute replaces the value of the style
    // too, by left, not bold and 0.
    out.style.align = readAlign(a);
    out.style.bold = a.is("bold", false);
    out.style.lineHeight = a.number("line-height", 0);
    // Without the attribute the glow of the style stays; "no" removes it.
    if (a.has("glow")) out.style.glow = readGlow(a.text("glow"), theme);
    out.size = ownSize(a, area);
    out.manyLines = a.text("lines") == "many";
    out.middle = a.is("middle", !out.manyLines);
    out.cut = a.is("cut", false);
    out.text = a.text("text");
    // The `text` attribute wins; the content of the element is used only if that is missing or
    // empty.
    if (out.text.empty() && node.first_child()) {
        std::ostringstream inside;
        // Keys describe the animation and are read by readKeys(), so they are kept out of the
        // text.
        for (const pugi::xml_node child : node.children())
            if (std::string_view(child.name()) != "key") child.print(inside, "", pugi::format_raw);
        // Parameters go first, so that color="{tint}" already holds a colour name when the theme
        // is asked.
        out.text = substituteColours(substitute(inside.str(), parameters), theme);
        out.markup = true;
    }
    return out;
}

SkinPart::Input readInput(const pugi::xml_node& node, const Attributes& a, const Rect& area,
                          const Parameters& parameters, const Theme& theme) {
    // The order must follow the members of SkinPart::Input. count() gives 0 to 10000, so the cast
    // to unsigned loses nothing.
    return {readText(node, a, area, parameters, theme),
            a.text("prompt"),
            a.text("allow"),
            unsigned(a.count("longest", 0)),
            a.is("masked", false),
            a.text("focus"),
            theme.colour("caret")};
}

SkinPart::Image readImage(const Attributes& a, const Rect& area, const Library& library) {
    // Without `src` the region is empty; an unknown name gives the mark.
    return {a.has("src") ? library.pictureOrMark(a.text("src")) : ImageRegion(), ownSize(a, area)};
}

SkinPart readObject(const Attributes& a, const Rect& area) {
    SkinPart part;
    const Point scale = a.point("scale", {1, 1});
    part.name = a.text("name");
    part.initial = {1, area.x, area.y, scale.x, scale.y, a.number("rotation", 0), a.number("alpha", 1), true};
    part.visible = a.is("visible", true);
    part.isInteractive = a.is("touch", true);
    part.coversStage = a.is("cover", false);
    part.hit = a.area("hit", {area.width, area.height});
    part.scroll = a.area("scroll", {area.width, area.height});
    part.mask = a.text("mask");
    part.tall = a.number("tall", 1);
    // Half of the scaled size: 100x40 at scale "2,1" gives 100,20.
    part.middle = {area.width * scale.x / 2, area.height * scale.y / 2};
    return part;
}

std::vector<Clip::Keyframe> readKeys(const pugi::xml_node& node, const Parameters& parameters, const SkinPart& part) {
    std::vector<Clip::Keyframe> keys;
    Clip::Keyframe last = part.initial;
    last.frame = std::max(1, part.from);
    for (const pugi::xml_node child : node.children("key")) {
        const Attributes a(child, parameters);
        // If the first key comes after the start, the initial state becomes a key of its own: with
        // `from` 5 and a first key at 10, there are keys at 5 and 10.
        if (keys.empty() && a.count("frame", 1) > last.frame) keys.push_back(last);
        // Missing attributes keep the value of the previous key.
        const Point at = a.point("at", {last.x, last.y}), scale = a.point("scale", {last.scaleX, last.scaleY});
        // `frame` and `glide` aren't inherited: if missing, they are 1 and yes.
        last = {a.count("frame", 1),
                at.x,
                at.y,
                scale.x,
                scale.y,
                a.number("rotation", last.rotation),
                a.number("alpha", last.alpha),
                a.is("glide", true)};
        keys.push_back(last);
    }
    return keys;
}

}  // namespace rt
