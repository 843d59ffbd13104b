#pragma once

#include "server/world/RequestContext.h"

namespace korvale::server {

// Fills an account so that every screen has something to show: currencies, all functions, a trained and equipped team,
// goods in all bags, half of the career won, and a club.
void enrich(RequestContext& context);

}  // namespace korvale::server
