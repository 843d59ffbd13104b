/*
 * Encodes an image as PNG in memory, then writes the file in one go, replacing an existing one.
 */
#include "runtime/gpu/Offscreen.h"

#include <fstream>
#include <stdexcept>

namespace rt::gpu {

void Offscreen::save(const Image& image, const std::string& pngFile) {
    const auto data = image.encodePng();
    std::ofstream file(pngFile, std::ios::binary);
    file.write(reinterpret_cast<const char*>(data.data()), std::streamsize(data.size()));
    // A failed opening or write just sets the stream's state, so one check after flushing covers
    // both.
    if (!file.flush()) throw std::runtime_error("can't write " + pngFile);
}

}  // namespace rt::gpu
