/*
 * Holds the tasks and the daily reward boxes, each in a table by id. Tasks form chains through
 * nextId, which can be followed with getMission until it is 0. The two loads are independent, and
 * each replaces only its own table, so the other stays usable.
 */
#pragma once

#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// One task as configured. It holds no progress, so count is only the target to compare with.
struct MissionVo {
    std::int32_t id = 0;
    std::int32_t nextId = 0;  // the task that follows it; 0: none
    bool open = false;        // available from the start
    std::string name, desc;
    std::int32_t parentType = 0, childType = 0;
    std::int32_t count = 0;     // target of the condition
    std::int32_t params = 0;    // career club id of the condition; 0: none
    std::string conditionDesc;  // shown while the task is locked
    std::vector<ConfigPropVo> awards;
    std::int32_t place = 0;  // higher ones are listed first

    // Pairs each column with its member. A new member needs an entry here, or reading a row leaves
    // it at its default.
    static void fields(auto field) {
        field("id", &MissionVo::id);
        field("nextId", &MissionVo::nextId);
        field("open", &MissionVo::open);
        field("name", &MissionVo::name);
        field("desc", &MissionVo::desc);
        field("parentType", &MissionVo::parentType);
        field("childType", &MissionVo::childType);
        field("count", &MissionVo::count);
        field("params", &MissionVo::params);
        field("conditionDesc", &MissionVo::conditionDesc);
        field("awards", &MissionVo::awards);
        field("place", &MissionVo::place);
    }
};

// A reward box for points from daily tasks.
struct DayMissionExchangeVo {
    std::int32_t id = 0;  // from 1
    std::int32_t finishTarget = 0;
    std::vector<GoodsInfo> obtain;

    static void fields(auto field) {
        field("id", &DayMissionExchangeVo::id);
        field("finishTarget", &DayMissionExchangeVo::finishTarget);
        field("obtain", &DayMissionExchangeVo::obtain);
    }
};

class MissionConfig : public TableManager<MissionConfig> {
public:
    void loadTable(const XmlElement& root);
    void loadDayExchanges(const XmlElement& root);

    const Table<std::int32_t, MissionVo>& missions() const { return missions_; }
    // Null for an unknown id. The pointer refers to the table's own entry, so look the task up
    // again after loadTable.
    const MissionVo* getMission(std::int32_t id) const { return missions_.find(id); }
    const Table<std::int32_t, DayMissionExchangeVo>& dayExchanges() const { return exchanges_; }
    // box is the id of the exchange, which starts at 1, not an index from 0.
    const DayMissionExchangeVo* getDayExchange(std::int32_t box) const { return exchanges_.find(box); }

private:
    Table<std::int32_t, MissionVo> missions_;
    Table<std::int32_t, DayMissionExchangeVo> exchanges_;
};

}  // namespace korvale
