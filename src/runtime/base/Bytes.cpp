/*
 * Reads and writes numbers, text and raw spans at one position in a byte vector. Reads check how
 * much is left before they move the position. Writes overwrite from the position on and lengthen
 * the vector only where they pass its end.
 */
#include "runtime/base/Bytes.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>

namespace rt {

static_assert(std::endian::native == std::endian::little);

template <class T>
T Bytes::read() {
    if (left() < sizeof(T)) throw EndOfData();
    std::array<std::uint8_t, sizeof(T)> raw;
    std::memcpy(raw.data(), data_.data() + position_, sizeof(T));
    // The static_assert makes the host little-endian, so only big-endian data needs turning:
    // 0x1234 stored as 12 34 becomes 34 12 before the cast.
    if (order == ByteOrder::Big) std::reverse(raw.begin(), raw.end());
    position_ += sizeof(T);
    return std::bit_cast<T>(raw);
}

template <class T>
void Bytes::write(T value) {
    auto raw = std::bit_cast<std::array<std::uint8_t, sizeof(T)>>(value);
    if (order == ByteOrder::Big) std::reverse(raw.begin(), raw.end());
    writeSpan(raw);
}

// The template bodies are visible only in this file, so each type that the header's inline methods
// use needs an instantiation here, or linking fails.
template std::uint8_t Bytes::read();
template std::int8_t Bytes::read();
template std::uint16_t Bytes::read();
template std::int16_t Bytes::read();
template std::uint32_t Bytes::read();
template std::int32_t Bytes::read();
template float Bytes::read();
template double Bytes::read();
template void Bytes::write(std::uint8_t);
template void Bytes::write(std::uint16_t);
template void Bytes::write(std::uint32_t);
template void Bytes::write(std::int32_t);
template void Bytes::write(float);
template void Bytes::write(double);

void Bytes::resize(std::size_t size) {
    data_.resize(size);
    position_ = std::min(position_, size);
}

void Bytes::dropRead() {
    data_.erase(data_.begin(), data_.begin() + std::ptrdiff_t(position_));
    position_ = 0;
}

std::span<const std::uint8_t> Bytes::readSpan(std::size_t count) {
    if (left() < count) throw EndOfData();
    const auto out = span().subspan(position_, count);
    position_ += count;
    return out;
}

std::string Bytes::readText(std::size_t bytes) {
    const auto raw = readSpan(bytes);
    return {raw.begin(), raw.end()};
}

void Bytes::writeSpan(std::span<const std::uint8_t> data) {
    // With 10 bytes and the position at 8, writing 5 bytes grows the vector to 13.
    if (left() < data.size()) data_.resize(position_ + data.size());
    // An empty span may hold a null pointer, which memcpy must not get.
    if (!data.empty()) std::memcpy(data_.data() + position_, data.data(), data.size());
    position_ += data.size();
}

void Bytes::writeText(std::string_view text) {
    writeSpan({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

void Bytes::writeText16(std::string_view text) {
    // Checked before the length is written, so a text that is refused leaves the buffer unchanged.
    if (text.size() > 0xFFFF) throw std::length_error("text is too long for a 16-bit length");
    writeU16(std::uint16_t(text.size()));
    writeText(text);
}

}  // namespace rt
