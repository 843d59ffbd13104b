/*
 * Hashes passwords with scrypt and checks a password by hashing it again with the stored salt.
 * Salt and hash are kept as lowercase hex text.
 */
#include "server/net/PasswordHash.h"

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>

namespace korvale::server {
namespace {

std::string hex(const std::string& bytes) {
    std::string text;
    for (const unsigned char c : bytes) text += fmt::format("{:02x}", c);
    return text;
}

std::string hashed(const std::string& password, const std::string& salt) {
    std::string key(32, '\0');
    // The salt goes in as its hex text, not decoded. The costs are not stored with the hash, so
    // changing them makes existing hashes fail to match.
    if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                       salt.size(), 4096, 8, 1, 0, reinterpret_cast<unsigned char*>(key.data()), key.size()) != 1)
        throw std::runtime_error("password not hashed");
    return hex(key);
}

}  // namespace

std::string randomHex(std::size_t bytes) {
    std::string data(bytes, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(data.data()), int(bytes)) != 1)
        throw std::runtime_error("no random bytes");
    return hex(data);
}

PasswordHash PasswordHash::of(const std::string& password) {
    const std::string salt = randomHex(16);
    return {salt, hashed(password, salt)};
}

bool PasswordHash::matches(const std::string& password) const {
    const std::string other = hashed(password, salt);
    // CRYPTO_memcmp takes the same time wherever the texts differ, but needs equal lengths. An
    // empty stored hash matches no password.
    return other.size() == hash.size() && CRYPTO_memcmp(other.data(), hash.data(), hash.size()) == 0;
}

}  // namespace korvale::server
