#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// A line of a VIP level's privileges, split at its coloured number.
struct Privilege {
    std::string sign{};  // a keyword for its topic
    std::string about{}, number{}, unit{};
    friend bool operator==(const Privilege&, const Privilege&) = default;
};

std::vector<Privilege> readPrivileges(std::string_view markup);

}  // namespace korvale
