/*
 * Describes opponents as plain records and keeps them in one manager per kind of match. A record's
 * fields() pairs attribute names of the file with members, and readRow() can go through that list
 * twice: first to check that a row belongs to the table, then to fill the record. Each manager's
 * reading function takes the root of a document, so TableManager::load() can call it on the
 * current instance. The getters hand out const references and pointers into the manager's own
 * storage, so they have nothing to offer until the reading function has run.
 */
#pragma once

#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

// Opponents of the fixed matches outside the career.
namespace korvale {

// An elite copy: each opponent is unlocked by beating the one before it.
struct ExcellentClubVo {
    std::int32_t id = 0;
    std::string name, icon;
    std::int32_t consumeEnergy = 0, levelLimit = 0, fireCount = 0, fightingCapacity = 0;
    std::string formation, describe;
    // The list reader splits plain values at commas, so both "7,12" and "[7,12]" give the ids 7
    // and 12. An empty text gives an empty list.
    std::vector<std::int32_t> playerList;
    std::int32_t playerId = 0;   // the featured player
    std::string obtainDescribe;  // the player's id, a hyphen and the name
    std::string openCondition;   // markup, shown while locked
    std::vector<GoodsInfo> awards;

    // The callable has to accept a pointer to each member's type, hence the generic parameter. The
    // names are those of the file and can differ from the member, as "players" does for
    // playerList. `awards` isn't listed, so readRow() leaves it empty.
    static void fields(auto field) {
        field("id", &ExcellentClubVo::id);
        field("name", &ExcellentClubVo::name);
        field("icon", &ExcellentClubVo::icon);
        field("consumeEnergy", &ExcellentClubVo::consumeEnergy);
        field("levelLimit", &ExcellentClubVo::levelLimit);
        field("fireCount", &ExcellentClubVo::fireCount);
        field("fightingCapacity", &ExcellentClubVo::fightingCapacity);
        field("formation", &ExcellentClubVo::formation);
        field("describe", &ExcellentClubVo::describe);
        field("players", &ExcellentClubVo::playerList);
        field("playerId", &ExcellentClubVo::playerId);
        field("obtainDescribe", &ExcellentClubVo::obtainDescribe);
        field("openCondition", &ExcellentClubVo::openCondition);
    }
};

class ExcellentConfig : public TableManager<ExcellentConfig> {
public:
    void init(const XmlElement& root);
    const Table<std::int32_t, ExcellentClubVo>& getExcellents() const { return clubs_; }  // in the order of unlocking
    const ExcellentClubVo* getExcellent(std::int32_t id) const { return clubs_.find(id); }

private:
    // Iteration follows the order in which keys were first put, not the ids, so the order of
    // unlocking rests on the order of the put() calls. A second row with the same id takes over
    // the position of the first.
    Table<std::int32_t, ExcellentClubVo> clubs_;
};

// An opponent of the king's feast or of the peak duel.
struct KingClubVo {
    std::int32_t id = 0;
    std::string name, icon;
    std::int32_t difficulty = 0;
    std::int32_t consumeEnergy = 0, levelLimit = 0, fireCount = 0, fightingCapacity = 0;
    std::string formation, describe;
    std::vector<std::int32_t> playerList;
    std::vector<GoodsInfo> awards;

    // Serves the king's feast and the peak duel alike, since TopBattleClubVo is another name for
    // this type: a name added here applies to both. `awards` isn't listed and stays empty after
    // readRow().
    static void fields(auto field) {
        field("id", &KingClubVo::id);
        field("name", &KingClubVo::name);
        field("icon", &KingClubVo::icon);
        field("difficulty", &KingClubVo::difficulty);
        field("consumeEnergy", &KingClubVo::consumeEnergy);
        field("levelLimit", &KingClubVo::levelLimit);
        field("fireCount", &KingClubVo::fireCount);
        field("fightingCapacity", &KingClubVo::fightingCapacity);
        field("formation", &KingClubVo::formation);
        field("describe", &KingClubVo::describe);
        field("players", &KingClubVo::playerList);
    }
};
using TopBattleClubVo = KingClubVo;

class KingConfig : public TableManager<KingConfig> {
public:
    void init(const XmlElement& root);
    const Table<std::int32_t, KingClubVo>& getKingClubs() const { return clubs_; }
    const KingClubVo* getKingClub(std::int32_t id) const { return clubs_.find(id); }

private:
    Table<std::int32_t, KingClubVo> clubs_;
};

// Shares the record type with KingConfig but has its own table, so the same id can stand for
// different opponents in the two.
class TopBattleConfig : public TableManager<TopBattleConfig> {
public:
    void init(const XmlElement& root);
    const Table<std::int32_t, TopBattleClubVo>& topClubs() const { return clubs_; }
    const TopBattleClubVo* getTopClub(std::int32_t id) const { return clubs_.find(id); }

private:
    Table<std::int32_t, TopBattleClubVo> clubs_;
};

// A match for equipment, unlocked by a star in the match before it.
struct EquipmentMatchVo {
    std::int32_t clubId = 0;
    std::string name, icon;
    // A list here, unlike the single number in the club records above.
    std::vector<ConsumeVo> consumeEnergy;
    std::int32_t level = 0;
    std::string formation;
    std::int32_t fightingCapacity = 0;
    std::int32_t challengeCount = 0;      // per day
    std::vector<std::int32_t> awardTips;  // ids of possible awards

