#pragma once

// Includes what most features need; see docs/server.md.
#include "server/rules/Inventory.h"
#include "server/world/Game.h"
#include "server/world/HandlerRegistry.h"
#include "server/world/Refusal.h"
#include "server/world/RequestContext.h"
