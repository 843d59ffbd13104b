#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace rt {

// The standard alphabet with "=" at the end and no line breaks.
std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);  // nothing when it is none

}  // namespace rt
