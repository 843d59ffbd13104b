#pragma once

#include "server/world/Game.h"

#include "kept/season.pb.h"

#include <vector>

namespace korvale::server {

// Competitions and phases as clients number them: 0 to 4 are the national leagues.
enum Competition : std::int32_t { ChampionsGroups = 5, CupGroups, Champions16, Cup16 = 11 };

enum Phase : std::int32_t { SignUp = -1, Rounds = 0, Draw = -2, GroupStage = -3, KnockOut = -4, Between = -9 };
inline constexpr int seasonDays = 14, signUpDays = 2;

std::int32_t tableOf(std::int32_t competition);  // whose scorers count together

// Where a club stands in its table, counted from the matches.
struct Standing {
    const kept::Entrant* club;
    int rank = 0, won = 0, drawn = 0, lost = 0, scored = 0, against = 0;
    std::vector<int> recent{};  // 1, 0 or -1, the latest last

    int points() const { return 3 * won + drawn; }
    int played() const { return won + drawn + lost; }
};

// The super league by the server's clock: two weeks from the sign-up to the cups, then the next season begins.
//
//     days 0 and 1   clubs sign up
//     days 2 to 4    the national leagues, three match days
//     day 5          the draw for champions league and cup
//     days 6 to 8    their groups
//     days 9 to 12   last sixteen, eight, four and the finals
//     day 13         a day of rest
class Season {
public:
    explicit Season(Game& game);

    kept::Season& state() const { return state_; }
    Phase phase() const;
    std::int64_t timeOf(int day, int hour = 0) const;

    kept::Entrant* find(std::int32_t id) const;
    void enter(Account& account, std::int32_t division, std::int32_t league, std::int32_t half);
    std::int32_t competitionOf(const kept::Entrant& club) const;  // in which he plays now, or played last
    std::int32_t groupOf(const kept::Entrant& club) const;

    std::vector<Standing> table(std::int32_t division, std::int32_t competition, std::int32_t group) const;
    std::vector<const kept::Fixture*> fixturesOf(std::int32_t club) const;
    std::int32_t draw(kept::Entrant& club);                                        // his group
    std::string championOf(std::int32_t division, std::int32_t firstRound) const;  // of champions league or cup

    void play(kept::Fixture& fixture);
    void playDue();  // what has a time that has come
    void goOn();     // to today

private:
    enum News { NextPhase = 1, Results = 2 };
    void tell(News news);
    void count(const kept::Fixture& fixture, std::int32_t team, const Figures& figures);

    void begin();
    bool isOfPlayer(const kept::Fixture& match) const;
    void beginDay(int day);
    void playBefore(int day);
    void makeRounds(std::int32_t division, std::int32_t competition, std::int32_t group, int firstDay);
    void qualify();
    void makeTies(int day);
    std::vector<std::int32_t> winners(std::int32_t division, std::int32_t competition) const;
    void payFor(const std::vector<const kept::Fixture*>& matches);
    void payAwards();
    void payCups();

    Game& game_;
    kept::Season& state_;
};

}  // namespace korvale::server
