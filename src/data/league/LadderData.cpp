/*
 * Keeps the server's last ladder list and ranking, and books what a challenge costs. The handler
 * registered in the constructor stores a list that comes without an error and announces it, so
 * request() passes an empty handler of its own. A challenge that goes through is paid in the local
 * data; a refused one loads the list again.
 */
#include "data/league/LadderData.h"

#include "data/Notifiers.h"
#include "data/bags/BagData.h"

namespace korvale {

LadderData::LadderData() {
    net().on<wire::RankChallengeListRspMsg>(scope_, [this](const wire::RankChallengeListRspMsg& answer) {
        if (answer.err_code() != 0) return;
        list_ = answer;
        self_ = answer.self_rank();
        announce(LadderNotifier::e().onGetChallengeList);
    });
    // Must stand before request(), which reads isInBackground() to decide on the error box.
    const ProtocolManager::BackgroundRequests inBackground;
    request();
}

void LadderData::request(Done done) {
    ask(wire::RankChallengeListReqMsg(), [](const wire::RankChallengeListRspMsg&) {}, std::move(done),
        {.errorBox = !ProtocolManager::instance().isInBackground()});
}

void LadderData::requestRanking(std::function<void(const wire::RankingListRspMsg&)> done) {
    constexpr int shown = 50;
    wire::RankingListReqMsg request;
    request.set_start_index(1);
    request.set_end_index(shown);
    ask(
        request,
        [this](const wire::RankingListRspMsg& answer) {
            // selfRank() thus comes from whichever answer arrived last, the list or the ranking.
            self_ = answer.self_rank();
            ranking_ = answer;
        },
        [this, done = std::move(done)](Outcome) { done(ranking_); }, {.errorBox = false});
}

void LadderData::challenge(std::int32_t rank, std::function<void(const wire::RankStartRspMsg&)> fought) {
    wire::RankStartReqMsg request;
    request.set_target_rank(rank);
    askForResult<wire::RankStartRspMsg>(
        request, [this](const wire::RankStartRspMsg&) { payChallenge(); },
        [this, fought = std::move(fought)](Outcome outcome, const wire::RankStartRspMsg* match) {
            if (match) return fought(*match);
            if (outcome.isRefusal()) this->request();  // the ranks have changed
        });
}

void LadderData::payChallenge() {
    // Free challenges go first. A count above 0 also means that list_ holds an answer, as
    // challengeCount() gives 0 without one.
    if (challengeCount() > 0)
        list_->set_challenge_count(list_->challenge_count() - 1);
    else
        BagData::instance().spend(goods::LadderDareTicket);
    announce(LadderNotifier::e().onDareLadderRival);
}

}  // namespace korvale
