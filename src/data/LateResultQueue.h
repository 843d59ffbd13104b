#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <deque>
#include <functional>
#include <memory>

namespace korvale {

// What the player no longer waits for. He hears it when he is free: not over a match, a celebration or a step of the
// guide.
class LateResultQueue : public rt::Current<LateResultQueue> {
public:
    using News = std::function<void()>;
    static void tell(News news);

    using Hold = std::shared_ptr<void>;
    [[nodiscard]] static Hold hold();  // he is shown something else

private:
    void tellNext();

    std::deque<News> waiting_;
    std::weak_ptr<void> held_;
    rt::Scope scope_;
};

}  // namespace korvale
