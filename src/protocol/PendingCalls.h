#pragma once

#include "runtime/base/Clock.h"

#include <google/protobuf/message.h>

#include <deque>
#include <memory>
#include <vector>

namespace korvale {

using google::protobuf::Message;

// The requests of one type whose answers are pending, and the rules that assign answers to them. A request that was
// sent twice has two entries. Messages have no request numbers. The server answers requests of one type in order, but
// it may be late or drop some:
//
// - An answer that repeats the values of a request belongs to that call. Requests sent after its arrival don't count.
// - Otherwise the oldest call gets it. If that one is late and others differ from it, answers are queued for
//   `settleTime`: a late server sends all missing answers at once, and each call gets its own. If fewer arrive, the
//   server has dropped the oldest requests. If all are identical, the last one gets the answer.
// - A dropped call only gets an answer that no other call can claim.
class PendingCalls {
public:
    static constexpr rt::Millis settleTime{1000};

    struct Call {
        virtual ~Call() = default;
        std::shared_ptr<const Message> request;
        int accountVersion = 0;  // of two identical requests for the same version, each can get the other's answer

    private:
        friend class PendingCalls;
        bool isInterchangeableWith(const Call& other) const;

        enum { Waiting, Late, Dropped } state_ = Waiting;
        bool reachable_ = false;  // sent before the current answer arrived
    };
    using CallPtr = std::shared_ptr<Call>;
    struct Answered {
        CallPtr call;
        std::shared_ptr<const Message> answer;
    };

    void add(CallPtr call) { calls_.push_back(std::move(call)); }
    bool markLate(const Call& call);  // false if it has been answered

    // Call this when an answer arrives, before its listeners. It can't answer the requests that they send.
    void beginAnswer();
    std::vector<Answered> assign(const Message& answer);  // the result is valid as long as `answer`

    bool hasQueuedAnswers() const { return !queue_.empty(); }
    std::vector<Answered> assignQueued();  // to be called after `settleTime`

    const std::deque<CallPtr>& calls() const { return calls_; }

private:
    CallPtr findByValues(const Message& answer) const;
    std::vector<CallPtr> claimants() const;
    CallPtr extract(CallPtr call);

    std::deque<CallPtr> calls_;
    std::vector<std::shared_ptr<const Message>> queue_;
};

}  // namespace korvale
