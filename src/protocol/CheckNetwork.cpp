/*
 * Loads a page to test the network, one check at a time, and calls back on success only.
 */
#include "protocol/CheckNetwork.h"

namespace korvale {

void CheckNetwork::startCheck(const std::string& page, std::function<void()> complete) {
    const auto trace = [this](std::string_view text) {
        host_.trace(NetHost::Level::Socket, "Pomvar.system.login.CheckNetwork", text);
    };
    trace("CheckNetwork运行");
    if (isChecking_) return;
    isChecking_ = true;
    ++attemptCount_;
    loader_.load(scope_, page, [this, trace, complete = std::move(complete)](const rt::UrlResult& answer) {
        // Cleared before the callback, which may therefore start the next check.
        isChecking_ = false;
        if (!answer) return;
        trace(fmt::format("经过{}次重连网络恢复正常", attemptCount_));
        // The count of attempts goes on when there is a callback, and restarts without one.
        if (complete)
            complete();
        else
            attemptCount_ = 0;
    });
}

}  // namespace korvale
