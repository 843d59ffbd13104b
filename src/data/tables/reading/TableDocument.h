#pragma once

#include <pugixml.hpp>

#include <cstddef>
#include <functional>
#include <stdexcept>
#include <string_view>
#include <vector>

namespace korvale {

using XmlElement = pugi::xml_node;

// A table is invalid. The message contains the location: "vip.xml, line 12, vip, vipExp: …".
struct TableError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// An invalid row or attribute, thrown by readers; readTable() turns it into a TableError.
struct RowError : std::runtime_error {
    RowError(const XmlElement& row, std::string_view attribute, std::string_view what);
    std::ptrdiff_t offset;
};

// Parses a table, which may be compressed by gzip, and passes its root to the reader. Every error is thrown as a
// TableError. Attributes keep their order and line breaks. Document types and their entities are ignored.
void readTable(std::string_view file, std::string_view text, const std::function<void(const XmlElement&)>& reader);

// The rows of all lists with this name, or of the root's first list if no name is given.
std::vector<XmlElement> rowsOf(const XmlElement& root, const char* list = nullptr);

}  // namespace korvale
