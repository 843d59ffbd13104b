#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// RSA with a public key, PKCS #1 v1.5. Invalid keys and texts too long for the key throw std::runtime_error.
struct CrytoUtils {
    using RsaKey = std::shared_ptr<void>;

    static RsaKey generateRsaKey(std::string_view modulusBase64, std::string_view exponentBase64);
    static RsaKey generateRsaKey(std::span<const std::uint8_t> modulus, std::span<const std::uint8_t> exponent);

    static std::vector<std::uint8_t> rsaEncry(const RsaKey& key, std::span<const std::uint8_t> bytes);
    // Encrypts the text with a 16-bit length before it. Returns Base64.
    static std::string rsaEncry(const RsaKey& key, std::string_view text);
};

}  // namespace korvale
