#pragma once

#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <tuple>

namespace korvale {

// Pieces of a player's card. `compoundCount` of them are combined to recruit the player.
struct ChipConfigInfo {
    static constexpr std::int32_t sellPrice = 10;
    static constexpr std::int32_t maxUniversal = 10;  // universal pieces that can replace missing ones

    std::int32_t srcID = 0;
    std::int32_t playerID = 0;
    std::int32_t compoundCount = 0;
    std::int32_t consumeEuro = 0;

    std::string desc() const;

    std::int32_t missing(std::int32_t held) const { return std::max(0, compoundCount - held); }
    bool isEnough(std::int32_t held, std::int32_t universal) const {
        return missing(held) <= std::min(universal, maxUniversal);
    }
    // Whether badges and the highlighted button suggest combining the pieces. Counts more universal pieces than
    // isEnough(), so recruiting can still be refused.
    bool isWorthATry(std::uint32_t held, std::uint32_t universal) const {
        constexpr std::uint32_t maxPromised = 50;
        return held + std::min(universal, maxPromised) >= std::uint32_t(compoundCount);
    }

    static void fields(auto field) {
        field("id", &ChipConfigInfo::srcID);
        field("playerId", &ChipConfigInfo::playerID);
        field("compoundCount", &ChipConfigInfo::compoundCount);
        field("consumeEuro", &ChipConfigInfo::consumeEuro);
    }
};

class ChipConfig : public TableManager<ChipConfig> {
public:
    void parseList(const XmlElement& root);

    const Table<std::int32_t, ChipConfigInfo>& chips() const { return chips_; }
    const ChipConfigInfo* getChipConfig(std::int32_t id) const { return chips_.find(id); }
    const ChipConfigInfo* getChipByPlayer(std::int32_t playerId) const;

    // Sorts lists of chips: more pieces than needed first, then by the player's quality, then by number of pieces.
    static std::tuple<bool, std::int32_t, std::int64_t> sortKey(const ChipConfigInfo& chip, std::uint32_t held);

private:
    Table<std::int32_t, ChipConfigInfo> chips_;
    Table<std::int32_t, std::int32_t> byPlayer_;
};

}  // namespace korvale
