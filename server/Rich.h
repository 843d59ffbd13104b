#pragma once

#include "server/world/RequestContext.h"

namespace korvale::server {

// Makes an account one with which every screen has something to show: full purses, all functions open, a trained
// and equipped eleven, some of everything in the bags, half of the career won, and a club.
void enrich(RequestContext& visit);

}  // namespace korvale::server
