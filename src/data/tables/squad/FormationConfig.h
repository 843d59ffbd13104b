#pragma once

#include "data/Attributes.h"
#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The attributes that a formation at a level adds to every player on the field.
struct FormationAdditionVo {
    // By level; index 0 is empty.
    static constexpr std::array LevelNames{"",           "初级阵型",   "初级阵型+1", "初级阵型+2", "中级阵型",
                                           "中级阵型+1", "中级阵型+2", "高级阵型",   "高级阵型+1", "高级阵型+2",
                                           "高级阵型+3", "权威阵型",   "权威阵型+1", "权威阵型+2", "权威阵型+3"};

    std::int32_t id = 0, level = 0;
    AttrSet<double> ratios;

    static void fields(auto field) {
        field("id", &FormationAdditionVo::id);
        field("level", &FormationAdditionVo::level);
        field("", &FormationAdditionVo::ratios);
    }
};

// The formations that a formation restrains. It lowers attributes of their players by `percent`: `firstKeys` for the
// first target, `secondKeys` for the second.
struct FormationRestrainVo {
    std::int32_t id = 0, level = 0;
    std::int32_t percent = 0;
    std::vector<std::int32_t> targets;
    std::vector<Attr> firstKeys, secondKeys;
};

class FormationConfig : public TableManager<FormationConfig> {
public:
    static constexpr std::int32_t FORM_MAX_LV = 14;

    void loadAdditions(const XmlElement& root);
    void loadRestrains(const XmlElement& root);
    void loadUpConsumes(const XmlElement& root);

    const FormationAdditionVo* getAddition(std::int32_t formationId, std::int32_t level) const;
    const FormationRestrainVo* getRestrain(std::int32_t formationId, std::int32_t level) const;
    // The cost of reaching the level, the same for all formations; null beyond the top level.
    const std::vector<ConsumeVo>* getUpConsume(std::int32_t level) const { return upConsumes_.find(level); }

    static std::string getLevelIcon(std::int32_t level) {
        return "assets.player.FormationLvIcon" + std::to_string(level);
    }

private:
    using Key = std::array<std::int32_t, 2>;  // formation, level
    Table<Key, FormationAdditionVo> additions_;
    Table<Key, FormationRestrainVo> restrains_;
    Table<std::int32_t, std::vector<ConsumeVo>> upConsumes_;
};

}  // namespace korvale
