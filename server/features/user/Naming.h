#pragma once

#include "server/world/RequestContext.h"

#include <cstddef>
#include <string>

namespace korvale::server {

// Sets the account's name; throws Refusal if it is invalid, forbidden or taken.
void setName(RequestContext& context, const std::string& name, std::size_t maxLength);

}  // namespace korvale::server
