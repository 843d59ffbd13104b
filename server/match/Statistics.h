#pragma once

#include "server/match/Record.h"

namespace korvale::server::match {

class Dice;

// Counts the statistics of a segment. A segment shows seconds and stands for minutes, so what happens in the rest is
// drawn at random. `shown` is the home side's fraction of the possession in the frames.
void countSegment(Segment& segment, const Teams& teams, double shown, double luck, Dice& dice);

}  // namespace korvale::server::match
