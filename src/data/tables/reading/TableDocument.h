#pragma once

#include <pugixml.hpp>

#include <cstddef>
#include <functional>
#include <stdexcept>
#include <string_view>
#include <vector>

namespace korvale {

using XmlElement = pugi::xml_node;

// A table that cannot be used; the text says where: "vip.xml, line 12, vip, vipExp: …".
struct TableError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A fault of one row, thrown by whoever reads it.
struct RowError : std::runtime_error {
    RowError(const XmlElement& row, std::string_view attribute, std::string_view what);
    std::ptrdiff_t offset;
};

// Parses a table, packed by gzip or not, and hands its root to the reader; whatever goes wrong comes out as a
// TableError. Attributes keep their order and their line breaks; a document type and its entities count for nothing.
void readTable(std::string_view file, std::string_view text, const std::function<void(const XmlElement&)>& reader);

// The rows under the lists of that name, or under the root's first list when no name is given.
std::vector<XmlElement> rowsOf(const XmlElement& root, const char* list = nullptr);

}  // namespace korvale
