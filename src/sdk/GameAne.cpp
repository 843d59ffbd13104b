#include "sdk/GameAne.h"

#include "data/Json.h"
#include "runtime/base/Log.h"

#include <stdexcept>

namespace korvale {

bool SdkEvent::succeeded() const {
    return jsonMember(data, "succ") == true;
}

GameAne::GameAne() : extension_(rt::extensions().open(extensionId)) {
    if (!extension_) throw std::runtime_error("GameAne constructor: context is null");
    extension_->status.connect(scope_, [this](const std::string&, const std::string& report) { onReport(report); });
}

rt::ExtensionValue GameAne::call(std::string_view name, const std::string& text) {
    return text.empty() ? extension_->call(name) : extension_->call(name, {text});
}

bool GameAne::hasFun(const std::string& name) {
    const auto answer = call("hasFun", name);
    return answer.flag() && *answer.flag();
}

std::string GameAne::textOf(std::string_view name) {
    const auto answer = call(name);
    return answer.text() ? *answer.text() : "";
}

void GameAne::onReport(const std::string& report) {
    const auto json = parseJson(report);
    if (!json.is_object()) throw std::runtime_error("invalid report from the platform SDK");
    SdkEvent event{SdkEvent::CALLBACKTYE_GAME_SDK, jsonText(jsonMember(json, "type")), jsonMember(json, "data")};
    rt::logInfo("received status event: {}", event.backType);
    if (event.backType == "LoginBack")
        loginAccid_ = event.succeeded() ? jsonText(jsonMember(event.data, "accid")) : std::string();
    events.emit(event);
    event.type = event.backType;
    events.emit(event);
}

}  // namespace korvale
