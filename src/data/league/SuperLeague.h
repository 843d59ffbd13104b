#pragma once

#include <cstdint>

namespace korvale {

// The phases of a season of the super league, by the server's numbers; any other number is a round of the leagues.
enum class LeaguePhase : std::int32_t { SignUp = -1, Draw = -2, Groups = -3, KnockOut = -4, Between = -9, Rounds = 0 };

// The shape of the super league. Both divisions have five national leagues in two halves, whose clubs meet each other
// on three days. The best go on into the champions league, the next into the cup: eight groups on three days, then
// ties.
namespace SuperLeague {

inline constexpr std::int32_t divisions = 2, leagues = 5, halves = 2, halfRoom = 20, groups = 8, matchDays = 3,
                              tieRounds = 4;
inline constexpr std::int32_t pointsForVictory = 3, formShown = 5;  // results

// The competitions, as messages number them. Numbers below these are the national leagues.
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
constexpr std::int32_t tiesRound(std::int32_t competition) {  // from the last sixteen, 0, to the final, 3
    return (competition - Champions16) % 4;
}

// The matches that a player asks for himself.
enum Challenge : std::int32_t { Qualifier = -1, League, Cup };

// Whose scorers he asks for: those of the competition that he plays in, or of his league when that is over.
enum Scorers : std::int32_t { CurrentScorers, NationalScorers };

// The news that the server tells all players.
enum News : std::int32_t { NextPhase = 1, Results };

// The trophies of the finals, by division. Who has won his league too gets the last one above it.
inline constexpr std::int32_t championsTrophies[divisions] = {2008003, 2008001},
                              cupTrophies[divisions] = {2008004, 2008002};
inline constexpr std::int32_t worldTrophy = 2008005;

}  // namespace SuperLeague
}  // namespace korvale
