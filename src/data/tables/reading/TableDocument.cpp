/*
 * Turns the text of a table into an XML tree, hands its root to a reader and adds the file and,
 * where known, the line to errors. Readers get their rows from rowsOf() and report bad ones as
 * RowError, whose offset readTable() converts to a line while it still has the text.
 */
#include "data/tables/reading/TableDocument.h"

#include "runtime/base/Inflate.h"
#include "runtime/files/Folder.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

auto lineOf(std::string_view text, std::ptrdiff_t offset) {
    const auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(text.size()));
    return 1 + std::count(text.begin(), end, '\n');
}

}  // namespace

RowError::RowError(const XmlElement& row, std::string_view attribute, std::string_view what)
    : std::runtime_error(fmt::format("{}{}{}: {}", row.name(), attribute.empty() ? "" : ", ", attribute, what)),
      offset(row.offset_debug()) {}

void readTable(std::string_view file, std::string_view text, const std::function<void(const XmlElement&)>& reader) {
    // Declared out here because `text` points into it after unpacking.
    rt::Data unpacked;
    if (text.starts_with("\x1F\x8B")) {
        try {
            unpacked = rt::inflated(rt::dataOf(text));
        } catch (const std::exception& e) {
            throw TableError(fmt::format("{}: {}", file, e.what()));
        }
        text = rt::textOf(unpacked);
    }
    // Leaves out pugixml's parse_wconv_attribute, which would turn line breaks in attributes into
    // spaces.
    constexpr unsigned options = pugi::parse_cdata | pugi::parse_escapes | pugi::parse_eol;
    pugi::xml_document document;
    const auto result = document.load_buffer(text.data(), text.size(), options, pugi::encoding_utf8);
    if (!result)
        throw TableError(fmt::format("{}, line {}: {}", file, lineOf(text, result.offset), result.description()));
    if (std::string_view(document.document_element().name()) == "html")
        throw TableError(fmt::format("{}: a web page instead of a table", file));
    try {
        reader(document.document_element());
    } catch (const RowError& e) {
        // RowError is also a std::exception, so its handler has to come first or the line would be
        // lost.
        throw TableError(fmt::format("{}, line {}, {}", file, lineOf(text, e.offset), e.what()));
    } catch (const std::exception& e) {
        throw TableError(fmt::format("{}: {}", file, e.what()));
    }
}

std::vector<XmlElement> rowsOf(const XmlElement& root, const char* list) {
    std::vector<XmlElement> rows;
    const auto add = [&](const XmlElement& parent) {
        for (const XmlElement& row : parent.children())
            if (row.type() == pugi::node_element) rows.push_back(row);
    };
    if (!list) {
        const XmlElement first = root.first_child();
        add(first);
        // Without these checks, other XML documents would be accepted as tables.
        if (first.type() != pugi::node_element || first.text()) throw RowError(root, "", "no list");
        if (!rows.empty() && !rows.front().first_attribute()) throw RowError(root, "", "no rows");
        return rows;
    }
    // Only a missing list is an error; a list without rows gives an empty vector.
    if (!root.child(list)) throw RowError(root, "", fmt::format("no list \"{}\"", list));
    for (const XmlElement& each : root.children(list)) add(each);
    return rows;
}

}  // namespace korvale
