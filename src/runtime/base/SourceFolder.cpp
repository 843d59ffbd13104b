#include "runtime/base/SourceFolder.h"

namespace rt {

// Only this file is compiled with the path, so that all others can share compiler cache entries between checkouts.
std::string sourceFolder() {
    return KORVALE_SOURCE_DIR;
}

}  // namespace rt
