#pragma once

#include "runtime/display/Stage.h"

#include <string>
#include <string_view>
#include <vector>

namespace korvale::pilot {

// What a path names, in drawing order and hidden or not. A path names children downwards ("LoginModule/btnStart")
// and may begin at any depth; "*" skips levels, "#2" is the third child, "=确 定" a child that shows this text.
std::vector<rt::DisplayObject*> findAll(const rt::Container& root, std::string_view path);

bool isVisible(const rt::DisplayObject& object);           // it and all that it stands in are visible
rt::DisplayObject& firstVisible(const std::string& path);  // throws std::runtime_error when there is none
std::string shownText(const rt::DisplayObject& object);    // its own, or those of all that it holds
std::string pathOf(const rt::DisplayObject& object);
// Describes the view that first requested the current frame (see Stage::drawRequester).
std::string describeDrawRequester(const rt::Stage& stage);
// With what it holds so many levels below it, a line each.
std::string describe(const rt::DisplayObject& object, int depth = 1000);

// Where the pointer gets hold of an object: as near to its middle as nothing else takes it.
// Throws std::runtime_error that says what is in the way.
rt::Point pointOn(rt::Stage& stage, const rt::DisplayObject& object);

}  // namespace korvale::pilot
