#pragma once

#include "data/Attributes.h"
#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace korvale {

struct TacticsUnlockVo {
    std::int32_t id = 0;
    std::string tacticsName;
    std::string describe1, describe2;  // texts: the players that it affects, and its two attributes
    std::int32_t type = 0;             // 1 attacking, 2 defending
    std::vector<ConsumeVo> consumes;

    bool defends() const { return type == 2; }
    const char* kindName() const { return defends() ? "防守" : "进攻"; }

    static void fields(auto field) {
        field("id", &TacticsUnlockVo::id);
        field("tacticsName", &TacticsUnlockVo::tacticsName);
        field("describe1", &TacticsUnlockVo::describe1);
        field("describe2", &TacticsUnlockVo::describe2);
        field("type", &TacticsUnlockVo::type);
        field("consumes", &TacticsUnlockVo::consumes);
    }
};

// The pitch positions of a formation's eleven slots, as ids of FormationPosVo.
struct FormationCodesVo {
    std::int32_t id = 0;
    std::vector<std::int32_t> codes;

    static void fields(auto field) {
        field("id", &FormationCodesVo::id);
        field("codes", &FormationCodesVo::codes);
    }
};

// One of the pitch positions, which are finer than the four position codes of FormationLayout.
struct FormationPosVo {
    std::int32_t id = 0;
    std::string pos;  // "GK"
    std::string desc;

    static void fields(auto field) {
        field("id", &FormationPosVo::id);
        field("pos", &FormationPosVo::pos);
        field("desc", &FormationPosVo::desc);
    }
};

// One level of a tactic.
struct TacticsUpVo {
    struct Threshold {
        Attr attribute;
        std::int32_t value;
    };

    std::int32_t id = 0, level = 0;
    std::int32_t stepTarget = 0;  // mastery needed for the level
    double additionS = 0;         // bonus for a player at a favoured position who reaches both thresholds
    double additionF = 0;         // bonus for a player there who doesn't
    std::vector<ConsumeVo> consumes;
    std::vector<Threshold> thresholds;

    static void fields(auto field) {
        field("id", &TacticsUpVo::id);
        field("level", &TacticsUpVo::level);
        field("stepTarget", &TacticsUpVo::stepTarget);
        field("additionS", &TacticsUpVo::additionS);
        field("additionF", &TacticsUpVo::additionF);
        field("consumes", &TacticsUpVo::consumes);
    }
};

// The bonus of a tactic for a player at a position that it favours.
struct TacticsBonus {
    double share = 0;
    bool fits = false;  // the player reaches both thresholds
};

class TacticsConfig : public TableManager<TacticsConfig> {
public:
    void loadUnlocks(const XmlElement& root);
    void loadFormationConfig(const XmlElement& root);
    void loadAdditionPlaces(const XmlElement& root);
    void loadUps(const XmlElement& root);

    const Table<std::int32_t, TacticsUnlockVo>& getUnlocks() const { return unlocks_; }
    const TacticsUnlockVo* getUnlock(std::int32_t tacticsId) const { return unlocks_.find(tacticsId); }
    const FormationCodesVo* getFormationCodes(std::int32_t formationId) const { return codes_.find(formationId); }
    const FormationPosVo* getPlace(std::int32_t placeCode) const { return places_.find(placeCode); }
    // The ids of the pitch positions that the tactic favours in the formation.
    const std::vector<std::int32_t>& getAdditionPlaces(std::int32_t tacticsId, std::int32_t formationId) const;
    const TacticsUpVo* getUp(std::int32_t tacticsId, std::int32_t level) const;
    // Empty if the tactic doesn't favour the slot, or if the formation or the level doesn't exist.
    std::optional<TacticsBonus> getBonus(std::int32_t tacticsId, std::int32_t level, std::int32_t formationId,
                                         std::size_t slot, const AttrSet<double>& attributes) const;

private:
    using Key = std::array<std::int32_t, 2>;
    Table<std::int32_t, TacticsUnlockVo> unlocks_;
    Table<std::int32_t, FormationCodesVo> codes_;
    Table<std::int32_t, FormationPosVo> places_;
    Table<Key, std::vector<std::int32_t>> additionPlaces_;  // by tactics, formation
    Table<Key, TacticsUpVo> ups_;                           // by tactics, level
};

}  // namespace korvale
