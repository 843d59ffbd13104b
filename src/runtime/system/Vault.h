#pragma once

#include "runtime/base/Current.h"
#include "runtime/files/Folder.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

// Returns 32 random bytes that stay the same on this device; empty if it can't store any.
using DeviceKey = std::function<std::optional<Data>()>;

// Keeps the key in a file that only the user can read. This protects secrets in files that are shown, sent or
// synchronised, and from other users of the device. It doesn't protect them from programs of the same user, nor if the
// key file is copied too.
DeviceKey keyFile(Folder folder);

// Encrypts short secrets (e.g. a remembered password), so that they can be stored in ordinary files.
class Vault : public Current<Vault> {
public:
    explicit Vault(DeviceKey key) : key_(std::move(key)) {}

    // Empty if the device has no key; the secret must not be stored then.
    std::optional<std::string> seal(std::string_view secret) const;
    // Empty if the text was sealed with another key or has been changed.
    std::optional<std::string> open(std::string_view sealed) const;
    // Whether a text has the prefix of sealed texts. Others are plain text.
    static bool isSealed(std::string_view text);

private:
    DeviceKey key_;
};

inline Vault& vault() {
    return Vault::current();
}

}  // namespace rt
