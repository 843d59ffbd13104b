#pragma once

#include "data/match/MatchEventAnalyzer.h"
#include "runtime/sound/Sounds.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// The commentator: plays recorded clips from a queue. The most important ones interrupt the current clip, minor ones
// are often skipped, and recent ones aren't repeated. The tables list how many clips each event has; missing files are
// ignored.
class MatchCommentary {
public:
    struct Source {
        std::function<rt::SoundPtr(std::string_view clip)> find;
        std::function<double()> chance;  // random number from 0 to 1
    };
    MatchCommentary();
    explicit MatchCommentary(Source source);
    ~MatchCommentary() { stop(); }

    void beginSegment();
    void tell(MatchEvent event, int slot, std::int32_t playerId);  // `playerId`: see PlayerConfig

    struct Moment {
        int minute = 0, half = 1, homeScore = 0, awayScore = 0;
        int halfLength = 0;  // minutes including stoppage time; 0 until it is announced
    };
    void update(const Moment& now);  // call it for each frame of play
    void stop();

    // The clip that is playing, or an empty string.
    std::string currentClip() const { return speaking_ ? queue_.front().name : ""; }

private:
    struct Clip {
        std::string name;
        rt::SoundPtr sound;
        int priority = 0;  // 0 interrupts the current clip, 5 is mostly skipped
        float volume = 1;
    };
    using Pool = std::vector<Clip>;

    void add(const std::string& pool, const std::string& name, int priority, float volume);
    const Pool* pool(const std::string& name) const;
    void say(const Pool* pool, int priority = -1);  // -1: the clip's own priority
    bool isSkipped(int priority);
    void playNext();
    void remarkOnTime(const Moment& now);

    Source source_;
    std::map<std::string, Pool, std::less<>> pools_;
    std::deque<Clip> queue_;  // the current clip, then the waiting ones
    std::deque<std::string> recent_;
    std::map<int, int> goals_;  // number of goals by the scorer's slot
    std::shared_ptr<rt::SoundChannel> channel_;
    bool speaking_ = false, muted_ = true;
    int silentFrames_ = 0, lastRemark_ = -1;
    rt::Scope scope_;
};

}  // namespace korvale
