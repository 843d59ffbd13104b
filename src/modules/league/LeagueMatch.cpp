/*
 * Runs a super league match from request to result. isLeague is set before playback and cleared
 * when it ends, before the result is shown. Closing the result panel then opens the energy pop-up.
 * Callbacks are bound to scope_.
 */
#include "modules/league/LeagueMatch.h"

#include "data/user/UserData.h"
#include "modules/match/MatchPlayManager.h"
#include "modules/result/ResultPanel.h"

#include <fmt/format.h>

namespace korvale {

void LeagueMatch::showCondition() {
    ResultPanel::instance().closeCallback = rt::bound(scope_, [this] { energy_.open(); });
}

void LeagueMatch::challenge(SuperLeague::Challenge kind, std::int32_t opponent, std::function<void()> played) {
    const auto watch = [this, played](const wire::PVPLeaguePreChallengeRspMsg& match) {
        UserData::instance().isLeague = true;
        MatchPlayManager::instance().playBattle(
            match.battle_id(),
            rt::bound(scope_,
                      [this, played](const wire::PVPLeaguePreChallengeRspMsg& match) {
                          UserData::instance().isLeague = false;
                          // The caller is told before the result appears, and the close callback
                          // is set before the panel is shown.
                          played();
                          showCondition();
                          // Only a qualifier with at least one star adds the line about points;
                          // otherwise the text is empty.
                          const bool qualified = match.type() == SuperLeague::Qualifier && match.star_count() > 0;
                          ResultPanel::instance().showResult(
                              match, qualified ? fmt::format("预选赛积分 +{}", SuperLeague::pointsForVictory) : "");
                      }),
            match);
    };
    // Without an answer the match may have been played anyway, so `played` is called, too.
    const auto answered = [watch, played](Outcome, const wire::PVPLeaguePreChallengeRspMsg* match) {
        match ? watch(*match) : played();
    };
    PVPLeagueData::instance().challenge(kind, opponent, rt::bound(scope_, answered));
}

// Needs no request and no `played`: the battle is already known by its id, and only its summary is
// shown.
void LeagueMatch::replay(const std::string& battleId) {
    UserData::instance().isLeague = true;
    const auto over = [this](const ResultSummary& result) {
        UserData::instance().isLeague = false;
        showCondition();
        ResultPanel::instance().showResult(result);
    };
    MatchPlayManager::instance().playBattle(battleId, rt::bound(scope_, over));
}

}  // namespace korvale
