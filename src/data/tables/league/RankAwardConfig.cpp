/*
 * Loads the ladder's award bands, labels each with its range of ranks, and finds the band of a
 * rank by binary search.
 */
#include "data/tables/league/RankAwardConfig.h"

#include "data/tables/reading/RowReader.h"

#include <fmt/format.h>

namespace korvale {

void RankAwardConfig::loadTable(const XmlElement& root) {
    bands_ = fillList<RankAward>(root, "rankAwards", Rule::Copied);
    std::int32_t first = 1;
    // Each band starts after the previous one ends: last ranks 10 and 50 give the ranges 1-10 and
    // 11-50, so the rows must ascend.
    for (RankAward& band : bands_) {
        band.rankString =
            band.rank == first ? fmt::format("第{}名：", first) : fmt::format("第{}-{}名：", first, band.rank);
        first = band.rank + 1;
    }
}

const RankAward* RankAwardConfig::bandOf(std::int32_t rank) const {
    const auto band = std::ranges::lower_bound(bands_, rank, {}, &RankAward::rank);
    return rank < 1 || band == bands_.end() ? nullptr : &*band;
}

}  // namespace korvale
