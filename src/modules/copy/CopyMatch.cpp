/*
 * Sends matches and sweeps to the server and leads each answer to a result screen. challenge() and
 * sweep() share play(), which shows an automatic result at once and otherwise plays the battle
 * first. sweepThree() has its own answer type and its own panel. Each of them reports its
 * analytics event before the request, so refused requests are counted too.
 */
#include "modules/copy/CopyMatch.h"

#include "data/AnalyticsEventId.h"
#include "data/UsageNotifier.h"
#include "data/user/UserData.h"
#include "modules/match/MatchPlayManager.h"
#include "modules/result/ResultPanel.h"
#include "modules/result/RobVipResultPanel.h"

#include <array>
#include <string>

namespace korvale {
namespace {

// Analytics event ids of a match and a sweep, by CopyKind.
struct Events {
    const char *challenge, *sweep;
    const char *once = "", *thrice = "";  // prefixes of the club's name
};
// Must follow the order of CopyKind. The last three kinds have no prefixes, so their sweeps are
// reported with the club's name alone.
constexpr std::array<Events, 5> events{{
    {AnalyticsEventId::CAREERS_CHALLENGE, AnalyticsEventId::CAREER_SWEEP, AnalyticsEventId::CAREER_SWEEPS[0],
     AnalyticsEventId::CAREER_SWEEPS[1]},
    {AnalyticsEventId::ELITE_CHALLENGE_NUM, AnalyticsEventId::ELITE_SWEEP, AnalyticsEventId::ELITE_SWEEPS[0],
     AnalyticsEventId::ELITE_SWEEPS[1]},
    {AnalyticsEventId::KING_CHALLENGE_NUM, AnalyticsEventId::KING_SWEEP_NUM},
    {AnalyticsEventId::PEAK_DUEL_CHALLENGE, AnalyticsEventId::PEAK_SWEEP_NUM},
    {AnalyticsEventId::AFC_DUEL_CHALLENGE, AnalyticsEventId::AFC_SWEEP_NUM},
}};
const Events& eventsOf(const CopyClub& club) {
    return events.at(std::size_t(club.kind));
}

// Shows the result. Stars and remaining challenges are updated when the player closes it.
template <class Answer>
void showResult(const Answer& answer) {
    ResultPanel& panel = ResultPanel::instance();
    panel.showResult(answer);
    // The callback keeps its own copy of the answer, since it runs only when the player closes the
    // panel.
    panel.resultCallback = [answer] { CopyData::instance().finish(answer); };
}

void play(const CopyClub& club, bool sweep, std::function<void()> paid) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    // Both sides are set before the request, so the panel knows them whichever way the result
    // arrives.
    ResultPanel::instance().resultData(
        {.selfName = user.name, .selfIcon = user.icon, .targetName = club.name, .targetIcon = club.icon});
    // Generic, because the career and the other copies pass different answer types to the same
    // handler.
    const auto show = [paid = std::move(paid)](Outcome outcome, const auto* answer) {
        // Comes before the null check: a request that got no answer, but wasn't refused, still
        // counts as paid.
        if (paid && !outcome.isRefusal()) paid();
        if (!answer) return;
        if (answer->is_auto()) return showResult(*answer);
        // The result shown afterwards is the one handed over by the battle, not the answer
        // captured here.
        MatchPlayManager::instance().playBattle(
            answer->battle_id(), [](const auto& played) { showResult(played); }, *answer);
    };
    CopyData& copies = CopyData::instance();
    club.kind == CopyKind::Career ? copies.playCareer(club, sweep, show) : copies.playCopy(club, sweep, show);
}

}  // namespace

void CopyMatch::challenge(const CopyClub& club, std::function<void()> paid) {
    // Only a played match begins a level; sweeps report just their event.
    UsageNotifier::e().onLevelBegin.emit(club.name);
    UsageNotifier::e().onEvent.emit(eventsOf(club).challenge, club.name);
    play(club, false, std::move(paid));
}

void CopyMatch::sweep(const CopyClub& club, std::function<void()> paid) {
    UsageNotifier::e().onEvent.emit(eventsOf(club).sweep, eventsOf(club).once + club.name);
    play(club, true, std::move(paid));
}

void CopyMatch::sweepThree(const CopyClub& club, std::function<void()> paid) {
    UsageNotifier::e().onEvent.emit(eventsOf(club).sweep, eventsOf(club).thrice + club.name);
    const auto show = [paid = std::move(paid)](Outcome outcome, const wire::ClubManySweepRspMsg* answer) {
        if (paid && !outcome.isRefusal()) paid();
        if (!answer) return;
        // One attempt per sweep in the answer, each with its own list of goods, so the panel can
        // show them separately.
        std::vector<RobVipResultPanel::Attempt> attempts;
        for (const wire::ManySweepMsg& sweep : answer->result()) {
            auto& attempt = attempts.emplace_back();
            for (const wire::SweepObtainMsg& obtain : sweep.obtains())
                attempt.obtains.emplace_back(obtain.src_id(), std::uint32_t(obtain.count()));
        }
        RobVipResultPanel::instance().show(std::move(attempts));
    };
    CopyData::instance().sweepThree(club, show);
}

}  // namespace korvale
