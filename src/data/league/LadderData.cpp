#include "data/league/LadderData.h"

#include "data/Notifiers.h"

namespace korvale {

LadderData::LadderData() {
    net().on<wire::RankChallengeListRspMsg>(scope_, [this](const wire::RankChallengeListRspMsg& answer) {
        if (answer.err_code() != 0) return;
        list_ = answer;
        announce(LadderNotifier::e().onGetChallengeList);
    });
    net().send(wire::RankChallengeListReqMsg());
}

void LadderData::request(Done done) {
    ask(
        wire::RankChallengeListReqMsg(), [](const wire::RankChallengeListRspMsg&) {}, std::move(done));
}

void LadderData::dareRival() {
    if (list_) list_->set_challenge_count(list_->challenge_count() - 1);
    announce(LadderNotifier::e().onDareLadderRival);
}

}  // namespace korvale
