#pragma once

#include "runtime/base/Current.h"
#include "runtime/files/Folder.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

// 32 random bytes that stay the same on this device; nothing where it can't keep any.
using DeviceKey = std::function<std::optional<Data>()>;

// The key as a file that only the user can read. It keeps secrets from whoever sees the files that hold them
// (a settings file that is shown, sent or synchronised) and from other users of the device. It doesn't keep them
// from programs that run as the same user, nor from whoever has a copy of the key file too.
DeviceKey keyFile(Folder folder);

// Seals short secrets (a remembered password), so that they can lie in ordinary files.
class Vault : public Current<Vault> {
public:
    explicit Vault(DeviceKey key) : key_(std::move(key)) {}

    // Nothing where the device has no key: then the secret must not be kept.
    std::optional<std::string> seal(std::string_view secret) const;
    // Nothing for a text that was not sealed with this device's key, or was changed since.
    std::optional<std::string> open(std::string_view sealed) const;
    // Whether a text looks sealed, to tell it from one that was written in the clear.
    static bool isSealed(std::string_view text);

private:
    DeviceKey key_;
};

inline Vault& vault() {
    return Vault::current();
}

}  // namespace rt
