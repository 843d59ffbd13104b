/*
 * Runs the tutorial match from the user's newbie step, which decides whether the match is due,
 * which half is played and how the line-up is changed. reachHalfTime and finish move that step
 * forward; build reads it to assemble the match from the package and the current line-up. The
 * line-up should therefore be set before build is called, because later changes don't reach a
 * match already built.
 */
#include "modules/match/FirstMatch.h"

#include "data/Entries.h"
#include "data/squad/FormationData.h"
#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/guide/GuideManager.h"
#include "runtime/system/Application.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

constexpr std::int32_t replacedPlayer = 991404, benchPlaceholder = 991509;
constexpr const char* opponentName = "磐城卫队";
constexpr std::int32_t opponents[]{991406, 991402, 991407, 991412, 991417, 991413,
                                   991416, 991420, 991424, 991426, 991429};

PlayerPtr find(std::int32_t srcID) {
    const auto& players = FormationData::instance().players();
    const auto at = std::ranges::find_if(players, [&](const PlayerPtr& p) { return p->config.configId == srcID; });
    return at == players.end() ? nullptr : *at;
}

PlayerPtr chosenStar() {
    return find(UserData::instance().userInfo.selectPlayer);
}

// Returns an iterator, so that the caller can overwrite the place. Null entries are passed over,
// as a line-up may have empty places.
auto placeOf(auto& players, std::int32_t srcID) {
    return std::ranges::find_if(players, [&](const PlayerPtr& p) { return p && p->config.configId == srcID; });
}

}  // namespace

// Relies on the order of the steps: any value from FirstHalf to SecondHalf counts, both included.
bool FirstMatch::isDue() {
    const std::int32_t step = UserData::instance().userInfo.newbie;
    return step >= NewbieStepEnum::FirstHalf && step <= NewbieStepEnum::SecondHalf;
}

void FirstMatch::reachHalfTime() {
    SelfUserInfo& user = UserData::instance().userInfo;
    // A repeated call must not finish the first step again.
    if (user.newbie == NewbieStepEnum::SecondHalf) return;
    GuideManager::finishStep(NewbieStepEnum::FirstHalf);
    user.newbie = NewbieStepEnum::SecondHalf;
}

void FirstMatch::finish() {
    // Also brings the star on if the match was skipped; if he is already on the field, nothing
    // changes.
    swapChosenStarIn();
    GuideManager::finishStep(NewbieStepEnum::SecondHalf);
    UserData::instance().userInfo.newbie = NewbieStepEnum::Scout;
}

bool FirstMatch::swapChosenStarIn(Done done) {
    const LineupInfo& lineup = FormationData::instance().lineup();
    const PlayerPtr star = chosenStar(), other = find(replacedPlayer);
    if (!star) return false;
    // Copies, so that a refusal further down leaves the stored line-up untouched.
    auto field = lineup.players;
    auto bench = lineup.benchPlayers;
    const std::int32_t starId = star->config.configId;
    // A star on the field, or the reserved player on the bench, means that the exchange has
    // already taken place.
    if (placeOf(field, starId) != field.end() || placeOf(bench, replacedPlayer) != bench.end()) return false;
    const auto place = placeOf(field, replacedPlayer);
    const auto seat = placeOf(bench, starId);
    if (!other || place == field.end()) return false;
    *place = star;
    // A star from the bench changes places with the other player. If he wasn't in the line-up at
    // all, the other one simply drops out of it.
    if (seat != bench.end()) *seat = other;
    FormationData::instance().changeLineup(field, bench, lineup.formID, std::move(done));
    return true;
}

void FirstMatch::prepareLineup(Done done) {
    // `done` is copied here, not moved, because it is still needed below if the swap is refused.
    if (UserData::instance().userInfo.newbie == NewbieStepEnum::SecondHalf && swapChosenStarIn(done)) return;
    const LineupInfo& lineup = FormationData::instance().lineup();
    auto bench = lineup.benchPlayers;
    const auto seat = placeOf(bench, benchPlaceholder);
    // The star takes the placeholder's seat on the bench, from where he can be brought on. Without
    // a star or a placeholder the bench stays as it is, but the line-up is still submitted so that
    // `done` is passed on.
    if (const PlayerPtr star = chosenStar(); star && seat != bench.end()) *seat = star;
    FormationData::instance().changeLineup(lineup.players, bench, lineup.formID, std::move(done));
}

std::unique_ptr<MatchData> FirstMatch::build() {
    const rt::Folder& package = rt::application().package();
    const auto file = package.read("guildAssets/match.json");
    nlohmann::json course = file ? nlohmann::json::parse(rt::textOf(*file), nullptr, false) : nlohmann::json();
    // Covers a missing file as well as invalid JSON, since neither gives an object.
    if (!course.is_object()) throw BadEntry("the files of the first match are missing");
    course["baseUrl"] = (package.root() / "guildAssets").string();
    const SelfUserInfo& user = UserData::instance().userInfo;
    const bool secondHalf = user.newbie == NewbieStepEnum::SecondHalf;
    // Must happen before the match is built from the course, so that only the second half has
    // anything to play.
    if (secondHalf) course["firstHalf"] = nlohmann::json::array();

    std::vector<MatchPlayerId> own, others;
    for (const std::int32_t id : FormationData::instance().lineup().fieldPlayerSrcID()) own.push_back({id, 0});
    for (const std::int32_t id : opponents) others.push_back({id, 0});
    auto match = MatchReplayBuilder::buildFromBattle(
        MatchTeamFactory::createTeam(side::Home, FormationLayout::defaultFormation, user.name,
                                     UserInfo::getBigIconUrl(user.icon), own, {}),
        MatchTeamFactory::createTeam(side::Away, 532, opponentName, UserInfo::getBigIconUrl("2"), others, {}), course);
    // The emptied first half can't supply a goal, so the away team's score is entered by hand.
    if (secondHalf) match->awayScore = 1;
    match->goalA.assign(2, user.selectPlayer);  // the star scores both goals, if he plays
    return match;
}

}  // namespace korvale
