#pragma once

#include "runtime/skin/Artwork.h"
#include "runtime/skin/Attributes.h"
#include "runtime/skin/Theme.h"

#include <array>
#include <string_view>

namespace rt {

class Library;

// Reads the elements without behaviour: <box>, <shade>, <ellipse>, <polygon>, <line>, <stripes>, <picture>.
decltype(art::Part::look) readPlainPart(std::string_view kind, const Attributes& a, const Place& place,
                                        const Library& library);

std::array<Length, 4> readCorners(const Attributes& a, const Place& place);

}  // namespace rt
