#pragma once

#include "runtime/text/TextField.h"

#include <memory>
#include <string_view>

namespace korvale {

// Shows testers the program's last error above everything else, until it is clicked. If analytics are active, they
// get the error instead, and no panel is shown.
class ErrorPanel {
public:
    void showError(std::string_view message, std::string_view place);

private:
    std::shared_ptr<rt::Container> panel_;
    std::shared_ptr<rt::TextField> info_;
};

}  // namespace korvale
