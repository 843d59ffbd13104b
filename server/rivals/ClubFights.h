#pragma once

#include "server/rivals/Clubs.h"

#include "kept/clubfight.pb.h"

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace korvale::server {

// Fights between clubs. On fight evenings, members in the same positions of two clubs play matches against each other.
// Their points determine the ranking of the clubs.
//
// Bots sign up over the day, the stronger ones for the more valuable battlefields.
class ClubFights {
public:
    explicit ClubFights(RequestContext& context);

    // The line-up for the next fight.
    using Places = google::protobuf::RepeatedPtrField<kept::FightPlace>;
    Places& places(const wire::ClubMsg& club) const;
    std::vector<std::pair<const wire::ClubMsg*, const wire::ClubMsg*>> pairs(std::int64_t day);  // null: no opponent
    static bool takesPart(const wire::ClubMsg& club);

    // The opponents of a round among the stars, as user ids; 0: no opponent. If one club has more stars, its bots are
    // left without an opponent before its players.
    using Pairings = std::vector<std::pair<std::int32_t, std::int32_t>>;
    static Pairings pairStars(const std::vector<std::int32_t>& home, const std::vector<std::int32_t>& away,
                              std::int32_t round);

    // The current or latest fight; null: none.
    const kept::FightPair* fightOf(const wire::ClubMsg& club) const;
    static wire::ClubFightInfoMsg seenBy(const kept::FightPair& pair, std::int32_t clubId,
                                         const kept::FightMatch& match);

    std::int32_t score(const wire::ClubMsg& club) const { return team(club.club_id()).score(); }
    std::vector<const wire::ClubMsg*> ranking();

    // The phases of a fight evening.
    void begin();
    void kickOff(std::size_t number);
    void finish();

    static bool isOver(std::int64_t now);  // after the last match, before the next sign-up
    // The next start of a phase, or `now` during it: "fight.signup", "fight.closed", "fight.on" or "fight.over". Empty
    // for other names.
    static std::optional<std::int64_t> next(const std::string& phase, std::int64_t now);

private:
    kept::FightTeam& team(std::int32_t clubId) const;
    void signUpBots(const wire::ClubMsg& club, kept::FightTeam& team, std::int64_t time) const;
    void fieldSubstitutes(const wire::ClubMsg& club) const;
    void createPastFights();
    void draw(std::int64_t day);
    void addMatches(kept::FightPair& pair, const Places& home, const Places& away) const;
    void play(kept::FightMatch& match, bool watched) const;
    void count();
    void payAwards();

    RequestContext& context_;
    Clubs clubs_;
    kept::FightEvening& evening_;
};

}  // namespace korvale::server
