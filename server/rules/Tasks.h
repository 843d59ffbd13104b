#pragma once

#include "shop.pb.h"

#include <google/protobuf/message.h>

#include <cstdint>
#include <optional>

// The tasks that there are. Features of the game know nothing of them.
namespace korvale::server {

enum TaskList { kScoreGift = 1, kDailyTasks, kAchievements, kUnionTasks, kMainTasks };

// What tasks count, numbered like the functions that their buttons lead to.
enum Deed {
    kCareer = 1,
    kSponsor = 2,
    kRecruit = 3,
    kTrain = 4,
    kBuyEnergy = 6,
    kClubWork = 7,
    kTalk = 8,
    kShopping = 13,
    kJourney = 15,
    kElite = 16,
    kKing = 17,
    kPeak = 18,
    kLadder = 19,
    kBuyEuro = 20,
    kBuyStamina = 21
};

// Main tasks by their childType in the mission table. Some show a state instead of a count.
enum MainKind {
    kBeatClub = 1,
    kManagerLevel,
    kRecruits,
    kPlayerLevel,
    kNegotiations,
    kLadderWins,
    kEliteWins,
    kKingWins,
    kPeakWins,
    kClubMember,
    kJourneyWins = 13  // the client has no way to lead there: it shows the condition instead
};
std::int32_t deedFor(std::int32_t mainKind);  // what has to be done, 0 for what is open to all and not counted

void beginTasks(wire::MissionRspMsg& tasks);       // achievements and main tasks
void beginDailyTasks(wire::MissionRspMsg& tasks);  // the others, with the gifts for the day's score

// The task that takes the place of one that is done.
std::optional<wire::MissionMsg> follower(const wire::MissionMsg& done, std::int32_t list);

struct Done {
    std::int32_t deed = 0, count = 0;
    bool won = true;  // main tasks count victories
};
Done deedOf(const google::protobuf::Message& request, const google::protobuf::Message* answer);

}  // namespace korvale::server
