#pragma once

#include "data/Model.h"
#include "runtime/Frames.h"

#include <deque>
#include <memory>

namespace wire {
class EnterGameRspMsg;
}

namespace korvale {

// Keeps the account's state in sync with the server. Requests a snapshot on a new day, and after a lost answer, because
// the models don't know what that request has changed.
class StateResync : public Model<StateResync> {
public:
    StateResync();

    void requestSnapshot();

private:
    void requestAfterTimeout();  // waits first, since the answer may still arrive
    void applySnapshot(const wire::EnterGameRspMsg& state, const RequestStamp& stamp);

    std::int64_t serverTime_;  // the last time that the server has sent
    struct Request {
        RequestStamp stamp{};
        std::shared_ptr<void> externalWork = rt::frames().beginExternalWork();
    };
    std::deque<Request> requests_;  // without an answer yet, the oldest first
    rt::Scope delayScope_, timeoutScope_;
};

}  // namespace korvale
