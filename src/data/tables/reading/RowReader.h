#pragma once

#include "data/Attributes.h"
#include "data/Goods.h"
#include "data/Json.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"

#include <fmt/format.h>

#include <algorithm>
#include <concepts>
#include <functional>
#include <vector>

// Fills records from the rows of game tables. A record type lists its fields once:
//
//     struct MedalVo {
//         std::int32_t id = 0;
//         AttrSet<std::int32_t> attributes;
//         static void fields(auto field) {
//             field("id", &MedalVo::id);
//             field("", &MedalVo::attributes);  // reads the nine player attributes by their names
//         }
//     };
//
// Each table uses one of two rules for plain values, which differ for empty and invalid values:
//   Typed   an empty text keeps the field's default; a number may be followed by other characters;
//           a flag is true for "true" and any single character except "0"
//   Copied  an empty text sets 0 or an empty text; a number must be the whole text;
//           a flag is true only for "1" and "true"
// Lists are the same in both: a JSON array for records and goods, else values separated by commas, with or without
// brackets.
namespace korvale {

enum class Rule { Typed, Copied };

namespace rows {

void set(std::string_view text, Rule rule, std::int32_t& out);
void set(std::string_view text, Rule rule, std::uint32_t& out);
void set(std::string_view text, Rule rule, double& out);
void set(std::string_view text, Rule rule, bool& out);
void set(std::string_view text, Rule rule, std::string& out);

std::vector<std::string_view> parts(std::string_view list, char separator = ',');
nlohmann::json array(std::string_view text);  // throws if it isn't a JSON array

inline void take(const nlohmann::json& value, std::int32_t& out) {
    out = jsonInt(value);
}
inline void take(const nlohmann::json& value, double& out) {
    out = jsonReal(value);
}
inline void take(const nlohmann::json& value, std::string& out) {
    out = jsonText(value);
}

template <class R>
concept HasFields = requires {
    R::fields([](auto, auto) {});
};

template <class R>
concept FromJson = HasFields<R> || std::same_as<R, GoodsInfo>;

template <FromJson R>
R fromJson(const nlohmann::json& object) {
    if constexpr (HasFields<R>) {
        R record;
        R::fields([&](const char* name, auto member) { take(jsonMember(object, name), record.*member); });
        return record;
    } else {
        return R(object);
    }
}

template <class T>
void set(std::string_view text, Rule rule, std::vector<T>& out) {
    out.clear();
    if (text.empty()) return;
    if constexpr (FromJson<T>) {
        for (const auto& entry : array(text)) out.push_back(fromJson<T>(entry));
    } else {
        for (const std::string_view part : parts(text)) {
            T value{};
            set(part, rule, value);
            out.push_back(std::move(value));
        }
    }
}

template <class T>
void read(const XmlElement& row, const char* name, Rule rule, T& out) {
    const pugi::xml_attribute attribute = row.attribute(name);
    if (!attribute || (rule == Rule::Typed && !*attribute.value())) return;
    try {
        set(attribute.value(), rule, out);
    } catch (const std::exception& e) {
        throw RowError(row, name, e.what());
    }
}

template <class T>
void read(const XmlElement& row, const char*, Rule rule, AttrSet<T>& out) {
    for (const Attr a : allAttributes) read(row, attributeKey(a), rule, out[a]);
}

inline bool holds(const XmlElement& row, const char* name, const auto&) {
    return bool(row.attribute(name));
}
template <class T>
bool holds(const XmlElement& row, const char*, const AttrSet<T>&) {
    return std::ranges::any_of(allAttributes, [&](Attr a) { return bool(row.attribute(attributeKey(a))); });
}

}  // namespace rows

// Throws if the row has attributes but none of this record type, because it must belong to another table.
template <class R>
R readRow(const XmlElement& row, Rule rule) {
    R record;
    bool known = !row.first_attribute();
    R::fields([&](const char* name, auto member) { known |= rows::holds(row, name, record.*member); });
    if (!known) throw RowError(row, "", "no row of this table");
    R::fields([&](const char* name, auto member) { rows::read(row, name, rule, record.*member); });
    return record;
}

// Reads a single value of a row.
template <class T>
T readValue(const XmlElement& row, const char* name, Rule rule = Rule::Typed) {
    T value{};
    rows::read(row, name, rule, value);
    return value;
}

template <class R>
std::vector<R> fillList(const XmlElement& root, const char* list = "items", Rule rule = Rule::Typed) {
    std::vector<R> records;
    for (const XmlElement& row : rowsOf(root, list)) records.push_back(readRow<R>(row, rule));
    return records;
}

// Like fillList(), but uses the key as the index of the record. The keys must be 0 to n-1.
template <class R>
std::vector<R> fillListBy(std::int32_t R::*key, const XmlElement& root, const char* list = "items") {
    const auto rows = rowsOf(root, list);
    std::vector<R> records(rows.size());
    for (const XmlElement& row : rows) {
        R record = readRow<R>(row, Rule::Typed);
        const auto at = std::size_t(record.*key);
        if (at >= records.size()) throw RowError(row, "", fmt::format("key {} outside the list", record.*key));
        records[at] = std::move(record);
    }
    return records;
}

// Adds the rows to the table. `keyOf` is a field of the record, or a function that returns the record's key.
template <class K, class R, class KeyOf>
void fillMap(Table<K, R>& table, KeyOf keyOf, const XmlElement& root, const char* list = "items",
             Rule rule = Rule::Typed) {
    for (const XmlElement& row : rowsOf(root, list)) {
        R record = readRow<R>(row, rule);
        K key = std::invoke(keyOf, record);
        table.put(std::move(key), std::move(record));
    }
}

}  // namespace korvale
