/*
 * Builds an OpenSSL public key from a modulus and an exponent, given as bytes or as Base64, and
 * encrypts bytes or text with it. The text variants convert their input and output and leave the
 * work to the byte variants. The key is an opaque shared pointer, so callers need no OpenSSL
 * headers.
 */
#include "protocol/CrytoUtils.h"

#include "runtime/base/Base64.h"
#include "runtime/base/Bytes.h"
#include "runtime/files/Folder.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>

#include <stdexcept>

namespace korvale {
namespace {

// Takes the OpenSSL function as a template argument, so the deleter has no state.
template <auto Free>
struct FreedBy {
    template <class T>
    void operator()(T* object) const {
        Free(object);
    }
};
using Number = std::unique_ptr<BIGNUM, FreedBy<BN_free>>;
using Builder = std::unique_ptr<OSSL_PARAM_BLD, FreedBy<OSSL_PARAM_BLD_free>>;
using Params = std::unique_ptr<OSSL_PARAM, FreedBy<OSSL_PARAM_free>>;
using Context = std::unique_ptr<EVP_PKEY_CTX, FreedBy<EVP_PKEY_CTX_free>>;

void require(bool holds, const char* otherwise) {
    if (!holds) throw std::runtime_error(otherwise);
}

std::string decoded(std::string_view base64) {
    auto bytes = rt::fromBase64(base64);
    require(bytes.has_value(), "the RSA key is no Base64");
    return std::move(*bytes);
}

}  // namespace

CrytoUtils::RsaKey CrytoUtils::generateRsaKey(std::string_view modulusBase64, std::string_view exponentBase64) {
    const std::string modulus = decoded(modulusBase64), exponent = decoded(exponentBase64);
    return generateRsaKey(rt::dataOf(modulus), rt::dataOf(exponent));
}

CrytoUtils::RsaKey CrytoUtils::generateRsaKey(std::span<const std::uint8_t> modulus,
                                              std::span<const std::uint8_t> exponent) {
    // The bytes are read as an unsigned number, highest byte first: 01 00 01 becomes 65537.
    const Number n(BN_bin2bn(modulus.data(), int(modulus.size()), nullptr));
    const Number e(BN_bin2bn(exponent.data(), int(exponent.size()), nullptr));
    const Builder builder(OSSL_PARAM_BLD_new());
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, n.get());
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_E, e.get());
    // The builder only refers to the two numbers until this call copies them, so `n` and `e` must
    // live at least until here.
    const Params params(OSSL_PARAM_BLD_to_param(builder.get()));
    const Context context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY* key = nullptr;
    require(EVP_PKEY_fromdata_init(context.get()) > 0 &&
                EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_PUBLIC_KEY, params.get()) > 0,
            "this is no RSA key");
    // The deleter restores the type that shared_ptr<void> has lost.
    return {key, [](void* k) { EVP_PKEY_free(static_cast<EVP_PKEY*>(k)); }};
}

std::vector<std::uint8_t> CrytoUtils::rsaEncry(const RsaKey& key, std::span<const std::uint8_t> bytes) {
    const Context context(EVP_PKEY_CTX_new(static_cast<EVP_PKEY*>(key.get()), nullptr));
    // This is the upper limit of the output; the encryption then sets `size` to the length
    // written. With a 2048-bit key it is 256 bytes, of which the padding needs at least 11, so
    // `bytes` may have up to 245.
    std::vector<std::uint8_t> out(std::size_t(EVP_PKEY_get_size(static_cast<EVP_PKEY*>(key.get()))));
    std::size_t size = out.size();
    require(EVP_PKEY_encrypt_init(context.get()) > 0 &&
                EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) > 0 &&
                EVP_PKEY_encrypt(context.get(), out.data(), &size, bytes.data(), bytes.size()) > 0,
            "the text can't be encrypted with this key");
    out.resize(size);
    return out;
}

std::string CrytoUtils::rsaEncry(const RsaKey& key, std::string_view text) {
    rt::Bytes bytes;
    // The two bytes of length count towards the key's limit, so 243 of those 245 bytes remain for
    // the text.
    bytes.writeText16(text);
    return rt::toBase64(rt::textOf(rsaEncry(key, bytes.span())));
}

}  // namespace korvale
