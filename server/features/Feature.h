#pragma once

// What nearly every feature needs; see docs/server.md.
#include "server/rules/Inventory.h"
#include "server/world/Game.h"
#include "server/world/HandlerRegistry.h"
#include "server/world/Refusal.h"
#include "server/world/RequestContext.h"