    // Builds one GoodsInfo from each id, in the same order and with duplicates kept: the ids 101
    // and 205 give two entries. The list is made anew on each call.
    std::vector<GoodsInfo> award() const { return {awardTips.begin(), awardTips.end()}; }

    static void fields(auto field) {
        field("clubId", &EquipmentMatchVo::clubId);
        field("name", &EquipmentMatchVo::name);
        field("icon", &EquipmentMatchVo::icon);
        field("consumeEnergy", &EquipmentMatchVo::consumeEnergy);
        field("level", &EquipmentMatchVo::level);
        field("formation", &EquipmentMatchVo::formation);
        field("fightingCapacity", &EquipmentMatchVo::fightingCapacity);
        field("challengeCount", &EquipmentMatchVo::challengeCount);
        field("awardTips", &EquipmentMatchVo::awardTips);
    }
};

class EquipmentMatchConfig : public TableManager<EquipmentMatchConfig> {
public:
    void loadEquipmentMatches(const XmlElement& root);

    const std::vector<EquipmentMatchVo>& getMatches() const { return matches_; }  // by clubId
    const EquipmentMatchVo* getMatch(std::int32_t clubId) const;

private:
    // A vector, where the other managers use a Table: adding records can move the existing ones,
    // so pointers and references to them must not be kept across a reload.
    std::vector<EquipmentMatchVo> matches_;
};

// A match against a sponsor's team for an endorsement card.
struct AdCardMatchVo {
    std::int32_t adCardId = 0, icon = 0, level = 0, fightingCapacity = 0;
    std::string adCardName;
    std::vector<GoodsInfo> firstAward;
    // The three prices and adCardAwards aren't listed in fields(), so readRow() leaves them at
    // their defaults.
    GoodsInfo firstTimeConsume, secondTimeConsume, thirdTimeConsume;
    std::vector<GoodsInfo> adCardAwards;

    std::string iconUrl() const { return "imgAssets/items/" + std::to_string(icon) + ".png"; }
    // The price of a contract; `length` is 0 (shortest) to 2 (longest).
    const GoodsInfo& priceOf(std::int32_t length) const {
        // Any length other than 0 and 1 ends at the third price. The reference points into this
        // record and is valid only as long as the record is.
        return length == 0 ? firstTimeConsume : length == 1 ? secondTimeConsume : thirdTimeConsume;
    }

    static void fields(auto field) {
        field("adCardId", &AdCardMatchVo::adCardId);
        field("icon", &AdCardMatchVo::icon);
        field("level", &AdCardMatchVo::level);
        field("fightingCapacity", &AdCardMatchVo::fightingCapacity);
        field("adCardName", &AdCardMatchVo::adCardName);
        // Goods are read as a JSON array. A text that is no such array makes readRow() throw a
        // RowError that names this attribute.
        field("firstAward", &AdCardMatchVo::firstAward);
    }
};

class AdCardMatchConfig : public TableManager<AdCardMatchConfig> {
public:
    void loadAdCardMatches(const XmlElement& root);
    const Table<std::int32_t, AdCardMatchVo>& getAdCardMatches() const { return matches_; }
    const AdCardMatchVo* getAdCardMatch(std::int32_t adCardId) const { return matches_.find(adCardId); }

private:
    Table<std::int32_t, AdCardMatchVo> matches_;
};

}  // namespace korvale
