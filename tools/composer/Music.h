#pragma once

#include "tools/composer/StereoLoop.h"

namespace korvale::composer {

// The music of the screens: seven parts in a ring, calm enough to hear it for an hour.
StereoLoop music();

}  // namespace korvale::composer
