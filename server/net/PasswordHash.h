#pragma once

#include <cstddef>
#include <string>

namespace korvale::server {

// A salted password hash (scrypt).
struct PasswordHash {
    std::string salt, hash;

    static PasswordHash of(const std::string& password);
    bool matches(const std::string& password) const;
    bool empty() const { return hash.empty(); }
};

std::string randomHex(std::size_t bytes);  // cryptographically secure

}  // namespace korvale::server
