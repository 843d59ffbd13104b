/*
 * Holds binary data that is read and written piece by piece through typed methods, which forward
 * to two private templates. Both directions share one position, so a caller must seek back before
 * reading what it has just written. The spans handed out point into the vector and don't outlive a
 * change of its memory.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

enum class ByteOrder { Big, Little };

struct EndOfData : std::runtime_error {
    EndOfData() : std::runtime_error("end of data") {}
};

// A growable buffer with one position for reading and writing. Reading past the end throws EndOfData.
class Bytes {
public:
    Bytes() = default;
    explicit Bytes(std::vector<std::uint8_t> data, ByteOrder byteOrder = ByteOrder::Big)
        : order(byteOrder), data_(std::move(data)) {}
    explicit Bytes(ByteOrder byteOrder) : order(byteOrder) {}

    // Looked up anew for each number, so it may change between two reads. It also applies to the
    // length in front of a 16-bit text, but not to spans or characters.
    ByteOrder order = ByteOrder::Big;

    std::size_t size() const { return data_.size(); }
    void resize(std::size_t size);  // truncates, or appends zeros; the position stays inside
    std::size_t position() const { return position_; }
    // A target past the end becomes the end: with 10 bytes, seek(12) goes to 10, and reading a
    // number there throws.
    void seek(std::size_t position) { position_ = position < size() ? position : size(); }
    // The subtraction is unsigned and relies on the position never exceeding the size, which is
    // why seek() and resize() limit it.
    std::size_t left() const { return size() - position_; }
    void clear() { data_.clear(), position_ = 0; }  // keeps the memory
    void dropRead();                                // deletes everything before the position

    // Indexes count from the start of the buffer, not from the position, and aren't checked.
    std::uint8_t& operator[](std::size_t i) { return data_[i]; }
    std::uint8_t operator[](std::size_t i) const { return data_[i]; }
    std::span<const std::uint8_t> span() const { return data_; }
    std::span<std::uint8_t> span() { return data_; }
    std::span<const std::uint8_t> rest() const { return span().subspan(position_); }
    // The comma operator resets the position before the vector is moved into the result, which
    // leaves an empty buffer with a matching position.
    std::vector<std::uint8_t> take() { return position_ = 0, std::move(data_); }

    std::uint8_t readU8() { return read<std::uint8_t>(); }
    std::int8_t readI8() { return read<std::int8_t>(); }
    std::uint16_t readU16() { return read<std::uint16_t>(); }
    std::int16_t readI16() { return read<std::int16_t>(); }
    std::uint32_t readU32() { return read<std::uint32_t>(); }
    std::int32_t readI32() { return read<std::int32_t>(); }
    float readF32() { return read<float>(); }
    double readF64() { return read<double>(); }
    std::span<const std::uint8_t> readSpan(std::size_t count);  // valid until the buffer changes
    std::string readText(std::size_t bytes);
    // The length counts bytes, not characters. If the text is cut short, EndOfData leaves the
    // position just after the length.
    std::string readText16() { return readText(readU16()); }  // 16-bit length, then UTF-8

    void writeU8(std::uint8_t v) { write(v); }
    void writeU16(std::uint16_t v) { write(v); }
    void writeU32(std::uint32_t v) { write(v); }
    void writeI32(std::int32_t v) { write(v); }
    void writeF32(float v) { write(v); }
    void writeF64(double v) { write(v); }
    void writeSpan(std::span<const std::uint8_t> data);
    void writeText(std::string_view text);
    void writeText16(std::string_view text);  // throws std::length_error above 65,535 bytes

private:
    template <class T>
    T read();
    template <class T>
    void write(T value);

    std::vector<std::uint8_t> data_;
    std::size_t position_ = 0;
};

}  // namespace rt
