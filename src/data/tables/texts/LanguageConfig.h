#pragma once

#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// All placeholders "{x}" of a text in order of appearance; x is any single character.
std::vector<std::string_view> placeholdersOf(std::string_view text);

// Texts of the guide, the tip labels and the prompts, by id.
class LanguageConfig : public TableManager<LanguageConfig> {
public:
    void loadTable(const XmlElement& root);

    bool has(std::int32_t id) const { return messages_.find(id) != nullptr; }
    std::string getText(std::int32_t id, std::span<const std::string> args = {}) const;      // unknown id: empty
    std::string getHtmlText(std::int32_t id, std::span<const std::string> args = {}) const;  // "/n" as line breaks

    // Replaces the placeholders with the arguments in order of appearance; the character between the braces is ignored.
    // An argument that contains commas counts as several.
    static std::string fillPlaceholders(std::string text, std::span<const std::string> args);

private:
    Table<std::int32_t, std::string> messages_;
};

}  // namespace korvale
