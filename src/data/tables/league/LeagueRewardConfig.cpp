/*
 * Loads the two award tables of the super league and finds rows by composite keys. The key lambdas
 * and the getters must list the same members in the same order, which differs between the two
 * tables: the first starts with leagueType, the second with jobs.
 */
#include "data/tables/league/LeagueRewardConfig.h"

#include "data/league/SuperLeague.h"
#include "data/tables/reading/RowReader.h"

namespace korvale {

void LeagueRewardConfig::loadRewards(const XmlElement& root) {
    rewards_ = {};
    const auto key = [](const LeagueRewardVo& r) { return std::array{r.leagueType, r.jobs, r.startLevel}; };
    fillMap(rewards_, key, root, nullptr, Rule::Copied);
}

const LeagueRewardVo* LeagueRewardConfig::getReward(std::int32_t leagueType, std::int32_t jobs,
                                                    std::int32_t startLevel) const {
    return rewards_.find(std::array{leagueType, jobs, startLevel});
}

void LeagueAllRewardConfig::loadAllRewards(const XmlElement& root) {
    rewards_ = {};
    const auto key = [](const LeagueAllRewardVo& r) {
        return std::array{r.jobs, r.leagueType, r.isChallenge, r.winFlag};
    };
    fillMap(rewards_, key, root, nullptr, Rule::Copied);
}

const LeagueAllRewardVo* LeagueAllRewardConfig::getAllReward(std::int32_t jobs, std::int32_t leagueType,
                                                             std::int32_t isChallenge, std::int32_t winFlag) const {
    // National leagues are looked up as type 0: division 2, no challenge, won gives the key {2, 0,
    // 0, 1}.
    return rewards_.find(std::array{jobs, SuperLeague::isNational(leagueType) ? 0 : leagueType, isChallenge, winFlag});
}

}  // namespace korvale
