/*
 * Keeps the club's rank, score and the two phase texts current while the pages are open. open()
 * resets the fields, requests the state and starts a tick that calls refresh(). refresh() draws
 * from the stored state and asks again through repeatRequest() if that state is missing or no
 * longer fits the clock. nextRequest_ is the gate between them: it holds back repeats while an
 * answer is pending and for a while after it.
 */
#include "modules/clubfight/UnionSignupStatusView.h"

#include "data/club/UnionData.h"
#include "data/club/UnionFightData.h"
#include "data/club/UnionFightTimes.h"
#include "data/tables/texts/LanguageConfig.h"
#include "data/user/ServerClock.h"
#include "runtime/text/TextField.h"
#include "ui/util/DateUtil.h"

namespace korvale {
namespace {

// The ids run on from the first: TEXT_Fighting is 2091012 and TEXT_SeasonOver 2091014. The order
// matters, because refresh() calculates ids from it.
enum Texts { TEXT_UntilSignup = 2091009, TEXT_UntilStart, TEXT_Signup, TEXT_Fighting, TEXT_Over, TEXT_SeasonOver };

std::string textOf(std::int32_t id) {
    return LanguageConfig::instance().getHtmlText(id);
}

std::string textUntil(std::int32_t id, std::int64_t moment) {
    return LanguageConfig::instance().getHtmlText(id, std::vector{DateUtil::formatRemaining(moment)});
}

}  // namespace

void UnionSignupStatusView::open() {
    text("txtRank").setText("0");
    text("txtCore").setText("0");
    text("txtTime").setText("00:00:00");
    text("txtBeginTime").setText("00:00:00");
    badge_.clear();
    // Must come before the tick, since it closes the gate that would otherwise let the first tick
    // send a second request.
    request();
    tick_.countUp(0, [this](int) { refresh(); });
}

void UnionSignupStatusView::close() {
    tick_.stop();
    // Ends the scope to which a pending answer is bound. The gate may still be shut then, but
    // open() calls request() directly and does not check it.
    shown_.end();
}

// Repeats the request if its answer is outdated or missing, at most every 5 s.
void UnionSignupStatusView::repeatRequest() {
    if (ServerClock::time() < nextRequest_) return;
    // Has to be a named object, so that it is still alive while request() runs.
    const ProtocolManager::BackgroundRequests inBackground;
    request();
}

void UnionSignupStatusView::request() {
    // No time reaches this value, so repeats wait until the answer sets a real one.
    nextRequest_ = std::numeric_limits<std::int64_t>::max();
    UnionFightData::instance().requestRealTime(rt::bound(shown_, [this](Outcome) {
        // Counted from the answer, whether it succeeded or not, so a failure is also retried after
        // the pause.
        nextRequest_ = ServerClock::time() + 5000;
        refresh();
    }));
}

void UnionSignupStatusView::refresh() {
    const UnionDetailInfo* club = UnionData::instance().info();
    const auto& state = UnionFightData::instance().signupState();
    if (!club) return;
    if (!state) return repeatRequest();
    badge_.show(club->iconUrl());
    text("txtRank").setText(std::to_string(state->rank + 1));
    // A negative score leaves the text as it was, which is "0" after opening.
    if (state->score >= 0) text("txtCore").setText(std::to_string(state->score));

    rt::TextField &sign = text("txtTime"), &start = text("txtBeginTime");
    // A club below the level sees the reason in both fields, and the outdated check further down
    // is skipped.
    if (club->lv() < unionFightLevel) {
        sign.setMarkup(textOf(levelTooLowText));
        start.setMarkup(textOf(levelTooLowText));
        return;
    }
    using State = UnionSignupStateInfo;
    if (state->signState == State::SIGN_Waiting) sign.setMarkup(textUntil(TEXT_UntilSignup, state->signTime));
    if (state->signState == State::SIGN_Open) sign.setMarkup(textOf(TEXT_Signup));
    if (state->startState == State::START_Waiting) start.setMarkup(textUntil(TEXT_UntilStart, state->startTime));
    // Relies on the states having the same order as the texts: the state after START_Fighting
    // gives 2091012 + 1, the id of TEXT_Over.
    if (state->startState >= State::START_Fighting && state->startState <= State::START_SeasonOver)
        start.setMarkup(textOf(TEXT_Fighting + state->startState - State::START_Fighting));

    const std::int64_t now = ServerClock::time();
    const bool open = state->signState == State::SIGN_Open;
    // The state is outdated if it disagrees with the timetable about sign-up being open, or if it
    // still waits for a start that has passed.
    if (open != UnionFightTimes::isSignupOpen(now) ||
        (state->startState == State::START_Waiting && state->startTime <= now))
        repeatRequest();
}

}  // namespace korvale
