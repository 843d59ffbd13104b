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
class StateRenewal : public Model<StateRenewal> {
public:
    StateRenewal();

    void renew();

private:
    void renewAfterSilence();  // an answer that still comes is booked before
    void take(const wire::EnterGameRspMsg& state, const Asked& asked);

    std::int64_t told_;  // the server's time
    struct Request {
        Asked asked{};
        std::shared_ptr<void> outside = rt::frames().awaitOutside();
    };
    std::deque<Request> requests_;  // whose answers are still to come, in this order
    rt::Scope waiting_, trying_;
};

}  // namespace korvale
