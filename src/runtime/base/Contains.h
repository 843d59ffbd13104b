/*
 * Searches a list from front to back; `part` selects what is compared, such as one member of each
 * element.
 */
#pragma once

#include <algorithm>
#include <functional>
#include <iterator>

namespace rt {

// Like std::ranges::contains of C++23.
template <class List, class T, class Part = std::identity>
bool contains(const List& list, const T& value, Part part = {}) {
    return std::ranges::find(list, value, part) != std::ranges::end(list);
}

}  // namespace rt
