#pragma once

#include "ui/view/BaseView.h"

#include <string_view>

namespace korvale {

// For testers: shows the last fault of the program over everything, until it is touched. Where statistics are kept
// they get it instead, and the player sees nothing.
class ErrorPanel {
public:
    void showError(std::string_view message, std::string_view place);

private:
    std::unique_ptr<BaseView> panel_;
    rt::Scope scope_;
};

}  // namespace korvale
