#pragma once

#include "runtime/skin/Length.h"

#include <pugixml.hpp>

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

// The values of "{name}" in the attributes of a component.
using Parameters = std::map<std::string, std::string, std::less<>>;

// The attributes of an element, with parameters substituted. Empty attributes count as missing. Invalid ones throw
// std::runtime_error.
class Attributes {
public:
    Attributes(const pugi::xml_node& node, const Parameters& parameters) : node_(node), parameters_(parameters) {}

    std::string text(const char* name, std::string_view fallback = "") const;
    bool has(const char* name) const { return !text(name).empty(); }
    bool is(const char* name, bool fallback) const;  // "yes" or "no"
    float number(const char* name, float fallback) const;
    int count(const char* name, int fallback) const;      // 0 to 10000
    Point point(const char* name, Point fallback) const;  // "3,4", or "3" for both

    // Reads `at` and `size`, relative to `space`. Defaults: the whole space, and `defaultSize`.
    Place place(const Place& space, std::string_view defaultSize = "") const;
    std::optional<Rect> area(const char* name, Point size) const;  // "8,8 240x90" or "240x90"
    std::vector<std::pair<Length, Length>> points(const char* name, const Place& space) const;

    // Adds all attributes to `given`, as parameters of a component.
    Parameters parameters(Parameters given) const;

private:
    pugi::xml_node node_;
    const Parameters& parameters_;
};

std::string substitute(std::string_view text, const Parameters& parameters);

}  // namespace rt
