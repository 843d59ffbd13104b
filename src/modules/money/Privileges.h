#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// A line of what a VIP level brings, cut at its coloured number.
struct Privilege {
    std::string sign{};  // the word that says what it is about
    std::string about{}, number{}, unit{};
    friend bool operator==(const Privilege&, const Privilege&) = default;
};

std::vector<Privilege> readPrivileges(std::string_view markup);

}  // namespace korvale
