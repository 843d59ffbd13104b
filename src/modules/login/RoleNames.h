#pragma once

#include <string>
#include <string_view>

namespace korvale {

// A name for managers who can't think of one: a capital letter and a given name.
std::string randomRoleName();
// A name for their clubs, which is shorter.
std::string randomClubName();

// Cuts a name to 14 places, of which a Chinese letter takes two.
std::string fitNameLength(std::string_view name);

}  // namespace korvale
