/*
 * Holds a Cairo image surface, made empty or from a PNG file, lays others on it and encodes it as
 * PNG or WebP. Both ways of making one end in the private constructor, which checks the surface.
 * Copies of a canvas share its pixels.
 */
#include "tools/pictures/Canvas.h"

#include <cairo.h>
#include <webp/encode.h>

#include <cstdint>
#include <stdexcept>
#include <vector>

namespace korvale::pictures {

// Cairo reports failure by a surface in an error state, not by null, so the status has to be asked
// for.
Canvas::Canvas(std::shared_ptr<_cairo_surface> surface) : surface_(std::move(surface)) {
    if (const cairo_status_t status = cairo_surface_status(surface_.get()))
        throw std::runtime_error(cairo_status_to_string(status));
}

Canvas::Canvas(int width, int height)
    : Canvas(std::shared_ptr<_cairo_surface>(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height),
                                             cairo_surface_destroy)) {}

Canvas Canvas::fromPng(const std::filesystem::path& file) {
    return Canvas(
        std::shared_ptr<_cairo_surface>(cairo_image_surface_create_from_png(file.c_str()), cairo_surface_destroy));
}

int Canvas::width() const {
    return cairo_image_surface_get_width(surface_.get());
}
int Canvas::height() const {
    return cairo_image_surface_get_height(surface_.get());
}

// The point is where the top left corner of the picture goes. Transparent pixels let what is below
// show through, and what sticks out is cut off.
void Canvas::lay(const Canvas& picture, int x, int y) {
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(surface_.get()), cairo_destroy);
    cairo_set_source_surface(cairo.get(), picture.surface_.get(), x, y);
    cairo_paint(cairo.get());
}

std::string Canvas::png() const {
    std::string out;
    // Cairo calls this for each piece of the file. It captures nothing, so that it converts to a C
    // function pointer; the string comes in through `to`.
    const auto append = [](void* to, const unsigned char* data, unsigned int length) {
        static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(data), length);
        return CAIRO_STATUS_SUCCESS;
    };
    if (const cairo_status_t status = cairo_surface_write_to_png_stream(surface_.get(), append, &out))
        throw std::runtime_error(cairo_status_to_string(status));
    return out;
}

std::string Canvas::webp() const {
    // Finishes pending drawing before the memory is read directly.
    cairo_surface_flush(surface_.get());
    const unsigned char* rows = cairo_image_surface_get_data(surface_.get());
    // In bytes; may be more than four per pixel, so rows are found by it and not by the width.
    const int stride = cairo_image_surface_get_stride(surface_.get());
    // Colours are premultiplied here, and plain in the file.
    std::vector<std::uint8_t> plain;
    plain.reserve(std::size_t(width()) * std::size_t(height()) * 4);
    for (int y = 0; y < height(); ++y) {
        const auto* row = reinterpret_cast<const std::uint32_t*>(rows + std::ptrdiff_t(y) * stride);
        for (int x = 0; x < width(); ++x) {
            const std::uint32_t pixel = row[x], alpha = pixel >> 24;
            // Divides by alpha with rounding: 64 at alpha 128 gives (64 * 255 + 64) / 128 = 128.
            // Alpha 0 would divide by zero.
            for (const int shift : {16, 8, 0})
                plain.push_back(alpha == 0 ? 0 : std::uint8_t(((pixel >> shift & 255) * 255 + alpha / 2) / alpha));
            plain.push_back(std::uint8_t(alpha));
        }
    }
    std::uint8_t* data = nullptr;
    const std::size_t size = WebPEncodeLosslessRGBA(plain.data(), width(), height(), width() * 4, &data);
    // Takes the buffer before the check, so that it is freed on each way out.
    const std::unique_ptr<std::uint8_t, decltype(&WebPFree)> owner(data, WebPFree);
    if (size == 0) throw std::runtime_error("a picture can't be written as WebP");
    return {reinterpret_cast<const char*>(data), size};
}

}  // namespace korvale::pictures
