#include "server/pictures/Pictures.h"

#include <fmt/format.h>
#include <librsvg/rsvg.h>

#include <fstream>
#include <iterator>
#include <stdexcept>

namespace korvale::server {
namespace {

template <auto Free>
struct With {
    template <class T>
    void operator()(T* p) const {
        Free(p);
    }
};

std::string rasterise(const std::string& svg, int width, int height) {
    GError* error = nullptr;
    std::unique_ptr<RsvgHandle, With<g_object_unref>> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    std::unique_ptr<cairo_surface_t, With<cairo_surface_destroy>> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    std::unique_ptr<cairo_t, With<cairo_destroy>> cairo(cairo_create(surface.get()));
    const RsvgRectangle all{0, 0, double(width), double(height)};
    if (!handle || !rsvg_handle_render_document(handle.get(), cairo.get(), &all, &error)) {
        const std::string what = error ? error->message : "unknown";
        g_clear_error(&error);
        throw std::runtime_error("picture not drawn: " + what);
    }
    std::string png;
    const auto append = [](void* out, const unsigned char* data, unsigned int length) {
        static_cast<std::string*>(out)->append(reinterpret_cast<const char*>(data), length);
        return CAIRO_STATUS_SUCCESS;
    };
    if (cairo_surface_write_to_png_stream(surface.get(), append, &png) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("picture not written");
    return png;
}

}  // namespace

Pictures::Pictures(const std::filesystem::path& parts) {
    std::ifstream file(parts, std::ios::binary);
    const std::string text(std::istreambuf_iterator<char>(file), {});
    const std::size_t from = text.find("<defs>"), to = text.find("</defs>");
    if (from == std::string::npos || to == std::string::npos)
        throw std::runtime_error("no picture parts in " + parts.string());
    parts_ = text.substr(from, to + 7 - from);
}

Picture Pictures::draw(const std::string& path, int scale) {
    {
        std::lock_guard lock(mutex_);
        if (const auto found = drawn_.find({path, scale}); found != drawn_.end()) return found->second;
    }
    const Drawing drawing = compose(path);
    if (drawing.elements.empty()) return nullptr;
    const int width = drawing.width * scale, height = drawing.height * scale;
    const std::string svg =
        fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}" viewBox="{}">{}{}</svg>)", width,
                    height, drawing.box, parts_, drawing.elements);
    Picture picture = std::make_shared<const std::string>(rasterise(svg, width, height));

    std::lock_guard lock(mutex_);
    if (drawn_.size() >= 4096) drawn_.clear();  // paths come from outside
    return drawn_.emplace(std::pair(path, scale), std::move(picture)).first->second;
}

}  // namespace korvale::server
