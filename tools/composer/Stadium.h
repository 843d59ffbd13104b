#pragma once

#include "tools/composer/StereoLoop.h"

namespace korvale::composer {

// The crowd of a stadium. Nobody was recorded: near ones are throats, worked out one by one, those behind them noise
// of the same colour, and the stand echoes both.
StereoLoop murmur();  // under everything; it runs into its next start
StereoLoop calls();
StereoLoop clapsInStep();
StereoLoop drumAndHey();
StereoLoop song();
StereoLoop applause();
StereoLoop scream();  // an attack comes near the goal
StereoLoop cheer();   // a goal

}  // namespace korvale::composer
