#pragma once

#include "server/rivals/Clubs.h"

#include "kept/clubfight.pb.h"

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace korvale::server {

// The fights of the clubs, seen from one account. On their evenings the places of two clubs meet each other in matches
// that all members can watch; what these are worth adds up to the clubs' ranking.
//
// The computer's members sign up in the course of a day, the stronger ones for the battlefields that are worth more.
class ClubFights {
public:
    explicit ClubFights(RequestContext& visit);

    // The places for the next fight.
    using Places = google::protobuf::RepeatedPtrField<kept::FightPlace>;
    Places& places(const wire::ClubMsg& club) const;
    std::vector<std::pair<const wire::ClubMsg*, const wire::ClubMsg*>> pairs(std::int64_t day);  // null: no opponent
    static bool takesPart(const wire::ClubMsg& club);

    // The latest fight, or the one that is on; null: the club had none.
    const kept::FightPair* fightOf(const wire::ClubMsg& club) const;
    static wire::ClubFightInfoMsg seenBy(const kept::FightPair& pair, std::int32_t clubId,
                                         const kept::FightMatch& match);

    std::int32_t score(const wire::ClubMsg& club) const { return team(club.club_id()).score(); }
    std::vector<const wire::ClubMsg*> ranking();

    // The course of an evening.
    void begin();
    void kickOff(std::size_t number);
    void finish();

    static bool isOver(std::int64_t now);  // all matches of an evening, before the next sign-up
    // The time when a phase comes next: "fight.signup", "fight.closed", "fight.on" or "fight.over". Nothing for other
    // names.
    static std::optional<std::int64_t> next(const std::string& phase, std::int64_t now);

private:
    kept::FightTeam& team(std::int32_t clubId) const;
    void signUpComputers(const wire::ClubMsg& club, kept::FightTeam& team, std::int64_t time) const;
    void fightEarlier();
    void draw(std::int64_t day);
    void addMatches(kept::FightPair& pair, const Places& home, const Places& away) const;
    void play(kept::FightMatch& match, bool watched) const;
    void count();
    void payAwards();

    RequestContext& visit_;
    Clubs clubs_;
    kept::FightEvening& evening_;
};

}  // namespace korvale::server
