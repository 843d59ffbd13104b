#pragma once

#include "runtime/text/TextField.h"

#include <memory>
#include <string_view>

namespace korvale {

// The panel that shows testers the last fault of the program over everything, until it is touched. Where statistics are
// kept they get it instead, and the player sees nothing.
class ErrorPanel {
public:
    void showError(std::string_view message, std::string_view place);

private:
    std::shared_ptr<rt::Container> panel_;
    std::shared_ptr<rt::TextField> info_;
};

}  // namespace korvale
