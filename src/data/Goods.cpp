/*
 * Turns JSON goods lists into GoodsInfo records and merges such lists. readGoods() parses the text
 * and leaves each entry to the constructor, which accepts several spellings of a field and ends
 * with srcID 0 if it finds no usable id; readGoods() then drops that entry and keeps the others.
 */
#include "data/Goods.h"

#include "data/Json.h"
#include "runtime/base/Log.h"
#include "runtime/base/Numbers.h"

#include <algorithm>
#include <array>

namespace korvale {

const char* gradeLetter(std::int32_t quality) {
    constexpr std::array letters{"D", "C", "B", "A", "S"};
    return quality >= 1 && quality <= 5 ? letters[std::size_t(quality) - 1] : "";
}

GoodsInfo::GoodsInfo(const nlohmann::json& entry) {
    const auto has = [&](const char* name) { return !jsonMember(entry, name).is_null(); };
    const auto number = [&](const char* name) { return jsonInt(jsonMember(entry, name)); };

    must = has("isMust") && number("isMust") != 0;
    if (has("level"))
        level = number("level");
    else if (has("lv"))
        level = number("lv");
    id = jsonText(jsonMember(entry, "id"));
    // count is read last and wins if both are present; with neither, num stays 1.
    if (has("num")) num = std::uint32_t(number("num"));
    if (has("count")) num = std::uint32_t(number("count"));
    if (has("srcID"))
        srcID = number("srcID");
    else if (has("srcId"))
        srcID = number("srcId");
    else
        srcID = std::int32_t(rt::parseInt(id).value_or(0));
    // Has to follow srcID, as each can stand in for the other: {"srcID": 2000061} gets the id
    // "2000061".
    if (id.empty()) id = std::to_string(srcID);
}

std::vector<GoodsInfo> mergeGoods(std::vector<GoodsInfo> all, std::span<const GoodsInfo> more) {
    for (const GoodsInfo& goods : more) {
        // Matches by srcID alone, so a merged entry keeps the id, level and must of the first one.
        const auto same = std::ranges::find(all, goods.srcID, &GoodsInfo::srcID);
        if (same == all.end())
            all.push_back(goods);
        else
            same->num += goods.num;
    }
    return all;
}

std::vector<GoodsInfo> readGoods(const std::string& list) {
    std::vector<GoodsInfo> goods;
    if (list.empty()) return goods;
    const auto entries = parseJson(list);
    if (!entries.is_array()) {
        rt::logWarning("not a list of goods: {}", list);
        return goods;
    }
    for (const auto& entry : entries) {
        goods.emplace_back(entry);
        if (goods.back().srcID != 0) continue;
        rt::logWarning("invalid goods: {}", entry.dump());
        goods.pop_back();
    }
    return goods;
}

}  // namespace korvale
