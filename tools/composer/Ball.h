#pragma once

#include "tools/composer/StereoLoop.h"

namespace korvale::composer {

// Which part of the foot meets the ball: it gives way, its skin and the air in it answer, then the stands.
StereoLoop inside();
StereoLoop instep();
StereoLoop lifted();

// A button: a ball touched with the sole, on the keynote of the music.
StereoLoop click();

}  // namespace korvale::composer
