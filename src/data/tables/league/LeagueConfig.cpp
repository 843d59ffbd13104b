/*
 * Builds the career from nested XML rows, leagues with their clubs inside, and loads the star
 * awards of the leagues into a separate table. The lookups scan the sorted list from the front and
 * return pointers into it, which end with the next init. getClub first finds the league of a club
 * and then searches only that league.
 */
#include "data/tables/league/LeagueConfig.h"

#include "data/tables/reading/RowReader.h"
#include "runtime/base/Contains.h"

#include <algorithm>
#include <numeric>

namespace korvale {

std::int32_t LeagueVo::starTotal() const {
    // Two clubs of type 1 and one of type 2 give 3 + 3 + 1 = 7; a league without clubs gives 0.
    return std::accumulate(clubs.begin(), clubs.end(), 0, [](auto sum, auto& club) { return sum + club.maxStars(); });
}

void LeagueConfig::init(const XmlElement& root) {
    leagues_.clear();
    for (const XmlElement& row : rowsOf(root, "leagues")) {
        auto league = readRow<LeagueVo>(row, Rule::Copied);
        for (const XmlElement& clubRow : rowsOf(row, "clubs")) {
            // The reference points into the vector, and the next emplace_back may move the
            // elements, so it must not be used beyond this pass of the loop.
            LeagueClubVo& club = league.clubs.emplace_back(readRow<LeagueClubVo>(clubRow, Rule::Copied));
            // The awards are attributes of a child element, not of the club row, so they're read
            // separately from readRow.
            const XmlElement award = clubRow.child("award");
            club.awards = readValue<std::vector<GoodsInfo>>(award, "invariableAward");
            club.randomAward = readValue<std::vector<ConsumeVo>>(award, "randomAward");
        }
        leagues_.push_back(std::move(league));
    }
    // Equal ids keep their file order, so a search by id finds the one that came first in the
    // file.
    std::ranges::stable_sort(leagues_, {}, &LeagueVo::leagueId);
}

const LeagueVo* LeagueConfig::getLeague(std::int32_t leagueId) const {
    const auto found = std::ranges::find(leagues_, leagueId, &LeagueVo::leagueId);
    return found == leagues_.end() ? nullptr : &*found;
}

std::int32_t LeagueConfig::getLeagueIndex(std::int32_t leagueId) const {
    const auto found = std::ranges::find(leagues_, leagueId, &LeagueVo::leagueId);
    return found == leagues_.end() ? 0 : std::int32_t(found - leagues_.begin());
}

const LeagueVo* LeagueConfig::getLeagueOfClub(std::int32_t clubId) const {
    for (const LeagueVo& league : leagues_)
        if (rt::contains(league.clubs, clubId, &LeagueClubVo::clubId)) return &league;
    return nullptr;
}

const LeagueClubVo* LeagueConfig::getClub(std::int32_t clubId) const {
    const LeagueVo* league = getLeagueOfClub(clubId);
    return league ? getLeagueClub(league->leagueId, clubId) : nullptr;
}

const LeagueClubVo* LeagueConfig::getLeagueClub(std::int32_t leagueId, std::int32_t clubId) const {
    const LeagueVo* league = getLeague(leagueId);
    if (!league) return nullptr;
    const auto found = std::ranges::find(league->clubs, clubId, &LeagueClubVo::clubId);
    return found == league->clubs.end() ? nullptr : &*found;
}

void LeagueStarAwardConfig::init(const XmlElement& root) {
    awards_ = {};
    for (const XmlElement& row : rowsOf(root, "leagueStarAwards")) {
        LeagueStarAwardVo vo;
        vo.id = readValue<std::int32_t>(row, "id");
        for (int tier = 0; tier < 3; ++tier) {
            // Tiers count from 0 in the array but from 1 in the column names: tier 0 reads
            // "starCount1" and "award1".
            const std::string number = std::to_string(tier + 1);
            vo.tiers[tier].starCount = readValue<std::int32_t>(row, ("starCount" + number).c_str());
            vo.tiers[tier].awards = readValue<std::vector<GoodsInfo>>(row, ("award" + number).c_str());
        }
        awards_.put(vo.id, std::move(vo));
    }
}

}  // namespace korvale
