#pragma once

#include "server/world/Battles.h"

namespace korvale::server {

// For a match that hardly anybody will watch: just id and goals. Its course is worked out when somebody asks for it.
Result settle(Game& game, const Side& home, const Side& away);

}  // namespace korvale::server
