/*
 * Collects plain values as raw bytes and reads or overwrites them by byte offset. Offsets past the
 * end give zeros, change nothing or shorten the result. Spans from all() and part() point into the
 * buffer, so adding to the stream can invalidate them.
 */
#pragma once

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstring>
#include <span>
#include <type_traits>
#include <vector>

namespace korvale::tarn {

static_assert(std::endian::native == std::endian::little, "the GPU reads the batches in this byte order");

// A buffer of little-endian values. Clearing it keeps its memory.
class ByteStream {
public:
    std::size_t size() const { return bytes_.size(); }
    bool empty() const { return bytes_.empty(); }
    void clear() { bytes_.clear(); }
    std::span<const std::byte> all() const { return bytes_; }

    template <class T>
    requires std::is_trivially_copyable_v<T>
    void add(const T& value) { append(std::as_bytes(std::span(&value, 1))); }
    // `bytes` must not point into this same stream, as the vector may move its memory while
    // inserting.
    void append(std::span<const std::byte> bytes) { bytes_.insert(bytes_.end(), bytes.begin(), bytes.end()); }

    // Subtracts instead of adding, because `at + length` could wrap around for large offsets.
    bool holds(std::size_t at, std::size_t length) const { return at <= size() && length <= size() - at; }
    // Returns 0 beyond the end.
    template <class T>
    requires std::is_trivially_copyable_v<T> T read(std::size_t at)
    const {
        T value{};
        // Copied byte by byte, since offsets need not be aligned for T.
        if (holds(at, sizeof value)) std::memcpy(&value, bytes_.data() + at, sizeof value);
        return value;
    }
    template <class T>
    requires std::is_trivially_copyable_v<T>
    void set(std::size_t at, const T& value) {
        if (holds(at, sizeof value)) std::memcpy(bytes_.data() + at, &value, sizeof value);
    }
    // Truncated at the end of the stream.
    std::span<const std::byte> part(std::size_t at, std::size_t length) const {
        // Clamped first so that the subtraction below can't wrap. With 10 bytes, a part of 5 at 8
        // has 2 bytes.
        at = std::min(at, size());
        return std::span(bytes_).subspan(at, std::min(length, size() - at));
    }

private:
    std::vector<std::byte> bytes_;
};

}  // namespace korvale::tarn
