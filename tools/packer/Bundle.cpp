/*
 * Gathers skins, sounds, fonts and pictures and packs them into one ZIP file. add() sorts the
 * inputs by extension and notes names and sizes; the heavy work waits for write(). That merges the
 * parts of the sheets with the drawings, checks references, then renders and encodes the pictures
 * on several threads. The entries are written afterwards by the calling thread alone, in a fixed
 * order. A picture that can't be drawn is thus reported before the output file is opened.
 */
#include "tools/packer/Bundle.h"

#include "pictures/SvgParts.h"
#include "runtime/base/Contains.h"
#include "tools/packer/Font.h"

#include <fmt/format.h>
#include <pugixml.hpp>
#include <zip.h>
#include <zstd.h>

#include <atomic>
#include <cmath>
#include <future>
#include <stdexcept>
#include <thread>

namespace korvale::packer {
namespace {

constexpr int density = 2;  // pixels for each design unit

class ZipWriter {
public:
    // When the constructor throws, the destructor doesn't run, so zipClose never gets a null
    // handle.
    explicit ZipWriter(const std::filesystem::path& file) : file_(zipOpen64(file.c_str(), APPEND_STATUS_CREATE)) {
        if (!file_) throw std::runtime_error("can't write " + file.string());
    }
    // Closing writes the ZIP's directory, so the file can be read as a ZIP only after the writer
    // is gone.
    ~ZipWriter() { zipClose(file_, nullptr); }

