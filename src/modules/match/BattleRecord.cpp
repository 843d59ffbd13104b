/*
 * Turns the server's answer into a record in stages: the names and icons of the teams, then the
 * JSON in battle_url, then a second JSON text stored as a string inside it. If that inner text is
 * absent or isn't an object, the record is returned early with the names but without scores or
 * playback data.
 */
#include "modules/match/BattleRecord.h"

#include "data/Entries.h"
#include "data/Json.h"

#include "match.pb.h"

#include <algorithm>
#include <cstdlib>

namespace korvale {
namespace {

nlohmann::json parse(const std::string& text) {
    nlohmann::json value = nlohmann::json::parse(text, nullptr, false);
    if (value.is_discarded()) throw BadEntry("invalid JSON in the record of a match");
    return value;
}

// The lead is the home team's, so the away user wins if it is negative. At 1:5 he gets min(3, 4) =
// 3 stars; a draw or a defeat gives none.
void judge(ResultSummary& result, bool home, bool away) {
    const std::int32_t lead = result.selfScore - result.targetScore;
    result.isSuccess = (home && lead > 0) || (away && lead < 0);
    result.starCount = result.isSuccess ? std::min(3, std::abs(lead)) : 0;
}

}  // namespace

BattleRecord readBattle(const wire::BattleProcessRspMsg& answer, std::int32_t ownId) {
    if (!answer.has_left_user() || !answer.has_right_user()) throw BadEntry("a match without teams");
    const wire::BattleUserInfoMsg &home = answer.left_user(), &away = answer.right_user();
    BattleRecord record;
    record.result.selfName = home.name();
    record.result.selfIcon = home.icon();
    record.result.targetName = away.name();
    record.result.targetIcon = away.icon();

    const nlohmann::json battle = parse(answer.battle_url());
    const nlohmann::json& pvp = jsonMember(battle, "pvp");
    record.pvp = pvp.is_boolean() && pvp.get<bool>();
    const nlohmann::json& inner = jsonMember(battle, "battleJson");
    if (!inner.is_string()) return record;
    const nlohmann::json course = parse(inner.get<std::string>());
    if (!course.is_object()) return record;  // a number is an error code

    record.result.selfScore = std::max(jsonInt(jsonMember(course, "homeScore")), 0);
    record.result.targetScore = std::max(jsonInt(jsonMember(course, "awayScore")), 0);
    judge(record.result, home.user_id() == ownId, away.user_id() == ownId);
    // Without a base URL the course stays null, but the score and the stars are kept.
    if (jsonMember(course, "baseUrl").is_string()) record.course = course;
    return record;
}

}  // namespace korvale
