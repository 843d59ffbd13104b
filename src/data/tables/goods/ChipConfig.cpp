/*
 * Loads the pieces and finds them by id or by player, the latter through an index of piece ids
 * that parseList() rebuilds together with the table.
 */
#include "data/tables/goods/ChipConfig.h"

#include "data/tables/reading/RowReader.h"
#include "data/tables/squad/PlayerConfig.h"

namespace korvale {

std::string ChipConfigInfo::desc() const {
    // For an unknown player the text is still built, with a blank name.
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(playerID);
    return fmt::format("收集{}个即可招募球员{}，碎片不足时，可使用万能碎片代替，最多使用{}张万能碎片", compoundCount,
                       player ? player->name : "", maxUniversal);
}

void ChipConfig::parseList(const XmlElement& root) {
    chips_ = {};
    byPlayer_ = {};
    fillMap(chips_, &ChipConfigInfo::srcID, root, nullptr);
    for (const ChipConfigInfo& chip : chips_) byPlayer_.put(chip.playerID, chip.srcID);
}

const ChipConfigInfo* ChipConfig::getChipByPlayer(std::int32_t playerId) const {
    const std::int32_t* chip = byPlayer_.find(playerId);
    return chip ? getChipConfig(*chip) : nullptr;
}

std::tuple<bool, std::int32_t, std::int64_t> ChipConfig::sortKey(const ChipConfigInfo& chip, std::uint32_t held) {
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(chip.playerID);
    const bool ready = std::int64_t{held} > chip.compoundCount;
    // Tuples sort ascending, so false comes before true and negated numbers put the larger first:
    // with a compoundCount of 30, 31 held pieces sort ahead of 30.
    return {!ready, player ? -player->quality : 0, -std::int64_t{held}};
}

}  // namespace korvale
