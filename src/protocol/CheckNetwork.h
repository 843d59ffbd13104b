#pragma once

#include "protocol/NetHost.h"
#include "runtime/net/UrlLoader.h"

#include <functional>
#include <string>

namespace korvale {

// Asks a web page to find out whether the network answers at all.
class CheckNetwork {
public:
    explicit CheckNetwork(NetHost& host, rt::UrlLoader& loader = rt::UrlLoader::current())
        : host_(host), loader_(loader) {}

    // One check at a time. `complete` is called when the page has answered.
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
