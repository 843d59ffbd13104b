/*
 * Decompresses zlib, gzip and Zstandard data in one call each, with a limit on the size of the
 * result. The zlib path enlarges its output until the stream ends, while the Zstandard path
 * allocates once, from the size stated in the frame.
 */
#include "runtime/base/Inflate.h"

#include <zlib.h>
#include <zstd.h>

#include <algorithm>
#include <memory>
#include <new>
#include <stdexcept>

namespace rt {

std::vector<std::uint8_t> inflated(std::span<const std::uint8_t> compressed, std::size_t maxSize) {
    constexpr int detectZlibOrGzip = 32;
    z_stream stream{};
    if (inflateInit2(&stream, MAX_WBITS + detectZlibOrGzip) != Z_OK) throw std::bad_alloc();
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
    stream.next_in = const_cast<Bytef*>(compressed.data());
    stream.avail_in = uInt(compressed.size());
    std::vector<std::uint8_t> out;
    int result = Z_OK;
    // 100 compressed bytes start with room for 1024, then 2048, 4096 and so on up to maxSize. A
    // stream that hasn't ended by then leaves the loop with Z_OK and is rejected below.
    for (auto capacity = std::max<std::size_t>(compressed.size() * 4, 1024); result == Z_OK && out.size() < maxSize;
         capacity *= 2) {
        out.resize(std::min(capacity, maxSize));
        // resize() may have moved the vector, so the pointer is derived again from the bytes
        // written so far.
        stream.next_out = out.data() + stream.total_out;
        stream.avail_out = uInt(out.size() - stream.total_out);
        result = inflate(&stream, Z_NO_FLUSH);
    }
    if (result != Z_STREAM_END) throw std::runtime_error("can't decompress zlib data");
    out.resize(stream.total_out);
    return out;
}

std::vector<std::uint8_t> unzstd(std::span<const std::uint8_t> compressed, std::size_t maxSize) {
    const auto size = ZSTD_getFrameContentSize(compressed.data(), compressed.size());  // errors are huge
    std::vector<std::uint8_t> out(size <= maxSize ? size : 0);
    // The buffer is empty if the size is unknown, invalid or above maxSize; a frame with empty
    // content throws as well.
    if (out.empty() || ZSTD_decompress(out.data(), out.size(), compressed.data(), compressed.size()) != out.size())
        throw std::runtime_error("can't decompress Zstandard data");
    return out;
}

}  // namespace rt
