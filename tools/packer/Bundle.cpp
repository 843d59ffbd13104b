#include "tools/packer/Bundle.h"

#include "tools/packer/Atlas.h"
#include "tools/packer/Font.h"
#include "tools/pictures/Drawings.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <zip.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace korvale::packer {
namespace {

constexpr int density = 2;  // pixels a design unit

class ZipWriter {
public:
    explicit ZipWriter(const std::filesystem::path& file) : file_(zipOpen64(file.c_str(), APPEND_STATUS_CREATE)) {
        if (!file_) throw std::runtime_error("can't write " + file.string());
    }
    ~ZipWriter() { zipClose(file_, nullptr); }

    // No times are written: the same art gives the same file.
    void add(const std::string& name, std::string_view data, bool packed) {
        zip_fileinfo info{};
        const bool written = zipOpenNewFileInZip64(file_, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr,
                                                   packed ? Z_DEFLATED : 0, 6, 0) == ZIP_OK &&
                             zipWriteInFileInZip(file_, data.data(), unsigned(data.size())) == ZIP_OK &&
                             zipCloseFileInZip(file_) == ZIP_OK;
        if (!written) throw std::runtime_error("can't write " + name + " into the bundle");
    }

private:
    zipFile file_;
};

pugi::xml_document load(const std::filesystem::path& sheet) {
    pugi::xml_document document;
    if (const auto result = document.load_file(sheet.c_str()); !result)
        throw std::runtime_error(sheet.string() + ": " + result.description());
    return document;
}

// The renderer leaves out what it doesn't find.
void checkUses(const std::filesystem::path& file, const pictures::Drawings& drawings) {
    const pugi::xml_document sheet = load(file);
    for (const pugi::xpath_node use : sheet.select_nodes("//use")) {
        const std::string part = use.node().attribute("href").value();
        if (part.empty() || !drawings.has(part.substr(1)))
            throw std::runtime_error(file.string() + ": nothing is called '" + part + "'");
    }
}

}  // namespace

void Bundle::add(const std::filesystem::path& file) {
    const std::string kind = file.extension();
    if (kind == ".svg") return addSheet(file);
    constexpr std::string_view plain[] = {".xml", ".ogg", ".wav", ".mp3", ".ttf", ".ttc"};
    if (std::ranges::find(plain, kind) != std::end(plain)) {
        plain_.push_back(file);
    } else if (kind == ".png") {
        const pictures::Canvas picture = pictures::Canvas::fromPng(file);
        pictures_.push_back({file.stem(), picture.width(), picture.height(), 0, file});
    } else {
        throw std::runtime_error(file.string() + ": no kind of file that bundles hold");
    }
}

void Bundle::addSheet(const std::filesystem::path& file) {
    const pugi::xml_document sheet = load(file);
    sheets_.push_back(file);
    for (const pugi::xml_node symbol : sheet.child("svg").child("defs").children("symbol")) {
        float x = 0, y = 0, width = 0, height = 0;
        std::sscanf(symbol.attribute("viewBox").value(), "%f %f %f %f", &x, &y, &width, &height);
        width = symbol.attribute("width").as_float(width);
        height = symbol.attribute("height").as_float(height);
        const std::string name = symbol.attribute("id").value();
        if (name.empty() || width <= 0 || height <= 0)
            throw std::runtime_error(file.string() + ": symbol '" + name + "' needs an id and a viewBox");
        pictures_.push_back({name, int(std::ceil(width * density)), int(std::ceil(height * density)), sheets_.size()});
    }
}

void Bundle::write(const std::filesystem::path& zip) const {
    std::vector<Tile> tiles;
    for (const Picture& picture : pictures_) tiles.push_back({picture.width, picture.height, int(picture.sheet)});
    const std::vector<Page> pages = arrange(tiles);

    // All symbols of a page are drawn at their places in one go, each cut to its own.
    std::vector<std::string> elements(pages.size());
    nlohmann::json places;
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        const Tile& t = tiles[i];
        const std::string area = fmt::format("x='{}' y='{}' width='{}' height='{}'", t.x, t.y, t.width, t.height);
        if (pictures_[i].png.empty())
            elements[std::size_t(t.page)] += fmt::format(
                "<clipPath id='tile.{0}'><rect {1}/></clipPath><g clip-path='url(#tile.{0})'>"
                "<use href='#{2}' fill='#F4F7FA' color='#2BD98A' {1}/></g>",
                i, area, pictures_[i].name);
        places[pictures_[i].name] = {t.page, t.x, t.y, t.width, t.height};
    }

    pictures::Drawings drawings(drawings_);
    for (const auto& sheet : sheets_) {
        if (sheet.parent_path() == drawings_) continue;
        const pugi::xml_document parts = load(sheet);
        for (const pugi::xml_node part : parts.child("svg").child("defs").children())
            if (const std::string id = part.attribute("id").value(); !id.empty() && drawings.has(id))
                throw std::runtime_error(sheet.string() + ": '" + id + "' stands twice");
        drawings.add(sheet);
    }
    for (const auto& sheet : sheets_) checkUses(sheet, drawings);

    ZipWriter out(zip);
    for (std::size_t page = 0; page < pages.size(); ++page) {
        const auto [width, height] = pages[page];
        pictures::Canvas canvas =
            drawings.draw(elements[page], "0 0 " + std::to_string(width) + " " + std::to_string(height), width, height);
        for (std::size_t i = 0; i < tiles.size(); ++i)
            if (tiles[i].page == int(page) && !pictures_[i].png.empty())
                canvas.lay(pictures::Canvas::fromPng(pictures_[i].png), tiles[i].x, tiles[i].y);
        out.add("page" + std::to_string(page) + ".webp", canvas.webp(), false);
    }
    if (!pages.empty())
        out.add("pictures.json", nlohmann::json{{"density", density}, {"pictures", places}}.dump(), true);
    for (const auto& file : plain_) {
        const std::string kind = file.extension();
        const bool font = kind == ".ttf" || kind == ".ttc";
        out.add(file.filename(), font ? slimFont(file) : pictures::readText(file), font || kind == ".xml");
    }
}

}  // namespace korvale::packer
