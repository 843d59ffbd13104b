#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Facts of whatever a goods id names: awards, costs and shops give bare ids. The first table that holds the id answers.
namespace korvale::PropConfigUtil {

std::string getIconUrl(std::int32_t id);  // throws for an id that no table holds
std::string getName(std::int32_t id);     // an id that no table holds gives its digits
std::vector<std::string> getNames(std::span<const std::int32_t> ids);
std::int32_t getQuality(std::int32_t id);  // of a player, or of the player of a chip; else 0
std::string getQualityName(std::int32_t id);
bool isPlayer(std::int32_t id);
bool isChip(std::int32_t id);
bool isEquip(std::int32_t id);
std::int32_t getEquipLevel(std::int32_t id);
std::int32_t getSellPrice(std::int32_t id);  // in euro; 0: nobody buys it

}  // namespace korvale::PropConfigUtil
