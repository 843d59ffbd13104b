#pragma once

#include <cstddef>
#include <random>
#include <type_traits>

namespace rt {

// Random numbers that needn't be reproducible. Match simulation and tests have seeded generators of their own.
inline std::mt19937& chance() {
    static thread_local std::mt19937 source{std::random_device{}()};
    return source;
}

// Integers include `to`, floating-point numbers don't.
template <class Number>
Number randomBetween(Number from, std::type_identity_t<Number> to) {
    if constexpr (std::is_integral_v<Number>)
        return std::uniform_int_distribution(from, to)(chance());
    else
        return std::uniform_real_distribution(from, to)(chance());
}

// The list must not be empty.
const auto& randomElement(const auto& list) {
    return list[randomBetween<std::size_t>(0, list.size() - 1)];
}

}  // namespace rt
