#pragma once

#include "runtime/base/Current.h"

#include <map>
#include <string>
#include <string_view>

namespace korvale {

// Settings for testers, written as "debug=4".
class GMParaments : public rt::Current<GMParaments> {
public:
    // Bits of "debug". A new value replaces all of them.
    enum Debug { IS_TRACE = 1, IS_WEB_TRACE = 2, IS_DEBUG_CONSOLE_TRACE = 4, CAN_OPEN_DEBUG_CONSOLE = 8 };

    GMParaments() { setDebug(0); }
    static GMParaments& instance() { return current(); }

    void addParamentToDic(std::string_view text);
    std::string getParamentValue(std::string_view key) const;  // empty, with a warning, if it was never set
    void resetDebugStatus(int bits);

private:
    void setDebug(int bits);

    std::map<std::string, std::string, std::less<>> paraments_;
};

}  // namespace korvale
