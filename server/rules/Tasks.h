#pragma once

#include "data/tasks/TaskInfo.h"

#include "shop.pb.h"

#include <google/protobuf/message.h>

#include <cstdint>
#include <optional>

// The tasks that there are. Features of the game know nothing of them.
namespace korvale::server {

// The deeds that tasks count, numbered like the functions that their buttons lead to.
enum Deed {
    Career = 1,
    Sponsor = 2,
    Recruit = 3,
    Train = 4,
    BuyEnergy = 6,
    ClubWork = 7,
    Talk = 8,
    Shopping = 13,
    Journey = 15,
    Elite = 16,
    King = 17,
    Peak = 18,
    Ladder = 19,
    BuyEuro = 20,
    BuyStamina = 21
};

// Main tasks by their childType in the mission table. Some show a state instead of a count.
enum MainKind {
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
    JourneyWins = 13  // the client has no way to lead there: it shows the condition instead
};
std::int32_t deedFor(std::int32_t mainKind);  // what has to be done, 0 for what is open to all and not counted

void beginTasks(wire::MissionRspMsg& tasks);       // achievements and main tasks
void beginDailyTasks(wire::MissionRspMsg& tasks);  // the others, with the gifts for the day's score

// The task that takes the place of one that is done.
std::optional<wire::MissionMsg> follower(const wire::MissionMsg& done, std::int32_t list);  // a TaskInfo::Type

struct Done {
    std::int32_t deed = 0, count = 0;
    bool won = true;  // main tasks count victories
};
Done deedOf(const google::protobuf::Message& request, const google::protobuf::Message* answer);

}  // namespace korvale::server
