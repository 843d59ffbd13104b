#pragma once

#include <string>
#include <string_view>

namespace korvale {

// A random manager name: a capital letter and a word.
std::string randomRoleName();
// A random club name, which is shorter.
std::string randomClubName();

// Cuts a name of more than 14 bytes, of which a Chinese character takes two, to 7 characters.
std::string fitNameLength(std::string_view name);

}  // namespace korvale
