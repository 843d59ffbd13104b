/*
 * Loads four price tables and looks prices up by three numbers. Each load function hands its
 * column names to fill, which empties the table and then stores the price from each row. A getter
 * must build its key in the same order as the columns of its load function; if only one side
 * changes, lookups miss or hit the wrong row.
 */
#include "data/tables/goods/RecycleConfig.h"

#include "data/tables/reading/RowReader.h"

namespace korvale {
namespace {

// The tables differ in the names of their three key columns and two price columns.
template <class Prices>
void fill(Prices& prices, const XmlElement& root, std::array<const char*, 3> keys, const char* goodsId,
          const char* count) {
    prices = {};
    const auto number = [](const XmlElement& row, const char* name) { return readValue<std::int32_t>(row, name); };
    for (const XmlElement& row : rowsOf(root, "items"))
        prices.put({number(row, keys[0]), number(row, keys[1]), number(row, keys[2])},
                   {number(row, goodsId), number(row, count)});
}

}  // namespace

void RecycleConfig::loadTable(const XmlElement& root) {
    // Here "count" holds the goods id and "amount" the number of goods; in the three reborn tables
    // "counttype" holds the id and "count" the number.
    fill(recycles_, root, {"type", "quality", "subtype"}, "count", "amount");
}
void RecycleConfig::loadRebornStages(const XmlElement& root) {
    fill(stages_, root, {"quality", "subtype", "level"}, "counttype", "count");
}
void RecycleConfig::loadRebornStars(const XmlElement& root) {
    fill(stars_, root, {"quality", "subtype", "starlevel"}, "counttype", "count");
}
void RecycleConfig::loadRebornEquips(const XmlElement& root) {
    fill(equips_, root, {"type", "quality", "level"}, "counttype", "count");
}

const RecyclePrice* RecycleConfig::getRecycle(GoodsKind type, std::int32_t quality, std::int32_t subtype) const {
    // The keys are plain integers read from the "type" column, so the enum has to be cast to match
    // them.
    return recycles_.find(std::array{std::int32_t(type), quality, subtype});
}
const RecyclePrice* RecycleConfig::getRebornStage(std::int32_t quality, std::int32_t subtype,
                                                  std::int32_t stage) const {
    return stages_.find(std::array{quality, subtype, stage});
}
const RecyclePrice* RecycleConfig::getRebornStar(std::int32_t quality, std::int32_t subtype, std::int32_t star) const {
    return stars_.find(std::array{quality, subtype, star});
}
const RecyclePrice* RecycleConfig::getRebornEquip(GoodsKind type, std::int32_t quality,
                                                  std::int32_t refineLevel) const {
    return equips_.find(std::array{std::int32_t(type), quality, refineLevel});
}

}  // namespace korvale
