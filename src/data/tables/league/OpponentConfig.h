#pragma once

#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

// Fixed opponents beside the career. Fields marked live are the player's progress, set from the server's answers.
namespace korvale {

// An elite copy: each opponent is unlocked by beating the one before it.
struct ExcellentClubVo {
    std::int32_t id = 0;
    std::string name, icon;
    std::int32_t consumeEnergy = 0, levelLimit = 0, fireCount = 0, fightingCapacity = 0;
    std::string formation, describe;
    std::vector<std::int32_t> playerList;
    std::int32_t playerId = 0;   // the featured player
    std::string obtainDescribe;  // his id, a hyphen and his name
    std::string openCondition;   // markup, shown while locked
    std::vector<GoodsInfo> awards;

    std::int32_t stars = 0;      // live
    std::int32_t leftCount = 0;  // live: challenges left today
    bool unlocked = false;       // live; the first one starts unlocked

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
    Table<std::int32_t, ExcellentClubVo>& getExcellents() { return clubs_; }  // in the order of unlocking
    ExcellentClubVo* getExcellent(std::int32_t id) { return clubs_.find(id); }
    void forgetProgress();

private:
    Table<std::int32_t, ExcellentClubVo> clubs_;
    Table<std::int32_t, ExcellentClubVo> told_;  // as the table has them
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

    std::int32_t star = 0;  // live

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
    Table<std::int32_t, KingClubVo>& getKingClubs() { return clubs_; }
    KingClubVo* getKingClub(std::int32_t id) { return clubs_.find(id); }
    void forgetProgress();

private:
    Table<std::int32_t, KingClubVo> clubs_;
    Table<std::int32_t, KingClubVo> told_;  // as the table has them
};

class TopBattleConfig : public TableManager<TopBattleConfig> {
public:
    void init(const XmlElement& root);
    Table<std::int32_t, TopBattleClubVo>& topClubs() { return clubs_; }
    TopBattleClubVo* getTopClub(std::int32_t id) { return clubs_.find(id); }
    void forgetProgress();

private:
    Table<std::int32_t, TopBattleClubVo> clubs_;
    Table<std::int32_t, TopBattleClubVo> told_;  // as the table has them
};

// A match for equipment: open once the one before it has a star.
struct EquipmentMatchVo {
    std::int32_t clubId = 0;
    std::string name, icon;
    std::vector<ConsumeVo> consumeEnergy;
    std::int32_t level = 0;
    std::string formation;
    std::int32_t fightingCapacity = 0;
    std::int32_t challengeCount = 0;      // a day; live
    std::vector<std::int32_t> awardTips;  // what may be won
    std::int32_t start = 0;               // live: stars earned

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
        field("start", &EquipmentMatchVo::start);
    }
};

class EquipmentMatchConfig : public TableManager<EquipmentMatchConfig> {
public:
    void loadEquipmentMatches(const XmlElement& root);

    std::vector<EquipmentMatchVo>& getMatches() { return matches_; }  // by clubId
    EquipmentMatchVo* getMatch(std::int32_t clubId);
    std::int32_t getMatchIndex(std::int32_t clubId) const;  // 0 when there is none
    const EquipmentMatchVo* getPreviousMatch(std::int32_t clubId) const;
    std::int32_t index() const;  // the position after the last match with a star
    void forgetProgress();

private:
    std::vector<EquipmentMatchVo> matches_;
    std::vector<EquipmentMatchVo> told_;  // as the table has them
};

// The match for a sponsor's card.
struct AdCardMatchVo {
    std::int32_t adCardId = 0, icon = 0, level = 0, fightingCapacity = 0;
    std::string adCardName;
    std::vector<GoodsInfo> firstAward;
    GoodsInfo firstTimeConsume, secondTimeConsume, thirdTimeConsume;
    std::vector<GoodsInfo> adCardAwards;

    // Of a contract: the short one, the longer one or the longest.
    const GoodsInfo& priceOf(std::int32_t length) const {
        return length == 0 ? firstTimeConsume : length == 1 ? secondTimeConsume : thirdTimeConsume;
    }

    std::int32_t state = 4;                   // live; 4: locked
    std::int32_t playerId = -1;               // live: who endorses
    std::string playerStrId;                  // live
    std::int64_t timeType = 0, leftTime = 0;  // live, in milliseconds

    static void fields(auto field) {
        field("adCardId", &AdCardMatchVo::adCardId);
        field("icon", &AdCardMatchVo::icon);
        field("level", &AdCardMatchVo::level);
        field("fightingCapacity", &AdCardMatchVo::fightingCapacity);
        field("adCardName", &AdCardMatchVo::adCardName);
        field("firstAward", &AdCardMatchVo::firstAward);
    }
};

class AdCardMatchConfig : public TableManager<AdCardMatchConfig> {
public:
    void loadAdCardMatches(const XmlElement& root);
    Table<std::int32_t, AdCardMatchVo>& getAdCardMatches() { return matches_; }
    AdCardMatchVo* getAdCardMatch(std::int32_t adCardId) { return matches_.find(adCardId); }
    void forgetProgress();

private:
    Table<std::int32_t, AdCardMatchVo> matches_;
    Table<std::int32_t, AdCardMatchVo> told_;  // as the table has them
};

}  // namespace korvale
