#pragma once

#include "server/world/RequestContext.h"

#include <cstddef>
#include <string>

namespace korvale::server {

// Gives the account a name; throws Refusal for one that is unfit, forbidden or taken.
void setName(RequestContext& visit, const std::string& name, std::size_t longest);

}  // namespace korvale::server
