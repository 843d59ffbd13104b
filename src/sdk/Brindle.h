#pragma once

#include "runtime/system/Extension.h"

#include <memory>
#include <string>
#include <string_view>

namespace korvale {

// The helper extension of a phone: updates, files, alerts, the device itself. Answers that it doesn't have are empty.
class Brindle {
public:
    static constexpr const char* extensionId = "com.brindle.ane";

    // Codes of its reports.
    static constexpr const char* SUCESS = "PATCH_COMPLETE";
    static constexpr const char* FAIL = "DOWN_FAIL";
    static constexpr const char* PROGRESS = "PROGRESS";
    static constexpr const char* PATCH_PROGRESS = "PATCH_PROGRESS";
    static constexpr const char* APK_PROGRESS = "APK_PROGRESS";
    static constexpr const char* APK_DOWN_FAIL = "APK_DOWN_FAIL";
    static constexpr const char* ALERT_MESSAGE = "ALERT_MESSAGE";

    Brindle();  // throws where the device has no such extension

    rt::Signal<const std::string&, const std::string&> status;  // code and level

    std::string checkUpdate(const std::string& url) { return ask("update_function", {url}); }
    std::string exitWindow() { return ask("exit_function"); }
    std::string logNative(const std::string& line) { return ask("log_function", {line}); }
    std::string downAndLoadApk(const std::string& url) { return ask("downAndOpenApk_function", {url}); }
    std::string copyFile(const std::string& path) { return ask("copy_function", {path}); }
    std::string delFile(const std::string& path) { return ask("del_function", {path}); }
    std::string putString(const std::string& key, const std::string& value) {
        return ask("data_function", {"set", key, value});
    }
    std::string getString(const std::string& key) { return ask("data_function", {"get", key}); }
    std::string netState() { return ask("net_function"); }
    // With one to three buttons.
    void alert(const std::string& title, const std::string& message, const std::string& first,
               const std::string& second = "", const std::string& third = "");
    std::string getMetaData(const std::string& key, const std::string& otherwise = "");
    std::string getFilePath() { return ask("files_function"); }
    std::string getCachePath() { return ask("cache_function"); }
    std::string getDeviceId() { return ask("device_function"); }
    void restartApp() { ask("restart_app_function"); }
    std::string getFileMd5(const std::string& path) { return ask("get_file_md5_function", {path}); }

private:
    std::string ask(std::string_view name, std::initializer_list<rt::ExtensionValue> arguments = {});

    std::shared_ptr<rt::Extension> extension_;
    rt::Scope scope_;
};

}  // namespace korvale
