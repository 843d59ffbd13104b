#include "data/match/MatchData.h"

#include "data/Entries.h"
#include "data/Json.h"

#include <utility>

namespace korvale {

namespace {

// An entry of the record: the file's name, two fields of no use here, the figures.
std::vector<std::string> fieldsOf(const std::string& entry) {
    std::vector<std::string> fields{""};
    for (const char c : entry) {
        if (c == '@')
            fields.emplace_back();
        else
            fields.back() += c;
    }
    fields.resize(std::max<std::size_t>(fields.size(), 4));
    return fields;
}

void addHalf(MatchData& match, const nlohmann::json& entries, int half, const std::string& folder, int halfFrames) {
    int kickOffTeam = half == 1 ? side::Home : side::Away;
    if (!entries.is_array()) return;
    for (const nlohmann::json& entry : entries) {
        const std::vector<std::string> fields = fieldsOf(jsonText(entry));
        MatchSegment::Plan plan;
        plan.url = folder + "/" + fields[0];
        plan.statsText = fields[3];
        plan.kickOffTeam = kickOffTeam;
        plan.half = half;
        plan.halfFrames = halfFrames;
        match.segments.push_back(std::make_unique<MatchSegment>(std::move(plan)));
        const SegmentStats& stats = match.segments.back()->events.stats;
        kickOffTeam = stats.kickOffTeam;
        match.stats.add(stats);
    }
}

}  // namespace

std::unique_ptr<MatchData> MatchReplayBuilder::buildFromBattle(MatchTeamData home, MatchTeamData away,
                                                               const nlohmann::json& course) {
    auto match = std::make_unique<MatchData>();
    KitColorManager::assignMatchColours(home, away);
    match->homeTeam = std::move(home);
    match->awayTeam = std::move(away);
    const std::string folder = jsonText(jsonMember(course, "baseUrl"));
    addHalf(*match, jsonMember(course, "firstHalf"), 1, folder, jsonInt(jsonMember(course, "firstHalfFrame")));
    addHalf(*match, jsonMember(course, "secondHalf"), 2, folder, jsonInt(jsonMember(course, "secondHalfFrame")));
    if (match->segments.empty()) throw BadEntry("a match without segments");
    return match;
}

}  // namespace korvale
