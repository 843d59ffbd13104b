#include "runtime/base/Inflate.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace rt {

std::vector<std::uint8_t> inflated(std::span<const std::uint8_t> packed, std::size_t most) {
    std::vector<std::uint8_t> out;
    uLongf size = 0;
    int result = Z_BUF_ERROR;
    for (auto room = std::max<std::size_t>(packed.size() * 4, 1024); result == Z_BUF_ERROR && room <= most; room *= 2) {
        out.resize(room);
        size = room;
        result = uncompress(out.data(), &size, packed.data(), packed.size());
    }
    if (result != Z_OK) throw std::runtime_error("packed data can't be inflated");
    out.resize(size);
    return out;
}

}  // namespace rt
