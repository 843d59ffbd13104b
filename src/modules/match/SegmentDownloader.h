#pragma once

#include "data/match/MatchData.h"
#include "runtime/base/Signal.h"

#include <cstddef>

namespace korvale {

// Downloads the segments of a match one after another, ahead of playback.
class SegmentDownloader {
public:
    explicit SegmentDownloader(MatchData& match) : match_(match) {}

    void loadNext();
    bool hasFailed() const { return failed_; }

    rt::Signal<> loaded;  // another segment can be played
    rt::Signal<> failed;  // a segment couldn't be loaded; the later ones aren't requested

private:
    static constexpr int maxAttempts = 3;

    MatchData& match_;
    std::size_t nextIndex_ = 0;
    int attempts_ = 0;
    bool failed_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
