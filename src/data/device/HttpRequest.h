#pragma once

#include "runtime/base/Scope.h"

#include <functional>
#include <string>

namespace korvale {

// A GET request to a web endpoint of the game. `data` is the query string, with percent-encoded values.
//
//     HttpRequest(zone.authURL, login.toLoginParams())
//         .load(scope_, [this](bool failed, const std::string& text) { … });
class HttpRequest {
public:
    using Callback = std::function<void(bool failed, const std::string& text)>;  // `text` is empty after a failure

    explicit HttpRequest(std::string url, std::string data = "") : url_(std::move(url)), data_(std::move(data)) {}

    void load(rt::Scope& scope, Callback callback = {}) const;

private:
    std::string url_, data_;
};

}  // namespace korvale
