#pragma once

#include <cstdint>

namespace korvale {

// The phases of a season; the values are those in messages. Any other number is a round of the leagues.
enum class LeaguePhase : std::int32_t { SignUp = -1, Draw = -2, Groups = -3, KnockOut = -4, Between = -9, Rounds = 0 };

// The structure of the super league. Each division has five national leagues in two halves, whose clubs play each other
// on three match days. The best clubs advance to the champions league, the next ones to the cup: eight groups on three
// match days, then knockout ties.
namespace SuperLeague {

inline constexpr std::int32_t divisions = 2, leagues = 5, halves = 2, halfRoom = 20, groups = 8, matchDays = 3,
                              tieRounds = 4;
inline constexpr std::int32_t pointsForVictory = 3, formShown = 5;  // results in the table's form column

// The competitions; the values are those in messages. Lower numbers are national leagues.
enum Competition : std::int32_t {
    ChampionsGroups = leagues,
    CupGroups,
    Champions16,
    ChampionsFinal = Champions16 + 3,
    Cup16,
    CupFinal = Cup16 + 3
};
constexpr bool isNational(std::int32_t competition) {
    return competition < ChampionsGroups;
}
constexpr bool isKnockOut(std::int32_t competition) {
    return competition >= Champions16 && competition <= CupFinal;
}
constexpr bool isCup(std::int32_t competition) {
    return competition == CupGroups || (competition >= Cup16 && competition <= CupFinal);
}
constexpr bool isChampions(std::int32_t competition) {
    return !isNational(competition) && competition <= CupFinal && !isCup(competition);
}
constexpr bool isFinal(std::int32_t competition) {
    return competition == ChampionsFinal || competition == CupFinal;
}
constexpr std::int32_t tiesRound(std::int32_t competition) {  // 0: last sixteen, 3: final
    return (competition - Champions16) % 4;
}

// The matches that a player starts himself.
enum Challenge : std::int32_t { Qualifier = -1, League, Cup };

// The scorers that a request asks for: those of the player's current competition, or of his national league once that
// is over.
enum Scorers : std::int32_t { CurrentScorers, NationalScorers };

// The announcements that the server sends to all players.
enum News : std::int32_t { NextPhase = 1, Results };

// The trophies of the finals, by division. A champion who has also won his national league gets the world trophy, too.
inline constexpr std::int32_t championsTrophies[divisions] = {2008003, 2008001},
                              cupTrophies[divisions] = {2008004, 2008002};
inline constexpr std::int32_t worldTrophy = 2008005;

}  // namespace SuperLeague
}  // namespace korvale
