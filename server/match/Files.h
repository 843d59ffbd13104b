#pragma once

#include "server/match/Record.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale::server::match {

// A segment as clients fetch it: who stands where at each frame.
std::vector<std::uint8_t> segmentFile(const Segment& segment, const Teams& teams);

// Its statistics and touches, as they come with the answer.
std::string statisticsText(const Segment& segment, const Teams& teams);

}  // namespace korvale::server::match
