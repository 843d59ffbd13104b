/*
 * Announces a result that arrives late by filling a ResultSummary from the user's profile and the
 * rival and emitting it through MatchNotifier.
 */
#include "data/match/ResultSummary.h"

#include "data/Notifiers.h"
#include "data/user/UserData.h"

namespace korvale {

// Success follows from the stars, not from comparing the scores: 0 stars means not won. The user
// always fills the "self" fields here.
void notifyLateResult(const Rival& rival, std::int32_t selfScore, std::int32_t targetScore, std::int32_t stars) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    MatchNotifier::e().onLateResult.emit({.selfScore = selfScore,
                                          .targetScore = targetScore,
                                          .isSuccess = stars > 0,
                                          .starCount = stars,
                                          .selfName = user.name,
                                          .selfIcon = user.icon,
                                          .targetName = rival.name,
                                          .targetIcon = rival.icon});
}

}  // namespace korvale
