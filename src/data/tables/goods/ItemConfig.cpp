/*
 * Loads the item rows into a table keyed by id and turns ids into display text; getConsumeText
 * names its goods through getItemName, which falls back to the id.
 */
#include "data/tables/goods/ItemConfig.h"

#include "data/tables/reading/RowReader.h"

namespace korvale {

void ItemConfig::parseList(const XmlElement& root) {
    items_ = {};
    fillMap(items_, &ItemConfigInfo::srcID, root, nullptr);
}

std::string ItemConfig::getItemName(std::int32_t id) const {
    const ItemConfigInfo* item = getItemConfig(id);
    return item ? item->name : std::to_string(id);
}

std::string ItemConfig::getConsumeText(std::span<const ConsumeVo> consumes) const {
    std::string text;
    for (const ConsumeVo& each : consumes) {
        // Goods of another kind abort the whole call, so no partial text is returned.
        if (each.itemType != std::int32_t(GoodsKind::Base)) throw std::runtime_error("unknow itemType");
        text += fmt::format("{}x{}", getItemName(each.id), each.count);
    }
    return text;
}

}  // namespace korvale
