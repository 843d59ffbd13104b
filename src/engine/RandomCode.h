#pragma once

#include <string>

namespace korvale {

struct RandomCode {
    // Returns the prefix, the server's time to the second, and random letters and digits up to `length`.
    static std::string makeCode(std::size_t length, const std::string& prefix = "");
};

}  // namespace korvale
