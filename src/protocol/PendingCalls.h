#pragma once

#include "runtime/base/Clock.h"

#include <google/protobuf/message.h>

#include <deque>
#include <memory>
#include <vector>

namespace korvale {

using google::protobuf::Message;

// The requests of one kind whose answers may still come, and the rule that tells which answer is whose. The server
// numbers nothing and answers requests of a kind in their order, but it may drop one, or be late:
//
// - An answer that names what one of them asked for is that one's, and none is older than its request.
// - Otherwise the oldest that waits gets it. A silent one, whose time has run out, keeps its place before them: as long
//   as one does, answers are held for `settleTime`. A late server sends all that it owes at once, and each gets its
//   own; when fewer come, it has dropped the oldest.
// - What was dropped, or asked again in the same words, only gets what nobody else can claim.
class PendingCalls {
public:
    static constexpr rt::Millis settleTime{1000};

    struct Call {
        virtual ~Call() = default;
        std::unique_ptr<Message> request;

    private:
        friend class PendingCalls;
        enum { Waits, Silent, Dropped } state_ = Waits;
        bool reachable_ = false;  // by the answer at hand
    };
    using CallPtr = std::shared_ptr<Call>;
    struct Answered {
        CallPtr call;
        std::shared_ptr<const Message> answer;
    };

    void add(CallPtr call);
    void remove(const Call& call);
    bool timeOut(const Call& call);  // false for one that has got its answer

    // An answer has come, and nobody has heard it yet: what is asked from now on isn't answered by it.
    void open();
    std::vector<Answered> take(const Message& answer);  // to be delivered as long as the answer lives

    bool holdsAnswers() const { return !held_.empty(); }
    std::vector<Answered> settle();  // gives out what is held

    const std::deque<CallPtr>& calls() const { return calls_; }

private:
    CallPtr named(const Message& answer) const;
    std::vector<CallPtr> claimants() const;
    CallPtr leave(CallPtr call);

    std::deque<CallPtr> calls_;
    std::vector<std::shared_ptr<const Message>> held_;
};

}  // namespace korvale
