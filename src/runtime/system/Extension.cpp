/*
 * Hands status reports of native extensions over to the frame thread, and creates extensions by
 * looking up their registered maker.
 */
#include "runtime/system/Extension.h"

namespace rt {

void Extension::report(std::string code, std::string level) {
    // The weak reference drops reports of an extension destroyed meanwhile.
    frames_.post([self = weak_from_this(), code = std::move(code), level = std::move(level)] {
        if (const auto extension = self.lock()) extension->status.emit(code, level);
    });
}

std::shared_ptr<Extension> Extensions::open(std::string_view id) const {
    const auto maker = makers_.find(id);
    std::shared_ptr<Extension> extension;
    if (maker != makers_.end()) guarded([&] { extension = maker->second(); });
    return extension;
}

}  // namespace rt
