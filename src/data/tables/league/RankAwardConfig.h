#pragma once

#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The ladder's daily award for a range of ranks.
struct RankAward {
    std::int32_t rank = 0;  // the last rank of the range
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
    const std::vector<RankAward>& bands() const { return bands_; }  // in ascending order of rank
    const RankAward* bandOf(std::int32_t rank) const;               // null: no award for this rank

private:
    std::vector<RankAward> bands_;
};

}  // namespace korvale
