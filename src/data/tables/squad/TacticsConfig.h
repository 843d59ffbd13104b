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
    std::string describe1, describe2;  // what it acts on, and its two attributes in words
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

// The place codes of a formation's eleven slots.
struct FormationCodesVo {
    std::int32_t id = 0;
    std::vector<std::int32_t> codes;

    static void fields(auto field) {
        field("id", &FormationCodesVo::id);
        field("codes", &FormationCodesVo::codes);
    }
};

struct FormationPosVo {
    std::int32_t id = 0;  // the place code
    std::string pos;      // "GK"
    std::string desc;

    static void fields(auto field) {
        field("id", &FormationPosVo::id);
        field("pos", &FormationPosVo::pos);
        field("desc", &FormationPosVo::desc);
    }
};

// One level of a tactics.
struct TacticsUpVo {
    struct Threshold {
        Attr attribute;
        std::int32_t value;
    };

    std::int32_t id = 0, level = 0;
    std::int32_t stepTarget = 0;  // mastery that the level needs
    double additionS = 0;         // for a player at a favoured place who reaches both thresholds
    double additionF = 0;         // for one who does not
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

// What a tactics gives a man at a place that it favours.
struct TacticsBonus {
    double share = 0;
    bool fits = false;  // he reaches all that it asks for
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
    // The place codes that the tactics favours in the formation.
    const std::vector<std::int32_t>& getAdditionPlaces(std::int32_t tacticsId, std::int32_t formationId) const;
    const TacticsUpVo* getUp(std::int32_t tacticsId, std::int32_t level) const;
    // Nothing at a slot that the tactics doesn't favour in the formation, nor for a level that there isn't.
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
