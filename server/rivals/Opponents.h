#pragma once

#include "server/world/Battles.h"
#include "server/world/Drops.h"
#include "server/world/RequestContext.h"

#include "account.pb.h"

#include <span>
#include <string>
#include <vector>

namespace korvale::server {

// A club of the computer, from whichever table.
struct Opponent {
    Side side;
    std::int32_t energy = 0;
    std::int32_t source = 0;  // an ObtainSource, for what a victory brings
    std::vector<Drop> drops{};
};

// Without players of its own the club plays with some of the catalogue.
Side computerSide(std::string name, std::string icon, const std::string& formation, std::int32_t power,
                  std::span<const std::int32_t> players);

Side sideOf(Game& game, Account& account);
Side offlineSideOf(Game& game, Account& account);  // while he is away; without luck they have a bad day
match::Attitude attitudeOf(std::int32_t tactics);
std::int32_t formationLevelOf(const wire::EnterGameRspMsg& state, std::int32_t formation);
// Those of the account's players who have these ids, as a match knows them.
std::vector<wire::PlayerIdInfo> playersOf(const wire::EnterGameRspMsg& state,
                                          const google::protobuf::RepeatedPtrField<std::string>& ids);

// Takes the energy, plays the match and hands over what a victory brings.
Result challenge(RequestContext& visit, const Opponent& opponent);

// Repeats a victory without a match; tells what it brought.
wire::ManySweepMsg sweep(RequestContext& visit, const Opponent& opponent);

// All that is left today of an elite club, at most three times.
std::vector<wire::ManySweepMsg> sweepElite(RequestContext& visit, std::int32_t clubId);

}  // namespace korvale::server
