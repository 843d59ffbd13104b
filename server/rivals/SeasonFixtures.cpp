/*
 * Schedules the matches of a season and picks the clubs for each next stage. League tables feed
 * `qualify()`, the draw fills the cup groups, group tables give the first ties, and from then on
 * the `winners()` of one round are the input for the next. A club's `stage` and `group` carry its
 * progress between days. A fixture's `group` holds the half or group in round-robins, but the
 * number of the tie in knock-out rounds.
 */
#include "server/rivals/Season.h"

#include <algorithm>
#include <array>
#include <map>

// Fixtures of a season, and qualification for the next round.
namespace korvale::server {
namespace {

using namespace SuperLeague;

constexpr int clubsInGroup = 4;
constexpr int firstLeg = 12, lastLeg = 20;  // the hours at which ties are played

}  // namespace

bool Season::endsTie(const kept::Fixture& match) const {
    // Recognised by its hour alone, so deciding legs must be scheduled at exactly `lastLeg`. A
    // final has one leg and is played then, too.
    return isKnockOut(match.competition()) && match.time() == timeOf(match.day(), lastLeg);
}

std::pair<int, int> Season::aggregateScore(const kept::Fixture& match) const {
    std::pair<int, int> goals;
    for (const kept::Fixture& leg : state_.fixtures()) {
        if (leg.division() != match.division() || leg.competition() != match.competition() ||
            leg.group() != match.group())
            continue;
        // Turns legs the other way round: after A-B 2:1 and B-A 0:1, asking with the second leg
        // gives 1:3.
        const bool same = leg.home() == match.home();
        goals.first += same ? leg.home_goals() : leg.away_goals();
        goals.second += same ? leg.away_goals() : leg.home_goals();
    }
    return goals;
}

// Schedules a round-robin over `matchDays` days.
void Season::scheduleRoundRobin(std::int32_t division, std::int32_t competition, std::int32_t group, int firstDay) {
    std::vector<std::int32_t> clubs;
    for (const Standing& club : table(division, competition, group)) clubs.push_back(club.club->team().user_id());
    // Id 0 stands for a free round when the number of clubs is odd; its pairs are skipped.
    if (clubs.size() % 2 != 0) clubs.push_back(0);
    const int rounds = int(clubs.size()) - 1;
    for (int round = 0; round < rounds; ++round) {
        for (std::size_t i = 0; i < clubs.size() / 2; ++i) {
            const std::int32_t one = clubs[i], other = clubs[clubs.size() - 1 - i];
            if (one == 0 || other == 0) continue;
            kept::Fixture& match = *state_.add_fixtures();
            match.set_home(round % 2 == 0 ? one : other);
            match.set_away(round % 2 == 0 ? other : one);
            match.set_division(division);
            match.set_competition(competition);
            match.set_group(group);
            // Spreads the rounds evenly: with 3 match days, 15 rounds give the offsets 0, 1 and 2
            // for five rounds each.
            match.set_day(firstDay + round * matchDays / rounds);
            match.set_time(timeOf(match.day()));
        }
        // The first club stays and the others move on by one, so each pair meets once: A B C D
        // becomes A D B C, then A C D B.
        std::rotate(clubs.begin() + 1, clubs.end() - 1, clubs.end());
    }
}

// The best clubs of all leagues enter the champions league, the next ones the cup.
void Season::qualify() {
    constexpr std::size_t qualified = clubsInGroup * groups;
    for (std::int32_t division = 0; division < divisions; ++division) {
        std::vector<Standing> clubs;
        for (std::int32_t league = 0; league < leagues; ++league)
            for (std::int32_t half = 0; half < halves; ++half)
                std::ranges::copy(table(division, league, half), std::back_inserter(clubs));
        // Rank counts before points: a league winner with 30 points goes ahead of a runner-up with
        // 40.
        std::ranges::stable_sort(clubs, {}, [](const Standing& club) { return std::pair(club.rank, -club.points()); });
        for (std::size_t i = 0; i < clubs.size() && i < 2 * qualified; ++i)
            find(clubs[i].club->team().user_id())->set_stage(i < qualified ? ChampionsGroups : CupGroups);
    }
}

std::int32_t Season::draw(kept::Entrant& club) {
    // A second call changes nothing, which lets `makeGroups()` call this for clubs that have drawn
    // already.
    if (club.group() >= 0) return club.group();
    std::array<int, groups> room;
    room.fill(clubsInGroup);
    for (const kept::Entrant& other : state_.entrants())
        if (other.division() == club.division() && other.stage() == club.stage() && other.group() >= 0)
            --room[std::size_t(other.group())];
    std::vector<std::int32_t> open;
    for (std::int32_t group = 0; group < groups; ++group)
        if (room[std::size_t(group)] > 0) open.push_back(group);
    // `open` has an entry here because `qualify()` gives a stage to no more clubs than its groups
    // can hold; with an empty list the modulo would divide by zero.
    club.set_group(open[game_.random() % open.size()]);
    return club.group();
}

// Draws the groups of clubs whose managers haven't done so, and schedules the group matches.
void Season::makeGroups() {
    for (kept::Entrant& club : *state_.mutable_entrants())
        if (club.stage() != 0) draw(club);
    for (std::int32_t division = 0; division < divisions; ++division)
        for (std::int32_t group = 0; group < groups; ++group)
            for (const std::int32_t competition : {ChampionsGroups, CupGroups})
                scheduleRoundRobin(division, competition, group, firstGroupDay);
}

// The winners of a knock-out round, in the order of their ties.
std::vector<std::int32_t> Season::winners(std::int32_t division, std::int32_t competition) const {
    std::map<std::int32_t, std::pair<std::int32_t, std::int32_t>> clubs;
    std::map<std::int32_t, int> ahead;  // the lead of the first club
    for (const kept::Fixture& match : state_.fixtures()) {
        if (match.division() != division || match.competition() != competition) continue;
        const auto& pair = clubs.try_emplace(match.group(), match.home(), match.away()).first->second;
        // Seen from the home club of the first leg: a 1:0 win and a 1:2 defeat away give 100 - 100
        // = 0. Penalties of 4:3 for the other club make it 100 - 101 = -1, so that one goes
        // through.
        ahead[match.group()] += match.home() == pair.first ? leadOf(match) : -leadOf(match);
    }
    std::vector<std::int32_t> through;
    for (const auto& [tie, pair] : clubs) through.push_back(ahead[tie] >= 0 ? pair.first : pair.second);
    return through;
}

std::string Season::championOf(std::int32_t division, std::int32_t firstTies) const {
    const std::vector<std::int32_t> champion = winners(division, firstTies + tieRounds - 1);
    return champion.empty() ? "" : find(champion.front())->team().name();
}

// The clubs of the first knock-out round. Each group's winner meets the runner-up of the neighbouring group; clubs of
// the same group can't meet again before the final.
std::vector<std::int32_t> Season::throughGroups(std::int32_t division, std::int32_t competition) const {
    std::vector<std::vector<Standing>> tables;
    for (std::int32_t group = 0; group < groups; ++group) tables.push_back(table(division, competition, group));
    std::vector<std::int32_t> clubs;
    // Puts neighbouring groups into different halves of the draw: the winner of 0 meets the second
    // of 1 in tie 0, the winner of 1 meets the second of 0 in tie 4. `group ^ 1` switches between
    // 0 and 1, 2 and 3, and so on. The order is written for 8 groups.
    for (const std::size_t group : {0, 2, 4, 6, 1, 3, 5, 7}) {
        clubs.push_back(tables[group].at(0).club->team().user_id());
        clubs.push_back(tables[group ^ 1].at(1).club->team().user_id());
    }
    return clubs;
}

void Season::scheduleKnockouts(int day) {
    // Day 9 is round 0, fed by the groups; day 11 is round 2, fed by the winners of round 1.
    const int round = day - firstTieDay;
    for (std::int32_t division = 0; division < divisions; ++division)
        for (const std::int32_t first : {Champions16, Cup16})
            scheduleKnockouts(
                division, first + round,
                round > 0 ? winners(division, first + round - 1) : throughGroups(division, scorersOf(first)), day);
}

void Season::scheduleKnockouts(std::int32_t division, std::int32_t competition, const std::vector<std::int32_t>& clubs,
                               int day) {
    const bool final = isFinal(competition);
    for (std::size_t i = 0; i + 1 < clubs.size(); i += 2)
        for (int leg = 0; leg < (final ? 1 : 2); ++leg) {
            kept::Fixture& match = *state_.add_fixtures();
            match.set_home(clubs[i + std::size_t(leg)]);
            match.set_away(clubs[i + 1 - std::size_t(leg)]);
            match.set_division(division);
            match.set_competition(competition);
            match.set_group(std::int32_t(i / 2));
            match.set_day(day);
            match.set_time(timeOf(day, leg == 0 && !final ? firstLeg : lastLeg));
        }
    // Clubs that are out keep the stage of their last round.
    for (const std::int32_t id : clubs) find(id)->set_stage(competition);
}

// Decides drawn ties by penalties.
void Season::decideTies() {
    for (kept::Fixture& match : *state_.mutable_fixtures()) {
        // Penalties are stored on the deciding leg only, and their presence keeps a later call
        // from drawing again.
        if (!match.played() || !endsTie(match) || match.has_home_penalties()) continue;
        if (const auto [goals, against] = aggregateScore(match); goals != against) continue;
        const bool home = game_.random() % 2 == 0;
        match.set_home_penalties(home ? 4 : 3);
        match.set_away_penalties(home ? 3 : 4);
    }
}

}  // namespace korvale::server
