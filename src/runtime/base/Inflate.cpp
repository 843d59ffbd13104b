#include "runtime/base/Inflate.h"

#include <zlib.h>
#include <zstd.h>

#include <algorithm>
#include <memory>
#include <new>
#include <stdexcept>

namespace rt {

std::vector<std::uint8_t> inflated(std::span<const std::uint8_t> packed, std::size_t most) {
    constexpr int eitherHeader = 32;
    z_stream stream{};
    if (inflateInit2(&stream, MAX_WBITS + eitherHeader) != Z_OK) throw std::bad_alloc();
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
    stream.next_in = const_cast<Bytef*>(packed.data());
    stream.avail_in = uInt(packed.size());
    std::vector<std::uint8_t> out;
    int result = Z_OK;
    for (auto room = std::max<std::size_t>(packed.size() * 4, 1024); result == Z_OK && out.size() < most; room *= 2) {
        out.resize(std::min(room, most));
        stream.next_out = out.data() + stream.total_out;
        stream.avail_out = uInt(out.size() - stream.total_out);
        result = inflate(&stream, Z_NO_FLUSH);
    }
    if (result != Z_STREAM_END) throw std::runtime_error("packed data can't be inflated");
    out.resize(stream.total_out);
    return out;
}

std::vector<std::uint8_t> unzstd(std::span<const std::uint8_t> packed, std::size_t most) {
    const auto size = ZSTD_getFrameContentSize(packed.data(), packed.size());  // huge when it tells none
    std::vector<std::uint8_t> out(size <= most ? size : 0);
    if (out.empty() || ZSTD_decompress(out.data(), out.size(), packed.data(), packed.size()) != out.size())
        throw std::runtime_error("packed data can't be unpacked");
    return out;
}

}  // namespace rt
