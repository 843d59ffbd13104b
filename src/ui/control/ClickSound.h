#pragma once

#include <functional>

namespace rt {
class DisplayObject;
class Scope;
}  // namespace rt

namespace korvale {

void playClickSound();

// Calls `tapped` after each tap on an object that isn't a button, and plays the same click.
void onTap(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> tapped);

}  // namespace korvale
