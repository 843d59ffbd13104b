/*
 * Turns the server's record of a battle into a match with its segments in playing order, and
 * derives the goal lists from them. buildFromBattle() runs addHalf() for both halves, which cuts
 * the entries into fields, makes a segment from each and adds its statistics to the match's total.
 * goalLists() later walks the same segments and appends the goals that the statistics don't list
 * yet, timed by frames.
 */
#include "data/match/MatchData.h"

#include "data/Entries.h"
#include "data/Json.h"
#include "data/tables/squad/PlayerConfig.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

// An entry of the record: the file name, two unused fields, the statistics.
std::vector<std::string> fieldsOf(const std::string& entry) {
    std::vector<std::string> fields{""};
    for (const char c : entry) {
        if (c == '@')
            fields.emplace_back();
        else
            fields.back() += c;
    }
    // addHalf() reads fields 0 and 3, so a short entry is padded with empty strings.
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
        // The statistics of a segment tell who kicks off the next one, so the entries must be
        // handled in order.
        kickOffTeam = stats.kickOffTeam;
        match.stats.add(stats);
    }
}

// Frames from the shot to the goal, and from there to the segment's end.
constexpr int flightFrames = 15, celebrationFrames = 80;

// The length of a segment in frames; an estimate while its file isn't loaded.
int framesOf(const MatchSegment& segment) {
    const KickEvent* goal = segment.events.goal();
    // A positive duration marks a loaded segment, whose own frameCount is used. Otherwise a goal
    // on frame 200 gives an estimate of 280 frames.
    return segment.duration > 0 || !goal ? segment.frameCount : goal->frame + celebrationFrames;
}

struct Scorer {
    std::string name, icon;
};

// The scorer from the record or, if it names nobody, the player in the slot that scored.
Scorer scorerOf(const MatchData& match, int side, std::size_t goal, int slot) {
    const auto& men = match.team(side).players;
    const std::int32_t id = match.scorer(side, goal);
    const auto named = std::ranges::find(men, id, &MatchPlayerData::playerId);
    if (named != men.end()) return {named->name, named->icon};
    if (match.isReplay && side == side::Home)  // a substitute for one of the first eleven
        if (const PlayerConfigInfo* substitute = PlayerConfig::instance().getPlayerConfig(id))
            return {substitute->name, substitute->icon};
    // The remainder is his place within his own team; a place beyond the list gives an empty
    // Scorer.
    const std::size_t place = std::size_t(slot % teamSlots);
    return place < men.size() ? Scorer{men[place].name, men[place].icon} : Scorer();
}

}  // namespace

std::int32_t MatchData::scorer(int side, std::size_t goal) const {
    const auto& scorers = side == side::Home ? goalA : goalB;
    return goal < scorers.size() ? scorers[goal] : 0;
}

MatchData::GoalLists MatchData::goalLists() const {
    GoalLists lists{stats.homeScorers, stats.awayScorers};
    std::size_t homeGoals = 0, awayGoals = 0;
    int half = 0, frames = 0;  // played so far in this half
    for (const auto& segment : segments) {
        if (std::exchange(half, segment->half) != segment->half) frames = 0;
        // The frames are added ahead of the checks below, so that segments without a goal still
        // move the time on.
        const int before = std::exchange(frames, frames + framesOf(*segment));
        const KickEvent* goal = segment->events.goal();
        if (!goal || !goal->hasPlayer()) continue;
        const int side = segment->events.stats.playerSides[goal->playerId];
        auto& goals = side == side::Home ? lists.home : lists.away;
        const std::size_t number = (side == side::Home ? homeGoals : awayGoals)++;
        // Goals that are listed already take a number too: with two goals in the home list,
        // numbers 0 and 1 are skipped here and number 2 is appended, so the number also fits as an
        // index into goalA.
        if (number < goals.size()) continue;
        // With 300 frames before, a goal on frame 135 and 900 frames in the half, the share is 450
        // / 900 = 0.5; in the second half that makes 1.5 * 45 * 60 = 4050 seconds.
        const double share = double(before + goal->frame + flightFrames) / std::max(segment->halfFrames, 1);
        const Scorer scorer = scorerOf(*this, side, number, goal->playerId);
        goals.emplace_back(scorer.name, scorer.icon, int((share + half - 1) * halfMinutes * 60));
    }
    return lists;
}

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
