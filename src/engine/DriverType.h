#pragma once

#include <string_view>

namespace korvale {

// Kinds of graphics drivers, told by what they say of themselves.
struct DriverType {
    static constexpr std::string_view INFO_3D = "3d stage";
    static constexpr std::string_view INFO_OLD = "3d old";  // software, and what nobody knows
    static constexpr std::string_view INFO_OLD_DRIVER = "Info oldDriver";
    static constexpr std::string_view INFO_USER_DISABLED = "Info userDisabled";

    static constexpr std::string_view getDriverType(std::string_view driver) {
        const auto says = [driver](std::string_view word) { return driver.find(word) != driver.npos; };
        if (says("DirectX9") || says("OpenGL")) return INFO_3D;
        if (says("oldDriver")) return INFO_OLD_DRIVER;
        return says("userDisabled") ? INFO_USER_DISABLED : INFO_OLD;
    }
};

}  // namespace korvale
