/*
 * Reads PNG, JPEG and WebP through libpng, TurboJPEG and libwebp, and writes PNG. kindOf() picks
 * the format by the first bytes of the file, and its table entry supplies one function for the
 * size and one for the pixels. Callers ask for the size first, allocate a buffer to match and then
 * have it filled. Formats with transparency are premultiplied after decoding, and writePng()
 * reverses that. Errors of the libraries become exceptions, so small wrapper types release the
 * decoders.
 */
#include "runtime/display/ImageFile.h"

#include "runtime/display/Image.h"

#include <fmt/format.h>
#include <png.h>
#include <turbojpeg.h>
#include <webp/decode.h>

#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>

namespace rt {
namespace {

using File = std::span<const std::uint8_t>;

[[noreturn]] void fail(std::string_view kind, std::string_view why) {
    throw std::runtime_error("bad " + std::string(kind) + " picture: " + std::string(why));
}

// The constructor reads the header, so width and height are known afterwards. libpng goes on
// reading from `file`, which must outlive this object.
struct Png : png_image {
    explicit Png(File file) : png_image{} {
        version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(this, file.data(), file.size())) fail("PNG", message);
    }
    ~Png() { png_image_free(this); }
};

struct Jpeg {
    tjhandle handle = tjInitDecompress();
    ImageSize size;

    explicit Jpeg(File file) {
        int sampling = 0, space = 0;
        if (tjDecompressHeader3(handle, file.data(), file.size(), &size.width, &size.height, &sampling, &space) != 0) {
            // The text belongs to the decoder, so it is copied before the handle is destroyed.
            // That has to be done by hand, because the destructor doesn't run when a constructor
            // throws.
            const std::string why = tjGetErrorStr2(handle);
            tjDestroy(handle);
            fail("JPEG", why);
        }
    }
    ~Jpeg() { tjDestroy(handle); }
};

ImageSize pngSize(File file) {
    const Png png(file);
    return {int(png.width), int(png.height)};
}

void readPng(File file, std::span<std::uint8_t> pixels) {
    Png png(file);
    // Makes libpng convert palettes, greyscale and 16-bit channels to four bytes per pixel. The
    // row stride of 0 below means rows without gaps.
    png.format = PNG_FORMAT_RGBA;
    if (!png_image_finish_read(&png, nullptr, pixels.data(), 0, nullptr)) fail("PNG", png.message);
    premultiply(pixels);
}

ImageSize jpegSize(File file) {
    return Jpeg(file).size;
}

void readJpeg(File file, std::span<std::uint8_t> pixels) {
    const Jpeg jpeg(file);
    // TurboJPEG sets alpha to 255 in this pixel format, so there is nothing to premultiply. It
    // returns an error for mere warnings too.
    if (tjDecompress2(jpeg.handle, file.data(), file.size(), pixels.data(), jpeg.size.width, 0, jpeg.size.height,
                      TJPF_RGBA, 0) == 0)
        return;
    // Most warnings still give a complete image, but not that of a truncated file.
    const std::string_view why = tjGetErrorStr2(jpeg.handle);
    // Truncation is recognised by the wording of the library's message, as its error code is that
    // of a warning.
    if (tjGetErrorCode(jpeg.handle) == TJERR_FATAL || why.find("Premature") != why.npos) fail("JPEG", why);
}

ImageSize webpSize(File file) {
    ImageSize size;
    if (!WebPGetInfo(file.data(), file.size(), &size.width, &size.height)) fail("WebP", "broken header");
    return size;
}

void readWebp(File file, std::span<std::uint8_t> pixels) {
    const ImageSize size = webpSize(file);
    // libwebp gets the buffer size and refuses to decode if the picture doesn't fit.
    if (!WebPDecodeRGBAInto(file.data(), file.size(), pixels.data(), pixels.size(), size.width * 4))
        fail("WebP", "broken or cut off");
    premultiply(pixels);
}

struct Kind {
    std::string_view start;
    ImageSize (*size)(File);
    void (*read)(File, std::span<std::uint8_t>);
};

const Kind& kindOf(File file) {
    // No start is the beginning of another, so the order doesn't matter. RIFF also begins other
    // files, such as WAV; webpSize() rejects those.
    static constexpr Kind kinds[] = {
        {"\x89PNG", pngSize, readPng}, {"\xFF\xD8\xFF", jpegSize, readJpeg}, {"RIFF", webpSize, readWebp}};
    const std::string_view text(reinterpret_cast<const char*>(file.data()), file.size());
    for (const Kind& kind : kinds)
        if (text.starts_with(kind.start)) return kind;
    throw std::runtime_error(file.empty() ? "empty picture file" : "picture is neither PNG, JPEG nor WebP");
}

}  // namespace

