#pragma once

// What nearly every feature needs; see docs/server.md.
#include "server/rules/Belongings.h"
#include "server/world/Game.h"
#include "server/world/Refusal.h"
#include "server/world/Replies.h"
#include "server/world/Visit.h"
