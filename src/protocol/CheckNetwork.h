#pragma once

#include "protocol/NetHost.h"
#include "runtime/net/UrlLoader.h"

#include <functional>
#include <string>

namespace korvale {

// Checks whether the network works at all, by loading a web page.
class CheckNetwork {
public:
    explicit CheckNetwork(NetHost& host, rt::UrlLoader& loader = rt::UrlLoader::current())
        : host_(host), loader_(loader) {}

    // Ignored while a check is running. `complete` is called if the page could be loaded.
    void startCheck(const std::string& page, std::function<void()> complete = {});
    bool isChecking() const { return isChecking_; }

private:
    NetHost& host_;
    rt::UrlLoader& loader_;
    int attemptCount_ = 0;
    bool isChecking_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
