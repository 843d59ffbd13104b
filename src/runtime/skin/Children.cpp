#include "runtime/skin/Children.h"

#include "runtime/base/Log.h"

namespace rt {

void Children::report(std::string_view path, bool otherKind) const {
    logError("skin {}: {}", skin_->name(),
             otherKind ? fmt::format("'{}' is of another kind", path) : fmt::format("no child '{}'", path));
}

}  // namespace rt
