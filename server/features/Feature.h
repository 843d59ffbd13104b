#pragma once

#include "server/rules/Belongings.h"
#include "server/world/Game.h"
#include "server/world/Refusal.h"
#include "server/world/Replies.h"
#include "server/world/Visit.h"

namespace korvale::server {

// One thing that the server plays, and all that its file needs: see docs/server.md. It adds itself at the start.
struct Feature {
    explicit Feature(void (*add)(Replies&));
};

}  // namespace korvale::server
