#pragma once

#include "runtime/base/Current.h"
#include "runtime/files/Folder.h"

#include <nlohmann/json.hpp>

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace korvale {

// The settings file and the debug log of the logged-in player. The log also gets all warnings and errors of the
// program.
class AppDataManager : public rt::Current<AppDataManager> {
public:
    static constexpr std::size_t maxLogSize = 1'000'000;  // then a new file begins; the previous one is kept as ".last"

    explicit AppDataManager(rt::Folder storage);
    static AppDataManager& instance() { return current(); }

    // `client` describes the program and the server in the log's head.
    void init(std::int64_t userId, std::string_view client = "");
    void save();
    void appendLog(std::string_view line) const;  // ignored before init()

    nlohmann::json settings;

private:
    class DebugLog;

    std::string settingsFile() const { return user_ + "_appData.prop"; }

    rt::Folder storage_;
    std::string user_;
    std::shared_ptr<DebugLog> log_;
    nlohmann::json stored_;  // the file's contents at the last access
};

}  // namespace korvale
