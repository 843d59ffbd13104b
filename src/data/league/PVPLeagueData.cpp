/*
 * Keeps the player's place in the super league's season, the last answers about it and the names
 * to show for it. The constructor registers the handlers that fill this state, so requestPlace()
 * needs none of its own. The place comes from two messages and, as long as there is none, from the
 * league that the club has signed up for. The step of the season is kept in UserData, where
 * phase() reads it.
 */
#include "data/league/PVPLeagueData.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/user/UserData.h"
#include "runtime/base/Contains.h"

#include <algorithm>
#include <span>

namespace korvale {
namespace {

// An index outside the names, such as the -1 of a place not yet known, gives an empty text, so
// title() can join its parts unchecked.
std::string nameAt(std::span<const char* const> names, std::int32_t index) {
    return index >= 0 && std::size_t(index) < names.size() ? names[std::size_t(index)] : "";
}

// Changes the players' stamina as the server does: the eleven get tired, the bench recovers.
void tire(const LineupInfo& lineup) {
    // Places in the lineup may be empty.
    for (const PlayerPtr& player : lineup.players)
        if (player) player->vit = FightCapacityUtil::afterMatch(player->vit);
    for (const PlayerPtr& player : lineup.benchPlayers)
        if (player) player->vit = FightCapacityUtil::afterRest(player->vit);
}

}  // namespace

std::string LeaguePlace::divisionName(std::int32_t jobs) {
    constexpr const char* names[] = {"职业", "半职业"};
    return nameAt(names, jobs);
}

std::string LeaguePlace::competitionName(std::int32_t leagueType) {
    // In the order of SuperLeague::Competition, after the five national leagues: 3 gives 西班牙联赛, 5
    // (ChampionsGroups) 冠军小组赛 and 14 (CupFinal) 杯赛决赛.
    constexpr const char* names[] = {"法国联赛",   "德国联赛",   "意大利联赛", "西班牙联赛", "英格兰联赛",
                                     "冠军小组赛", "杯赛小组赛", "冠军十六强", "冠军八强",   "冠军四强",
                                     "冠军决赛",   "杯赛十六强", "杯赛八强",   "杯赛四强",   "杯赛决赛"};
    return nameAt(names, leagueType);
}

std::string LeaguePlace::groupName(std::int32_t teamId) {
    constexpr const char* names[] = {"A组", "B组", "C组", "D组", "E组", "F组", "G组", "H组"};
    return nameAt(names, teamId);
}

PVPLeagueData::PVPLeagueData() {
    net().on<wire::CurrentLeagueInfoRspMsg>(scope_, [this](const wire::CurrentLeagueInfoRspMsg& answer) {
        place_.jobs = answer.job();
        place_.leagueType = answer.league_type();
        // Without a group in the answer, the one known before stays.
        if (answer.has_team_id()) place_.teamId = answer.team_id();
        UserData::instance().matchStep = answer.type();
    });
    net().on<wire::PVPLeagueCurrentMatchRspMsg>(scope_, [this](const wire::PVPLeagueCurrentMatchRspMsg& match) {
        if (match.err_code() == 0) place_ = {match.jobs(), match.league_type(), match.team_id()};
    });
    // Registers a handler that replaces `last` with each answer free of errors. It holds a
    // reference, so `last` must be a member, not a local variable.
    const auto keep = [this]<class Answer>(Answer& last) {
        net().on<Answer>(scope_, [&last](const Answer& answer) {
            if (answer.err_code() == 0) last = answer;
        });
    };
    keep(currentMatch_);
    keep(league_);
    keep(signInfo_);
    // A second handler for this message. It reads signInfo_ through signedLeague(), so it is
    // registered after the one that stores the answer.
    net().on<wire::PVPLeagueSignInfoRspMsg>(scope_, [this](const wire::PVPLeagueSignInfoRspMsg&) {
        const wire::LeagueInfoMsg* own = signedLeague();
        if (own && !place_.isIn()) place_ = {own->type(), own->league_type(), own->team_type()};
    });
}

LeaguePhase PVPLeagueData::phase() const {
    const std::int32_t step = UserData::instance().matchStep;
    // Steps from 0 on are rounds; negative ones are the enum's own values, so -3 becomes Groups.
    return step > -1 ? LeaguePhase::Rounds : LeaguePhase(step);
}

const wire::LeagueInfoMsg* PVPLeagueData::signedLeague() const {
    const auto& leagues = signInfo_.leagues();
    const auto own = std::ranges::find_if(leagues, [](const wire::LeagueInfoMsg& league) {
        return rt::contains(league.teams(), UserData::instance().userInfo.id, &wire::TeamBase::user_id);
    });
    // Points into signInfo_, so it holds only until the next answer replaces that.
    return own == leagues.end() ? nullptr : &*own;
}

void PVPLeagueData::requestPlace(Done done) {
    ask(
        wire::CurrentLeagueInfoReqMsg(), [](const wire::CurrentLeagueInfoRspMsg&) {}, std::move(done));
}

void PVPLeagueData::challenge(SuperLeague::Challenge kind, std::int32_t opponent, Played played) {
    wire::PVPLeaguePreChallengeReqMsg request;
    request.set_type(kind);
    request.set_t_id(opponent);
    // The stamina is changed here from the local lineup, not read from the answer.
    const auto apply = [](const wire::PVPLeaguePreChallengeRspMsg&) {
        if (const LineupInfo* lineup = FormationData::instance().superLeagueLineup()) tire(*lineup);
    };
    askForResult<wire::PVPLeaguePreChallengeRspMsg>(request, apply, std::move(played));
}

}  // namespace korvale
