#pragma once

#include "data/Goods.h"
#include "data/Percents.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace wire {
class DayMissionExchangeMsg;
class MissionMsg;
}  // namespace wire

namespace korvale {

struct TaskInfo {
    enum Type : std::int32_t { TYPE_TASKSCORE = 1, TYPE_DAILY, TYPE_ACHIEVE, TYPE_UNION, TYPE_MAIN };

    // The action that a task counts, by its parentType. GameDefine::taskFunction gives the function to open for it.
    enum Deed : std::int32_t {
        Career = 1,
        Sponsor = 2,
        Recruit = 3,
        Train = 4,
        BuyEnergy = 6,
        ClubWork = 7,
        Talk = 8,
        Befriend = 11,
        Shopping = 13,
        Journey = 15,
        Elite = 16,
        King = 17,
        Peak = 18,
        Ladder = 19,
        BuyEuro = 20,
        BuyStamina = 21
    };

    // The condition of a main task, by its sonType. Some show a state instead of a count.
    enum Condition : std::int32_t {
        BeatClub = 1,
        ManagerLevel,
        Recruits,
        PlayerLevel,
        Negotiations,
        LadderWins,
        EliteWins,
        KingWins,
        PeakWins,
        ClubMember,
        JourneyWins = 13  // no button opens it
    };

    TaskInfo(const wire::MissionMsg& message, Type type);

    std::int32_t id;
    Type type;                         // the list with this task
    std::int32_t parentType, sonType;  // a Deed; for main tasks, a Condition
    std::string name, desc;
    std::int32_t currStep, maxStep;
    bool isOpen;
    std::vector<GoodsInfo> rewards;

    bool isComplete() const { return currStep >= maxStep; }
    std::string progress() const;  // "3/5"; never more than the maximum
    double fraction() const { return fractionOf(currStep, maxStep); }
    std::uint32_t scoreReward() const;  // its reward in points of the daily score
};
using TaskPtr = std::shared_ptr<TaskInfo>;

// A gift for reaching a daily score.
struct TaskScoreRewardInfo {
    enum Status : std::int32_t { NotReached = -1, CanTake, Taken };

    explicit TaskScoreRewardInfo(const wire::DayMissionExchangeMsg& message);

    std::int32_t id;
    std::int32_t scoreStep;  // the score needed
    std::int32_t isTake;     // a Status
    std::vector<GoodsInfo> rewards;
};

}  // namespace korvale
