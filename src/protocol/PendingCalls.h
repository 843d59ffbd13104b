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
// - An answer that repeats the values of a request belongs to it. Requests sent after its arrival don't count.
// - Otherwise the oldest request gets it. If that one is late and others differ from it, answers are queued for
//   `settleTime`: a late server sends all missing answers at once, and each request gets its own. If fewer arrive, the
//   server has dropped the oldest requests. If all are identical, the last one gets the answer.
// - A dropped request only gets an answer that no other one can claim.
class PendingCalls {
public:
    static constexpr rt::Millis settleTime{1000};

    struct Transmission {
        virtual ~Transmission() = default;
        std::shared_ptr<const Message> request;
        int accountVersion = 0;  // of two identical requests for the same version, each can get the other's answer

    private:
        friend class PendingCalls;
        bool isInterchangeableWith(const Transmission& other) const;

        enum { Waiting, Late, Dropped } state_ = Waiting;
        bool reachable_ = false;  // sent before the current answer arrived
    };
    using TransmissionPtr = std::shared_ptr<Transmission>;
    struct Assignment {
        TransmissionPtr transmission;
        std::shared_ptr<const Message> answer;
    };

    void add(TransmissionPtr sent) { sent_.push_back(std::move(sent)); }
    bool markLate(const Transmission& sent);  // false if it has been answered

    // Call this when an answer arrives, before its listeners. It can't answer the requests that they send.
    void beginAnswer();
    std::vector<Assignment> assign(const Message& answer);  // the result is valid as long as `answer`

    bool hasQueuedAnswers() const { return !queue_.empty(); }
    std::vector<Assignment> assignQueued();  // to be called after `settleTime`

private:
    TransmissionPtr findByValues(const Message& answer) const;
    std::vector<TransmissionPtr> claimants() const;
    TransmissionPtr extract(TransmissionPtr sent);

    std::deque<TransmissionPtr> sent_;
    std::vector<std::shared_ptr<const Message>> queue_;
};

}  // namespace korvale
