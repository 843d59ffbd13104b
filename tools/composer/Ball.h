#pragma once

#include "tools/composer/Tape.h"

namespace korvale::composer {

// Which part of the foot meets the ball: it gives way, its skin and the air in it answer, then the stands.
Tape inside();
Tape instep();
Tape lifted();

// A button: a ball touched with the sole, on the keynote of the music.
Tape click();

}  // namespace korvale::composer
