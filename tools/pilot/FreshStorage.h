#pragma once

#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <string>
#include <system_error>

namespace korvale::pilot {

// The empty storage of a new device. The destructor deletes the folder.
class FreshStorage {
public:
    FreshStorage() {
        std::string name = (std::filesystem::temp_directory_path() / "korvale-pilot-XXXXXX").string();
        if (!mkdtemp(name.data())) throw std::runtime_error("can't make " + name);
        path = name;
    }
    ~FreshStorage() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    FreshStorage(const FreshStorage&) = delete;
    FreshStorage& operator=(const FreshStorage&) = delete;

    std::filesystem::path path;
};

}  // namespace korvale::pilot