void premultiply(std::span<std::uint8_t> pixels) {
    // The size must be a multiple of 4. Products are rounded to the nearest integer: 200 with
    // alpha 128 becomes 100.
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        if (alpha == 0)  // shortcut: most pixels that aren't opaque are clear
            pixels[i] = pixels[i + 1] = pixels[i + 2] = 0;
        else
            for (std::size_t c = i; c < i + 3; ++c) pixels[c] = std::uint8_t((pixels[c] * alpha + 127) / 255);
    }
}

ImageSize imageFileSize(File file) {
    const ImageSize size = kindOf(file).size(file);
    // Checked before callers allocate a buffer, since a small file can claim huge dimensions. 64
    // bits keep the product from overflowing.
    if (size.width < 1 || size.height < 1 || std::int64_t(size.width) * size.height > Image::maxPixels)
        throw std::runtime_error(fmt::format("invalid image size {} x {}", size.width, size.height));
    return size;
}

void readImageFile(File file, std::span<std::uint8_t> pixels) {
    const ImageSize size = imageFileSize(file);
    // The PNG and JPEG decoders aren't told the length of the buffer and would write past a
    // shorter one. A mismatch is the caller's mistake, hence another exception type than for bad
    // files.
    if (pixels.size() != std::size_t(size.width) * size.height * 4)
        throw std::logic_error("wrong buffer size for the image");
    kindOf(file).read(file, pixels);
}

std::vector<std::uint8_t> writePng(std::span<const std::uint8_t> pixels, ImageSize size) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = size.width;
    png.height = size.height;
    png.flags = PNG_IMAGE_FLAG_FAST;
    // The number of bytes decides: for 2 x 2 pixels, 4 bytes are greyscale, and other lengths are
    // taken as RGBA, which needs 16.
    png.format = pixels.size() == std::size_t(size.width) * size.height ? PNG_FORMAT_GRAY : PNG_FORMAT_RGBA;

    // PNG stores colours that aren't multiplied by alpha, so a copy is divided by it. Rounding
    // loses a little: 200 with alpha 128 was kept as 100 and comes back as 199. Clear pixels are
    // skipped, which avoids dividing by 0.
    std::vector<std::uint8_t> straight(pixels.begin(), pixels.end());
    if (png.format == PNG_FORMAT_RGBA)
        for (std::size_t i = 0; i < straight.size(); i += 4)
            if (const unsigned alpha = straight[i + 3]; alpha > 0 && alpha < 255)
                for (std::size_t c = i; c < i + 3; ++c)
                    straight[c] = std::uint8_t(std::min(255u, (straight[c] * 255 + alpha / 2) / alpha));

    // An upper bound for the encoded size, so one call suffices; it sets `length` to the bytes
    // used, and the rest is cut off.
    std::vector<std::uint8_t> file(PNG_IMAGE_PNG_SIZE_MAX(png));
    png_alloc_size_t length = file.size();
    if (!png_image_write_to_memory(&png, file.data(), &length, 0, straight.data(), 0, nullptr))
        fail("PNG", png.message);
    file.resize(length);
    return file;
}

}  // namespace rt
