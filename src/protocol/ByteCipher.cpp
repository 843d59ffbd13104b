/*
 * Ciphers bytes in place, chaining each byte to the ciphered one before it, and computes the FSM
 * sequence.
 */
#include "protocol/ByteCipher.h"

namespace korvale {

// Overwrites the key byte it uses, so the changes carry over into the next call.
std::uint8_t ByteCipher::keyByte(std::size_t i, std::uint8_t cipheredBefore) {
    std::uint8_t& byte = key_[i % key_.size()];
    if (i > 0) byte = std::uint8_t((byte + cipheredBefore) ^ i);
    return byte;
}

void ByteCipher::encipher(std::span<std::uint8_t> bytes) {
    std::uint8_t before = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i)
        before = bytes[i] = std::uint8_t((bytes[i] ^ keyByte(i, before)) + before);
}

void ByteCipher::decipher(std::span<std::uint8_t> bytes) {
    std::uint8_t before = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        // Saved before it is overwritten, because the next step needs the ciphered value.
        const std::uint8_t ciphered = bytes[i];
        bytes[i] = std::uint8_t((ciphered - before) ^ keyByte(i, before));
        before = ciphered;
    }
}

void FSM::setup(std::int32_t adder, std::int32_t multiper) {
    adder_ = adder;
    multiper_ = multiper;
    updateState();
}

// With state 0, adder 5 and multiplier 3, ~0 + 5 wraps to 4, and the new state is 12.
std::int32_t FSM::updateState() {
    // Unsigned, because signed overflow is undefined.
    const auto next = (~std::uint32_t(state_) + std::uint32_t(adder_)) * std::uint32_t(multiper_);
    state_ = std::int32_t(next);
    return state_ ^= state_ >> 16;
}

}  // namespace korvale
