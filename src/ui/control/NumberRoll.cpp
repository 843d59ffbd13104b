/*
 * Computes all numbers of a count in advance and shows one per frame, shaking the field until the
 * last; a new roll() or stop() drops a running count without calling its `done`.
 */
#include "ui/control/NumberRoll.h"

#include "runtime/Frames.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {

std::vector<std::int32_t> NumberRoll::steps(std::int32_t from, std::int32_t to) {
    const double way = double(to) - from;
    // Up to a distance of 90 the steps are 1, 2, 3 and so on: 10 to 5 shows 9, 7, 5. A larger
    // distance scales them, e.g. by 1.11 for 100.
    const double step = std::copysign(std::abs(way) > 90 ? std::trunc(std::abs(way) / 90 * 100) / 100 : 1, way);
    std::vector<std::int32_t> shown;
    // Equal numbers still give one entry, which roll() needs for its first frame.
    for (double now = from; shown.empty() || shown.back() != to;) {
        now = std::trunc(now + step * double(shown.size() + 1));  // accelerates
        shown.push_back(std::int32_t(way < 0 ? std::max<double>(now, to) : std::min<double>(now, to)));
    }
    return shown;
}

void NumberRoll::roll(std::int32_t from, std::int32_t to, std::function<void()> done) {
    rolling_.end();
    rt::frames().every(rolling_,
                       [this, done = std::move(done), shown = steps(from, to), frame = std::size_t(0)]() mutable {
                           field_.setText(std::to_string(shown[frame++]));
                           shake(frame < shown.size() ? float(frame % 2) : 0);
                           if (frame < shown.size()) return;
                           // Moved out and called last, so that it can start another roll.
                           const auto callback = std::move(done);
                           rolling_.end();
                           if (callback) callback();
                       });
}

void NumberRoll::stop() {
    rolling_.end();
    shake(0);
}

void NumberRoll::shake(float by) {
    field_.setY(field_.y() + by - std::exchange(shaken_, by));
}

}  // namespace korvale
