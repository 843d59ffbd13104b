#pragma once

#include "runtime/skin/Skin.h"
#include "runtime/skin/Source.h"

namespace rt {

class Library;

// Reads a <skin>. Errors are logged with file and line, and a marked box replaces the invalid element.
SkinPart readSkin(const Source& source, const pugi::xml_node& skin, const Library& library);

}  // namespace rt
