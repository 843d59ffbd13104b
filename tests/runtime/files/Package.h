#pragma once

#include <filesystem>

namespace rt {

// What the client is started with, as the build has made it beside the tests.
inline std::filesystem::path builtPackage() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "package";
}

}  // namespace rt
