/*
 * Loads a group of small tables and answers the lookups on them. The load methods replace the
 * earlier content, and the lookups return pointers into the stored lists, which a new load makes
 * invalid.
 */
#include "data/tables/SmallTables.h"

#include "data/tables/reading/RowReader.h"
#include "runtime/base/Contains.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Random.h"

#include <algorithm>

namespace korvale {

void SignConfig::init(const XmlElement& root) {
    days_ = fillList<SignVo>(root, "signs", Rule::Copied);
}

const SignVo* SignConfig::getSignDay(std::int32_t day) const {
    // Goes by position, not by id: day 1 is days_[0], and a day outside the list gives null.
    return day >= 1 && std::size_t(day) <= days_.size() ? &days_[std::size_t(day) - 1] : nullptr;
}

void AwardTipsConfig::init(const XmlElement& root) {
    tips_ = fillList<Tip>(root, "awardTips", Rule::Copied);
}

std::string AwardTipsConfig::getRandomTip(std::int32_t managerLevel, std::span<const std::string> told) const {
    std::vector<const Tip*> fitting;
    for (const Tip& tip : tips_)
        if (tip.level <= managerLevel && !rt::contains(told, tip.describe)) fitting.push_back(&tip);
    // Starts over with all tips once the fitting ones are told. The second call has an empty
    // `told`, so it can't recurse again.
    if (fitting.empty() && !told.empty()) return getRandomTip(managerLevel);
    if (fitting.empty()) return "";
    return rt::randomElement(fitting)->describe;
}

std::int32_t BagCapacityVo::of(BagKind kind) const {
    switch (kind) {
        case BagKind::Player:
            return player;
        case BagKind::Equip:
            return equip;
        case BagKind::Item:
            return item;
        case BagKind::Chip:
            return chip;
    }
    return 0;
}

void BagCapacityConfig::loadTable(const XmlElement& root) {
    steps_ = fillListBy(&BagCapacityVo::time, root, "bags");
}

bool BagCapacityConfig::isAtMaxCapacity(std::int32_t capacity, BagKind kind) const {
    // Takes the last step as the largest; without steps nothing can be expanded.
    return steps_.empty() || capacity >= steps_.back().of(kind);
}

const BagCapacityVo* BagCapacityConfig::getNextCapacity(std::int32_t capacity, BagKind kind) const {
    // With steps of 50, 80 and 100, a capacity of 80 leads to the step of 100, and 100 to null.
    const auto next = std::ranges::find_if(steps_, [&](const BagCapacityVo& step) { return step.of(kind) > capacity; });
    return next == steps_.end() ? nullptr : &*next;
}

void AutoMaxCountConfig::loadTable(const XmlElement& root) {
    const auto rows = rowsOf(root, "autoMaxCounts");
    // Checked before front(), which needs a row; further rows are ignored.
    if (rows.empty()) throw RowError(root, "", "no row");
    energy_ = readValue<std::int32_t>(rows.front(), "energy");
    stamina_ = readValue<std::int32_t>(rows.front(), "stamina");
    contract_ = readValue<std::int32_t>(rows.front(), "contract");
}

void MedalConfig::loadMedals(const XmlElement& root) {
    // Emptied first, so that no medal of an earlier load remains.
    medals_ = {};
    fillMap(medals_, &MedalVo::id, root, nullptr, Rule::Copied);
}

void ProvinceConfig::init(const XmlElement& root) {
    provinces_ = {};
    fillMap(provinces_, &ProvinceVo::id, root, "provinces");
}

void PlayerSignConfig::init(const XmlElement& root) {
    players_ = {};
    fillMap(players_, &PlayerSignVo::id, root, "playersigns");
}

std::vector<PlayerWayVo::Place> PlayerWayVo::places() const {
    std::vector<Place> found;
    const auto add = [&](const std::string& name, const std::string& target) {
        // Unused places are skipped, so the result can have fewer than three entries.
        if (target.empty() || target == "null") return;
        const std::size_t dash = target.find('-');
        // "12-305" gives functionId "12" and clubId 305; "12" alone, or a dash without a number
        // after it, gives clubId 0.
        const auto club = dash == target.npos ? 0 : rt::parseIntPrefix(std::string_view(target).substr(dash + 1));
        found.push_back({name, target.substr(0, dash), club.value_or(0)});
    };
    add(module0, moduleId0);
    add(module1, moduleId1);
    add(module2, moduleId2);
    return found;
}

void PlayerWayConfig::init(const XmlElement& root) {
    ways_ = {};
    fillMap(ways_, &PlayerWayVo::id, root, "playerWays");
}

}  // namespace korvale
