/*
 * Shows the score at half-time and hands the match on exactly once, to the second half or to the
 * line-up module. Both buttons and the countdown compete for startTwo_; whichever comes first
 * takes the callback out and leaves it empty for the others.
 */
#include "modules/match/HalfTimePanel.h"

#include "modules/match/FirstMatch.h"
#include "modules/match/MatchPicture.h"
#include "runtime/Frames.h"
#include "runtime/text/TextField.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/module/ModuleManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <utility>

namespace korvale {
namespace {

constexpr rt::Millis shownFor{5500}, startsAt{400};

}  // namespace

HalfTimePanel::HalfTimePanel(const MatchPlayback& playback, std::function<void()> startTwo)
    : PopUpPanel("assest.HalfTimePanel"), startTwo_(std::move(startTwo)), end_(rt::frames().clock().now() + shownFor) {
    content().setName("HalfTimePanel");
    const MatchData& match = playback.match();
    text("txtCode").setText(fmt::format("{}  :  {}", playback.homeScore(), playback.awayScore()));
    text("txtF1").setText(match.homeTeam.teamName);
    text("txtF2").setText(match.awayTeam.teamName);
    showInMatch(homeBadge_, picture("homeBadge"), match.homeTeam.logoKey);
    showInMatch(awayBadge_, picture("awayBadge"), match.awayTeam.logoKey);
    mcGoon_.clicked.connect(scope_, [this] { startSecondHalf(); });
    mcRe_.clicked.connect(scope_, [this] {
        if (!startTwo_) return;
        // The line-up module receives the callback, and the emptied startTwo_ keeps the countdown
        // from starting the half meanwhile.
        close();
        ModuleManager::instance().openWith(ModuleIds::LineupFightModule, std::exchange(startTwo_, nullptr));
    });
    part("mcCount").setVisible(!FirstMatch::isDue());
    // Without the countdown, the first match waits for a click.
    if (FirstMatch::isDue()) return;
    rt::frames().every(scope_, [this] { updateCountdown(); });
    updateCountdown();
}

void HalfTimePanel::onOpened() {
    triggerGuide(GuideTrigger::HalfTime, content());
}

void HalfTimePanel::updateCountdown() {
    // Measured against a fixed end time, so that slow frames don't lengthen the break.
    const rt::Nanos left = std::max(end_ - rt::frames().clock().now(), rt::Nanos{0});
    // Rounded to whole seconds: 5.5 s reads 6, and from just under 0.5 s it reads 0, shortly
    // before the half starts at less than 0.4 s.
    text("mcCount/txtTime").setText(std::to_string(std::lround(std::chrono::duration<double>(left).count())));
    if (startTwo_ && left < startsAt) startSecondHalf();
}

void HalfTimePanel::startSecondHalf() {
    close();
    if (const auto start = std::exchange(startTwo_, nullptr)) start();
}

}  // namespace korvale
