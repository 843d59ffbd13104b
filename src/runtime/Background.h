#pragma once

#include "runtime/Frames.h"

#include <future>
#include <memory>
#include <thread>
#include <type_traits>
#include <utility>

namespace rt {

// Does on a thread of its own what takes longer than a frame may. `take` gets the outcome on the frame thread, as a
// future out of which comes what was thrown. Whoever lets go of the thread waits for it.
//
//     reading_ = runInBackground([file] { return Image::decode(file); },
//                             bound(scope_, [this](std::future<ImagePtr> image) { show(image.get()); }));
template <class Work, class Take>
[[nodiscard]] std::jthread runInBackground(Work work, Take take) {
    auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Work&>()>>(std::move(work));
    return std::jthread([&frames = frames(), outside = frames().beginExternalWork(), task = std::move(task),
                         take = std::move(take)]() mutable {
        (*task)();
        frames.post([outside = std::move(outside), task = std::move(task), take = std::move(take)] {
            take(task->get_future());
        });
    });
}

}  // namespace rt
