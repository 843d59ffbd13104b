#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>

namespace korvale::pilot {

// The folder for the files of a test's client. Create it before the pilot, so that it is deleted after the client has
// ended.
struct TestHome {
    ~TestHome() { std::filesystem::remove_all(path); }

    const std::filesystem::path path =
        std::filesystem::path(testing::TempDir()) / ("pilot-" + std::to_string(getpid()));
};

}  // namespace korvale::pilot
