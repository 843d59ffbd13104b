#pragma once

#include "data/league/SuperLeague.h"
#include "server/world/Game.h"

#include "kept/season.pb.h"

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace korvale::server {

// Returns 1 for a victory, 0 for a draw and -1 for a defeat.
constexpr int resultOf(int goals, int against) {
    return (goals > against) - (goals < against);
}

// A row of a league table, computed from the matches.
struct Standing {
    const kept::Entrant* club;
    int rank = 0, won = 0, drawn = 0, lost = 0, scored = 0, against = 0;
    std::vector<int> recent{};  // latest results, as many as are shown; the latest last

    int points() const { return SuperLeague::pointsForVictory * won + drawn; }
    int played() const { return won + drawn + lost; }
};

// A match from one club's point of view.
struct MatchView {
    const kept::Fixture* match;
    bool home;
    const kept::Entrant* other;

    // -1: not played yet.
    int goals() const { return !match->played() ? -1 : home ? match->home_goals() : match->away_goals(); }
    int against() const { return !match->played() ? -1 : home ? match->away_goals() : match->home_goals(); }
};

// The super league. Each season has a sign-up, national leagues, and cups; then the next one begins.
class Season {
public:
    // Days of a season, counted from 0. Clubs sign up before the first round.
    static constexpr int firstRound = 2;     // of the national leagues
    static constexpr int drawDay = 5;        // for champions league and cup
    static constexpr int firstGroupDay = 6;  // of both cups
    static constexpr int firstTieDay = 9;    // round of 16, then quarter-finals, semi-finals and finals
    static constexpr int restDay = 13;
    static constexpr int length = 14;

    explicit Season(Game& game);

    kept::Season& state() const { return state_; }
    LeaguePhase phase() const;
    std::int64_t timeOf(int day, int hour = 0) const;

    kept::Entrant* find(std::int32_t id) const;            // null: not signed up
    kept::Entrant* playing(const Account& account) const;  // also null before the first round
    kept::Entrant& clubOf(const Account& account) const;   // like playing(), but throws Refusal
    void enter(Account& account, std::int32_t division, std::int32_t league, std::int32_t half);
    static std::int32_t competitionOf(const kept::Entrant& club);  // the current or last competition
    static std::int32_t groupOf(const kept::Entrant& club, std::int32_t competition);
    // The competition whose table is shown for a club: its league until the cup groups begin.
    std::int32_t tableOf(const kept::Entrant& club) const;
    void fillPlace(const Account& account, wire::CurrentLeagueInfoRspMsg& place) const;

    // The table, counting only matches before the day `before`.
    std::vector<Standing> table(std::int32_t division, std::int32_t competition, std::int32_t group,
                                int before = length) const;
    MatchView seenBy(std::int32_t club, const kept::Fixture& match) const;
    std::vector<MatchView> matchesOf(std::int32_t club, std::int32_t firstCompetition = 0,
                                     std::int32_t lastCompetition = SuperLeague::CupFinal) const;  // in order of time
    std::vector<MatchView> playedBy(std::int32_t club) const;                                      // the latest last
    std::vector<int> formOf(std::int32_t club) const;  // latest results, as many as are shown
    std::int32_t draw(kept::Entrant& club);            // returns the group
    std::string championOf(std::int32_t division, std::int32_t firstTies) const;  // of champions league or cup

    static std::vector<GoodsInfo> awardFor(const kept::Fixture& match, bool home);  // for either side
    using Count = std::int32_t (kept::Scorer::*)() const;                           // goals or assists
    std::vector<const kept::Scorer*> bestOf(std::int32_t division, std::int32_t competition, Count count) const;
    static std::int32_t scorersOf(std::int32_t competition);  // the competition under which its scorers are counted
    bool endsTie(const kept::Fixture& match) const;           // final or second leg
    std::pair<int, int> aggregateScore(const kept::Fixture& match) const;  // over all legs; the home club's goals first
    // The home club's lead: 100 per goal, plus the difference on penalties.
    static int leadOf(const kept::Fixture& match);

    void play(kept::Fixture& match, std::int32_t challenger = 0);  // `challenger`: id of the player who started it
    // Counts the scorers of a match again, after a substitution by the player who started it.
    void recount(const std::string& battleId, std::int32_t team, const TeamResult& before, const TeamResult& now);
    void playDue();  // plays knock-out matches whose time has come
    void advance();  // processes all days up to today

private:
    void notify(const Account& account, SuperLeague::News news);
    void notify(SuperLeague::News news);  // to all players
    void describe(kept::Entrant& club);
    void begin();
    void beginDay(int day);
    void playBefore(int day);
    const Side& sideFor(Account& account);
    bool isOfPlayer(const kept::Fixture& match) const;
    void count(const kept::Fixture& match, std::int32_t team, const TeamResult& result, int each = 1);

    // Fixtures, in SeasonFixtures.cpp.
    void scheduleRoundRobin(std::int32_t division, std::int32_t competition, std::int32_t group, int firstDay);
    void qualify();
    void makeGroups();
    void scheduleKnockouts(int day);
    void scheduleKnockouts(std::int32_t division, std::int32_t competition, const std::vector<std::int32_t>& clubs,
                           int day);
    void decideTies();
    std::vector<std::int32_t> throughGroups(std::int32_t division, std::int32_t competition) const;
    std::vector<std::int32_t> winners(std::int32_t division, std::int32_t competition) const;

    // Awards, in SeasonAwards.cpp.
    void payFor(
        const std::vector<const kept::Fixture*>& matches);  // except to players who started the match themselves
    void payLeagues();
    void payCups();
    void keepHonours();  // stores the season reports; in SeasonHonours.cpp

    Game& game_;
    kept::Season& state_;
    std::map<std::int32_t, Side> sides_;  // cached while the matches of a day are played, by account id
};

}  // namespace korvale::server
