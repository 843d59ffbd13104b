/*
 * Requests a GPU context and tracks the driver that it reports. A request is answered through
 * onContextCreated(), which either asks once more with the constrained profile or stores the
 * driver and, the first time, emits `complete`. An empty driver_ means that there is no context
 * yet, and needDriver() turns that into an exception.
 */
#include "engine/AppStage.h"

#include "engine/ErrorManager.h"
#include "engine/GpuStage.h"
#include "engine/LogManager.h"
#include "runtime/gpu/DriverMessages.h"

#include <fmt/format.h>

#include <utility>

namespace korvale {
namespace {
using Level = LogManager::Level;

void log(Level level, std::string_view text) {
    LogManager::instance().writeLog(level, "AppStage", text);
}

bool isOld(std::string_view driver) {
    const std::string_view kind = DriverType::getDriverType(driver);
    return kind == DriverType::INFO_OLD || kind == DriverType::INFO_OLD_DRIVER;
}
}  // namespace

AppStage::AppStage(Request request) : request_(std::move(request)) {}

// Defined here because destroying the unique_ptr needs the complete type GpuStage, which the
// header only declares.
AppStage::~AppStage() = default;

GpuStage& AppStage::startGpuStage(rt::Container& layer) {
    needDriver();
    // Later calls return the existing stage and ignore their layer.
    if (!gpuStage_) gpuStage_ = std::make_unique<GpuStage>(layer);
    return *gpuStage_;
}

void AppStage::requestGpuContext(bool autoMode) {
    // Set before the request, so that it is already right if the context is reported during the
    // call.
    isAutoMode_ = autoMode;
    try {
        request_(autoMode ? Profile::Usual : Profile::Constrained);
    } catch (const std::exception& e) {
        // The exception ends here, so the caller isn't told about a failed request.
        log(Level::Warning, e.what());
    }
}

void AppStage::onContextCreated(std::string driver) {
    // Clearing the mode limits the fallback to one: if the second context has an old driver, too,
    // it is accepted with a logged error. The rejected first context is neither stored nor
    // announced.
    if (std::exchange(isAutoMode_, false) && isOld(driver)) {
        log(Level::Warning, "显卡或驱动太旧，重新创建约束性模式");
        return requestGpuContext(false);
    }
    // Must be read before driver_ is replaced. For a restored context it is false, so `complete`
    // isn't emitted again.
    const bool first = driver_.empty();
    driver_ = std::move(driver);
    log(Level::Info, "[TarnEngine] Initialization complete. Display Driver:" + driver_);
    if (isOld(driver_)) log(Level::Error, "显卡或驱动太旧，建议更新驱动以便更流畅地游戏。");
    if (first) complete.emit();
}

void AppStage::onGpuStageError(int id, std::string_view text) {
    constexpr int badlyEmbedded = 3702;
    log(Level::Warning, id == badlyEmbedded ? "This application is not correctly embedded (wrong wmode value)"
                                            : "GPU stage: " + std::string(text));
}

void AppStage::enableErrorChecking(bool on) {
    checksErrors_ = on;
    if (driver_.empty()) return;
    rt::gpu::logDriverMessages(on);
    log(Level::Warning, fmt::format("enableErrorChecking: {}", on));
}

const std::string& AppStage::needDriver() const {
    if (driver_.empty())
        ErrorManager::throwErrorMsg(
            "the GPU context has not been initialised: Director.instance.init() must be called");
    return driver_;
}

}  // namespace korvale
