#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Names, icons and prices by goods id, for lists that contain goods of any kind. If several tables contain an id, the
// first one counts.
namespace korvale::PropConfigUtil {

std::string getIconUrl(std::int32_t id);  // throws BadEntry for an unknown id
std::string getName(std::int32_t id);     // for an unknown id: the id itself
std::vector<std::string> getNames(std::span<const std::int32_t> ids);
std::int32_t getQuality(std::int32_t id);  // of a player or a player's chip; else 0
std::string getQualityName(std::int32_t id);
bool isPlayer(std::int32_t id);
bool isChip(std::int32_t id);
bool isEquip(std::int32_t id);
std::int32_t getEquipLevel(std::int32_t id);
std::int32_t getSellPrice(std::int32_t id);  // in euro; 0: can't be sold

}  // namespace korvale::PropConfigUtil
