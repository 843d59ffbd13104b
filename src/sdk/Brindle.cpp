#include "sdk/Brindle.h"

#include "runtime/base/Log.h"

#include <stdexcept>

namespace korvale {

Brindle::Brindle() : extension_(rt::extensions().open(extensionId)) {
    if (!extension_) throw std::runtime_error("no helper extension");
    extension_->status.connect(scope_, [this](const std::string& code, const std::string& level) {
        rt::logInfo("status handler {} {}", code, level);
        status.emit(code, level);
    });
}

std::string Brindle::call(std::string_view name, std::initializer_list<rt::ExtensionValue> arguments) {
    const auto answer = extension_->call(name, arguments);
    return answer.text() ? *answer.text() : "";
}

void Brindle::alert(const std::string& title, const std::string& message, const std::string& first,
                    const std::string& second, const std::string& third) {
    if (!third.empty())
        call("alert_function", {title, message, first, second, third});
    else if (!second.empty())
        call("alert_function", {title, message, first, second});
    else
        call("alert_function", {title, message, first});
}

std::string Brindle::getMetaData(const std::string& key, const std::string& fallback) {
    const std::string value = call("meta_function", {key});
    return value.empty() ? fallback : value;
}

}  // namespace korvale
