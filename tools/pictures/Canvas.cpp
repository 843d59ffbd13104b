#include "tools/pictures/Canvas.h"

#include <cairo.h>

#include <stdexcept>

namespace korvale::pictures {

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

void Canvas::lay(const Canvas& picture, int x, int y) {
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(surface_.get()), cairo_destroy);
    cairo_set_source_surface(cairo.get(), picture.surface_.get(), x, y);
    cairo_paint(cairo.get());
}

std::string Canvas::png() const {
    std::string out;
    const auto append = [](void* to, const unsigned char* data, unsigned int length) {
        static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(data), length);
        return CAIRO_STATUS_SUCCESS;
    };
    if (const cairo_status_t status = cairo_surface_write_to_png_stream(surface_.get(), append, &out))
        throw std::runtime_error(cairo_status_to_string(status));
    return out;
}

}  // namespace korvale::pictures
