#pragma once

#include "server/world/Battles.h"
#include "server/world/Drops.h"
#include "server/world/RequestContext.h"

#include "account.pb.h"

#include <span>
#include <string>
#include <vector>

namespace korvale::server {

// A club of the game tables, as an opponent.
struct Opponent {
    Side side;
    std::int32_t energy = 0;
    std::int32_t source = 0;  // an ObtainSource, for the rewards
    std::vector<Drop> drops{};
};

// The team of a club of the game tables. Without `players`, it gets random ones of the player table.
Side clubSide(std::string name, std::string icon, const std::string& formation, std::int32_t power,
              std::span<const std::int32_t> players);

Side sideOf(Game& game, Account& account);
Side offlineSideOf(Game& game, Account& account);  // the team of an offline manager; very weak with `luck 0`
match::Attitude attitudeOf(std::int32_t tactics);
std::int32_t formationLevelOf(const wire::EnterGameRspMsg& state, std::int32_t formation);
// Converts the account's players with these ids for a match.
std::vector<wire::PlayerIdInfo> playersOf(const wire::EnterGameRspMsg& state,
                                          const google::protobuf::RepeatedPtrField<std::string>& ids);

// Deducts the energy, plays the match and adds the rewards of a victory.
Result challenge(RequestContext& context, const Opponent& opponent);

// Repeats a victory without a match; returns its rewards.
wire::ManySweepMsg sweep(RequestContext& context, const Opponent& opponent);

// Sweeps an elite club with today's remaining challenges, at most `sweepsAtOnce`.
std::vector<wire::ManySweepMsg> sweepElite(RequestContext& context, std::int32_t clubId);

}  // namespace korvale::server
