/*
 * Follows the minutes of the running match and adds shouts, guide lines and pointers to them. The
 * newbie step separates the two halves: in the first one the guide asks for the star and praises
 * him, in the second it keeps the control bar visible. bidFarewell is called separately, after the
 * match, and chains the closing line and two films.
 */
#include "modules/match/FirstMatchGuide.h"

#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "modules/guide/GuideManager.h"
#include "modules/match/FirstMatch.h"
#include "modules/match/MatchGame.h"
#include "runtime/base/Contains.h"
#include "ui/guide/GuideTrigger.h"

#include <utility>

namespace korvale {
namespace {

constexpr std::int32_t asksForStarAt = 30, starIsPraisedAt = 35;
constexpr std::int32_t tired = 3, praise = 4, farewell = 11;

// Lines for fixed minutes: minute, message id.
constexpr std::pair<std::int32_t, std::int32_t> lines[]{{6, 1}, {63, 9}, {80, 10}};

bool isNewbieAt(std::int32_t newbieStep) {
    return UserData::instance().userInfo.newbie == newbieStep;
}

}  // namespace

FirstMatchGuide::FirstMatchGuide(MatchGame& game) : game_(game) {
    game.minuteChanged.connect(scope_, [this](int minute) {
        // The first report sets the start, so a match that begins at 46 doesn't run through the
        // earlier minutes. Later gaps are filled: after 12, a report of 15 calls follow for 13, 14
        // and 15.
        if (minute_ < 0) minute_ = minute - 1;
        while (minute_ < minute) follow(++minute_);
    });
    game.firstHalfEnded.connect(scope_, [] { FirstMatch::reachHalfTime(); });
}

void FirstMatchGuide::follow(std::int32_t minute) {
    talk_.show(minute);
    if (MatchControlBar* bar = game_.controlBar(); bar && isNewbieAt(NewbieStepEnum::SecondHalf)) bar->setVisible(true);
    // The return leaves out the praise and the fixed lines for this minute.
    if (minute == asksForStarAt && !starPlays()) return askForStar();
    // Tried again in each minute from 35 on, as the star may come on late or the banner may still
    // be showing.
    if (minute >= starIsPraisedAt && isNewbieAt(NewbieStepEnum::FirstHalf)) praiseStar();
    for (const auto& [at, line] : lines)
        if (at == minute) GuideManager::instance().show(line);
}

// Waits until the banner with the substitution has disappeared, because the line would cover it.
void FirstMatchGuide::praiseStar() {
    if (isStarPraised_ || !starPlays() || game_.isAnnouncingSubstitution()) return;
    // Set only when the line is really shown, so that an attempt that came too early can be
    // repeated.
    isStarPraised_ = true;
    GuideManager::instance().show(praise);
}

void FirstMatchGuide::askForStar() {
    if (!isNewbieAt(NewbieStepEnum::FirstHalf)) return;
    GuideManager::instance().show(tired, rt::bound(scope_, [this] { showControls(); }));
}

// Until the player has opened the substitutions, the guide points at their button whenever the bar has slid out.
void FirstMatchGuide::showControls() {
    MatchControlBar* bar = game_.controlBar();
    if (!bar) return;
    bar->unfolded.connect(scope_, [bar] {
        // The handler stays connected, so it checks at each unfolding whether the first half is
        // still the current step.
        if (!bar->visible() || !isNewbieAt(NewbieStepEnum::FirstHalf)) return;
        triggerGuide(GuideTrigger::MatchControls, bar->content());
        triggerGuide(GuideTrigger::MatchMenTire);
    });
    // Comes after the connection, so that this first unfolding already triggers the guide.
    bar->setVisible(true);
    bar->unfold();
}

bool FirstMatchGuide::starPlays() const {
    // Asks the match being played, not the saved line-up.
    const auto& men = game_.playback().match().homeTeam.players;
    const std::int32_t star = UserData::instance().userInfo.selectPlayer;
    return rt::contains(men, star, &MatchPlayerData::playerId);
}

void FirstMatchGuide::bidFarewell(std::function<void()> done) {
    talk_.clear();
    background_.show();
    // Each part starts in the callback of the one before: the line, the first film, the second
    // film, then `done`.
    GuideManager::instance().show(farewell, rt::bound(scope_, [this, done = std::move(done)] {
                                      movie_.show("GuideRelegation",
                                                  [this, done] { movie_.show("GuideTaskList", done); });
                                  }));
}

}  // namespace korvale
