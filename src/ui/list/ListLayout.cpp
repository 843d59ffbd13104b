/*
 * Converts between entry indices, lines and scroll positions by arithmetic alone, without keeping
 * a scroll position or an entry count. slot() and window() are counterparts: one places an index,
 * the other finds the indices around a position, and both must number lines in the same way.
 * length() gives end(), which limits the results of stop() and positionOf(). Fling is separate and
 * turns the last finger movement into a distance and a duration.
 */
#include "ui/list/ListLayout.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {
constexpr float scrollBarSpace = 6;  // beside a right-aligned column
}

ListLayout::ListLayout(const ListOptions& look, rt::Point viewport, rt::Point item)
    : look_(look),
      viewport_(viewport),
      item_(item),
      pitch_(std::max(1.f, std::trunc(along(item) + look.padding))),
      pageColumns_(goesDown() ? 0 : look.pageColumns) {}

int ListLayout::lineOf(int index) const {
    if (pageColumns_ == 0) return index / look_.colNum;
    return index / (pageColumns_ * look_.colNum) * pageColumns_ + index % pageColumns_;
}

int ListLayout::lines(int entries) const {
    const int columns = std::max(1, pageColumns_);
    // Rounds down to full lines, or to full pages if there are any: with 4 columns and 2 rows, 13
    // entries give 4 lines.
    return entries / (columns * look_.colNum) * columns;
}

rt::Rect ListLayout::slot(int index) const {
    const float at = pitch_ * float(lineOf(index));
    const auto side = float(look_.colNum);
    if (!goesDown()) {
        const float gap = look_.crossGap.value_or(look_.padding);
        const int row = (pageColumns_ > 0 ? index / pageColumns_ : index) % look_.colNum;
        // Centres the rows: two of height 100 with a gap of 20 start at 40 and 160 in a viewport
        // of 300.
        const float top = std::trunc((viewport_.y - item_.y * side - gap * (side - 1)) / 2);
        return {at, top + (item_.y + gap) * float(row), item_.x, item_.y};
    }
    // Spreads the free width evenly beside and between the columns: three of 200 in a viewport of
    // 640 start at 10, 220 and 430. `padding` has no effect here.
    const float gap = std::trunc((viewport_.x - item_.x * side) / (side + 1));
    float x = std::trunc(item_.x + gap) * float(index % look_.colNum) + gap;
    if (look_.colNum == 1 && look_.align == ListOptions::Align::Left) x = 0;
    if (look_.colNum == 1 && look_.align == ListOptions::Align::Right) x = viewport_.x - item_.x - scrollBarSpace;
    return {x, at, item_.x, item_.y};
}

float ListLayout::length(int count) const {
    if (count == 0) return 0;
    int last = lineOf(count - 1);
    if (pageColumns_ > 0) {  // the first row of the last page may be longer than its last row
        const int page = (count - 1) / (pageColumns_ * look_.colNum);
        last = page * pageColumns_ + std::min(pageColumns_, count - page * pageColumns_ * look_.colNum) - 1;
    }
    return pitch_ * float(last) + along(item_);
}

float ListLayout::end(int count) const {
    return std::max(0.f, length(count) - view());
}

float ListLayout::foot() const {
    return slot(0).y + float(look_.colNum - 1) * (item_.y + look_.crossGap.value_or(look_.padding)) + item_.y;
}

float ListLayout::pagePitch() const {
    if (!look_.pages) return view();
    // The last line of a page needs no padding after it: with items of 150, a pitch of 170 and a
    // view of 500, (500 + 20) / 170 gives 3 lines, so pages are 510 apart.
    return pitch_ * std::max(1.f, std::floor((view() + pitch_ - along(item_)) / pitch_));
}

float ListLayout::stop(float position, int by, int count) const {
    constexpr float tolerance = 0.01f;
    const float step = look_.pages ? pagePitch() : pitch_, last = end(count), at = position / step;
    // The tolerance treats a position just short of a line as being on it: from 2.995, the next
    // stop is 4, not 3. From 2.4, the previous stop is 2, the start of the current line.
    const float from = by > 0 ? std::floor(at + tolerance) : by < 0 ? std::ceil(at - tolerance) : std::round(at);
    const float to = (from + float(by)) * step;
    // The last page may start off the grid. With pages 510 apart and an end of 700, position 650
    // stops at 700, not at 510.
    const bool onLastPage = look_.pages && by == 0 && std::abs(last - position) < std::abs(to - position);
    return onLastPage ? last : std::clamp(to, 0.f, last);
}

int ListLayout::pages(int count) const {
    return int(std::ceil(end(count) / pagePitch())) + 1;
}

int ListLayout::pageAt(float position, int count) const {
    // Rounds up so that a shortened last page has its own number: with the stops 0, 510 and 700,
    // position 700 is on page 2.
    return std::clamp(int(std::ceil(position / pagePitch())), 0, pages(count) - 1);
}

float ListLayout::positionOf(int index, int count) const {
    if (count == 0) return 0;
    return std::min(pitch_ * float(lineOf(std::clamp(index, 0, count - 1))), end(count));
}

std::vector<int> ListLayout::window(int count, float position) const {
    const int first = std::max(0, int(std::ceil((position - along(item_)) / pitch_)));
    const int last = int(std::floor((position + view() + along(item_)) / pitch_));
    std::vector<int> entries;
    for (int line = first; line <= last; ++line)
        for (int row = 0; row < look_.colNum; ++row) {
            const int index = pageColumns_ == 0
                                  ? line * look_.colNum + row
                                  : (line / pageColumns_ * look_.colNum + row) * pageColumns_ + line % pageColumns_;
            if (index < count) entries.push_back(index);
        }
    std::ranges::sort(entries);
    return entries;
}

std::optional<Fling> Fling::of(float way, double millis) {
    constexpr float minDistance = 10;
    constexpr double maxMillis = 150;
    if (std::abs(way) < minDistance || millis <= 0 || millis > maxMillis) return std::nullopt;
    const double speed = way / millis;
    // Distance grows with the square of the way, and abs() keeps the sign: 60 units in 100 ms give
    // 50.4 units in 0.15 s.
    return Fling{float(1.4 * speed * std::abs(way)), std::abs(speed) * 0.25};
}

}  // namespace korvale
