#pragma once

#include "server/Belongings.h"
#include "server/Game.h"
#include "server/Refusal.h"
#include "server/Replies.h"
#include "server/Visit.h"

namespace korvale::server {

// One thing that the server plays, and all that its file needs: see docs/server.md. It adds itself at the start.
struct Feature {
    explicit Feature(void (*add)(Replies&));
};

}  // namespace korvale::server
