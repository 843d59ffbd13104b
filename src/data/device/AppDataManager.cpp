/*
 * Stores a user's settings as a file and writes a debug log next to it. init() must come first:
 * until then save() does nothing and log lines are dropped. The settings are merged with the file
 * on each save, with stored_ as the common starting point. Warnings and errors reach the log
 * through a sink, other lines through appendLog().
 */
#include "data/device/AppDataManager.h"

#include "data/device/GameLog.h"
#include "runtime/base/Bytes.h"
#include "runtime/base/Log.h"

#include <fmt/chrono.h>

#include <fstream>
#include <mutex>
#include <system_error>
#include <utility>

namespace korvale {

using nlohmann::json;

namespace {
// The file format: a 16-bit length, then JSON text.
nlohmann::json readSettings(const rt::Folder& storage, const std::string& name) {
    try {
        if (auto data = storage.read(name)) return nlohmann::json::parse(rt::Bytes(*std::move(data)).readText16());
    } catch (const std::exception&) {
        // A damaged file counts as missing.
    }
    // The null value isn't an object, which is what init() and save() test for.
    return nullptr;
}

const std::string banner = "\n\n\n" + std::string(64, '/') + '\n' + std::string(23, '-') + "log start" +
                           std::string(29, '-') + '\n' + std::string(64, '/') + '\n';
}  // namespace

// Written by any thread. Never logs its own errors: a log sink calls it, and another log line would wait for that sink.
class AppDataManager::DebugLog {
public:
    void open(std::filesystem::path path, std::string_view client) {
        const std::lock_guard lock(mutex_);
        path_ = std::move(path);
        client_ = client;
        begin();
    }

    void write(std::string_view line) {
        const std::lock_guard lock(mutex_);
        if (path_.empty()) return;
        append(line);
        // Tested after writing, so a file may exceed the limit by its last line.
        if (size_ > maxLogSize) begin();
    }

private:
    // Callers hold the mutex. The file must be closed first, because open() fails on a stream that
    // is already open.
    void begin() {
        file_.close();
        std::error_code e;
        size_ = std::size_t(std::filesystem::file_size(path_, e));
        // On an error file_size() returns the largest possible value, which would make a missing
        // file look full.
        if (e) size_ = 0;
        const bool isFull = size_ > maxLogSize;
        if (isFull) {
            // Keeps one older log by replacing the previous ".last". If renaming fails, the file
            // is still emptied below, so it can't grow without limit.
            std::filesystem::rename(path_, path_.string() + ".last", e);
            size_ = 0;
        }
        file_.open(path_, isFull ? std::ios::trunc : std::ios::app);
        append(banner);
        const auto now = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
        append(fmt::format("{:%F %T %z} {}", fmt::localtime(now), client_));
    }

    void append(std::string_view line) {
        file_.clear();  // the disk may have been full
        // Flushed after each line, so that the last lines before a crash are in the file.
        file_ << line << '\n' << std::flush;
        size_ += line.size() + 1;
    }

    std::mutex mutex_;
    std::filesystem::path path_;
    std::string client_;
    std::ofstream file_;
    std::size_t size_ = 0;
};

AppDataManager::AppDataManager(rt::Folder storage) : storage_(std::move(storage)), log_(std::make_shared<DebugLog>()) {
    // The sink may outlive this object, so it holds the log weakly and does nothing once the log
    // is gone.
    rt::addLogSink([weak = std::weak_ptr(log_)](rt::LogLevel level, std::string_view line) {
        if (level == rt::LogLevel::Info) return;
        if (const auto log = weak.lock())
            log->write(GameLog::format(level == rt::LogLevel::Error ? "Error" : "Warning", line));
    });
}

void AppDataManager::init(std::int64_t userId, std::string_view client) {
    user_ = std::to_string(userId);
    // Both copies start equal; a later difference between them marks a change by this client.
    stored_ = settings = readSettings(storage_, settingsFile());
    if (!settings.is_object()) {
        settings = {{"set", {1, 1, 1, 1, 1, 1}}};
        save();
    }
    log_->open(storage_.root() / (user_ + "_debug.log"), client);
}

void AppDataManager::save() {
    if (user_.empty()) return;
    // Another client may have saved since: keeps its values, except where this client has changed them.
    if (const json now = readSettings(storage_, settingsFile()); now.is_object())
        for (const auto& [key, value] : now.items())
            if (!settings.contains(key) || (stored_.contains(key) && stored_[key] == settings[key]))
                settings[key] = value;
    // The merged values are the starting point for the next save.
    stored_ = settings;
    rt::Bytes file;
    file.writeText16(settings.dump());
    storage_.write(settingsFile(), file.span());
}

void AppDataManager::appendLog(std::string_view line) const {
    log_->write(line);
}

}  // namespace korvale
