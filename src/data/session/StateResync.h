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

    void renew();

private:
    void renewAfterSilence();  // waits first, since the answer may still arrive
    void take(const wire::EnterGameRspMsg& state, const RequestStamp& asked);

    std::int64_t told_;  // the last time that the server has sent
    struct Request {
        RequestStamp asked{};
        std::shared_ptr<void> outside = rt::frames().beginExternalWork();
    };
    std::deque<Request> requests_;  // without an answer yet, the oldest first
    rt::Scope waiting_, trying_;
};

}  // namespace korvale
