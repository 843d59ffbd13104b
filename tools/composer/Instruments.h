#pragma once

#include "tools/composer/StereoLoop.h"

namespace korvale::composer {

// The instruments of the music. `f` is the pitch in hertz; a note is released after `seconds` and fades out.
Note piano(double f, double seconds);
Note marimba(double f);
Note reed(double f, double seconds);
Note strings(double f, double seconds);
Note bass(double f, double seconds);
Note drum();
Note snap(Dice& dice);
Note shaker(Dice& dice);
Note hand(Dice& dice);

}  // namespace korvale::composer
