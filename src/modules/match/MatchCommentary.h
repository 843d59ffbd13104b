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

// The reporter's voice: recorded clips, one after another. What matters most breaks in, what matters little is often
// left unsaid, and nothing is said again soon. The tables tell how many clips there are of a kind; those that no bundle
// has are left out.
class MatchCommentary {
public:
    struct Source {
        std::function<rt::SoundPtr(std::string_view clip)> find;
        std::function<double()> chance;  // from 0 to 1
    };
    MatchCommentary();
    explicit MatchCommentary(Source source);
    ~MatchCommentary() { stop(); }

    void beginSegment();
    void tell(MatchEvent event, int slot, std::int32_t playerId);  // of the player table

    struct Moment {
        int minute = 0, half = 1, homeScore = 0, awayScore = 0;
        int halfLength = 0;  // in minutes, with what is added; 0 until that is told
    };
    void update(const Moment& now);  // for each frame of play
    void stop();

    // The clip that sounds; empty for none.
    std::string currentClip() const { return speaking_ ? queue_.front().name : ""; }

private:
    struct Clip {
        std::string name;
        rt::SoundPtr sound;
        int priority = 0;  // 0 breaks in, 5 is mostly dropped
        float volume = 1;
    };
    using Pool = std::vector<Clip>;

    void add(const std::string& pool, const std::string& name, int priority, float volume);
    const Pool* pool(const std::string& name) const;
    void say(const Pool* pool, int priority = -1);  // -1: its own
    bool isSkipped(int priority);
    void playNext();
    void remarkOnTime(const Moment& now);

    Source source_;
    std::map<std::string, Pool, std::less<>> pools_;
    std::deque<Clip> queue_;  // who speaks, and who waits
    std::deque<std::string> recent_;
    std::map<int, int> goals_;  // by the scorer's slot
    std::shared_ptr<rt::SoundChannel> channel_;
    bool speaking_ = false, muted_ = true;
    int silentFrames_ = 0, lastRemark_ = -1;
    rt::Scope scope_;
};

}  // namespace korvale
