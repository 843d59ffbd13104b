#pragma once

#include "runtime/skin/Skin.h"
#include "runtime/skin/Source.h"

namespace rt {

class Library;

// Reads one <skin>. What is wrong in it is logged with file and line, and a marked box stands in its place.
SkinPart readSkin(const Source& source, const pugi::xml_node& skin, const Library& library);

}  // namespace rt
