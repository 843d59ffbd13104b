#pragma once

#include "runtime/system/Extension.h"

#include <memory>
#include <string>
#include <string_view>

namespace korvale {

// The helper extension of a phone: updates, files, alerts, device information. Returns empty texts for unknown
// values.
class Brindle {
public:
    static constexpr const char* extensionId = "com.brindle.ane";

    // Status codes.
    static constexpr const char* SUCESS = "PATCH_COMPLETE";
    static constexpr const char* FAIL = "DOWN_FAIL";
    static constexpr const char* PROGRESS = "PROGRESS";
    static constexpr const char* PATCH_PROGRESS = "PATCH_PROGRESS";
    static constexpr const char* APK_PROGRESS = "APK_PROGRESS";
    static constexpr const char* APK_DOWN_FAIL = "APK_DOWN_FAIL";
    static constexpr const char* ALERT_MESSAGE = "ALERT_MESSAGE";

    Brindle();  // throws if the device has no such extension

    rt::Signal<const std::string&, const std::string&> status;  // code and level

    std::string checkUpdate(const std::string& url) { return call("update_function", {url}); }
    std::string exitWindow() { return call("exit_function"); }
    std::string logNative(const std::string& line) { return call("log_function", {line}); }
    std::string downAndLoadApk(const std::string& url) { return call("downAndOpenApk_function", {url}); }
    std::string copyFile(const std::string& path) { return call("copy_function", {path}); }
    std::string delFile(const std::string& path) { return call("del_function", {path}); }
    std::string putString(const std::string& key, const std::string& value) {
        return call("data_function", {"set", key, value});
    }
    std::string getString(const std::string& key) { return call("data_function", {"get", key}); }
    std::string netState() { return call("net_function"); }
    // Shows one to three buttons.
    void alert(const std::string& title, const std::string& message, const std::string& first,
               const std::string& second = "", const std::string& third = "");
    std::string getMetaData(const std::string& key, const std::string& fallback = "");
    std::string getFilePath() { return call("files_function"); }
    std::string getCachePath() { return call("cache_function"); }
    std::string getDeviceId() { return call("device_function"); }
    void restartApp() { call("restart_app_function"); }
    std::string getFileMd5(const std::string& path) { return call("get_file_md5_function", {path}); }

private:
    std::string call(std::string_view name, std::initializer_list<rt::ExtensionValue> arguments = {});

    std::shared_ptr<rt::Extension> extension_;
    rt::Scope scope_;
};

}  // namespace korvale
