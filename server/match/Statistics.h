#pragma once

#include "server/match/Record.h"

namespace korvale::server::match {

class Dice;

// A segment shows seconds and stands for minutes: counts what it shows and draws the rest.
// `shown` is the home side's share of the ball in it.
void countSegment(Segment& segment, const Teams& teams, double shown, double luck, Dice& dice);

}  // namespace korvale::server::match
