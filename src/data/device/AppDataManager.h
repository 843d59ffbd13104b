#pragma once

#include "runtime/base/Current.h"
#include "runtime/files/Folder.h"

#include <nlohmann/json.hpp>

#include <cstdint>
#include <string>
#include <string_view>

namespace korvale {

// The settings file and the debug log of the logged-in player.
class AppDataManager : public rt::Current<AppDataManager> {
public:
    static constexpr std::size_t maxLogSize = 1'000'000;  // a larger log is deleted at the next log-in

    explicit AppDataManager(rt::Folder storage) : storage_(std::move(storage)) {}
    static AppDataManager& instance() { return current(); }

    void init(std::int64_t userId);
    void save();
    void appendLog(std::string_view line) const;  // ignored before init()

    nlohmann::json settings;

private:
    std::string settingsFile() const { return user_ + "_appData.prop"; }

    rt::Folder storage_;
    std::string user_;
    nlohmann::json stored_;  // the file's contents at the last access
};

}  // namespace korvale
