#pragma once

#include <string>

namespace korvale {

struct ErrorManager {
    // Logs the text and throws it as a std::runtime_error.
    [[noreturn]] static void throwErrorMsg(const std::string& text);
};

}  // namespace korvale
