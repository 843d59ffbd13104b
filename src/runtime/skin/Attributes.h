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

// What "{name}" stands for in the attributes of a component.
using Parameters = std::map<std::string, std::string, std::less<>>;

// The attributes of one element with the parameters filled in. An empty attribute counts as none. What can't be
// read throws std::runtime_error.
class Attributes {
public:
    Attributes(const pugi::xml_node& node, const Parameters& parameters) : node_(node), parameters_(parameters) {}

    std::string text(const char* name, std::string_view otherwise = "") const;
    bool has(const char* name) const { return !text(name).empty(); }
    bool is(const char* name, bool otherwise) const;  // "yes" or "no"
    float number(const char* name, float otherwise) const;
    int count(const char* name, int otherwise) const;      // of frames, letters, repetitions: 0 to 10000
    Point point(const char* name, Point otherwise) const;  // "3,4", or "3" for both

    // `at` and `size` in a space; what isn't told reaches over all of it, or is as large as `usual`.
    Place place(const Place& space, std::string_view usual = "") const;
    std::optional<Rect> area(const char* name, Point size) const;  // "8,8 240x90" or "240x90"
    std::vector<std::pair<Length, Length>> points(const char* name, const Place& space) const;

    // Those that aren't words of the language go to the component.
    Parameters parameters(Parameters given) const;

private:
    pugi::xml_node node_;
    const Parameters& parameters_;
};

std::string fillIn(std::string_view text, const Parameters& parameters);

}  // namespace rt
