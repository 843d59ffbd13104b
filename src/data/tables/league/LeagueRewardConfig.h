/*
 * Declares two award tables of the super league, one for final ranks and one for single matches.
 * Rows are read through fields and stored under several of their own numbers, so a lookup needs
 * all of them and gives null if one differs. Each load replaces its table, and the getters find
 * nothing before it.
 */
#pragma once

#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <vector>

namespace korvale {

// The awards for a range of final ranks in the super league.
struct LeagueRewardVo {
    std::int32_t leagueType = 0;
    std::int32_t jobs = 0;                      // division
    // Only startLevel is part of the key; endLevel just tells the caller how far the range goes.
    std::int32_t startLevel = 0, endLevel = 0;  // ranks
    std::vector<ConsumeVo> rewardInfo;

    static void fields(auto field) {
        field("leagueType", &LeagueRewardVo::leagueType);
        field("jobs", &LeagueRewardVo::jobs);
        field("startLevel", &LeagueRewardVo::startLevel);
        field("endLevel", &LeagueRewardVo::endLevel);
        field("rewardInfo", &LeagueRewardVo::rewardInfo);
    }
};

class LeagueRewardConfig : public TableManager<LeagueRewardConfig> {
public:
    void loadRewards(const XmlElement& root);
    // Needs the exact first rank of a range. For a row with ranks 4 to 10, 4 finds it but 7
    // doesn't; to place any rank, go through rewards() and compare both ends.
    const LeagueRewardVo* getReward(std::int32_t leagueType, std::int32_t jobs, std::int32_t startLevel) const;
    auto& rewards() const { return rewards_; }  // in file order

private:
    Table<std::array<std::int32_t, 3>, LeagueRewardVo> rewards_;
};

// The awards for a single match of the super league. National leagues share the rows with number 0.
struct LeagueAllRewardVo {
    std::int32_t jobs = 0, leagueType = 0, isChallenge = 0;
    std::int32_t winFlag = 0;  // 1 won, 0 drawn, -1 lost
    std::vector<GoodsInfo> awards;

    static void fields(auto field) {
        field("jobs", &LeagueAllRewardVo::jobs);
        field("leagueType", &LeagueAllRewardVo::leagueType);
        field("isChallenge", &LeagueAllRewardVo::isChallenge);
        field("winFlag", &LeagueAllRewardVo::winFlag);
        // The column is called "rewardInfo" as in LeagueRewardVo, but here it fills awards, with
        // another element type.
        field("rewardInfo", &LeagueAllRewardVo::awards);
    }
};

class LeagueAllRewardConfig : public TableManager<LeagueAllRewardConfig> {
public:
    void loadAllRewards(const XmlElement& root);
    // Pass the real leagueType; the change to 0 for national leagues happens inside.
    const LeagueAllRewardVo* getAllReward(std::int32_t jobs, std::int32_t leagueType, std::int32_t isChallenge,
                                          std::int32_t winFlag) const;
    auto& rewards() const { return rewards_; }

private:
    Table<std::array<std::int32_t, 4>, LeagueAllRewardVo> rewards_;
};

}  // namespace korvale
