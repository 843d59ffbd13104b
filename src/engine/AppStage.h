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

// The stage of the engine's own display tree on a GPU. Screens and matches draw on the runtime's device without it.
class AppStage {
public:
    enum class Profile { Usual, Constrained };
    // Asks the system for a context of a kind; the answer is onContextCreated. Throws where it can't be asked.
    using Request = std::function<void(Profile)>;

    explicit AppStage(Request request);
    ~AppStage();

    // With `autoMode` an old driver is asked once more, for the simplest kind.
    void requestGpuContext(bool autoMode = true);
    void onContextCreated(std::string driver);  // also when one that was lost comes again
    void onGpuStageError(int id, std::string_view text);

    rt::Signal<> complete;  // the first context is here
    // Starts the engine's own display tree in a layer, once there is a context; it stays as long as this.
    GpuStage& startGpuStage(rt::Container& layer);

    // What the driver says of itself; empty before there is a context. The other two throw then.
    const std::string& driverInfo() const { return driver_; }
    std::string_view driverType() const { return DriverType::getDriverType(needDriver()); }
    bool isOpenDriver() const { return needDriver().find("userDisabled") == std::string::npos; }

private:
    const std::string& needDriver() const;

    Request request_;
    std::string driver_;
    bool isAutoMode_ = false;
    std::unique_ptr<GpuStage> gpuStage_;
};

}  // namespace korvale
