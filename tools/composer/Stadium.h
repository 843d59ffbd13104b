#pragma once

#include "tools/composer/StereoLoop.h"

namespace korvale::composer {

// Synthesised sounds of a crowd: single voices nearby, filtered noise for the distance, and reverb for both.
StereoLoop murmur();  // the background sound, which loops seamlessly
StereoLoop calls();
StereoLoop clapsInStep();
StereoLoop drumAndHey();
StereoLoop song();
StereoLoop applause();
StereoLoop scream();  // an attack near the goal
StereoLoop cheer();   // a goal

}  // namespace korvale::composer
