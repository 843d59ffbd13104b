#pragma once

#include "account.pb.h"
#include "team.pb.h"

#include <cstdint>

// Fighting power by the client's own rules, so that a screen never shows another figure than the server plays with.
namespace korvale::server {

std::int32_t powerOf(wire::EnterGameRspMsg& state);  // of the line-up
// Of that for the super league, as tired as it is.
std::int32_t leaguePowerOf(wire::EnterGameRspMsg& state, const wire::GetSuperLeagueFormationInfoRspMsg& lineup);

}  // namespace korvale::server
