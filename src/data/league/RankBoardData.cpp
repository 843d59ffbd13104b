/*
 * Loads each ranking on demand and keeps it until expireAll(); while one is kept, load() reports
 * success at once without asking the server.
 */
#include "data/league/RankBoardData.h"

namespace korvale {

template <class Answer, class Request>
void RankBoardData::load(std::optional<Answer>& board, Request request, Done done) {
    if (board) {
        if (done) done(Outcome::success());
        return;
    }
    request.set_version(0);
    // The board is filled only by an answer, so a failed request leaves it empty and the next call
    // asks again.
    ask(
        request, [&board](const Answer& answer) { board = answer; }, std::move(done));
}

void RankBoardData::loadFightRanks(Done done) {
    load(clubs_, wire::FightingCapacityRankReqMsg(), std::move(done));
}

void RankBoardData::loadPlayerRanks(Done done) {
    load(players_, wire::PlayerRankReqMsg(), std::move(done));
}

void RankBoardData::expireAll() {
    clubs_.reset();
    players_.reset();
}

}  // namespace korvale
