/*
 * Loads the footballers and their growth rules from XML, then works out experience, attribute
 * growth, step costs and level limits from them. The load methods fill separate members and can
 * run in any order. The calculations treat a missing growth or cost row as zeros, so their callers
 * get a usable number instead of an error. Lists of players hold pointers into the player table,
 * which a new parseList call makes invalid.
 */
#include "data/tables/squad/PlayerConfig.h"

#include "data/tables/reading/RowReader.h"

#include <algorithm>

namespace korvale {
namespace {

// The order of these three arrays matters: index 0 stands for quality 1 in the first two and for
// quality 6 in the third.
constexpr std::array qualityColumns{"qualityD", "qualityC", "qualityB", "qualityA", "qualityS"};
constexpr std::array baseColumns{"qualityBD", "qualityBC", "qualityBB", "qualityBA", "qualityBS"};
constexpr std::array cardColumns{"quality6", "quality7", "quality8", "quality9", "quality10"};
constexpr std::int32_t plainMaxLevel = 50;

std::int32_t readInt(const XmlElement& row, const char* name) {
    return readValue<std::int32_t>(row, name);
}

// Returns a copy, so the default row for a missing key can't dangle.
template <class K, class R>
R rowOr(const Table<K, R>& table, const K& key) {
    const R* row = table.find(key);
    return row ? *row : R{};
}

}  // namespace

void PlayerConfig::parseList(const XmlElement& root) {
    players_ = {};
    fillMap(players_, &PlayerConfigInfo::configId, root, nullptr);
}

void PlayerConfig::loadExpTable(const XmlElement& root) {
    exp_ = {};
    const auto rows = rowsOf(root);
    for (const XmlElement& row : rows)
        for (std::size_t i = 0; i < qualityColumns.size(); ++i)
            exp_[i + 1].set(readInt(row, "playerLevel"), readInt(row, qualityColumns[i]));
    if (rows.empty()) return;
    for (std::size_t i = 0; i < baseColumns.size(); ++i) {
        // The base and card values don't depend on the level, so the first row supplies them.
        baseExp_[i + 1] = readInt(rows.front(), baseColumns[i]);
        cardExp_[i] = readInt(rows.front(), cardColumns[i]);
    }
}

void PlayerConfig::loadAttributeRatios(const XmlElement& root) {
    // getAttributeRatio needs these steps in ascending order of initNum.
    ratios_ = fillList<RatioStep>(root, nullptr);
}

void PlayerConfig::loadStarAttributes(const XmlElement& root) {
    starGrowth_ = {};
    // Growth takes its step from the column star or evolveStar, so one type serves both this table
    // and the surmount table.
    fillMap(starGrowth_, &Growth::step, root, nullptr);
}

void PlayerConfig::loadEvolveAttributes(const XmlElement& root) {
    evolveGrowth_ = {};
    fillMap(evolveGrowth_, &Growth::title, root, nullptr);
}

void PlayerConfig::loadSurmountAttributes(const XmlElement& root) {
    surmountGrowth_ = {};
    fillMap(surmountGrowth_, &Growth::step, root, nullptr);
}

void PlayerConfig::loadStarCosts(const XmlElement& root) {
    starSteps_ = {};
    fillMap(starSteps_, &Step::key, root, nullptr);
}

void PlayerConfig::loadStageLevels(const XmlElement& root) {
    stageSteps_ = {};
    fillMap(stageSteps_, &Step::key, root, nullptr);
}

void PlayerConfig::loadEvolveCosts(const XmlElement& root) {
    evolveCosts_ = {};
    fillMap(evolveCosts_, &EvolveCost::key, root, nullptr);
}

void PlayerConfig::loadSurmountCosts(const XmlElement& root) {
    surmountCosts_ = {};
    fillMap(surmountCosts_, &SurmountCost::key, root, nullptr);
}

std::vector<const PlayerConfigInfo*> PlayerConfig::getOpenPlayers() const {
    std::vector<const PlayerConfigInfo*> found;
    for (const PlayerConfigInfo& player : players_)
        if (player.open && player.quality > 3) found.push_back(&player);
    return found;
}

std::vector<const PlayerConfigInfo*> PlayerConfig::getPlacedPlayers(std::int32_t minQuality) const {
    std::vector<const PlayerConfigInfo*> found;
    // Position 0 means none, which leaves out entries that can't take a place on the field.
    for (const PlayerConfigInfo& player : players_)
        if (player.pos != 0 && player.quality >= minQuality) found.push_back(&player);
    return found;
}

const LevelTable& PlayerConfig::getExpTable(std::int32_t quality) const {
    // The parameter doesn't hide the scope of the same name, since lookup before :: ignores
    // variables. Cards and invalid qualities get the empty table, which spares callers a null
    // check.
    return exp_[quality > 0 && quality < quality::firstCard ? std::size_t(quality) : 0];  // 0 is empty
}

std::int32_t PlayerConfig::getLevelByExp(std::int32_t exp, std::int32_t quality) const {
    return getExpTable(quality).levelOf(exp);
}

std::int32_t PlayerConfig::getExpAtLevel(std::int32_t level, std::int32_t quality) const {
    return getExpTable(quality).valueAt(level);
}

std::int32_t PlayerConfig::getCardExp(std::int32_t quality, std::int32_t level) const {
    // Experience cards have a value at level 1 only; quality 8 reads index 2.
    if (quality > 5 && quality <= 10) return level == 1 ? cardExp_[std::size_t(quality) - 6] : 0;
    // Past the card branch only qualities 1 to 5 get through, which keeps the index into baseExp_
    // in range.
    if (quality < 1 || quality > 10 || level > getExpTable(quality).topLevel()) return 0;
    return getExpAtLevel(level, quality) + baseExp_[std::size_t(quality)];
}

double PlayerConfig::getAttributeRatio(double value) const {
    // Searching from the end finds the highest step that the value reaches. With steps at 0, 100
    // and 200, a value of 150 passes over 200 and takes the ratio of 100. A value below the first
    // step gives 0.
    const auto step =
        std::find_if(ratios_.rbegin(), ratios_.rend(), [&](const RatioStep& s) { return s.initNum <= value; });
    return step == ratios_.rend() ? 0 : step->ratio;
}

double PlayerConfig::getStarAttributeRatio(std::int32_t star, std::int32_t levels) const {
    if (star <= 0) return 0;
    const Growth growth = rowOr(starGrowth_, star);
    // With initAttr 0.1, levelAttr 0.01 and 20 levels, the result is 0.1 + 0.2 = 0.3 of the base
    // value.
    return growth.initAttr + levels * growth.levelAttr;
}

double PlayerConfig::getEvolveAttributeRatio(std::int32_t evolve, std::int32_t quality, std::int32_t famous,
                                             std::int32_t levels) const {
    // Here evolve only switches the growth on. Quality and famous choose the row, and the result
    // grows with the levels alone.
    return evolve < 1 ? 0 : levels * rowOr(evolveGrowth_, {quality, famous}).levelAttr;
}

double PlayerConfig::getSurmountAttributeRatio(std::int32_t evolve, std::int32_t levels) const {
    // Surmount growth starts at step 2.
    if (evolve <= 1) return 0;
    const Growth growth = rowOr(surmountGrowth_, evolve);
    return growth.initAttr + levels * growth.levelAttr;
}

StepCost PlayerConfig::getStarCost(std::int32_t quality, std::int32_t star) const {
    // The key has the star first, the reverse of the parameters.
    const Step step = rowOr(starSteps_, {star, quality});
    return {step.items, step.cards};
}

StepCost PlayerConfig::getStageCost(std::int32_t quality, std::int32_t stage) const {
    const Step step = rowOr(stageSteps_, {stage, quality});
    return {step.items, step.cards};
}

StepCost PlayerConfig::getStarTotalCosts(std::int32_t quality, std::int32_t star) const {
    StepCost total;
    // Row i holds the cost of going from i to i + 1, so star 3 adds up rows 0, 1 and 2, and star 0
    // costs nothing.
    for (std::int32_t i = 0; i < star; ++i) total += getStarCost(quality, i);
    return total;
}

StepCost PlayerConfig::getStageTotalCosts(std::int32_t quality, std::int32_t stage) const {
    StepCost total;
    for (std::int32_t i = 0; i < stage; ++i) total += getStageCost(quality, i);
    return total;
}

std::int32_t PlayerConfig::getMaxLevel(std::int32_t quality, std::int32_t stage) const {
    // Below quality 4 the stage has no effect, not even -1.
    if (quality < 4) return plainMaxLevel;
    if (stage == -1) {
        // Starting from 50 keeps the result at 50 or more even with an empty table. The scan
        // covers the rows of all qualities.
        std::int32_t highest = plainMaxLevel;
        for (const Step& each : stageSteps_) highest = std::max(highest, each.maxLevel);
        return highest;
    }
    const Step* row = stageSteps_.find(Key2{stage, quality});
    // A stage without a row has the plain limit of 50.
    return row ? row->maxLevel : plainMaxLevel;
}

EvolveCost PlayerConfig::getEvolveCost(std::int32_t quality, std::int32_t famous) const {
    return rowOr(evolveCosts_, {quality, famous});
}

SurmountCost PlayerConfig::getSurmountCost(std::int32_t quality, std::int32_t evolve, std::int32_t famous) const {
    // Steps below 1 cost nothing, whatever the table holds.
    return evolve < 1 ? SurmountCost{} : rowOr(surmountCosts_, {evolve, quality, famous});
}

const char* PlayerConfig::getPositionAsset(std::int32_t place) {
    constexpr std::array assets{"assets.POS_CF", "assets.POS_CM", "assets.POS_CB", "assets.POS_GK"};
    // The check keeps the index within the four names; place 0, a player without a position, gives
    // null.
    return place >= 1 && place <= 4 ? assets[std::size_t(place) - 1] : nullptr;
}

void NpcPlayerConfig::init(const XmlElement& root) {
    fillMap(players_, &NpcPlayerVo::srcId, root, "npcPlayers", Rule::Copied);
}

}  // namespace korvale
