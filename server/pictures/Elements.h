#pragma once

#include <string>
#include <string_view>

namespace korvale::server {

// SVG elements of the pictures. A part takes one or two colours, and more attributes.
std::string use(std::string_view part, std::string_view first = "", std::string_view second = "",
                std::string_view more = "");

std::string thing(std::string_view icon);
std::string equipment(std::string_view icon);

}  // namespace korvale::server
