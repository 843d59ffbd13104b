/*
 * Derives standings, match lists, form and top scorers from the stored entrants, fixtures and
 * scorers on every call; nothing is written back. The match lists build on one another: matchesOf
 * filters and orders, playedBy narrows that to finished matches, and formOf turns those into
 * results. Standings and views point into the season's state, so they are usable only while those
 * entries exist.
 */
#include "server/rivals/Season.h"

#include <algorithm>
#include <map>
#include <tuple>

// Tables, results and scorers, computed from the matches of a season.
namespace korvale::server {
namespace {

using namespace SuperLeague;

// Results run from oldest to newest, so the surplus is cut from the front.
void keepShown(std::vector<int>& results) {
    if (std::ssize(results) > formShown) results.erase(results.begin(), results.end() - formShown);
}

}  // namespace

std::vector<Standing> Season::table(std::int32_t division, std::int32_t competition, std::int32_t group,
                                    int before) const {
    std::map<std::int32_t, Standing> clubs;
    for (const kept::Entrant& club : state_.entrants()) {
        // A club that has moved on to a knock-out stage still belongs in its group table, provided
        // that both are cup stages or neither is.
        const bool further = isKnockOut(club.stage()) && isCup(club.stage()) == isCup(competition);
        const bool here = isNational(competition) ? club.league() == competition && club.half() == group
                                                  : club.group() == group && (club.stage() == competition || further);
        if (club.division() == division && here) clubs.emplace(club.team().user_id(), Standing{&club});
    }
    std::vector<const kept::Fixture*> played;
    for (const kept::Fixture& match : state_.fixtures())
        if (match.played() && match.division() == division && match.competition() == competition &&
            match.group() == group && match.day() < before)
            played.push_back(&match);
    // The order of ending becomes the order of recent, on which keepShown relies.
    std::ranges::stable_sort(played, {}, &kept::Fixture::ended);
    for (const kept::Fixture* match : played) {
        const auto count = [&](std::int32_t id, int own, int other) {
            const auto at = clubs.find(id);
            // A side that is not in this table is passed over, while the other side's result still
            // counts.
            if (at == clubs.end()) return;
            Standing& club = at->second;
            club.scored += own;
            club.against += other;
            ++(own > other ? club.won : own == other ? club.drawn : club.lost);
            club.recent.push_back(resultOf(own, other));
        };
        count(match->home(), match->home_goals(), match->away_goals());
        count(match->away(), match->away_goals(), match->home_goals());
    }
    std::vector<Standing> table;
    for (auto& [id, club] : clubs) table.push_back(std::move(club));
    // Points decide, then goal difference, then goals scored: 7 points at +3 rank above 7 points
    // at +1. Full ties keep the map's order, ascending user id, and still get different ranks.
    std::ranges::stable_sort(table, std::greater{}, [](const Standing& club) {
        return std::tuple(club.points(), club.scored - club.against, club.scored);
    });
    for (std::size_t i = 0; i < table.size(); ++i) {
        table[i].rank = int(i) + 1;
        keepShown(table[i].recent);
    }
    return table;
}

MatchView Season::seenBy(std::int32_t club, const kept::Fixture& match) const {
    // Anything but the home side is taken for the away side, so club must be one of the two.
    const bool home = match.home() == club;
    return {&match, home, find(home ? match.away() : match.home())};
}

std::vector<MatchView> Season::matchesOf(std::int32_t club, std::int32_t firstCompetition,
                                         std::int32_t lastCompetition) const {
    std::vector<MatchView> own;
    for (const kept::Fixture& match : state_.fixtures())
        if ((match.home() == club || match.away() == club) && match.competition() >= firstCompetition &&
            match.competition() <= lastCompetition)
            own.push_back(seenBy(club, match));
    std::ranges::stable_sort(own, {}, [](const MatchView& own) { return own.match->time(); });
    return own;
}

std::vector<MatchView> Season::playedBy(std::int32_t club) const {
    std::vector<MatchView> played = matchesOf(club);
    std::erase_if(played, [](const MatchView& own) { return !own.match->played(); });
    // matchesOf sorted by time(), but form needs the order in which matches ended.
    std::ranges::stable_sort(played, {}, [](const MatchView& own) { return own.match->ended(); });
    return played;
}

std::vector<int> Season::formOf(std::int32_t club) const {
    std::vector<int> results;
    for (const MatchView& own : playedBy(club)) results.push_back(resultOf(own.goals(), own.against()));
    keepShown(results);
    return results;
}

// Maps a knock-out stage to the group stage of the same contest. bestOf compares competitions
// exactly and does not apply this mapping itself.
std::int32_t Season::scorersOf(std::int32_t competition) {
    return !isKnockOut(competition) ? competition : isCup(competition) ? CupGroups : ChampionsGroups;
}

std::vector<const kept::Scorer*> Season::bestOf(std::int32_t division, std::int32_t competition, Count count) const {
    std::vector<const kept::Scorer*> best;
    for (const kept::Scorer& scorer : state_.scorers())
        if (scorer.division() == division && scorer.competition() == competition && (scorer.*count)() > 0)
            best.push_back(&scorer);
    std::ranges::stable_sort(best, std::greater{}, count);
    return best;
}

int Season::leadOf(const kept::Fixture& match) {
    // The factor lets goals outweigh penalties while the shoot-out margin stays below 100: 2-2
    // with penalties 4-5 gives -1, and 2-1 gives 100.
    return 100 * (match.home_goals() - match.away_goals()) + match.home_penalties() - match.away_penalties();
}

}  // namespace korvale::server
