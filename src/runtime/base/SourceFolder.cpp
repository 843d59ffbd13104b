#include "runtime/base/SourceFolder.h"

namespace rt {

// The only file that is compiled with the path, so that checkouts share the compiler's cache for all others.
std::string sourceFolder() {
    return KORVALE_SOURCE_DIR;
}

}  // namespace rt
