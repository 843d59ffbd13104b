#pragma once

#include "data/Attributes.h"
#include "data/Goods.h"
#include "data/tables/reading/LevelTable.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <string>
#include <tuple>
#include <vector>

namespace korvale {

// A footballer that players can own. Qualities 1 to 5 are the grades D to S; 6 to 10 are the five experience cards.
struct PlayerConfigInfo {
    std::int32_t configId = 0;
    std::string name;
    std::int32_t pos = 0;  // FormationLayout::CF to GK; 0: none
    std::int32_t quality = 0;
    std::int32_t famous = 0;  // star title, 0 to 4
    AttrSet<double> property;
    std::string icon;
    std::int32_t sellPrice = 0;
    std::vector<std::int32_t> fetterGroupId;
    std::string clubName;
    std::int32_t clubId = 0;
    std::string describe;
    bool isNew = false;
    bool open = false;  // can be found by scouts

    const char* qualityName() const { return gradeLetter(quality > 5 ? quality - 5 : quality); }
    std::string iconUrl() const { return "imgAssets/player/" + icon + ".png"; }
    std::string bigIconUrl() const { return "imgAssets/player/big/" + icon + ".png"; }

    static void fields(auto field) {
        field("id", &PlayerConfigInfo::configId);
        field("name", &PlayerConfigInfo::name);
        field("place", &PlayerConfigInfo::pos);
        field("quality", &PlayerConfigInfo::quality);
        field("famous", &PlayerConfigInfo::famous);
        field("", &PlayerConfigInfo::property);
        field("resourceId", &PlayerConfigInfo::icon);
        field("price", &PlayerConfigInfo::sellPrice);
        field("fetterGroupId", &PlayerConfigInfo::fetterGroupId);
        field("clubName", &PlayerConfigInfo::clubName);
        field("clubId", &PlayerConfigInfo::clubId);
        field("describe", &PlayerConfigInfo::describe);
        field("isNew", &PlayerConfigInfo::isNew);
        field("open", &PlayerConfigInfo::open);
    }
};

// The cost of one or several steps to the next star or stage.
struct StepCost {
    std::int32_t items = 0;  // special cards, goods::StarCard or goods::StageCard
    std::int32_t cards = 0;  // copies of the player
    StepCost& operator+=(StepCost more) { return items += more.items, cards += more.cards, *this; }
    friend bool operator==(const StepCost&, const StepCost&) = default;
};

struct EvolveCost {
    std::int32_t quality = 0, famous = 0;
    std::int32_t level = 0;  // required level of the player
    std::int32_t playerCount = 0, stageCount = 0, euro = 0;

    std::array<std::int32_t, 2> key() const { return {quality, famous}; }
    static void fields(auto field) {
        field("quality", &EvolveCost::quality);
        field("famous", &EvolveCost::famous);
        field("level", &EvolveCost::level);
        field("playerCount", &EvolveCost::playerCount);
        field("stageCount", &EvolveCost::stageCount);
        field("eure", &EvolveCost::euro);
    }
};

struct SurmountCost {
    std::int32_t evolve = 0, quality = 0, famous = 0;
    std::int32_t starCount = 0, stageCount = 0, euro = 0;

    std::array<std::int32_t, 3> key() const { return {evolve, quality, famous}; }
    static void fields(auto field) {
        field("stageLevel", &SurmountCost::evolve);
        field("quality", &SurmountCost::quality);
        field("famous", &SurmountCost::famous);
        field("startCount", &SurmountCost::starCount);
        field("stageCount", &SurmountCost::stageCount);
        field("eure", &SurmountCost::euro);
    }
};

// The footballers and the rules of their growth.
class PlayerConfig : public TableManager<PlayerConfig> {
public:
    void parseList(const XmlElement& root);
    void loadExpTable(const XmlElement& root);
    void loadAttributeRatios(const XmlElement& root);
    void loadStarAttributes(const XmlElement& root);
    void loadEvolveAttributes(const XmlElement& root);
    void loadSurmountAttributes(const XmlElement& root);
    void loadStarCosts(const XmlElement& root);
    void loadStageLevels(const XmlElement& root);
    void loadEvolveCosts(const XmlElement& root);
    void loadSurmountCosts(const XmlElement& root);

    const Table<std::int32_t, PlayerConfigInfo>& players() const { return players_; }
    const PlayerConfigInfo* getPlayerConfig(std::int32_t id) const { return players_.find(id); }
    std::vector<const PlayerConfigInfo*> getOpenPlayers() const;  // players of quality A and S that scouts can find
    std::vector<const PlayerConfigInfo*> getPlacedPlayers(std::int32_t minQuality = 4) const;

    const LevelTable& getExpTable(std::int32_t quality) const;
    std::int32_t getLevelByExp(std::int32_t exp, std::int32_t quality) const;
    std::int32_t getExpAtLevel(std::int32_t level, std::int32_t quality) const;
    std::int32_t getCardExp(std::int32_t quality, std::int32_t level) const;  // experience gained by consuming the card
    static constexpr std::array<std::int32_t, 5> getExpCardIds() {            // by quality
        return {goods::SmallExpCard, goods::MediumExpCard, goods::LargeExpCard, goods::SuperExpCard,
                goods::TinyExpCard};
    }
    std::array<std::int32_t, 5> getExpCardValues() const { return cardExp_; }

