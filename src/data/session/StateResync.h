#pragma once

#include "data/Model.h"
#include "runtime/Frames.h"

#include <deque>
#include <memory>

namespace wire {
class EnterGameRspMsg;
}

namespace korvale {

// Keeps the account's state true while it stays in the game. It is asked for again on a new day, and when an answer was
// lost: nobody has told the models what that request has cost.
class StateResync : public Model<StateResync> {
public:
    StateResync();

    void renew();

private:
    void renewAfterSilence();  // an answer that still comes is booked before
    void take(const wire::EnterGameRspMsg& state, const RequestStamp& asked);

    std::int64_t told_;  // the server's time
    struct Request {
        RequestStamp asked{};
        std::shared_ptr<void> outside = rt::frames().beginExternalWork();
    };
    std::deque<Request> requests_;  // whose answers are still to come, in this order
    rt::Scope waiting_, trying_;
};

}  // namespace korvale
