#pragma once

#include "data/match/GameTimer.h"
#include "data/match/MatchData.h"
#include "modules/match/SegmentDownloader.h"
#include "runtime/base/Clock.h"
#include "runtime/base/Signal.h"

#include <cstddef>
#include <memory>

namespace korvale {

// The playback of a match without its display: segments, clock, score, halves and pauses. The display listens to its
// signals.
class MatchPlayback {
public:
    explicit MatchPlayback(MatchData& match);

    // Starts downloading the segments; start() begins to play.
    void load() { downloader_.loadNext(); }
    void start();
    void startSecondHalf();
    void skipToEnd() { end(); }
    // Playback is paused while any of these exists. A half ends only after the pause, unless it is skipped.
    using Pause = std::shared_ptr<void>;
    [[nodiscard]] Pause pause() { return pauses_; }

    rt::Signal<MatchSegment&> segmentBegan;  // its first frame is in the decoder
    rt::Signal<int> kickedOff;               // the half; play starts three seconds later
    rt::Signal<> stepped;                    // by one frame
    rt::Signal<int> scored;                  // the side; the celebration follows
    rt::Signal<> leavingGoal;                // a third of a second before play jumps to the next kick-off
    rt::Signal<int, int> clockChanged;       // minutes, seconds
    rt::Signal<int> injuryTime;              // minutes of stoppage time
    rt::Signal<bool> waiting;                // whether playback waits for a segment's download
    rt::Signal<> firstHalfEnded;
    rt::Signal<> halfTime;  // some seconds later; call startSecondHalf() to continue
    rt::Signal<> broken;    // a segment couldn't be loaded; the match ends
    rt::Signal<> ended;     // emitted once

    const MatchData& match() const { return match_; }
    MatchDecoder& decoder() { return decoder_; }
    MatchSegment* segment() const { return current_; }
    const GameTimer& timer() const { return timer_; }
    int homeScore() const { return homeScore_; }
    int awayScore() const { return awayScore_; }
    int half() const { return half_; }
    bool isMoving() const { return !isPaused() && !interrupted_ && !over_; }
    bool isCheering() const { return scored_; }  // from a goal until the next kick-off
    // players stay in place, but are animated
    bool isResting() const { return !isPaused() && (interrupted_ || over_); }

private:
    bool isPaused() const { return pauses_.use_count() > 1; }
    void begin(std::size_t index);
    void play();
    void render();
    void score();
    void onSegmentEnd();
    void beginNextSegment();
    void endHalf(bool isLast);
    void end();
    void later(rt::Millis delay, void (MatchPlayback::*step)());

    MatchData& match_;
    MatchDecoder decoder_;
    SegmentDownloader downloader_;
    GameTimer timer_;
    MatchSegment* current_ = nullptr;
    std::size_t index_ = 0;
    int half_ = 0;  // 0 before the kick-off
    int homeScore_ = match_.homeScore, awayScore_ = match_.awayScore;
    int nextKickOffSide_ = side::Home;
    int frameCounter_ = 0;
    const std::shared_ptr<int> pauses_ = std::make_shared<int>();
    bool interrupted_ = true;  // by a kick-off, a goal or the end of a half
    bool scored_ = false;
    bool waiting_ = false, over_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
