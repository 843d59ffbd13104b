#pragma once

#include <cstddef>
#include <string>

namespace korvale::server {

// A password as it is kept: salted and hashed.
struct PasswordHash {
    std::string salt, hash;

    static PasswordHash of(const std::string& password);
    bool matches(const std::string& password) const;
    bool empty() const { return hash.empty(); }
};

std::string randomHex(std::size_t bytes);  // that nobody can guess

}  // namespace korvale::server
