/*
 * Rebuilds the task table and the daily box table, each in its own load and keyed by id.
 */
#include "data/tables/user/MissionConfig.h"

#include "data/tables/reading/RowReader.h"

namespace korvale {

void MissionConfig::loadTable(const XmlElement& root) {
    missions_ = {};
    fillMap(missions_, &MissionVo::id, root, "items");
}

void MissionConfig::loadDayExchanges(const XmlElement& root) {
    exchanges_ = {};
    fillMap(exchanges_, &DayMissionExchangeVo::id, root, "dayMissionExchanges");
}

}  // namespace korvale
