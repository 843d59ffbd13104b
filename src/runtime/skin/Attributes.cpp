#include "runtime/skin/Attributes.h"

#include "runtime/base/Numbers.h"
#include "runtime/skin/Theme.h"

#include <fmt/format.h>

#include <stdexcept>

namespace rt {
namespace {

// The two sides of "at" and "size".
std::pair<std::string_view, std::string_view> pair(std::string_view text, char separator) {
    const std::size_t at = text.find(separator);
    if (at == std::string_view::npos) throw std::runtime_error(fmt::format("'{}' lacks a '{}'", text, separator));
    return {text.substr(0, at), text.substr(at + 1)};
}

}  // namespace

std::string fillIn(std::string_view text, const Parameters& parameters) {
    std::string out;
    while (true) {
        const std::size_t open = text.find('{'), close = text.find('}', open);
        out.append(text.substr(0, open));
        if (open == std::string_view::npos) return out;
        if (close == std::string_view::npos) throw std::runtime_error(fmt::format("'{}' lacks a '}}'", text));
        const std::string_view name = text.substr(open + 1, close - open - 1);
        const auto value = parameters.find(name);
        if (value == parameters.end()) throw std::runtime_error(fmt::format("nobody says what {{{}}} is", name));
        out += value->second;
        text.remove_prefix(close + 1);
    }
}

std::string Attributes::text(const char* name, std::string_view otherwise) const {
    std::string value = fillIn(node_.attribute(name).value(), parameters_);
    return value.empty() ? std::string(otherwise) : value;
}

bool Attributes::is(const char* name, bool otherwise) const {
    const std::string value = text(name);
    if (value.empty()) return otherwise;
    if (value != "yes" && value != "no")
        throw std::runtime_error(fmt::format("{} is yes or no, not '{}'", name, value));
    return value == "yes";
}

float Attributes::number(const char* name, float otherwise) const {
    const std::string value = text(name);
    if (value.empty()) return otherwise;
    const auto number = parseDouble(value);
    if (!number) throw std::runtime_error(fmt::format("{} is no number: '{}'", name, value));
    return float(*number);
}

int Attributes::count(const char* name, int otherwise) const {
    constexpr float most = 10'000;
    const std::string value = text(name);
    const float count = value.empty() ? float(otherwise) : readLength(value).constant;
    if (!(count >= 0 && count <= most))
        throw std::runtime_error(fmt::format("{} is {}, and must be from 0 to {}", name, value, most));
    return int(count);
}

Point Attributes::point(const char* name, Point otherwise) const {
    const std::string value = text(name);
    if (value.empty()) return otherwise;
    if (value.find(',') == std::string::npos) {
        const float both = readLength(value).constant;
        return {both, both};
    }
    const auto [x, y] = pair(value, ',');
    return {readLength(x).constant, readLength(y).constant};
}

Place Attributes::place(const Place& space, std::string_view usual) const {
    Place out = space;
    if (const std::string at = text("at"); !at.empty()) {
        const auto [x, y] = pair(at, ',');
        out.x = space.x + readLength(x, space);
        out.y = space.y + readLength(y, space);
    }
    if (const std::string size = text("size", usual); !size.empty()) {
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
        out.emplace_back(space.x + readLength(x, space), space.y + readLength(y, space));
    }
    return out;
}

Parameters Attributes::parameters(Parameters given) const {
    for (const pugi::xml_attribute attribute : node_.attributes())
        given[attribute.name()] = fillIn(attribute.value(), parameters_);
    return given;
}

}  // namespace rt
