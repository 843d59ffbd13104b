#pragma once

#include <cstdint>

// The rules of a running match, shared by client and server.
namespace korvale {

inline constexpr std::int32_t maxSubstitutions = 3;

}  // namespace korvale
