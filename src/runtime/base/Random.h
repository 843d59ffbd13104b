#pragma once

#include <cstddef>
#include <random>
#include <type_traits>

namespace rt {

// Dice for what nobody needs to see again the same way; tests and the course of matches have their own.
inline std::mt19937& chance() {
    static thread_local std::mt19937 source{std::random_device{}()};
    return source;
}

// A number from one to the other; a whole one may be either of them.
template <class Number>
Number randomBetween(Number from, std::type_identity_t<Number> to) {
    if constexpr (std::is_integral_v<Number>)
        return std::uniform_int_distribution(from, to)(chance());
    else
        return std::uniform_real_distribution(from, to)(chance());
}

// One of the entries of a list that has some.
const auto& randomElement(const auto& list) {
    return list[randomBetween<std::size_t>(0, list.size() - 1)];
}

}  // namespace rt
