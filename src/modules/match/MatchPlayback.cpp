/*
 * Plays a match segment by segment. render() runs every frame and advances the current segment; at
 * its end, the next one of the same half follows, after a pause if there was a goal. endHalf()
 * stops after the first half until startSecondHalf() is called. begin() plays a segment at once if
 * its data is there and otherwise waits for the downloader. The frame callback and the delayed
 * steps belong to scope_, so end() stops them all by ending it.
 */
#include "modules/match/MatchPlayback.h"

#include "runtime/Frames.h"

#include <utility>

namespace korvale {
namespace {

constexpr rt::Millis kickOffDelay{3000}, goalDelay{3000}, halfTimeDelay{4000}, wipeLead{333};
constexpr int firstHalfAnnouncement = 42,
              secondHalfAnnouncement = 87;  // minutes at which the stoppage time is announced

}  // namespace

MatchPlayback::MatchPlayback(MatchData& match) : match_(match), downloader_(match) {
    downloader_.loaded.connect(scope_, [this] {
        // The loaded segment may be a later one than the one awaited, so its data is checked too.
        if (waiting_ && match_.segments[index_]->hasRawData()) play();
    });
    downloader_.failed.connect(scope_, [this] {
        if (waiting_) end();
    });
}

void MatchPlayback::start() {
    rt::frames().every(scope_, [this] { render(); });
    begin(0);
}

// The home side kicks off the first half, the away side the second one. After a goal, the side that conceded it kicks
// off.
void MatchPlayback::begin(std::size_t index) {
    index_ = index;
    MatchSegment& segment = *match_.segments[index];
    // half_ still holds the previous half, since only play() updates it. A difference means that a
    // new half begins, which overrides the side set by a goal at the end of the last one.
    if (segment.half != half_) nextKickOffSide_ = segment.half == 1 ? side::Home : side::Away;
    segment.kickOffTeam = nextKickOffSide_;
    if (segment.hasRawData()) return play();
    // Checked after the data, so segments that were loaded before the failure are still played.
    if (downloader_.hasFailed()) return end();
    waiting_ = true;
    waiting.emit(true);
}

void MatchPlayback::play() {
    if (std::exchange(waiting_, false)) waiting.emit(false);
    if (current_) current_->dropRawData();
    current_ = match_.segments[index_].get();
    current_->initRawData(decoder_);
    // Applies if the match starts with a segment of the second half. Otherwise endHalf() has
    // already set this base.
    if (half_ == 0 && current_->half == 2) timer_.setSecondHalfBase();
    timer_.syncToBase();
    timer_.takeSegment(*current_);
    segmentBegan.emit(*current_);
    // Within a half, play goes on at once. At a new half, interrupted_ stays true until
    // kickOffDelay has passed, so render() doesn't advance the segment.
    if (std::exchange(half_, current_->half) == current_->half) {
        interrupted_ = false;
        return;
    }
    clockChanged.emit(timer_.minutes(), 0);
    kickedOff.emit(half_);
    rt::frames().after(scope_, kickOffDelay, [this] { interrupted_ = false; });
}

void MatchPlayback::render() {
    if (!current_ || !isMoving()) return;
    if (!current_->nextFrame(decoder_)) return onSegmentEnd();
    ++frameCounter_;
    stepped.emit();
    // scored_ stays set until the next segment, so a ball that lies in the goal for many frames
    // counts once.
    if (!scored_ && current_->isInGoal()) score();
    if (timer_.tick()) {
        const bool first = half_ == 1;
        if (timer_.minutes() == (first ? firstHalfAnnouncement : secondHalfAnnouncement))
            injuryTime.emit(GameTimer::stoppageTime(match_.segments, half_));
    }
    if (frameCounter_ % 3 == 0) clockChanged.emit(timer_.minutes(), timer_.seconds() % 60);
}

void MatchPlayback::score() {
    scored_ = true;
    const int scorer = current_->scorer();
    ++(scorer == side::Home ? homeScore_ : awayScore_);
    // The two sides differ only in sign, so the negated scorer is the side that conceded.
    nextKickOffSide_ = -scorer;
    scored.emit(scorer);
}

void MatchPlayback::onSegmentEnd() {
    // Stops render() from reaching the end of the same segment again in each frame of the delay.
    interrupted_ = true;
    clockChanged.emit(timer_.minutes(), timer_.seconds() % 60);
    if (current_->scorer() == 0) return beginNextSegment();
    // Counts a goal that the frames didn't show with the ball in the goal.
    if (!scored_) score();
    later(goalDelay, &MatchPlayback::beginNextSegment);
    const std::size_t next = index_ + 1;
    // Comes 3000 - 333 = 2667 ms after the segment's end, and only if play jumps on within the
    // half.
    if (next < match_.segments.size() && match_.segments[next]->half == half_)
        rt::frames().after(scope_, goalDelay - wipeLead, [this] { leavingGoal.emit(); });
}

void MatchPlayback::beginNextSegment() {
    scored_ = false;
    const std::size_t next = index_ + 1;
    const bool isLast = next == match_.segments.size();
    if (!isLast && match_.segments[next]->half == half_) return begin(next);
    endHalf(isLast);
}

// Waits until playback isn't paused, because the panels after a half would cover or close the screen that pauses it.
void MatchPlayback::endHalf(bool isLast) {
    if (isPaused()) {
        rt::frames().next(scope_, [this, isLast] { endHalf(isLast); });
        return;
    }
    clockChanged.emit(timer_.baseMinutes(), 0);
    if (isLast) return end();
    timer_.setSecondHalfBase();
    firstHalfEnded.emit();
    rt::frames().after(scope_, halfTimeDelay, [this] { halfTime.emit(); });
}

void MatchPlayback::startSecondHalf() {
    // index_ still points at the last segment of the first half. While a download is awaited, a
    // further call is ignored, or the segment would be begun twice.
    if (!over_ && half_ == 1 && interrupted_ && !waiting_) begin(index_ + 1);
}

void MatchPlayback::end() {
    // Skipping, a failed download and the last segment all lead here; only the first call has an
    // effect.
    if (std::exchange(over_, true)) return;
    scope_.end();
    // Includes goals of segments that weren't shown.
    homeScore_ = match_.homeScore + match_.stats.home.goals;
    awayScore_ = match_.awayScore + match_.stats.away.goals;
    if (std::exchange(waiting_, false)) waiting.emit(false);
    if (downloader_.hasFailed()) broken.emit();
    ended.emit();
}

void MatchPlayback::later(rt::Millis delay, void (MatchPlayback::*step)()) {
    rt::frames().after(scope_, delay, [this, step] { (this->*step)(); });
}

}  // namespace korvale
