#pragma once

#include "runtime/text/TextStyle.h"

#include <string>
#include <string_view>

// The small markup of texts:
//   <font size='24' color='#F9D906' face='…'>, <b>, <u>, <br/>, <p align='center'>, <a href='event:…'>
// and entities. Tags nest; attributes may stand in single, double or no quotes and without a blank between
// them. Whatever isn't markup shows as it stands. Nothing is ever loaded or opened by a text.
namespace rt {

StyledText parseMarkup(std::string_view markup, const TextStyle& style);

// Keeps other players' names and words from being read as tags.
std::string escapeMarkup(std::string_view text);

}  // namespace rt
