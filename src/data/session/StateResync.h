#pragma once

#include "data/Model.h"

#include <cstdint>

namespace wire {
class EnterGameRspMsg;
}

namespace korvale {

// Keeps the account's state in sync with the server. Requests a snapshot on a new day, and when a request that may have
// changed the account has no answer, because the models don't know its effect.
//
// A snapshot never overlaps with a change: it is requested when all changes of the last 30 s are answered. If another
// change is requested before the snapshot arrives, the snapshot is discarded and requested again. It doesn't interrupt
// a match, its result or a reveal, unless the player is waiting for it.
class StateResync : public Model<StateResync> {
public:
    StateResync();

    void requestSnapshot();  // and then the data that snapshots don't contain

private:
    void requestAccount();
    void requestWhenPossible();
    void applySnapshot(const wire::EnterGameRspMsg& state);

    std::int64_t serverTime_;  // the last time that the server has sent
    bool isNeeded_ = false;    // a snapshot has to be requested, or arrives
    bool isOtherDataNeeded_ = false;
    rt::Scope waiting_;
};

}  // namespace korvale
