/*
 * Gives a test its own folder on disk, with the storage, cache, resource paths and player data
 * built on top of it. The folder is named after the running test, emptied at the start and removed
 * at the end.
 */
#pragma once

#include "data/device/AppDataManager.h"
#include "data/device/FileCacheUtils.h"
#include "data/device/ResPathUtil.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

// A device with files in a temporary folder.
struct TestDevice {
    explicit TestDevice(std::string_view system = "android") : system(system) {}
    ~TestDevice() { std::filesystem::remove_all(place); }

    std::string_view system;
    // Stays ahead of the folders and managers, because members are initialized in the order of
    // their declaration and those below are built from this path.
    std::filesystem::path place = [] {
        const auto* test = testing::UnitTest::GetInstance()->current_test_info();
        // The process id keeps tests of several checkouts apart.
        auto fresh = std::filesystem::path(testing::TempDir()) /
                     (std::string(test->test_suite_name()) + '.' + test->name() + '.' + std::to_string(getpid()));
        // Two devices in one test share this path, so creating the second erases the files of the
        // first.
        std::filesystem::remove_all(fresh);
        return fresh;
    }();
    rt::Folder storage{place / "korvale"}, package{place / "package"};
    korvale::FileCacheUtils files{storage, system};
    korvale::ResPathUtil paths{package, files.cache(), system};
    korvale::AppDataManager appData{storage};

    // A missing file reads as "?", which tells it apart from an empty one.
    std::string text(std::string_view name) const {
        return std::string(rt::textOf(storage.read(name).value_or(rt::Data{'?'})));
    }
};
