#include "modules/league/LeagueMatch.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/user/UserData.h"
#include "modules/match/MatchPlayManager.h"
#include "modules/result/ResultPanel.h"

#include <fmt/format.h>

namespace korvale {

namespace {

// Tires the players as the server books it: who plays gets tired, who sits on the bench recovers.
void tire(const LineupInfo& lineup) {
    for (const PlayerPtr& player : lineup.players)
        if (player) player->vit = FightCapacityUtil::afterMatch(player->vit);
    for (const PlayerPtr& player : lineup.benchPlayers)
        if (player) player->vit = FightCapacityUtil::afterRest(player->vit);
}

}  // namespace

void LeagueMatch::tellCondition() {
    ResultPanel::instance().closeCallback = rt::bound(scope_, [this] { energy_.open(); });
}

void LeagueMatch::challenge(SuperLeague::Challenge kind, std::int32_t opponent, std::function<void()> played) {
    wire::PVPLeaguePreChallengeReqMsg request;
    request.set_type(kind);
    request.set_t_id(opponent);
    const auto book = [] {
        if (const LineupInfo* lineup = FormationData::instance().superLeagueLineup()) tire(*lineup);
    };
    // Without an answer the match may have been played all the same.
    CallOptions options{.failed = [played](const CallFailure&) { played(); },
                        .late =
                            [book, played](const Message&) {
                                book();
                                played();
                            }};
    const auto watch = [this, book, played](const wire::PVPLeaguePreChallengeRspMsg& match) {
        book();
        UserData::instance().isLeague = true;
        MatchPlayManager::instance().playBattle(
            match.battle_id(),
            rt::bound(scope_,
                      [this, played](const wire::PVPLeaguePreChallengeRspMsg& match) {
                          UserData::instance().isLeague = false;
                          played();
                          tellCondition();
                          const bool qualified = match.type() == SuperLeague::Qualifier && match.star_count() > 0;
                          ResultPanel::instance().showResult(
                              match, qualified ? fmt::format("预选赛积分 +{}", SuperLeague::pointsForVictory) : "");
                      }),
            match);
    };
    net().call(scope_, request, watch, std::move(options));
}

void LeagueMatch::replay(const std::string& battleId) {
    UserData::instance().isLeague = true;
    MatchPlayManager::instance().playBattle(battleId, rt::bound(scope_, [this](const ResultSummary& result) {
                                                UserData::instance().isLeague = false;
                                                tellCondition();
                                                ResultPanel::instance().showResult(result);
                                            }));
}

}  // namespace korvale
