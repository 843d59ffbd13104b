#pragma once

#include <random>

namespace rt {

// Dice for what nobody needs to see again the same way; tests and the course of matches have their own.
inline std::mt19937& chance() {
    static thread_local std::mt19937 source{std::random_device{}()};
    return source;
}

}  // namespace rt
