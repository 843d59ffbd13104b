#pragma once

#include <string>
#include <string_view>

namespace korvale {

// A capital letter and a given name, for managers who can't think of one.
std::string randomRoleName();
// The same for clubs, whose names are shorter.
std::string randomClubName();

// Names take up to 14 places, a Chinese letter two of them. Longer ones are cut.
std::string fitNameLength(std::string_view name);

}  // namespace korvale
