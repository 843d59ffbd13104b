#pragma once

#include <cstdint>
#include <string>

// The properties of bots. All follow from id and date, so that every world has the same bots. Lower ids are stronger,
// and each bot but the weakest levels up at its own rate.
namespace korvale::server {

std::string botName(std::int32_t id);
std::string botFace(std::int32_t id);
std::int32_t botVipLevel(std::int32_t id);
std::int32_t botLevel(std::int32_t id, std::int64_t days);      // `days`: age of the world
std::int32_t botEvolution(std::int32_t id, std::int64_t days);  // of its star players, once it has the top level
double botQuality(std::int32_t id);                             // average quality of its players
std::int32_t botFormation(std::int32_t id);
std::int32_t botTactics(std::int32_t id);

}  // namespace korvale::server
