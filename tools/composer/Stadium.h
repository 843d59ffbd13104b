#pragma once

#include "tools/composer/Instruments.h"

namespace korvale::composer {

// What is heard in a stadium. Nobody was recorded: the crowd is some sixty throats, worked out one by one.
Tape murmur();              // under everything; it runs into its next start
Tape ambience(int number);  // 2 to 6: calls, clapping, drums, a song, a wave of ohs
Tape scream();              // an attack comes near the goal
Tape cheer();               // a goal
Tape shot(int number);      // 1 to 3: a boot and a ball

}  // namespace korvale::composer
