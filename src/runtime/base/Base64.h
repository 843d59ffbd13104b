#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace rt {

// Standard alphabet, padded with "=", without line breaks.
std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);  // empty if the text isn't valid Base64

}  // namespace rt
