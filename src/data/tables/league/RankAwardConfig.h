#pragma once

#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The ladder's daily pay for the places of one band.
struct RankAward {
    std::int32_t rank = 0;  // the last place of the band
    std::int32_t gold = 0, euro = 0, rankIntegral = 0;
    std::string rankString;  // "第11-50名："

    static void fields(auto field) {
        field("rank", &RankAward::rank);
        field("gold", &RankAward::gold);
        field("euro", &RankAward::euro);
        field("rankIntegral", &RankAward::rankIntegral);
    }
};

class RankAwardConfig : public TableManager<RankAwardConfig> {
public:
    void loadTable(const XmlElement& root);
    const std::vector<RankAward>& bands() const { return bands_; }  // from the first place on
    const RankAward* bandOf(std::int32_t rank) const;               // null: nothing is paid there

private:
    std::vector<RankAward> bands_;
};

}  // namespace korvale
