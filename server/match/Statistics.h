#pragma once

#include "server/match/Record.h"

namespace korvale::server::match {

class Dice;

// Counts of a segment, which shows seconds and stands for minutes: what it shows is counted, the rest is drawn. `shown`
// is the home side's share of the ball in it.
void countSegment(Segment& segment, const Teams& teams, double shown, double luck, Dice& dice);

}  // namespace korvale::server::match
