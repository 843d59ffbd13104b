/*
 * Chooses sound clips for match events and for certain minutes and plays them one after another.
 * The constructor sorts the clips it can find into named pools; tell and remarkOnTime pick a pool,
 * and say draws a clip from it that hasn't been heard lately and queues it. The queue holds at
 * most two clips, and the front one stays in it while it plays. update is meant to run once per
 * frame, since it starts the next clip, counts the silence and lifts the muting.
 */
#include "modules/match/MatchCommentary.h"

#include "data/match/Measures.h"
#include "data/tables/texts/SoundConfigData.h"
#include "runtime/base/Contains.h"
#include "runtime/base/Random.h"
#include "runtime/skin/Library.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

namespace korvale {
namespace {

constexpr std::size_t maxRecent = 10;
constexpr int maxClips = 100;                   // of an event; the table is downloaded and may be wrong
constexpr int maxDraws = 12, maxSilence = 240;  // frames
constexpr int highestScore = 3;                 // the highest score with remarks of its own

// Whether a player's name may replace the remark. `Needed`: without a recorded name nothing is said. `Excited`: prefers
// the excited recording.
enum class Names { Never, Plain, Needed, Excited };

struct Kind {
    MatchEvent event;
    const char* pool;
    // A lower number is more urgent: 0 interrupts whatever is being said, while 5 is mostly
    // skipped. The values must stay within 0 to 5, because isSkipped uses them as an index.
    int priority;
    float volume;
    Names names = Names::Never;
    // Replaces the priority of the name clip when the name is said instead of the remark.
    int namePriority = 0;
};
using E = MatchEvent;
// A goal has four rows so that all its pools are loaded; tell finds the first one and works out
// the pool itself.
constexpr Kind kinds[]{
    {E::carryBallLongTime, "carryBallLongTime", 5, 2, Names::Plain, 0},
    {E::carryBallLongTime1, "carryBallLongTime1", 4, 2, Names::Needed, 4},
    {E::carryBallLongTime2, "carryBallLongTime2", 3, 2, Names::Needed, 3},
    {E::intercept, "intercept", 3, 2, Names::Excited, 3},
    {E::outCornerKick, "outCornerKick", 3, 2},
    {E::foul, "foul", 3, 2},
    {E::shoot, "shoot", 0, 3, Names::Excited, 0},
    {E::headShoot, "headShoot", 0, 3},
    {E::longShoot, "longShoot", 0, 3, Names::Excited, 0},
    {E::shootOut, "shootOut", 3, 2},
    {E::shootOut1, "shootOut1", 3, 2},
    {E::shootOut2, "shootOut2", 3, 2},
    {E::shootOut3, "shootOut3", 3, 2},
    {E::shootOut4, "shootOut4", 3, 2},
    {E::shootOnTarget, "shootOnTarget", 3, 3},
    {E::shootOnCrossbar, "shootOnCrossbar", 2, 3},
    {E::shootOnPost, "shootOnPost", 2, 3},
    {E::goal, "goal_1", 1, 4},
    {E::goal, "goal_2", 1, 4},
    {E::goal, "goal_3", 1, 4},
    {E::goal, "goal_4", 1, 4},
    {E::passSuccess, "passSuccess", 5, 2},
    {E::longPass, "longPass", 3, 2},
    {E::longPassForward, "longPassForward", 3, 2},
    {E::longPassOtherSide, "longPassOtherSide", 3, 2},
    {E::passBack, "passBack", 3, 2},
    {E::passBackGK, "passBackGK", 5, 2},
    {E::assist, "assist", 2, 2, Names::Excited, 2},
    {E::longPassToWing, "longPassToWing", 3, 2},
    {E::shortPassesInMid, "shortPassesInMid", 5, 2},
    {E::longPassToPenaltyArea, "longPassToPenaltyArea", 3, 2},
    {E::save, "save", 2, 2},
    {E::outThrowIn, "outThrowIn", 3, 2},
    {E::outGateKick, "outGateKick", 4, 2},
    {E::enterWing, "enterWing", 3, 2, Names::Plain, 3},
    {E::breakToPenaltyArea, "breakToPenaltyArea", 2, 2, Names::Excited, 2},
    {E::enterBottom, "enterBottom", 3, 2, Names::Plain, 3},
    {E::passToPenaltyArea, "passToPenaltyArea", 2, 2},
    {E::clearKick, "clearKick", 3, 2, Names::Excited, 3},
    {E::cornerKick, "cornerKick", 3, 2},
    {E::offSide, "offSide", 4, 2},
};

// Remarks for a minute of the match. The last one is for the minute before the final whistle.
struct TimeRemark {
    const char* pool;
    int minute, priority;
    // Shorter lists are filled up with zeros, which the constructor passes over.
    std::array<int, 7> clips;
};
constexpr const char* lastRemark = "time89";
constexpr TimeRemark timeRemarks[]{{"time15", 15, 5, {16836, 16837, 16838, 16839, 16841, 16842, 16845}},
                                   {"time30", 30, 5, {16846, 16847, 16848, 16849}},
                                   {"time60", 60, 5, {16850, 16851, 16853, 16856, 16857, 16900}},
                                   {"time75", 75, 5, {16906, 16907, 16909, 16911, 16913, 16914}},
                                   {"time85", 85, 4, {16915, 16918, 16920}},
                                   {lastRemark, -1, 1, {16306, 16308, 16309, 16313, 16314}}};

// Serves both as the name of the clip and as that of its pool, so a name pool holds one recording.
// Player 7 gives "playerName_7" or "playerName_excited_7".
std::string nameClip(std::int32_t player, bool excited) {
    return fmt::format("playerName_{}{}", excited ? "excited_" : "", player);
}

}  // namespace

MatchCommentary::MatchCommentary()
    : MatchCommentary(
          {[](std::string_view clip) { return rt::library().sound(clip); }, [] { return rt::randomBetween(0., 1); }}) {}

MatchCommentary::MatchCommentary(Source source) : source_(std::move(source)) {
    const SoundConfigData& tables = SoundConfigData::instance();
    for (const OtherSoundVo& row : tables.otherSounds()) {
        const auto kind = std::ranges::find_if(kinds, [&](const Kind& k) { return row.id == k.pool; });
        // Remarks on the score before and after half-time have no event, so they are recognised by
        // their prefix and get fixed values below.
        const bool onScore = row.id.starts_with("time44_") || row.id.starts_with("time46_");
        if (kind == std::end(kinds) && !onScore) continue;
        // Clips are numbered from 1: the pool "goal_2" with a count of 2 holds "goal_2_1" and
        // "goal_2_2".
        for (int i = 1; i <= std::min(row.count, maxClips); ++i)
            add(row.id, fmt::format("{}_{}", row.id, i), onScore ? 3 : kind->priority, onScore ? 2 : kind->volume);
    }
    for (const TimeRemark& remark : timeRemarks)
        for (const int clip : remark.clips)
            if (clip > 0) add(remark.pool, fmt::format("unnamed_{}", clip), remark.priority, 2);
    for (const PlayerNameSoundVo& row : tables.playerNameSounds())
        for (const bool excited : {false, true})
            if (excited ? row.excitement : row.common) {
                const std::string clip = nameClip(row.playerId, excited);
                add(clip, clip, 3, excited ? 3 : 2);
            }
}

void MatchCommentary::add(const std::string& pool, const std::string& name, int priority, float volume) {
    // A pool is created only with its first clip, so no pool is ever empty; say relies on that
    // when it subtracts 1 from the size.
    if (rt::SoundPtr sound = source_.find(name)) pools_[pool].push_back({name, std::move(sound), priority, volume});
}

const MatchCommentary::Pool* MatchCommentary::pool(const std::string& name) const {
    const auto at = pools_.find(name);
    return at == pools_.end() ? nullptr : &at->second;
}

void MatchCommentary::beginSegment() {
    // Lets the remarks on time begin again, even if the new segment starts at an earlier minute.
    // The goal counts are kept.
    lastRemark_ = -1;
    recent_.clear();
}

void MatchCommentary::tell(MatchEvent event, int slot, std::int32_t playerId) {
    const auto kind = std::ranges::find(kinds, event, &Kind::event);
    if (kind == std::end(kinds)) return;
    if (event == MatchEvent::goal) {
        // Goals are counted per slot: the third takes "goal_3", while the fifth and later ones
        // fall back on "goal_1".
        const int count = ++goals_[slot];
        return say(pool(fmt::format("goal_{}", count <= 4 ? count : 1)));
    }
    // The excited recording is tried first, then the plain one. If either exists, about half of
    // the events get the name and the others the usual remark.
    const Pool* name = kind->names == Names::Excited ? pool(nameClip(playerId, true)) : nullptr;
    if (!name && kind->names != Names::Never) name = pool(nameClip(playerId, false));
    if (name && source_.chance() > 0.5) return say(name, kind->namePriority);
    if (name || kind->names != Names::Needed) say(pool(kind->pool));
}

// Skips minor remarks at random, unless the commentator has been silent for 8 s.
bool MatchCommentary::isSkipped(int priority) {
    constexpr std::array said{1.0, 1.0, 1.0, 0.9, 0.5, 0.1};
    // At priority 3 a remark is dropped if the draw exceeds 0.9, about one time in ten; at
    // priority 5 it is nine in ten. Draws stay within 0 to 1, so 0 to 2 are never dropped.
    return silentFrames_ < maxSilence && source_.chance() > said[std::size_t(priority)];
}

void MatchCommentary::say(const Pool* pool, int priority) {
    if (muted_ || !pool) return;
    // The limit matters if the draw is exactly 1: with four clips 0.6 gives index 2, but 1 would
    // give 4, past the end.
    const auto draw = [&] { return std::min(std::size_t(source_.chance() * double(pool->size())), pool->size() - 1); };
    const auto isRecent = [&](std::size_t i) { return rt::contains(recent_, (*pool)[i].name); };
    std::size_t chosen = draw();
    for (int i = 1; i < maxDraws && isRecent(chosen); ++i) chosen = draw();
    // After twelve draws that hit only recent clips, silence is preferred to a repetition.
    if (isRecent(chosen)) return;
    Clip clip = (*pool)[chosen];
    // A negative priority keeps the clip's own.
    if (priority >= 0) clip.priority = priority;
    if (clip.priority == 0) {
        // The most urgent remarks skip the random test, cut off the current clip and discard what
        // was waiting. The new one starts at the next playNext.
        stop();
        queue_.push_back(std::move(clip));
        return;
    }
    if (isSkipped(clip.priority)) return;
    // The front may already be playing, so only the waiting clip can be replaced, by one at least
    // as urgent: a waiting 3 gives way to a 2 or another 3, but not to a 5.
    if (queue_.size() < 2)
        queue_.push_back(std::move(clip));
    else if (clip.priority <= queue_.back().priority)
        queue_.back() = std::move(clip);
}

void MatchCommentary::stop() {
    // channel_ is emptied before the channel stops, so that a completion reported by the stop
    // fails the test in playNext and removes nothing from the queue.
    if (const auto channel = std::exchange(channel_, nullptr)) channel->stop();
    queue_.clear();
    speaking_ = false;
}

void MatchCommentary::playNext() {
    if (queue_.empty() || speaking_) return;
    const Clip& clip = queue_.front();
    channel_ = rt::sounds().play(clip.sound, 1, clip.volume);
    if (!channel_) return;  // no free channel; retried in the next frame
    speaking_ = true;
    // Noted when it is heard, not when it is queued, because a waiting clip may still be replaced.
    recent_.push_back(clip.name);
    if (recent_.size() > maxRecent) recent_.pop_front();
    channel_->completed.connect(scope_, [this, spoke = channel_.get()] {
        // A late signal from an earlier channel must not remove the clip that is playing now.
        if (spoke != channel_.get()) return;
        speaking_ = false;
        queue_.pop_front();
    });
}

void MatchCommentary::update(const Moment& now) {
    // Lifted before anything else, so the muting set by a closing remark lasts until the next
    // update.
    muted_ = false;
    playNext();
    silentFrames_ = speaking_ ? 0 : silentFrames_ + 1;
    if (now.minute > lastRemark_) remarkOnTime(now);
}

void MatchCommentary::remarkOnTime(const Moment& now) {
    // Sorted, so that 1:2 and 2:1 share the pool "time44_21". Above three goals there is no such
    // pool and nothing is said.
    const auto [low, high] = std::minmax(now.homeScore, now.awayScore);
    const auto onScore = [&, low = low, high = high](int minute) {
        return high <= highestScore ? pool(fmt::format("time{}_{}{}", minute, high, low)) : nullptr;
    };
    // The last full minute of the half: 44 for a first half of 45 minutes. With an unknown length
    // it is -1, which no minute that gets here can equal.
    const int end = now.halfLength == 0 ? -1 : (now.half == 1 ? 0 : halfMinutes) + now.halfLength - 1;
    const auto at = std::ranges::find(timeRemarks, now.minute, &TimeRemark::minute);
    if (now.minute == end) {
        if (now.half == 2)
            say(pool(lastRemark));
        else if (source_.chance() > 0.5)
            say(onScore(44));
        muted_ = true;  // for the rest of this frame
    } else if (now.half == 2 && now.minute == 46) {
        say(onScore(46));
    } else if (at != std::end(timeRemarks)) {
        say(pool(at->pool));
    } else {
        return;
    }
    // Blocks the following minute too: after a remark at 15, the next can come at 17. Minutes
    // without a remark return earlier and block nothing.
    lastRemark_ = now.minute + 1;
}

}  // namespace korvale