    // Writes no timestamps, so that the same art gives the same file.
    void add(const std::string& name, std::string_view data, bool packed) {
        zip_fileinfo info{};
        // The chain stops at the first step that fails. Method 0 stores the bytes as they are, for
        // data that is already compressed.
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

// Throws if a reference is missing; the SVG renderer would ignore it.
void checkUses(const std::filesystem::path& file, const pictures::SvgParts& drawings) {
    const pugi::xml_document sheet = load(file);
    // Finds references at any depth, also those between the parts inside <defs>.
    for (const pugi::xpath_node use : sheet.select_nodes("//use")) {
        const std::string part = use.node().attribute("href").value();
        // The empty test must come first, since substr(1) throws on an empty string. It cuts off
        // the leading '#': "#star" is looked up as "star".
        if (part.empty() || !drawings.has(part.substr(1)))
            throw std::runtime_error(file.string() + ": nothing is called '" + part + "'");
    }
}

std::string zstd(std::string_view data) {
    constexpr int smallest = 19;
    // The bound is the largest size that the result can have, so the buffer can't be too small; it
    // is cut to the real size below.
    std::string packed(ZSTD_compressBound(data.size()), 0);
    const std::size_t size = ZSTD_compress(packed.data(), packed.size(), data.data(), data.size(), smallest);
    if (ZSTD_isError(size)) throw std::runtime_error(ZSTD_getErrorName(size));
    packed.resize(size);
    return packed;
}

// Returns the results of make(0), make(1) …, computed on several threads.
template <class Make>
std::vector<std::string> besideEachOther(std::size_t count, Make make) {
    // Has its full size before the threads start. Each index is handed out once by the atomic
    // counter, so no two threads write the same string and no lock is needed.
    std::vector<std::string> answers(count);
    std::atomic<std::size_t> next = 0;
    std::vector<std::future<void>> threads;
    for (unsigned i = 0; i < std::thread::hardware_concurrency(); ++i)
        threads.push_back(std::async(std::launch::async, [&] {
            for (std::size_t at; (at = next++) < count;) answers[at] = make(at);
        }));
    // get() passes on what make() threw. The futures of std::async wait in their destructors, so
    // even then no thread outlives the locals that it refers to.
    for (auto& thread : threads) thread.get();
    return answers;
}

}  // namespace

void Bundle::add(const std::filesystem::path& file) {
    // Extensions are compared exactly, so ".PNG" is refused.
    const std::string kind = file.extension();
    if (kind == ".svg") return addSheet(file);
    constexpr std::string_view plain[] = {".xml", ".ogg", ".wav", ".mp3", ".ttf", ".ttc"};
    if (rt::contains(plain, kind)) {
        plain_.push_back(file);
    } else if (kind == ".png") {
        const pictures::Canvas picture = pictures::Canvas::fromPng(file);
        pictures_.push_back({file.stem(), picture.width(), picture.height(), file});
    } else {
        throw std::runtime_error(file.string() + ": no kind of file that bundles hold");
    }
}

void Bundle::addSheet(const std::filesystem::path& file) {
    const pugi::xml_document sheet = load(file);
    sheets_.push_back(file);
    // Takes only direct children of <defs>; a symbol nested deeper makes no image.
    for (const pugi::xml_node symbol : sheet.child("svg").child("defs").children("symbol")) {
        // Zero stands for a missing size and is refused below. The numbers of the viewBox must be
        // separated by blanks, since sscanf stops at a comma.
        float x = 0, y = 0, width = 0, height = 0;
        std::sscanf(symbol.attribute("viewBox").value(), "%f %f %f %f", &x, &y, &width, &height);
        // An attribute of its own wins over the viewBox; without one, the value just read is kept.
        width = symbol.attribute("width").as_float(width);
        height = symbol.attribute("height").as_float(height);
        const std::string name = symbol.attribute("id").value();
        if (name.empty() || width <= 0 || height <= 0)
            throw std::runtime_error(file.string() + ": symbol '" + name + "' needs an id and a viewBox");
        // Rounds up to whole pixels: 12.3 by 8 units become 25 by 16, as 24.6 is rounded to 25.
        pictures_.push_back({name, int(std::ceil(width * density)), int(std::ceil(height * density))});
    }
}

void Bundle::write(const std::filesystem::path& zip, pictures::Canvas::Packing packing) const {
    pictures::SvgParts drawings(drawings_);
    for (const auto& sheet : sheets_) {
        // Paths are compared as they are spelled: "art" and "./art" count as different folders.
        if (sheet.parent_path() == drawings_) continue;
        const pugi::xml_document parts = load(sheet);
        // Must run before the sheet is added, or each id would clash with itself.
        for (const pugi::xml_node part : parts.child("svg").child("defs").children())
            if (const std::string id = part.attribute("id").value(); !id.empty() && drawings.has(id))
                throw std::runtime_error(sheet.string() + ": '" + id + "' is defined twice");
        drawings.add(sheet);
    }
    // Waits until all sheets are added, so that they may refer to each other in any order.
    for (const auto& sheet : sheets_) checkUses(sheet, drawings);

    const std::vector<std::string> files = besideEachOther(pictures_.size(), [&](std::size_t i) {
        const auto& [name, width, height, png] = pictures_[i];
        if (!png.empty()) return pictures::Canvas::fromPng(png).webp(packing);
        // The fill is inherited by shapes that set none, and the colour is what currentColor means
        // in them.
        return drawings
            .draw(fmt::format("<use href='#{}' fill='#F4F7FA' color='#2BD98A' width='{}' height='{}'/>", name, width,
                              height),
                  fmt::format("0 0 {} {}", width, height), width, height)
            .webp(packing);
    });

    ZipWriter out(zip);
    // Results have the order of pictures_, whichever thread was first. WebP is stored, since
    // deflating it again gains next to nothing.
    for (std::size_t i = 0; i < files.size(); ++i) out.add(pictures_[i].name + ".webp", files[i], false);
    for (const auto& file : plain_) {
        const std::string kind = file.extension();
        // A collection comes out as a single font, hence "main.ttc" becomes "main.ttf.zst". Of the
        // other files, only skins are deflated.
        if (kind == ".ttf" || kind == ".ttc")
            out.add(file.stem().string() + ".ttf.zst", zstd(subsetFont(file)), false);
        else
            out.add(file.filename(), pictures::readText(file), kind == ".xml");
    }
}

}  // namespace korvale::packer
