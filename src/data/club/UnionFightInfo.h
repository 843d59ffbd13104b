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

// Records of the fight of two clubs. Battlefields are numbered by GameDefine::UnionFight.
namespace korvale {

// Places of the battlefields that fight; the substitutes have as many as the club has room for.
inline constexpr std::array<std::int32_t, 3> unionFightPlaces{1, 3, 16};

inline constexpr std::int32_t unionFightLevel = 2;  // of a club that may fight

// A place of a battlefield, and the member who has it.
struct UnionFightMemberInfo {
    std::int32_t type = 0, position = 0;
    UserInfo user{};

    bool isOccupied() const { return user.id != 0; }
};

// A match between members of both clubs, as the own club sees it.
struct UnionBattleInfo {
    struct Side {
        std::string name{}, icon{};
        std::int32_t fight = 0;      // fighting power; 0: nobody
        std::int32_t core = 0;       // points for the club
        std::int32_t fightCore = 0;  // goals

        bool isThere() const { return fight > 0; }
    };
    enum class Phase { None, ToCome, InPlay, Over };

    std::int32_t type = 0, position = 0;
    std::int32_t subType = 0;  // the round, among the stars
    std::int64_t time = 0;     // 0: there is no match
    Side self{}, enemy{};
    std::string battlefield{};  // the id of its record

    UnionBattleInfo(std::int32_t type, std::int32_t position) : type(type), position(position) {}
    explicit UnionBattleInfo(const wire::ClubFightInfoMsg& message);

    Phase phaseAt(std::int64_t now) const;  // it is in play for a minute
    bool hasReplay() const { return !battlefield.empty(); }
};

// A fight. What it shows follows from the time: matches count once they are over.
class UnionFightResultInfo {
public:
    struct Club {
        std::int32_t id = 0;  // 0: none
        std::string name{};
        std::int32_t icon = 0;
    };
    struct Score {
        std::int32_t core = 0, win = 0, tied = 0, fail = 0;
        bool operator==(const Score&) const = default;
    };

    Club self, enemy;

    void fill(const wire::ClubFightRstRspMsg& message);
    void update(const wire::ClubFightInfoMsg& match);  // in place of what was known of it

    // One for each place of the battlefield, without a time where there is no match; of the stars those of a round.
    std::vector<UnionBattleInfo> battlesOf(std::int32_t type, std::int64_t now) const;
    std::int32_t starRound(std::int64_t now) const;  // the latest that has begun, or the first to come; -1: none
    Score selfScore(std::int64_t now) const { return score(now, true); }
    Score enemyScore(std::int64_t now) const { return score(now, false); }

private:
    Score score(std::int64_t now, bool ofSelf) const;

    std::vector<UnionBattleInfo> battles_;  // of all rounds, as told
};

// A club in the ranking of all fights.
struct UnionFightRankInfo {
    explicit UnionFightRankInfo(const wire::ClubScoreRank& message);

    std::int32_t clubId;
    std::string clubName;
    std::int32_t rank, score, lv, icon;  // the first one has rank 0
};

// The state of the user's club in the season of fights, and what it waits for.
struct UnionSignupStateInfo {
    enum SignState { SIGN_Waiting = 1, SIGN_Open };
    enum StartState { START_Waiting = 1, START_Fighting, START_Over, START_SeasonOver };

    explicit UnionSignupStateInfo(const wire::ClubRealTimeRspMsg& message);

    std::int32_t rank, score;
    std::int64_t signTime, startTime;
    std::int32_t signState, startState;
};

// The announcement of the next fight: who meets whom.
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
