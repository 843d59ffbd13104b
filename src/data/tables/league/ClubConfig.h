#pragma once

#include "data/Goods.h"
#include "data/tables/reading/LevelTable.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

namespace korvale {

// One of the three daily donations.
struct ClubContributionVo {
    std::int32_t id = 0;
    std::vector<ConfigPropVo> consumer;  // price of the donation
    std::vector<ConfigPropVo> obtain;
    std::int32_t obtainContribution = 0;  // points for the club's daily total
    std::int32_t contribution = 0;        // points for the donor

    static void fields(auto field) {
        field("id", &ClubContributionVo::id);
        field("consumer", &ClubContributionVo::consumer);
        field("obtain", &ClubContributionVo::obtain);
        field("obtainContribution", &ClubContributionVo::obtainContribution);
        field("contribution", &ClubContributionVo::contribution);
    }
};

// A reward chest for the club's daily donation points.
struct ContributionAwardVo {
    std::int32_t contribution = 0;
    std::vector<GoodsInfo> award;

    static void fields(auto field) {
        field("contribution", &ContributionAwardVo::contribution);
        field("award", &ContributionAwardVo::award);
    }
};

// Levels and donations of the clubs that players found together.
class ClubConfig : public TableManager<ClubConfig> {
public:
    void loadTable(const XmlElement& root);
    void loadContributions(const XmlElement& root);
    void loadContributionAwards(const XmlElement& root);

    const LevelTable& levels() const { return levels_; }
    std::int32_t getClubLevel(std::int32_t exp) const { return levels_.levelOf(exp); }
    std::pair<std::int32_t, std::int32_t> getLevelExpRange(std::int32_t exp) const { return levels_.rangeOf(exp); }

    const std::vector<ClubContributionVo>& contributions() const { return contributions_; }
    const ClubContributionVo* getContribution(std::int32_t id) const;  // 1 to 3

    static constexpr std::array<std::int32_t, 4> getAwardThresholds() { return {30, 60, 90, 120}; }
    const ContributionAwardVo* getContributionAward(std::int32_t chest) const;  // from 0

private:
    LevelTable levels_;
    std::vector<ClubContributionVo> contributions_;
    std::vector<ContributionAwardVo> awards_;
};

}  // namespace korvale
