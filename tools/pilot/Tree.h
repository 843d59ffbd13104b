#pragma once

#include "runtime/display/Stage.h"

#include <string>
#include <string_view>
#include <vector>

namespace korvale::pilot {

// Returns all objects that match a path, in drawing order, including hidden ones. A path lists names from parent to
// child ("LoginModule/btnStart") and may begin at any depth; "*" skips levels, "#2" is the third child, "=确 定" a
// child that shows this text.
std::vector<rt::DisplayObject*> findAll(const rt::Container& root, std::string_view path);

bool isVisible(const rt::DisplayObject& object);           // together with all its parents
rt::DisplayObject& firstVisible(const std::string& path);  // throws std::runtime_error if there is none
std::string shownText(const rt::DisplayObject& object);    // its own text, or the texts of its children
std::string pathOf(const rt::DisplayObject& object);
// Describes the view that first requested the current frame (see Stage::drawRequester).
std::string describeDrawRequester(const rt::Stage& stage);
// Describes the object and its children down to `depth`, one line each.
std::string describe(const rt::DisplayObject& object, int depth = 1000);

// Returns the touchable point nearest to the object's centre. Throws std::runtime_error with the name of the covering
// object if there is none.
rt::Point pointOn(rt::Stage& stage, const rt::DisplayObject& object);

}  // namespace korvale::pilot
