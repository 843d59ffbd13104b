/*
 * Takes over the server's career messages and answers questions about them. applyCareer() handles
 * the whole list of clubs, and open() adds a single club to it. Both move furthestLeagueId_, which
 * decides the visible leagues. The awards already taken are kept apart from the stars, and
 * hasStarAward() compares the two. Each change is announced only after the data is updated, so
 * listeners read the new state.
 */
#include "data/Entries.h"
#include "data/league/CopyData.h"
#include "data/tables/league/LeagueConfig.h"

#include <algorithm>
#include <numeric>

// The player's progress in the career: open clubs, stars and star awards.
namespace korvale {

void CopyData::applyCareer(const wire::LeagueClubListRspMsg& clubs) {
    // A failed answer leaves the known progress untouched.
    if (clubs.err_code() != 0) return;
    const LeagueConfig& career = LeagueConfig::instance();
    // The counts are built up by one for each entry, so without this a second list would double
    // them.
    openClubs_.clear();
    readEntries(clubs.league_clubs(), [&](const wire::LeagueClub& entry) {
        requireRow(career.getLeague(entry.league_id()), entry.league_id());
        ++openClubs_[entry.league_id()];
        const LeagueClubVo& club =
            requireRow(career.getLeagueClub(entry.league_id(), entry.club_id()), entry.club_id());
        // Limits the server's value to what the club can have: with three stars at most, 5 becomes
        // 3 and -1 becomes 0.
        stars_[{CopyKind::Career, club.clubId}] = std::clamp(entry.star(), 0, club.maxStars());
        // The server sends the challenges used, while the number left is kept: 5 allowed and 2
        // used leave 3.
        setChallengesLeft(CopyKind::Career, club.clubId, club.challengeCount - entry.challenge_times());
        resets_[{CopyKind::Career, club.clubId}] = entry.reset_times();
    });
    // Looks at the last entry only, so this relies on the list ending with the furthest league.
    if (!clubs.league_clubs().empty()) reachLeague(clubs.league_clubs().rbegin()->league_id());
    announce(CopyNotifier::e().onUpdateCopy);
}

void CopyData::open(const wire::ActivateClubRspMsg& push) {
    if (!LeagueConfig::instance().getLeague(push.league_id()))
        return rt::logWarning("a club opens in the unknown league {}", push.league_id());
    ++openClubs_[push.league_id()];
    reachLeague(push.league_id());
    announce(CopyNotifier::e().onUpdateCopy);
}

void CopyData::reachLeague(std::int32_t leagueId) {
    // Never goes back, even if a message names an earlier league.
    furthestLeagueId_ = std::max(furthestLeagueId_, leagueId);
}

std::int32_t CopyData::furthestLeagueIndex() const {
    return LeagueConfig::instance().getLeagueIndex(furthestLeagueId_);
}

std::vector<const LeagueVo*> CopyData::getVisibleLeagues() const {
    const LeagueVo* furthest = LeagueConfig::instance().getLeague(furthestLeagueId_);
    // Leagues with bottomStyle 1 stay hidden until the furthest league has a style other than 0.
    // An unknown furthest league counts as style 0.
    const bool plainOnly = !furthest || furthest->bottomStyle == 0;
    std::vector<const LeagueVo*> visible;
    for (const LeagueVo& league : LeagueConfig::instance().leagues())
        if (!plainOnly || league.bottomStyle != 1) visible.push_back(&league);
    return visible;
}

std::int32_t CopyData::highestStarredClubId() const {
    // Stays 0 if no career club has a star.
    std::int32_t highest = 0;
    for (const auto& [club, stars] : stars_)
        if (club.first == CopyKind::Career && stars > 0) highest = std::max(highest, club.second);
    return highest;
}

std::int32_t CopyData::stars(const LeagueVo& league) const {
    return std::accumulate(league.clubs.begin(), league.clubs.end(), 0, [this](auto sum, const LeagueClubVo& club) {
        return sum + stars(CopyKind::Career, club.clubId);
    });
}

// The newest open club only counts as passed if it has a star.
std::int32_t CopyData::passedClubs(const LeagueVo& league) const {
    const auto at = openClubs_.find(league.leagueId);
    // Each push adds one without checking for repeats, so the count is limited to the league's
    // clubs to keep the index below in range.
    const auto open = std::min(at == openClubs_.end() ? 0 : at->second, std::int32_t(league.clubs.size()));
    // Assumes that clubs open in the order of league.clubs. With four open, the result is 3 while
    // the fourth has no star, and 4 once it has one. The test for 0 comes first because there is
    // no club at index -1.
    return open > 0 && stars(CopyKind::Career, league.clubs[std::size_t(open - 1)].clubId) == 0 ? open - 1 : open;
}

void CopyData::requestStarAwards(bool errorBox) {
    const auto apply = [this](const wire::LeagueStarAwardRspMsg& answer) {
        // Adds to the known awards and removes none.
        for (const auto& league : answer.league_star_awards())
            for (const std::int32_t stars : league.now_star_awards())
                takenStarAwards_.emplace(league.league_id(), stars);
        announce(CopyNotifier::e().onUpdateCopy);
    };
    ask(wire::LeagueStarAwardReqMsg(), apply, {}, {.errorBox = errorBox});
}

void CopyData::takeStarAward(std::int32_t leagueId, std::int32_t starCount, Done done) {
    wire::LeagueStarTakeAwardReqMsg request;
    request.set_league_id(leagueId);
    request.set_star_count(starCount);
    const auto apply = [this, leagueId, starCount](const wire::LeagueStarTakeAwardRspMsg&) {
        // The award counts as taken when the answer is applied, not when the request is sent.
        takenStarAwards_.emplace(leagueId, starCount);
        announce(CopyNotifier::e().onUpdateCopy);
    };
    ask(request, apply, std::move(done));
}

bool CopyData::isStarAwardTaken(std::int32_t leagueId, std::int32_t starCount) const {
    return takenStarAwards_.contains({leagueId, starCount});
}

bool CopyData::hasStarAward(const LeagueVo& league) const {
    const LeagueStarAwardVo* award = LeagueStarAwardConfig::instance().getStarAward(league.leagueId);
    // The league's stars are summed once for all tiers. With 22 stars, tiers at 10, 20 and 30 and
    // the first one taken, the tier at 20 gives true; once that is taken too, the result is false,
    // as 30 isn't reached. A league without an award row gives false.
    return award && std::ranges::any_of(award->tiers, [&, stars = stars(league)](const auto& tier) {
               return tier.starCount <= stars && !isStarAwardTaken(league.leagueId, tier.starCount);
           });
}

}  // namespace korvale
