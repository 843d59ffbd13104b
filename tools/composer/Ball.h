#pragma once

#include "tools/composer/StereoLoop.h"

namespace korvale::composer {

// Kicks with different parts of the foot: a thump, the resonance of the ball, and the echo of the stands.
StereoLoop inside();
StereoLoop instep();
StereoLoop lifted();

// The sound of buttons: a soft touch of the ball, tuned to the key of the music.
StereoLoop click();

}  // namespace korvale::composer
