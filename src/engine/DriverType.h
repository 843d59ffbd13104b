#pragma once

#include <string_view>

namespace korvale {

// Classifies graphics drivers by their description of themselves.
struct DriverType {
    static constexpr std::string_view INFO_3D = "3d stage";
    static constexpr std::string_view INFO_OLD = "3d old";  // software rendering, or unknown
    static constexpr std::string_view INFO_OLD_DRIVER = "Info oldDriver";
    static constexpr std::string_view INFO_USER_DISABLED = "Info userDisabled";

    static constexpr std::string_view getDriverType(std::string_view driver) {
        const auto contains = [driver](std::string_view word) { return driver.find(word) != driver.npos; };
        if (contains("DirectX9") || contains("OpenGL")) return INFO_3D;
        if (contains("oldDriver")) return INFO_OLD_DRIVER;
        return contains("userDisabled") ? INFO_USER_DISABLED : INFO_OLD;
    }
};

}  // namespace korvale
