#pragma once

#include "data/match/MatchData.h"
#include "runtime/base/Signal.h"

#include <cstddef>

namespace korvale {

// The download of a match: its segments come one after another, ahead of what is played.
class SegmentDownloader {
public:
    explicit SegmentDownloader(MatchData& match) : match_(match) {}

    void loadNext();
    bool hasFailed() const { return failed_; }

    rt::Signal<> loaded;  // one more can be played
    rt::Signal<> failed;  // one can't be had, and with it all that follow

private:
    static constexpr int tries = 3;

    MatchData& match_;
    std::size_t nextIndex_ = 0;
    int tried_ = 0;
    bool failed_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
