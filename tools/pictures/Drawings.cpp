/*
 * Joins the <defs> of several SVG files into one text and draws elements that refer to them. Each
 * drawing is a complete SVG document, built from that text and rendered by librsvg onto a new
 * canvas. Drawing only reads the shared text, so add() must not run at the same time.
 */
#include "tools/pictures/Drawings.h"

#include <librsvg/rsvg.h>

#include <fstream>
#include <iterator>
#include <set>
#include <stdexcept>

namespace korvale::pictures {

std::string readText(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("can't read " + file.string());
    return std::string(std::istreambuf_iterator<char>(in), {});
}

Drawings::Drawings(const std::filesystem::path& folder) {
    // A folder is listed in no certain order; the set sorts the files, so that the parts are
    // always joined alike.
    std::set<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".svg") files.insert(entry.path());
    for (const auto& file : files) add(file);
}

void Drawings::add(const std::filesystem::path& svg) {
    const std::string text = readText(svg);
    // The tag must be written exactly so, without attributes. Everything from the first opening to
    // the last closing tag is taken.
    const std::size_t from = text.find("<defs>"), to = text.rfind("</defs>");
    if (from == std::string::npos || to == std::string::npos) throw std::runtime_error("no <defs> in " + svg.string());
    // 6 is the length of "<defs>": in "<defs>ab</defs>" the closing tag is at 8, which leaves 8 -
    // 0 - 6 = 2 characters.
    parts_.append(text, from + 6, to - from - 6);
}

Canvas Drawings::draw(std::string_view elements, std::string_view box, int width, int height) const {
    std::string svg = "<svg xmlns='http://www.w3.org/2000/svg' font-family='WenQuanYi Micro Hei' viewBox='";
    svg.append(box).append("' width='" + std::to_string(width) + "' height='" + std::to_string(height) + "'><defs>");
    svg.append(parts_).append("</defs>").append(elements).append("</svg>");

    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, void (*)(void*)> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error), g_object_unref);
    Canvas canvas(width, height);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(canvas.surface()), cairo_destroy);
    const RsvgRectangle all{0, 0, double(width), double(height)};
    if (!handle || !rsvg_handle_render_document(handle.get(), cairo.get(), &all, &error)) {
        // Copies the message before the error that owns it is freed.
        const std::string what = error ? error->message : "unknown";
        g_clear_error(&error);
        throw std::runtime_error("picture not drawn: " + what);
    }
    return canvas;
}

}  // namespace korvale::pictures