    // Attribute growth as fractions of the base value. `levels` is the player's level minus 1.
    double getAttributeRatio(double value) const;  // per level
    double getStarAttributeRatio(std::int32_t star, std::int32_t levels) const;
    double getEvolveAttributeRatio(std::int32_t evolve, std::int32_t quality, std::int32_t famous,
                                   std::int32_t levels) const;
    double getSurmountAttributeRatio(std::int32_t evolve, std::int32_t levels) const;

    // Costs of the next step after the given star or stage; total costs of all steps up to it.
    static constexpr std::int32_t getMaxStar() { return 5; }
    StepCost getStarCost(std::int32_t quality, std::int32_t star) const;
    StepCost getStarTotalCosts(std::int32_t quality, std::int32_t star) const;
    StepCost getStageCost(std::int32_t quality, std::int32_t stage) const;
    StepCost getStageTotalCosts(std::int32_t quality, std::int32_t stage) const;
    std::int32_t getMaxLevel(std::int32_t quality,
                             std::int32_t stage) const;  // stage -1: the highest level of all stages

    EvolveCost getEvolveCost(std::int32_t quality, std::int32_t famous) const;
    SurmountCost getSurmountCost(std::int32_t quality, std::int32_t evolve, std::int32_t famous) const;

    static const char* getPositionAsset(
        std::int32_t place);  // skin name of the position badge; null without a position

    // Sorts lists of owned players: higher quality first, then higher level, then lower id.
    static auto sortKey(const PlayerConfigInfo& player, std::int32_t level = 0) {
        return std::tuple(-player.quality, -level, player.configId);
    }

private:
    using Key2 = std::array<std::int32_t, 2>;
    using Key3 = std::array<std::int32_t, 3>;
    struct Growth {  // growth of all attributes, as fractions of their base values
        std::int32_t step = 0, quality = 0, famous = 0;
        double initAttr = 0, levelAttr = 0;
        Key2 title() const { return {quality, famous}; }
        static void fields(auto field) {
            field("star", &Growth::step);
            field("evolveStar", &Growth::step);
            field("quality", &Growth::quality);
            field("famous", &Growth::famous);
            field("initAttr", &Growth::initAttr);
            field("levelAttr", &Growth::levelAttr);
        }
    };
    struct Step {
        std::int32_t from = 0, quality = 0, maxLevel = 0, items = 0, cards = 0;
        Key2 key() const { return {from, quality}; }
        static void fields(auto field) {
            field("starLevel", &Step::from);
            field("stageLevel", &Step::from);
            field("quality", &Step::quality);
            field("maxLevel", &Step::maxLevel);
            field("specialItemCount", &Step::items);
            field("cardCount", &Step::cards);
        }
    };
    struct RatioStep {
        std::int32_t initNum = 0;
        double ratio = 0;
        static void fields(auto field) {
            field("initNum", &RatioStep::initNum);
            field("ratio", &RatioStep::ratio);
        }
    };

    Table<std::int32_t, PlayerConfigInfo> players_;
    std::array<LevelTable, 6> exp_;          // by quality, 1 to 5
    std::array<std::int32_t, 6> baseExp_{};  // by quality, 1 to 5
    std::array<std::int32_t, 5> cardExp_{};  // qualities 6 to 10
    std::vector<RatioStep> ratios_;          // ascending
    Table<std::int32_t, Growth> starGrowth_;
    Table<Key2, Growth> evolveGrowth_;  // by quality, famous
    Table<std::int32_t, Growth> surmountGrowth_;
    Table<Key2, Step> starSteps_;              // by star, quality
    Table<Key2, Step> stageSteps_;             // by stage, quality
    Table<Key2, EvolveCost> evolveCosts_;      // by quality, famous
    Table<Key3, SurmountCost> surmountCosts_;  // by evolve step, quality, famous
};

// A footballer of a computer-controlled team, who can't be owned.
struct NpcPlayerVo {
    std::int32_t srcId = 0;
    std::string name;
    std::int32_t quality = 0;
    std::int32_t place = 0;
    std::string icon;

    std::string iconUrl() const { return "imgAssets/player/" + icon + ".png"; }

    static void fields(auto field) {
        field("srcId", &NpcPlayerVo::srcId);
        field("name", &NpcPlayerVo::name);
        field("quality", &NpcPlayerVo::quality);
        field("place", &NpcPlayerVo::place);
        field("icon", &NpcPlayerVo::icon);
    }
};

class NpcPlayerConfig : public TableManager<NpcPlayerConfig> {
public:
    void init(const XmlElement& root);
    const Table<std::int32_t, NpcPlayerVo>& players() const { return players_; }
    const NpcPlayerVo* getNpcPlayer(std::int32_t srcId) const { return players_.find(srcId); }

private:
    Table<std::int32_t, NpcPlayerVo> players_;
};

}  // namespace korvale
