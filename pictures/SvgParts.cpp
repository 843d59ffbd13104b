/*
 * Collects the children of <defs> from SVG files as separate texts and draws pictures that refer
 * to them by id. add() fills parts_ with the texts and places_ with the index for each id,
 * including ids nested inside a part. draw() has neededFor() gather just the parts in use, builds
 * a complete SVG document around them and renders it with librsvg onto a new Canvas.
 */
#include "pictures/SvgParts.h"

#include <librsvg/rsvg.h>
#include <pugixml.hpp>

#include <fstream>
#include <iterator>
#include <set>
#include <sstream>
#include <stdexcept>
#include <utility>

namespace korvale::pictures {

std::string readText(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("can't read " + file.string());
    return std::string(std::istreambuf_iterator<char>(in), {});
}

SvgParts::SvgParts(const std::filesystem::path& folder) {
    // The set sorts the files, since a directory is listed in no fixed order. If two files define
    // the same id, the later path wins every time.
    std::set<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".svg") files.insert(entry.path());
    for (const auto& file : files) add(file);
}

void SvgParts::add(const std::filesystem::path& svg) {
    pugi::xml_document document;
    const pugi::xml_parse_result read = document.load_string(readText(svg).c_str());
    if (!read) throw std::runtime_error(svg.string() + ": " + read.description());
    // pugixml passes an empty node along, so a missing <svg> ends in the same exception as a
    // missing <defs>.
    const pugi::xml_node parts = document.child("svg").child("defs");
    if (!parts) throw std::runtime_error("no <defs> in " + svg.string());
    for (const pugi::xml_node part : parts.children()) {
        std::ostringstream text;
        part.print(text, "", pugi::format_raw);
        const auto note = [this](pugi::xml_node node) {
            // The index is that of the part about to be appended, so the ids must be noted before
            // push_back. Returning false makes find_node go on through all descendants.
            if (const pugi::xml_attribute id = node.attribute("id")) places_[id.value()] = parts_.size();
            return false;
        };
        // find_node visits only descendants, so the part's own id is noted separately.
        note(part);
        part.find_node(note);
        parts_.push_back(std::move(text).str());
    }
}

// Returns the parts that the elements reference, directly or indirectly. Parsing all parts would take longer than
// drawing.
std::string SvgParts::neededFor(std::string_view elements) const {
    std::set<std::size_t> needed;
    std::vector<std::string_view> toRead{elements};
    while (!toRead.empty()) {
        const std::string_view text = toRead.back();
        toRead.pop_back();
        for (std::size_t at = text.find('#'); at != std::string_view::npos; at = text.find('#', at + 1)) {
            // In fill='url(#shade)' the name ends at the bracket, in href='#ball' at the quote.
            // Without an end mark it reaches to the end of the text.
            const std::size_t end = text.find_first_of("'\")", at);
            const std::string_view id = text.substr(at + 1, end - at - 1);
            const auto place = places_.find(id);
            // A part is queued only when first inserted, so parts that refer to each other don't
            // loop forever.
            if (place != places_.end() && needed.insert(place->second).second) toRead.push_back(parts_[place->second]);
            // The SVG renderer would ignore a missing part. Other unknown names are colours, or ids of the elements.
            if (place == places_.end() && text.substr(0, at - 1).ends_with("href="))
                throw std::runtime_error("nothing is called '" + std::string(id) + "'");
        }
    }
    std::string all;
    // The set is ordered by index, so the parts keep the order in which they were added.
    for (const std::size_t part : needed) all += parts_[part];
    return all;
}

Canvas SvgParts::draw(std::string_view elements, std::string_view box, int width, int height) const {
    std::string svg = "<svg xmlns='http://www.w3.org/2000/svg' font-family='WenQuanYi Micro Hei' viewBox='";
    // The box goes into a single-quoted attribute as it is, so it must not contain a single quote.
    svg.append(box).append("' width='" + std::to_string(width) + "' height='" + std::to_string(height) + "'><defs>");
    svg.append(neededFor(elements)).append("</defs>").append(elements).append("</svg>");

    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, void (*)(void*)> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error), g_object_unref);
    Canvas canvas(width, height);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(canvas.surface()), cairo_destroy);
    const RsvgRectangle all{0, 0, double(width), double(height)};
    if (!handle || !rsvg_handle_render_document(handle.get(), cairo.get(), &all, &error)) {
        // The message belongs to the error, so it is copied before the error is freed.
        const std::string what = error ? error->message : "unknown";
        g_clear_error(&error);
        throw std::runtime_error("picture not drawn: " + what);
    }
    return canvas;
}

}  // namespace korvale::pictures
