#pragma once

#include "engine/DriverType.h"
#include "runtime/base/Signal.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace rt {
class Container;
}

namespace korvale {

class GpuStage;

// Requests the GPU context for the engine's own display tree. Screens and matches draw on the runtime's device
// instead.
class AppStage {
public:
    enum class Profile { Usual, Constrained };
    // Requests a context with this profile; onContextCreated() reports it. Throws if the request isn't possible.
    using Request = std::function<void(Profile)>;

    explicit AppStage(Request request);
    ~AppStage();

    // With `autoMode`, an old driver causes a second request, with the `Constrained` profile.
    void requestGpuContext(bool autoMode = true);
    void onContextCreated(std::string driver);  // also after a lost context was restored
    void onGpuStageError(int id, std::string_view text);

    // Logs the GPU driver's messages as warnings, which slows down drawing. A restored context starts without.
    void enableErrorChecking(bool on);
    bool checksErrors() const { return checksErrors_; }

    rt::Signal<> complete;  // the first context exists
    // Starts the engine's own display tree in a layer and owns it. Throws before there is a context.
    GpuStage& startGpuStage(rt::Container& layer);

    // The driver's description of itself; empty before there is a context. The next two functions throw then.
    const std::string& driverInfo() const { return driver_; }
    std::string_view driverType() const { return DriverType::getDriverType(needDriver()); }
    bool isOpenDriver() const { return needDriver().find("userDisabled") == std::string::npos; }

private:
    const std::string& needDriver() const;

    Request request_;
    std::string driver_;
    bool isAutoMode_ = false, checksErrors_ = false;
    std::unique_ptr<GpuStage> gpuStage_;
};

}  // namespace korvale
