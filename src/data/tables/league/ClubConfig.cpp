/*
 * Loads club levels, donations and reward chests, each load replacing the earlier data. Donations
 * are found by id but chests by their position in the list, so the order of the award rows
 * matters. Pointers from the getters end with the next load.
 */
#include "data/tables/league/ClubConfig.h"

#include "data/tables/reading/RowReader.h"

#include <algorithm>

namespace korvale {

void ClubConfig::loadTable(const XmlElement& root) {
    levels_ = {};
    for (const XmlElement& row : rowsOf(root, "clubExps"))
        levels_.set(readValue<std::int32_t>(row, "level"), readValue<std::int32_t>(row, "exp"));
}

void ClubConfig::loadContributions(const XmlElement& root) {
    contributions_ = fillList<ClubContributionVo>(root, "clubContributions");
}

void ClubConfig::loadContributionAwards(const XmlElement& root) {
    awards_ = fillList<ContributionAwardVo>(root, "contributionAwards");
}

const ClubContributionVo* ClubConfig::getContribution(std::int32_t id) const {
    const auto found = std::ranges::find(contributions_, id, &ClubContributionVo::id);
    return found == contributions_.end() ? nullptr : &*found;
}

const ContributionAwardVo* ClubConfig::getContributionAward(std::int32_t chest) const {
    // The sign is tested before the cast, which would turn -1 into a huge index.
    return chest >= 0 && std::size_t(chest) < awards_.size() ? &awards_[std::size_t(chest)] : nullptr;
}

}  // namespace korvale
