#pragma once

#include "runtime/Frames.h"

#include <future>
#include <memory>
#include <thread>
#include <type_traits>
#include <utility>

namespace rt {

// Runs `work` on a thread of its own, then `take` on the frame thread. `take` gets a future, which rethrows what `work`
// threw. The returned thread joins when it is destroyed.
//
//    reading_ = runInBackground([file] { return Image::decode(file); },
//                               bound(scope_, [this](std::future<ImagePtr> image) { show(image.get()); }));
template <class Work, class Take>
[[nodiscard]] std::jthread runInBackground(Work work, Take take) {
    auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Work&>()>>(std::move(work));
    return std::jthread([&frames = frames(), pending = frames().beginExternalWork(), task = std::move(task),
                         take = std::move(take)]() mutable {
        (*task)();
        frames.post([pending = std::move(pending), task = std::move(task), take = std::move(take)] {
            take(task->get_future());
        });
    });
}

}  // namespace rt
