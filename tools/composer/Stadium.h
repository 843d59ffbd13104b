#pragma once

#include "tools/composer/Tape.h"

namespace korvale::composer {

// The crowd of a stadium. Nobody was recorded: near ones are throats, worked out one by one, those behind them noise
// of the same colour, and the stand echoes both.
Tape murmur();  // under everything; it runs into its next start
Tape calls();
Tape clapsInStep();
Tape drumAndHey();
Tape song();
Tape applause();
Tape scream();  // an attack comes near the goal
Tape cheer();   // a goal

}  // namespace korvale::composer
