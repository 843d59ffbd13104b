#pragma once

#include "data/GameDefine.h"
#include "data/user/UserInfo.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace wire {
class ClubFightInfoMsg;
class ClubFightRstRspMsg;
class ClubPreparationRspMsg;
class ClubRealTimeRspMsg;
class ClubScoreRank;
}  // namespace wire

// Records of a fight between two clubs. Battlefields are numbered by GameDefine::UnionFight.
namespace korvale {

// Positions per battlefield; there are as many substitutes as the club can have members.
inline constexpr std::array<std::int32_t, 3> unionFightPlaces{1, 3, 16};

inline constexpr std::int32_t unionFightLevel = 2;  // the club level that fights need

// A position on a battlefield, and the member who has it.
struct UnionFightMemberInfo {
    std::int32_t type = 0, position = 0;
    UserInfo user{};

    bool isOccupied() const { return user.id != 0; }
};

// A match between members of the two clubs, seen from the player's club.
struct UnionBattleInfo {
    struct Side {
        std::string name{}, icon{};
        std::int32_t fight = 0;      // fighting power; 0: no player
        std::int32_t core = 0;       // points for the club
        std::int32_t fightCore = 0;  // goals

        bool isThere() const { return fight > 0; }
    };
    enum class Phase { None, ToCome, InPlay, Over };

    std::int32_t type = 0, position = 0;
    std::int32_t subType = 0;  // the round of a star match
    std::int64_t time = 0;     // start; 0: no match
    Side self{}, enemy{};
    std::string battlefield{};  // record id for the replay

    UnionBattleInfo(std::int32_t type, std::int32_t position) : type(type), position(position) {}
    explicit UnionBattleInfo(const wire::ClubFightInfoMsg& message);

    Phase phaseAt(std::int64_t now) const;  // a match is in play for one minute
    bool hasReplay() const { return !battlefield.empty(); }
};

// A fight between two clubs. Its score follows from the time: matches count once they are over.
class UnionFightResultInfo {
public:
    struct Club {
        std::int32_t id = 0;  // 0: no club
        std::string name{};
        std::int32_t icon = 0;
    };
    struct Score {
        std::int32_t core = 0, win = 0, tied = 0, fail = 0;
        bool operator==(const Score&) const = default;
    };

    Club self, enemy;

    void fill(const wire::ClubFightRstRspMsg& message);
    void update(const wire::ClubFightInfoMsg& match);  // replaces the match's old entry

    // Returns an entry for each position of the battlefield, without a time if there is no match. Of the star matches,
    // only those of starRound().
    std::vector<UnionBattleInfo> battlesOf(std::int32_t type, std::int64_t now) const;
    std::int32_t starRound(std::int64_t now) const;  // the latest started round, else the first one; -1: none
    Score selfScore(std::int64_t now) const { return score(now, true); }
    Score enemyScore(std::int64_t now) const { return score(now, false); }

private:
    Score score(std::int64_t now, bool ofSelf) const;

    std::vector<UnionBattleInfo> battles_;  // of all rounds
};

// A club in the ranking of the club fights.
struct UnionFightRankInfo {
    explicit UnionFightRankInfo(const wire::ClubScoreRank& message);

    std::int32_t clubId;
    std::string clubName;
    std::int32_t rank, score, lv, icon;  // rank starts at 0
};

// The state of the player's club in the season, with the times of the next sign-up and fight.
struct UnionSignupStateInfo {
    enum SignState { SIGN_Waiting = 1, SIGN_Open };
    enum StartState { START_Waiting = 1, START_Fighting, START_Over, START_SeasonOver };

    explicit UnionSignupStateInfo(const wire::ClubRealTimeRspMsg& message);

    std::int32_t rank, score;
    std::int64_t signTime, startTime;
    std::int32_t signState, startState;
};

// The announcement of the next fight.
struct UnionFightTrailerInfo {
    struct Club {
        std::string name;
        std::int32_t icon, score;
    };

    explicit UnionFightTrailerInfo(const wire::ClubPreparationRspMsg& message);

    Club left, right;
    std::int64_t startTime;
};

}  // namespace korvale
