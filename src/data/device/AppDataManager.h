#pragma once

#include "runtime/base/Current.h"
#include "runtime/files/Folder.h"

#include <nlohmann/json.hpp>

#include <cstdint>
#include <string>
#include <string_view>

namespace korvale {

// The settings file and the debug log of the player who has entered the game.
class AppDataManager : public rt::Current<AppDataManager> {
public:
    static constexpr std::size_t maxLogSize = 1'000'000;  // begun anew above it

    explicit AppDataManager(rt::Folder storage) : storage_(std::move(storage)) {}
    static AppDataManager& instance() { return current(); }

    void init(std::int64_t userId);
    void save();
    void appendLog(std::string_view line) const;  // dropped before init()

    nlohmann::json settings;

private:
    std::string settingsFile() const { return user_ + "_appData.prop"; }

    rt::Folder storage_;
    std::string user_;
    nlohmann::json stored_;  // as last seen in the file
};

}  // namespace korvale
