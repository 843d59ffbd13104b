/*
 * Logs failed lookups of children with the skin's name, telling a wrong type from a missing path.
 */
#include "runtime/skin/Children.h"

#include "runtime/base/Log.h"

namespace rt {

void Children::report(std::string_view path, bool wrongType) const {
    logError("skin {}: {}", skin_->name(),
             wrongType ? fmt::format("'{}' has the wrong type", path) : fmt::format("no child '{}'", path));
}

}  // namespace rt
