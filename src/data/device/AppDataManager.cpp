#include "data/device/AppDataManager.h"

#include "runtime/base/Bytes.h"

#include <system_error>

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
    return nullptr;
}

const std::string banner = "\n\n\n" + std::string(64, '/') + '\n' + std::string(23, '-') + "log start" +
                           std::string(29, '-') + '\n' + std::string(64, '/') + '\n';
}  // namespace

void AppDataManager::init(std::int64_t userId) {
    user_ = std::to_string(userId);
    stored_ = settings = readSettings(storage_, settingsFile());
    if (!settings.is_object()) {
        settings = {{"set", {1, 1, 1, 1, 1, 1}}};
        save();
    }
    const std::string log = user_ + "_debug.log";
    std::error_code none;
    if (std::filesystem::file_size(storage_.root() / log, none) > maxLogSize && !none) storage_.remove(log);
    appendLog(banner);
}

void AppDataManager::save() {
    if (user_.empty()) return;
    // Another client may have saved since: keeps its values, except where this client has changed them.
    if (const json now = readSettings(storage_, settingsFile()); now.is_object())
        for (const auto& [key, value] : now.items())
            if (!settings.contains(key) || (stored_.contains(key) && stored_[key] == settings[key]))
                settings[key] = value;
    stored_ = settings;
    rt::Bytes file;
    file.writeText16(settings.dump());
    storage_.write(settingsFile(), file.span());
}

void AppDataManager::appendLog(std::string_view line) const {
    if (!user_.empty()) storage_.append(user_ + "_debug.log", std::string(line) + '\n');
}

}  // namespace korvale
