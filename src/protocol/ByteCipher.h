#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace korvale {

// A stream cipher that works in place. Its key changes with every byte, so both ends must process the same frames in
// the same order. The current server doesn't use it.
class ByteCipher {
public:
    using Key = std::array<std::uint8_t, 8>;

    explicit ByteCipher(const Key& key) : key_(key) {}
    const Key& key() const { return key_; }

    void encipher(std::span<std::uint8_t> bytes);
    void decipher(std::span<std::uint8_t> bytes);

private:
    std::uint8_t keyByte(std::size_t i, std::uint8_t cipheredBefore);

    Key key_;
};

// A pseudo-random sequence that both ends of a connection can compute.
class FSM {
public:
    void setup(std::int32_t adder, std::int32_t multiper);
    void reset() { state_ = 0; }
    std::int32_t updateState();
    std::int32_t getState() const { return state_; }

private:
    std::int32_t state_ = 0, adder_ = 0, multiper_ = 0;
};

}  // namespace korvale
