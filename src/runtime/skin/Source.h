#pragma once

#include <pugixml.hpp>

#include <string>
#include <string_view>

namespace rt {

// An XML file of a bundle, with the line numbers of its elements.
class Source {
public:
    // Throws std::runtime_error with the line number.
    Source(std::string file, std::string_view text);

    pugi::xml_node root() const { return document_.document_element(); }
    std::string place(const pugi::xml_node& node) const;  // "HUD/main.xml:12"

private:
    std::ptrdiff_t line(std::ptrdiff_t offset) const;

    std::string file_, text_;
    pugi::xml_document document_;
};

}  // namespace rt
