#pragma once

#include "runtime/text/TextStyle.h"

#include <string>
#include <string_view>

// Markup of texts:
//  <font size='24' color='#F9D906' face='…'>, <b>, <u>, <br/>, <p align='center'>, <a href='event:…'>
// and entities. Tags can be nested. Attribute values may have single, double or no quotes, and no blank between them.
// Everything else is shown literally. Texts can't load or open anything.
namespace rt {

StyledText parseMarkup(std::string_view markup, const TextStyle& style);

// Escapes names and texts of other players, so that they can't contain tags.
std::string escapeMarkup(std::string_view text);

}  // namespace rt
