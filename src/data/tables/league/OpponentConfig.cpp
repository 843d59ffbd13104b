/*
 * Loads the opponents of several match modes, each config with its own rules for the awards. The
 * pattern is shared: empty the container, read the plain columns with readRow or fillList, add
 * awards that need special treatment, and store the result. The helpers required and firstOf turn
 * absent goods into a RowError that names the row and column, which ends the load at that row.
 */
#include "data/tables/league/OpponentConfig.h"

#include "data/tables/reading/RowReader.h"
#include "runtime/base/Contains.h"

#include <algorithm>

namespace korvale {
namespace {

// Reads a list of goods; throws if the attribute is missing.
std::vector<GoodsInfo> required(const XmlElement& row, const char* name) {
    // An attribute that is present but empty counts as missing too.
    if (!*row.attribute(name).value()) throw RowError(row, name, "missing");
    return readValue<std::vector<GoodsInfo>>(row, name);
}

GoodsInfo firstOf(const XmlElement& row, const char* name) {
    const auto all = required(row, name);
    // A list can be present and still have no entries; without this test front() would be
    // undefined.
    if (all.empty()) throw RowError(row, name, "empty");
    return all.front();
}

}  // namespace

void ExcellentConfig::init(const XmlElement& root) {
    clubs_ = {};
    for (const XmlElement& row : rowsOf(root, "excellents")) {
        auto club = readRow<ExcellentClubVo>(row, Rule::Copied);
        const XmlElement obtain = row.child("succeedObtain");
        club.awards = required(obtain, "randomAward");
        // Entries with id 0 are dropped before the fixed awards are added, so the filter touches
        // only the random ones. Random ids 0 and 7 with the fixed id 9 give 7, 9.
        std::erase_if(club.awards, [](const GoodsInfo& award) { return award.srcID == 0; });
        std::ranges::copy(required(obtain, "invariableAward"), std::back_inserter(club.awards));
        // The id is copied first so that the key doesn't depend on an object that is being moved
        // from in the same call.
        const std::int32_t id = club.id;
        clubs_.put(id, std::move(club));
    }
}

void KingConfig::init(const XmlElement& root) {
    clubs_ = {};
    for (const XmlElement& row : rowsOf(root, "otherClubs")) {
        auto club = readRow<KingClubVo>(row, Rule::Copied);
        const XmlElement award = row.child("succeedAward");
        const std::string list = award.attribute("invariableAward").value();
        try {
            for (const auto& entry : rows::array(list))  // amounts are ranges; the minimum is shown
                club.awards.emplace_back(jsonInt(jsonMember(entry, "id")),
                                         std::uint32_t(jsonInt(jsonMember(entry, "minCount"))));
        } catch (const std::exception& e) {
            // Parsing errors don't know where they happened, so they're wrapped with the row and
            // column; the original text is kept.
            throw RowError(row, "invariableAward", e.what());
        }
        const std::int32_t id = club.id;
        clubs_.put(id, std::move(club));
    }
}

void TopBattleConfig::init(const XmlElement& root) {
    clubs_ = {};
    for (const XmlElement& row : rowsOf(root, "otherClubs")) {
        auto club = readRow<TopBattleClubVo>(row, Rule::Copied);
        const XmlElement award = row.child("succeedAward");
        // Merges both lists into one without repeated ids, fixed awards first, and drops the
        // amounts. Fixed ids 3 and 5 with random ids 5 and 8 give 3, 5, 8.
        for (const char* list : {"invariableAward", "randomAward"})
            for (const GoodsInfo& each : readValue<std::vector<GoodsInfo>>(award, list))
                if (!rt::contains(club.awards, each.srcID, &GoodsInfo::srcID)) club.awards.emplace_back(each.srcID);
        const std::int32_t id = club.id;
        clubs_.put(id, std::move(club));
    }
}

void EquipmentMatchConfig::loadEquipmentMatches(const XmlElement& root) {
    matches_ = fillList<EquipmentMatchVo>(root, "equipmentMatchs");
    // Keeps the matches in order of clubId; for equal ids the file order stays, and getMatch
    // returns the first.
    std::ranges::stable_sort(matches_, {}, &EquipmentMatchVo::clubId);
}

const EquipmentMatchVo* EquipmentMatchConfig::getMatch(std::int32_t clubId) const {
    const auto found = std::ranges::find(matches_, clubId, &EquipmentMatchVo::clubId);
    return found == matches_.end() ? nullptr : &*found;
}

void AdCardMatchConfig::loadAdCardMatches(const XmlElement& root) {
    matches_ = {};
    for (const XmlElement& row : rowsOf(root, "adCardMatches")) {
        auto match = readRow<AdCardMatchVo>(row, Rule::Copied);
        // The three prices are lists in the XML, but a match keeps just the first entry of each;
        // further entries are ignored.
        match.firstTimeConsume = firstOf(row, "firstTimeConsume");
        match.secondTimeConsume = firstOf(row, "secondTimeConsume");
        match.thirdTimeConsume = firstOf(row, "thirdTimeConsume");
        // Unlike the prices, these awards are read without the check in required.
        match.adCardAwards = readValue<std::vector<GoodsInfo>>(row.child("adcardAward"), "randomAward");
        const std::int32_t id = match.adCardId;
        matches_.put(id, std::move(match));
    }
}

}  // namespace korvale
