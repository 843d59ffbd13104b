/*
 * Turns short secrets into printable text and back with AES-256-GCM, using a key that a callback
 * supplies for each operation. A sealed text is the prefix followed by the Base64 form of nonce,
 * tag and ciphertext; seal() and open() must agree on this order. Failures give an empty result,
 * not an exception.
 */
#include "runtime/system/Vault.h"

#include "runtime/base/Base64.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

namespace rt {
namespace {

constexpr std::string_view prefix = "sealed:";
// A secret of 5 bytes packs into 12 + 16 + 5 = 33 bytes, so 44 characters of Base64 follow the
// prefix.
constexpr std::size_t keySize = 32, nonceSize = 12, tagSize = 16;

unsigned char* bytes(std::string& text, std::size_t at = 0) {
    return reinterpret_cast<unsigned char*>(text.data() + at);
}

// Encrypts or decrypts `text` in place with AES-256-GCM. Writes the tag, or verifies it.
bool cipher(bool sealing, const Data& key, std::string& nonce, std::string& text, std::string& tag) {
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    EVP_CIPHER_CTX* c = context.get();
    int written = 0;
    const int length = int(text.size());
    if (!c || EVP_CipherInit_ex(c, EVP_aes_256_gcm(), nullptr, key.data(), bytes(nonce), sealing) != 1) return false;
    if (EVP_CipherUpdate(c, bytes(text), &written, bytes(text), length) != 1) return false;
    // The final call compares the tag, so it must be set before. When sealing, the tag exists only
    // after that call.
    if (!sealing && EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_SET_TAG, int(tagSize), tag.data()) != 1) return false;
    if (EVP_CipherFinal_ex(c, bytes(text, text.size()), &written) != 1) return false;
    return !sealing || EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_GET_TAG, int(tagSize), tag.data()) == 1;
}

}  // namespace

DeviceKey keyFile(Folder folder) {
    return [folder = std::move(folder)]() -> std::optional<Data> {
        constexpr std::string_view name = "device.key";
        if (auto key = folder.read(name); key && key->size() == keySize) return key;
        Data fresh(keySize);
        if (RAND_bytes(fresh.data(), int(keySize)) != 1 || !folder.writePrivate(name, fresh)) return {};
        return folder.read(name);  // another process may have written a key meanwhile
    };
}

bool Vault::isSealed(std::string_view text) {
    return text.starts_with(prefix);
}

std::optional<std::string> Vault::seal(std::string_view secret) const {
    const auto key = key_();
    std::string nonce(nonceSize, '\0'), text(secret), tag(tagSize, '\0');
    // GCM must not use a nonce twice with one key, so each call draws a new one. Sealing the same
    // secret again thus gives another text.
    if (!key || RAND_bytes(bytes(nonce), int(nonceSize)) != 1 || !cipher(true, *key, nonce, text, tag)) return {};
    return std::string(prefix) + toBase64(nonce + tag + text);
}

std::optional<std::string> Vault::open(std::string_view sealed) const {
    if (!isSealed(sealed)) return {};
    const auto packed = fromBase64(sealed.substr(prefix.size()));
    // Below 28 bytes there is no room for nonce and tag, and the last substr() would throw.
    if (!packed || packed->size() < nonceSize + tagSize) return {};
    const auto key = key_();
    std::string nonce = packed->substr(0, nonceSize), tag = packed->substr(nonceSize, tagSize),
                text = packed->substr(nonceSize + tagSize);
    if (!key || !cipher(false, *key, nonce, text, tag)) return {};
    return text;
}

}  // namespace rt
