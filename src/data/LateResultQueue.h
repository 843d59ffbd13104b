#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <deque>
#include <functional>
#include <memory>

namespace korvale {

// The queue of results that arrived after the player had stopped waiting. They are shown one by one, but never during a
// match, a celebration or a guide step.
class LateResultQueue : public rt::Current<LateResultQueue> {
public:
    using Report = std::function<void()>;
    static void post(Report report);

    using Hold = std::shared_ptr<void>;
    [[nodiscard]] static Hold hold();  // pauses the queue while something else is shown

private:
    void runNext();

    std::deque<Report> queue_;
    std::weak_ptr<void> held_;
    rt::Scope scope_;
};

}  // namespace korvale
