#pragma once

#include "tools/composer/Tape.h"

namespace korvale::composer {

// The music of the screens: seven parts in a ring, calm enough to hear it for an hour.
Tape music();

}  // namespace korvale::composer
