#pragma once

#include "tools/composer/StereoLoop.h"

namespace korvale::composer {

// The background music of the screens: a calm loop of seven parts.
StereoLoop music();

}  // namespace korvale::composer
