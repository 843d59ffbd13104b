/*
 * Reads the attributes of a skin's XML node as texts, numbers, points and places. The readers get
 * their value from text(), which first replaces {name} with the parameter's value; most then
 * return a fallback or default if nothing is left. Malformed values throw std::runtime_error with
 * a message quoting them. parameters() goes the other way and turns the node's attributes into a
 * parameter set.
 */
#include "runtime/skin/Attributes.h"

#include "runtime/base/Numbers.h"
#include "runtime/skin/Theme.h"

#include <fmt/format.h>

#include <stdexcept>

namespace rt {
namespace {

// Splits the values of "at" and "size".
std::pair<std::string_view, std::string_view> pair(std::string_view text, char separator) {
    // Splits at the first separator: "100x50" gives "100" and "50". The results are views, so the
    // caller's string must outlive them.
    const std::size_t at = text.find(separator);
    if (at == std::string_view::npos) throw std::runtime_error(fmt::format("'{}' lacks a '{}'", text, separator));
    return {text.substr(0, at), text.substr(at + 1)};
}

}  // namespace

std::string substitute(std::string_view text, const Parameters& parameters) {
    std::string out;
    while (true) {
        // For "a{n}b" with n = 1, the first round finds 1 and 3, appends "a" and "1" and leaves
        // "b"; the second finds no brace and appends the rest. Inserted values aren't scanned
        // again, so braces in them stay as they are.
        const std::size_t open = text.find('{'), close = text.find('}', open);
        out.append(text.substr(0, open));
        if (open == std::string_view::npos) return out;
        if (close == std::string_view::npos) throw std::runtime_error(fmt::format("'{}' lacks a '}}'", text));
        const std::string_view name = text.substr(open + 1, close - open - 1);
        const auto value = parameters.find(name);
        if (value == parameters.end()) throw std::runtime_error(fmt::format("unknown parameter {{{}}}", name));
        out += value->second;
        text.remove_prefix(close + 1);
    }
}

std::string Attributes::text(const char* name, std::string_view fallback) const {
    // pugixml gives an empty value for a missing attribute, so missing, empty and replaced by an
    // empty parameter all lead to the fallback, which isn't substituted itself.
    std::string value = substitute(node_.attribute(name).value(), parameters_);
    return value.empty() ? std::string(fallback) : value;
}

bool Attributes::is(const char* name, bool fallback) const {
    const std::string value = text(name);
    if (value.empty()) return fallback;
    if (value != "yes" && value != "no")
        throw std::runtime_error(fmt::format("{} must be yes or no, not '{}'", name, value));
    return value == "yes";
}

float Attributes::number(const char* name, float fallback) const {
    const std::string value = text(name);
    if (value.empty()) return fallback;
    const auto number = parseDouble(value);
    if (!number) throw std::runtime_error(fmt::format("{} isn't a number: '{}'", name, value));
    return float(*number);
}

int Attributes::count(const char* name, int fallback) const {
    constexpr float max = 10'000;
    const std::string value = text(name);
    const float count = value.empty() ? float(fallback) : readLength(value).constant;
    // Written as a negated range so that NaN fails too. The fallback is checked as well, and
    // fractions are cut off below: 2.7 gives 2.
    if (!(count >= 0 && count <= max))
        throw std::runtime_error(fmt::format("{} is {}, and must be from 0 to {}", name, value, max));
    return int(count);
}

Point Attributes::point(const char* name, Point fallback) const {
    const std::string value = text(name);
    if (value.empty()) return fallback;
    // A single value serves for both axes: "8" gives {8, 8}.
    if (value.find(',') == std::string::npos) {
        const float both = readLength(value).constant;
        return {both, both};
    }
    const auto [x, y] = pair(value, ',');
    return {readLength(x).constant, readLength(y).constant};
}

Place Attributes::place(const Place& space, std::string_view defaultSize) const {
    // Without attributes the whole `space` is returned. "at" is added to the origin of `space`,
    // while "size" replaces its width and height; with "at" alone, the full size of `space`
    // remains.
    Place out = space;
    if (const std::string at = text("at"); !at.empty()) {
        const auto [x, y] = pair(at, ',');
        out.x = space.x + readLength(x, space);
        out.y = space.y + readLength(y, space);
    }
    if (const std::string size = text("size", defaultSize); !size.empty()) {
        const auto [width, height] = pair(size, 'x');
        out.width = readLength(width, space);
        out.height = readLength(height, space);
    }
    return out;
}

std::optional<Rect> Attributes::area(const char* name, Point size) const {
    const std::string value = text(name);
    const auto parts = splitText(value);
    if (parts.empty()) return std::nullopt;
    Rect out;
    // "10,20 100x50" gives position and size, "100x50" alone a size at position 0, and no value at
    // all no area.
    if (parts.size() > 1) {
        const auto [x, y] = pair(parts.front(), ',');
        out = {readLength(x).of(size), readLength(y).of(size), 0, 0};
    }
    const auto [width, height] = pair(parts.back(), 'x');
    out.width = readLength(width).of(size);
    out.height = readLength(height).of(size);
    return out;
}

std::vector<std::pair<Length, Length>> Attributes::points(const char* name, const Place& space) const {
    std::vector<std::pair<Length, Length>> out;
    const std::string value = text(name);
    for (const std::string_view point : splitText(value)) {
        const auto [x, y] = pair(point, ',');
        // Points are relative to the origin of `space`, like "at" in place().
        out.emplace_back(space.x + readLength(x, space), space.y + readLength(y, space));
    }
    return out;
}

Parameters Attributes::parameters(Parameters given) const {
    // Attributes override entries of the same name in `given`. Their values are resolved with this
    // node's own parameters_, not with `given`, so the order of the attributes doesn't matter.
    for (const pugi::xml_attribute attribute : node_.attributes())
        given[attribute.name()] = substitute(attribute.value(), parameters_);
    return given;
}

}  // namespace rt
