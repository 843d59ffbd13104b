#pragma once

#include <cstdint>
#include <string>

// The managers whom the computer keeps. All about them follows from their ids and the day, so that the world is the
// same for everybody: the first ones are the strongest, and each gets on at a pace of his own.
namespace korvale::server {

std::string inhabitantName(std::int32_t id);
std::string inhabitantFace(std::int32_t id);
std::int32_t inhabitantVip(std::int32_t id);
std::int32_t botLevel(std::int32_t id, std::int64_t days);             // after so many days of the world
std::int32_t inhabitantEvolution(std::int32_t id, std::int64_t days);  // of his stars, once he has the highest level
double inhabitantQuality(std::int32_t id);                             // of his players, on average
std::int32_t inhabitantFormation(std::int32_t id);
std::int32_t inhabitantTactics(std::int32_t id);

}  // namespace korvale::server
