#pragma once

#include "data/match/GameTimer.h"
#include "data/match/MatchData.h"
#include "modules/match/SegmentDownloader.h"
#include "runtime/base/Clock.h"
#include "runtime/base/Signal.h"

#include <cstddef>
#include <memory>

namespace korvale {

// The course of a match without its looks: segments, clock, score, halves and pauses. Whoever shows it listens.
class MatchPlayback {
public:
    explicit MatchPlayback(MatchData& match);

    // The files come from now on; `start` begins to play.
    void load() { downloader_.loadNext(); }
    void start();
    void startSecondHalf();
    void skipToEnd() { end(); }
    // It stands still for as long as somebody keeps one of these.
    using Pause = std::shared_ptr<void>;
    [[nodiscard]] Pause pause() { return pauses_; }

    rt::Signal<MatchSegment&> segmentBegan;  // its first frame stands in the decoder
    rt::Signal<int> kickedOff;               // the half; play begins three seconds later
    rt::Signal<> stepped;                    // by one frame
    rt::Signal<int> scored;                  // the side; its joy is still played
    rt::Signal<> leavingGoal;                // play jumps to the next kick-off a third of a second later
    rt::Signal<int, int> clockChanged;       // minutes, seconds
    rt::Signal<int> injuryTime;              // minutes that will be added
    rt::Signal<bool> waiting;                // for a segment that is still on its way
    rt::Signal<> firstHalfEnded;
    rt::Signal<> halfTime;  // a little later: goes on with startSecondHalf
    rt::Signal<> broken;    // a segment can't be had; the match ends
    rt::Signal<> ended;     // once

    const MatchData& match() const { return match_; }
    MatchDecoder& decoder() { return decoder_; }
    MatchSegment* segment() const { return current_; }
    const GameTimer& timer() const { return timer_; }
    int homeScore() const { return homeScore_; }
    int awayScore() const { return awayScore_; }
    int half() const { return half_; }
    bool isMoving() const { return !isPaused() && !interrupted_ && !over_; }
    bool isCheering() const { return scored_; }                                // from a goal until play goes on
    bool isResting() const { return !isPaused() && (interrupted_ || over_); }  // men stay where they are, but alive

private:
    bool isPaused() const { return pauses_.use_count() > 1; }
    void begin(std::size_t index);
    void play();
    void render();
    void score();
    void onSegmentEnd();
    void beginNextSegment();
    void endFirstHalf();
    void end();
    void later(rt::Millis delay, void (MatchPlayback::*step)());

    MatchData& match_;
    MatchDecoder decoder_;
    SegmentDownloader downloader_;
    GameTimer timer_;
    MatchSegment* current_ = nullptr;
    std::size_t index_ = 0;
    int half_ = 0;  // before the kick-off
    int homeScore_ = match_.homeScore, awayScore_ = match_.awayScore;
    int nextKickOffSide_ = side::Home;
    int frameCounter_ = 0;
    const std::shared_ptr<int> pauses_ = std::make_shared<int>();
    bool interrupted_ = true;  // by a kick-off, a goal, the half's end
    bool scored_ = false;
    bool waiting_ = false, over_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
