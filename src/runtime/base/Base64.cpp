/*
 * Converts between raw bytes and Base64 text with OpenSSL's block functions, sizing each result
 * from the length of the input.
 */
#include "runtime/base/Base64.h"

#include <openssl/evp.h>

namespace rt {

std::string toBase64(std::string_view bytes) {
    // Each started group of three bytes takes four characters: 4 bytes give (4 + 2) / 3 * 4 = 8.
    // The zero that EVP_EncodeBlock appends lands on the string's own terminator.
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                    int(bytes.size()));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return {};
    std::string bytes(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), int(text.size())) < 0)
        return {};
    // EVP_DecodeBlock decodes the padding to zero bytes.
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    return bytes.substr(0, bytes.size() - padding);
}

}  // namespace rt
