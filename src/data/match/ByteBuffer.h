#pragma once

#include "runtime/base/Bytes.h"

#include <cstdint>

namespace korvale {

// A byte buffer that can also be read and written bit by bit, the most significant bit first.
class ByteBuffer : public rt::Bytes {
public:
    using Bytes::Bytes;

    void writeBit(bool bit) {
        bits_ = bits_ << 1 | unsigned(bit);
        if (++count_ == 8) flush();
    }
    void writeBits(std::uint32_t value, int count) {
        while (count-- > 0) writeBit(value >> count & 1);
    }
    // Pads the last byte with zeros.
    void flush() {
        if (count_ > 0) writeU8(std::uint8_t(bits_ << (8 - count_)));
        resetBits();
    }
    void resetBits() { bits_ = 0, count_ = 0; }

    std::uint32_t readBit() {
        if (count_ == 0) bits_ = readU8(), count_ = 8;
        return bits_ >> --count_ & 1;
    }
    std::uint32_t readBits(int count) {
        std::uint32_t value = 0;
        while (count-- > 0) value = value << 1 | readBit();
        return value;
    }

private:
    unsigned bits_ = 0;
    int count_ = 0;  // pending bits
};

}  // namespace korvale
