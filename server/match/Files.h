#pragma once

#include "server/match/Record.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale::server::match {

// The file of a segment that clients download: all positions, frame by frame.
std::vector<std::uint8_t> segmentFile(const Segment& segment, const Teams& teams);

// The segment's statistics and touches, as sent in the answer to the client.
std::string statisticsText(const Segment& segment, const Teams& teams);

}  // namespace korvale::server::match
