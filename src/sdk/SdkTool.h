#pragma once

#include "sdk/Brindle.h"

#include <string>

namespace korvale {

// Device tools that the game needs besides its platform. This base class does nothing.
class BaseSdkTool {
public:
    virtual ~BaseSdkTool() = default;

    virtual void copyFileCache(const std::string& /*name*/) {}  // copies a file of the package to the game's files
    virtual void exitWindow() {}
    virtual void logTrace(const std::string& /*line*/) {}
    virtual std::string deviceId() { return {}; }
    virtual void restartApp() {}
};

class AndroidSdkTool final : public BaseSdkTool {
public:
    void copyFileCache(const std::string& name) override { brindle_.copyFile(name); }
    void exitWindow() override { brindle_.exitWindow(); }
    void logTrace(const std::string& line) override { brindle_.logNative(line); }
    std::string deviceId() override { return brindle_.getDeviceId(); }
    void restartApp() override { brindle_.restartApp(); }

private:
    Brindle brindle_;
};

}  // namespace korvale
