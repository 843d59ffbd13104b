#pragma once

#include <filesystem>

namespace rt {

// The client's package folder, which the build creates next to the tests.
inline std::filesystem::path builtPackage() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "package";
}

}  // namespace rt
