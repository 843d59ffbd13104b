/*
 * Reads the rewards of the game tables once, in the constructor, and draws from them on request.
 * Each XML row's rewards are JSON texts in attributes, which readDrop() turns into drops, stored
 * by table and row id. Callers get a row's drops from of() and pass them to rollEach() or
 * rollOne(), along with their random generator.
 */
#include "server/world/Drops.h"

#include "runtime/base/Guard.h"

#include <nlohmann/json.hpp>
#include <pugixml.hpp>

#include <algorithm>

namespace korvale::server {
namespace {

constexpr const char* tables[] = {"league", "excellent", "king", "topbattle", "adcardmatch"};

// Both limits can be drawn. The distribution requires least <= most, which readDrop() ensures.
GoodsInfo amountOf(const Drop& drop, std::mt19937& random) {
    return GoodsInfo(drop.id, std::uint32_t(std::uniform_int_distribution(drop.least, drop.most)(random)));
}

Drop readDrop(const nlohmann::json& entry) {
    const std::int32_t count = entry.value("count", 1);
    // A count of 3 alone gives the range 3 to 3. A minCount of 5 alone would give 5 to 1, so the
    // maximum is raised to 5 below.
    Drop drop{entry.at("id"), entry.value("minCount", count), entry.value("maxCount", count),
              entry.value("ratio", 1000)};
    drop.most = std::max(drop.least, drop.most);
    return drop;
}

}  // namespace

std::vector<GoodsInfo> rollEach(std::span<const Drop> drops, std::mt19937& random) {
    std::vector<GoodsInfo> won;
    // The number drawn is 0 to 999, so a ratio of 1000 always wins and 0 never does.
    for (const Drop& drop : drops)
        if (std::int32_t(random() % 1000) < drop.ratio) won.push_back(amountOf(drop, random));
    return won;
}

// Ratios are relative here: 300 and 100 give chances of 75 and 25 percent. The list must not be
// empty.
GoodsInfo rollOne(std::span<const Drop> drops, std::mt19937& random) {
    std::vector<double> weights;
    for (const Drop& drop : drops) weights.push_back(drop.ratio);
    return amountOf(drops[std::discrete_distribution<std::size_t>(weights.begin(), weights.end())(random)], random);
}

// Reward elements are children of their row, whose first attribute is its id.
Drops::Drops(const std::filesystem::path& configs) {
    for (const std::string table : tables) {
        pugi::xml_document document;
        document.load_file((configs / (table + ".xml")).c_str());
        for (const auto& found : document.select_nodes("//*[@invariableAward or @randomAward]")) {
            const pugi::xml_node award = found.node();
            // Several reward elements of the same row add to one list.
            auto& drops = drops_[{table, award.parent().first_attribute().as_int()}];
            for (const char* list : {"invariableAward", "randomAward"})
                rt::guarded([&] {
                    const std::string text = award.attribute(list).value();
                    if (text.empty()) return;
                    for (const auto& entry : nlohmann::json::parse(text))
                        if (const Drop drop = readDrop(entry); drop.id != 0) drops.push_back(drop);
                });
        }
    }
}

// The span points into this object, so it must not outlive it.
std::span<const Drop> Drops::of(const std::string& table, std::int32_t id) const {
    const auto at = drops_.find({table, id});
    return at == drops_.end() ? std::span<const Drop>() : at->second;
}

}  // namespace korvale::server
