#pragma once

#include <string>

namespace rt {

// The checkout that this program was built from: tests and development tools find tables and art there.
std::string sourceFolder();

}  // namespace rt
