/*
 * Runs one match by passing the signals of the playback on to the pitch, the overlays, the sound
 * and the commentary. After the clips are loaded, the teams are presented, unless the match
 * continues with the second half; begin() then creates the remaining views, connects the signals
 * and starts the playback. Goals, the break and the end arrive as signals, until finish() shows
 * the result and leave() emits `complete`. Timers and most connections belong to scope_, so ending
 * it cuts the match off from further events.
 */
#include "modules/match/MatchGame.h"

#include "data/device/ResPathUtil.h"
#include "data/device/SWFBytesLoader.h"
#include "data/device/SoundManager.h"
#include "data/squad/FormationData.h"
#include "engine/LayerManager.h"
#include "modules/match/FirstMatch.h"
#include "modules/match/HalfTimePanel.h"
#include "runtime/Frames.h"
#include "runtime/base/Random.h"
#include "runtime/display/Stage.h"
#include "runtime/system/Application.h"
#include "ui/msgbox/MsgBox.h"

#include <algorithm>

namespace korvale {
namespace {

constexpr const char *clips = "swfAssets/gameUI.swf", *sounds = "swfAssets/gameSound.swf";
constexpr const char* speech = "swfAssets/commentary_zh.swf";  // only in packages with recorded commentary
constexpr rt::Millis zoomDelay{2000}, bannerDelay{1500}, closeDelay{3000}, wipeTime{333};
constexpr rt::Millis tapsIgnoredFor{500};  // at the end, taps are ignored for so long
constexpr int unreadable = -1;

// The server may change the players' form after a match, and at random times during it.
constexpr int inPlay = 0, afterMatch = 1;

// Does nothing when there is no formation data.
void requestForm(int when) {
    if (FormationData::exists()) FormationData::instance().requestPlayerStatus(when);
}

// Called at each change of the clock.
bool formMayChange(int minute) {
    // Leaves out the start and the end of the match: minutes 6 to 84 qualify, each change of the
    // clock with a chance of about 1 in 500.
    return minute > 5 && minute < 85 && rt::chance()() % 500 == 0;
}

}  // namespace

MatchGame::MatchGame(std::unique_ptr<MatchData> match) : match_(std::move(match)) {
    content_->setName("MatchGame");
    LayerManager::instance().addToLayer(layer::top, content_);
    playback_.load();
    load();
}

MatchGame::~MatchGame() {
    // The connections end first, so that no signal or timer reaches the match while its content is
    // taken off the screen.
    scope_.end();
    content_->removeFromParent();
}

void MatchGame::load() {
    // If the sounds are missing, the match is silent.
    SWFBytesLoader::instance().load(scope_, sounds, [](const std::string&) {});
    if (ResPathUtil::instance().isCached(speech) || rt::application().package().has(speech))
        SWFBytesLoader::instance().load(scope_, speech, [](const std::string&) {});
    // Unlike the sounds, these clips are required: without them the match shows an error and
    // completes. The callback holds the token for external work, which therefore lasts at least
    // until the loading has reported back.
    SWFBytesLoader::instance().load(scope_, clips,
                                    [this, outside = rt::frames().beginExternalWork()](const std::string& error) {
                                        if (error.empty()) return playStartReport();
                                        MsgBox::showErrorMsgBox(unreadable);
                                        // Whoever receives `complete` may destroy the match, so it
                                        // is emitted a frame later and not from inside the
                                        // loader's callback.
                                        rt::frames().next(scope_, [this] { complete.emit(); });
                                    });
}

void MatchGame::playStartReport() {
    // The scene is prepared while the teams are presented.
    field_.emplace(playback_, *match_);
    // Added before the presentation, which therefore covers the pitch while the scene is being
    // prepared.
    content_->add(field_->content().shared_from_this());
    // A match that continues with the second half has been presented before.
    if (match_->segments.front()->half == 2) {
        rt::frames().next(scope_, [this] { begin(); });
        return;
    }
    report_.emplace(*match_);
    content_->add(report_->skin().shared_from_this());
    // begin() destroys the report, which must not happen while the report is still emitting its
    // own signal; hence the wait for the next frame.
    report_->complete.connect(scope_, [this] { rt::frames().next(scope_, [this] { begin(); }); });
}

void MatchGame::begin() {
    if (report_) report_->skin().removeFromParent();
    report_.reset();
    commentary_.emplace();  // looks up the recordings, which are loaded by now
    events_.emplace(*content_, *match_);
    head_.emplace(*match_);
    head_->placeIn(*content_);
    head_->setScore(playback_.homeScore(), playback_.awayScore());
    head_->setPosition(20, 10);
    controlBar_.emplace(*match_);
    content_->add(controlBar_->content().shared_from_this());
    controlBar_->skipped.connect(scope_, [this] { skipToEnd(); });
    controlBar_->toggle();
    controlBar_->setVisible(!FirstMatch::isDue());  // the guide shows it later
    changes_.emplace();
    changes_->placeIn(*content_);
    rt::application().deactivated.connect(scope_, [this] { sound_.stopAll(); });
    listen();
    // Comes last: the handlers use the views and the commentary without checking that they exist.
    playback_.start();
}

void MatchGame::listen() {
    playback_.segmentBegan.connect(scope_, [this](MatchSegment& segment) {
        // Binding comes before report(), whose events look up their players by slot in the field.
        field_->bindSegment(segment);
        sound_.attachSegment(segment);
        report(segment);
        field_->reset();
    });
    // Connected for one kick-off, since a second one would add another handler for the return to
    // the application.
    playback_.kickedOff.once(scope_, [this](int) {  // the first match may begin at half-time
        sound_.start();
        rt::application().activated.connect(scope_, [this] {
            // Stops what may still be playing, so that the sounds don't overlap after a return to
            // the application.
            sound_.stopAll();
            sound_.start();
        });
    });
    playback_.kickedOff.connect(scope_, [this](int) {
        controlBar_->allowSubstitutions(true);
        events_->showKickOff();
        head_->hideInjuryTime();
        rt::frames().after(scope_, zoomDelay, [this] { field_->zoomIn(); });
    });
    playback_.stepped.connect(scope_, [this] {
        // With the sound off, the commentary isn't advanced either.
        if (!SoundManager::instance().isActive()) return;
        sound_.updateFrame(*playback_.segment());
        commentary_->update(
            {playback_.timer().minutes(), playback_.half(), playback_.homeScore(), playback_.awayScore(), halfLength_});
    });
    playback_.clockChanged.connect(scope_, [this](int minute, int second) {
        // During the cheering the display keeps the time of the goal, which showGoal() has set.
        if (!playback_.isCheering()) head_->updateClock(minute, second);
        if (formMayChange(minute)) requestForm(inPlay);
        // The clock also changes within a minute; what follows runs once per new minute.
        if (std::exchange(minute_, minute) == minute) return;
        controlBar_->setMinute(minute);
        minuteChanged.emit(minute);
    });
    playback_.injuryTime.connect(scope_, [this](int minutes) {
        // Stored even without added minutes, because the commentary takes a length of 0 as not yet
        // announced.
        halfLength_ = halfMinutes + minutes;
        if (minutes > 0) head_->showInjuryTime(minutes);
    });
    playback_.waiting.connect(scope_, [this](bool waits) { events_->setRoundLoading(waits); });
    playback_.scored.connect(scope_, [this](int side) { showGoal(side); });
    playback_.leavingGoal.connect(scope_, [this] { events_->wipe(); });
    playback_.firstHalfEnded.connect(scope_, [this] {
        controlBar_->allowSubstitutions(false);  // the half-time panel offers them
        events_->showFirstHalfEnd();
        field_->showBreak();
        firstHalfEnded.emit();
    });
    playback_.halfTime.connect(scope_, [this] { showHalfTime(); });
    playback_.broken.connect(scope_, [] { MsgBox::showErrorMsgBox(unreadable); });
    playback_.ended.connect(scope_, [this] { finish(); });
}

void MatchGame::report(MatchSegment& segment) {
    // Disconnects the previous segment's analyzer, so that its events no longer reach the
    // commentary.
    segment_.end();
    commentary_->beginSegment();
    segment.analyzer.happened.connect(segment_, [this](MatchEvent event, int slot) {
        const MatchPlayerData* player = field_->playerAt(slot);
        if (player) commentary_->tell(event, slot, player->playerId);
    });
}

void MatchGame::showGoal(int side) {
    sound_.playGoalCheer();
    events_->showGoal();
    field_->celebrate(side);
    head_->setScore(playback_.homeScore(), playback_.awayScore());
    // The clock stops at the time that the goal banner shows.
    const GameTimer& timer = playback_.timer();
    // The timer counts seconds through the match, so the display takes the remainder: 754 seconds
    // show as 34. The record below gets the full count.
    head_->updateClock(timer.minutes(), timer.seconds() % 60);
    const KickEvent* goal = playback_.segment()->events.goal();
    const MatchPlayerData* scorer = goal ? field_->playerAt(goal->playerId) : nullptr;
    // Without a known scorer, the goal still counts and is cheered, but there is no record and no
    // banner.
    if (!scorer) return;
    const GoalRecord record(scorer->name, scorer->icon, timer.seconds());
    (side == side::Home ? match_->stats.homeScorers : match_->stats.awayScorers).push_back(record);
    rt::frames().after(scope_, bannerDelay,
                       [this, scorer, time = record.shootTime] { events_->showScorer(*scorer, time); });
}

void MatchGame::showHalfTime() {
    halfTime_ = std::make_unique<HalfTimePanel>(playback_, rt::bound(scope_, [this] { startSecondHalf(); }));
    halfTime_->open();
}

void MatchGame::startSecondHalf() {
    events_->wipe();
    // The playback starts 333 ms into the wipe, not at once.
    rt::frames().after(scope_, wipeTime, [this] { playback_.startSecondHalf(); });
}

void MatchGame::finish() {
    halfTime_.reset();
    controlBar_.reset();
    events_->showGameFinish();
    field_->showBreak();
    const int lead = playback_.homeScore() - playback_.awayScore();
    // The winner's supporters cheer: 3 to 1 gives a lead of 2 for the home side. A draw has no
    // celebration.
    if (lead != 0) field_->celebrate(lead > 0 ? side::Home : side::Away);
    // Also sets the final score when the match was skipped.
    head_->setScore(playback_.homeScore(), playback_.awayScore());
    head_->updateClock(2 * halfMinutes + GameTimer::stoppageTime(match_->segments, 2), 0);
    sound_.stopAll();
    commentary_->stop();
    requestForm(afterMatch);
    // Cuts off the playback's signals and pending timers such as a scorer banner. The timers below
    // use the same scope, so they must be set after this line or they would be cancelled too.
    scope_.end();
    rt::frames().after(scope_, closeDelay, [this] { leave(); });
    rt::frames().after(scope_, tapsIgnoredFor,
                       [this] { rt::stage().pressed.connect(scope_, [this](rt::PointerEvent&) { leave(); }); });
}

void MatchGame::leave() {
    // Ending the scope first lets either the tap or the timer finish the match, not both. Nothing
    // may follow the signal, as its receiver can destroy this object.
    scope_.end();
    complete.emit();
}

// Pairs the ids by index: in[0] replaces out[0]. Surplus ids and players not in the team are
// passed over. The entry is rewritten in place, so the field's pointers stay valid, but it must be
// told to refresh names and kits. Needs the views from begin().
void MatchGame::substitute(std::span<const std::int32_t> in, std::span<const std::int32_t> out) {
    for (std::size_t i = 0; i < std::min(in.size(), out.size()); ++i) {
        const auto player = std::ranges::find(match_->homeTeam.players, out[i], &MatchPlayerData::playerId);
        if (player != match_->homeTeam.players.end()) MatchTeamFactory::introduce(*player, {in[i], 0});
    }
    field_->refreshPlayers();
    changes_->show(in, out);
}

}  // namespace korvale
