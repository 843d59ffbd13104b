#pragma once

#include <string>

namespace rt {

// The source tree that this program was built from. Tests and development tools read tables and art there.
std::string sourceFolder();

}  // namespace rt
