#pragma once

#include <string>

namespace korvale {

struct RandomCode {
    // The prefix, the server's time down to the second, and random letters and digits up to the length.
    static std::string makeCode(std::size_t length, const std::string& prefix = "");
};

}  // namespace korvale
