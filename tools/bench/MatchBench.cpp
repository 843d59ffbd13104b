/*
 * Plays matches on the server's simulation and prints their statistics beside the wanted values.
 * playOne() gives a Record. Figures measures the course of play from it, and Faults counts errors
 * at goals and repeated turnovers. showEqualSides() reports on two equal teams, and showPower() on
 * a home team of a given strength. The seeds are the match numbers, so each report uses the same
 * series of seeds and formations.
 */
#include "server/match/MatchState.h"
#include "server/match/Record.h"
#include "tools/bench/Bench.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

// Statistics of the server's matches, beside those of a good match.
namespace korvale::bench {
namespace {

using namespace server::match;

constexpr std::array formations{442, 451, 433, 343, 352, 541, 532};
constexpr int matchesCounted = 1000;

// Keeps all values, because shares and percentiles can't be computed from a running sum.
class Sample {
public:
    void add(double value) { values_.push_back(float(value)); }
    std::size_t size() const { return values_.size(); }
    double mean() const {
        double sum = 0;
        for (const float value : values_) sum += value;
        return values_.empty() ? 0 : sum / double(values_.size());
    }
    // Returns the value below which about this share of the values lies, with share from 0 to 1.
    // The index is cut to a whole number: for 1000 values, 0.95 gives 949 and 1 gives 999, the
    // largest. The search reorders the values, which is why this method isn't const. The other
    // methods don't depend on the order.
    double at(double share) {
        if (values_.empty()) return 0;
        const auto place = values_.begin() + std::ptrdiff_t(share * double(values_.size() - 1));
        std::ranges::nth_element(values_, place);
        return *place;
    }
    // The upper bound is excluded, so neighbouring ranges such as 0 to 11 and 11 to 16.5 count no
    // value twice.
    double percent(double from, double below) const {
        const auto hits = std::ranges::count_if(values_, [&](float value) { return value >= from && value < below; });
        return values_.empty() ? 0 : 100 * double(hits) / double(values_.size());
    }

private:
    std::vector<float> values_;
};

// Plays one match in which the home side's power is 1000 times the factor and the away side's is
// 1000. The number alone sets the seed and the formations, so the same number with another power
// differs only in strength.
Record playOne(int number, double power) {
    MatchSetup terms{.seed = std::uint32_t(number), .teams = {}};
    for (const int side : {homeSide, awaySide})
        terms.teams[side] = {formations[std::size_t(number + 3 * side) % formations.size()],
                             side == homeSide ? 1000 * power : 1000};
    return play(terms);
}

// The frames of a segment, with positions in metres.
struct Watched {
    // This is only a reference, so the record must outlive the object.
    const Segment& segment;
    // Converts centimetres to metres. When the away side kicks off, the negative sign also turns
    // the pitch by 180 degrees, since it applies to x and z alike. This brings the frames into the
    // same coordinates as the events.
    float turn = segment.stretch.kickOff == homeSide ? 0.01f : -0.01f;

    Vec ball(int frame) const {
        const Frame& at = segment.frames[frame];
        return {float(at.ballX) * turn, float(at.ballZ) * turn};
    }
    float height(int frame) const { return float(segment.frames[frame].ballHeight) * 0.01f; }
    Vec man(int frame, int slot) const {
        const Frame::Man& at = segment.frames[frame].men[slot];
        return {float(at.x) * turn, float(at.z) * turn};
    }
    int last() const { return segment.frameCount - 1; }
};

// A turnover: start and end of the ball's path in the view of the side that lost it, mirrored to the left wing.
struct Blunder {
    Vec from, to;
    bool high = false;

    // Two turnovers are alike if both went high or both stayed low, and both their starts and
    // their ends are less than 10 m apart.
    bool looksLike(const Blunder& other) const {
        return high == other.high && distance(from, other.from) < 10 && distance(to, other.to) < 10;
    }
};

// Returns the turnovers of a segment in order.
std::vector<Blunder> blundersOf(const Watched& play) {
    const std::vector<Event>& events = play.segment.events;
    std::vector<Blunder> blunders;
    for (std::size_t i = 1; i < events.size(); ++i) {
        const Event &lost = events[i - 1], &won = events[i];
        const int side = sideOf(lost.slot);
        // A turnover needs a ball won by the other side directly after an event of the losing
        // side. A shot that the other side picks up doesn't count as one.
        if (!won.is(Event::Won) || sideOf(won.slot) == side || lost.is(Event::Shot)) continue;
        Blunder& blunder = blunders.emplace_back(own(side, {lost.x, lost.z}), own(side, {won.x, won.z}));
        // The side where the path ends decides about mirroring, and both points are mirrored
        // together to keep the shape. A path from z = 5 to z = -20 becomes one from -5 to 20, so
        // it can match the same path on the other wing.
        const float left = blunder.to.z < 0 ? -1.0f : 1.0f;
        blunder.from.z *= left;
        blunder.to.z *= left;
        // One frame above 1.5 m on the way is enough to make the ball a high one.
        for (int frame = lost.frame; frame < won.frame; ++frame) blunder.high |= play.height(frame) > 1.5f;
    }
    return blunders;
}

// Counts errors that viewers notice at goals, and repeated turnovers.
struct Faults {
    Sample loudness;
    double goals = 0, throughRoof = 0, onLine = 0, liesEarly = 0, throughKeeper = 0, besideBall = 0, besideScorer = 0;
    double matches = 0, repeated = 0;

    void watch(const Record& record) {
        // This lives longer than a segment, so the last turnover of one segment is compared with
        // the first of the next.
        std::optional<Blunder> before;
        bool again = false;
        for (const Segment& segment : record.segments) {
            const Watched play{segment};
            for (const Event& event : segment.events) {
                if (event.is(Event::Pass | Event::Shot)) loudness.add(loudnessAt(play, event.frame));
                if (event.is(Event::Goal)) watchGoal(play, event);
            }
            for (const Blunder& blunder : blundersOf(play)) {
                again = again || (before && blunder.looksLike(*before));
                // Only the turnover directly before is remembered, so two alike with a different
                // one between them aren't a repetition.
                before = blunder;
            }
        }
        ++matches;
        // Adds at most one for a match, however many repetitions it had.
        repeated += again;
    }

private:
    // Computes the volume at which the client plays a kick.
    static double loudnessAt(const Watched& play, int frame) {
        // The calculation needs the two frames before the kick.
        if (frame < 2 || frame > play.last()) return 0;
        const Vec step = play.ball(frame) - play.ball(frame - 1), before = play.ball(frame - 1) - play.ball(frame - 2);
        // The volume follows the change of the ball's step from one frame to the next. A change of
        // 0.1 m gives 0.4, and from 0.25 m on it stays at 1.
        return std::min(1.0f, 4 * distance(step, before));
    }

    void watchGoal(const Watched& play, const Event& shot) {
        constexpr int lies = 20;  // frames after the beginning of a dive
        const int scorer = shot.slot, keeper = keeperOf(otherSide(sideOf(scorer))), last = play.last();
        // The last frame stands for no dive. The ball passes the keeper no later than that, so the
        // difference below can't become positive without a dive.
        int dives = last, passes = shot.frame;
        bool high = false, crowded = false;
        float nearest = 1e9f;
        for (int frame = shot.frame; frame <= last; ++frame) {
            const Frame& now = play.segment.frames[frame];
            if (now.men[keeper].motion == Motion::Dive) dives = std::min(dives, frame);
            const Vec ball = play.ball(frame);
            // Up to the goal line the ball's nearest approach to the keeper is sought, together
            // with its frame. Behind the line only the height matters, compared with the goal's.
            if (std::abs(ball.x) <= halfLength) {
                const float gap = distance(ball, play.man(frame, keeper));
                if (gap < nearest) nearest = gap, passes = frame;
            } else {
                high = high || play.height(frame) > goalHeight;
            }
            // The distance to opponents counts only in frames in which the scorer cheers.
            if (now.men[scorer].motion != Motion::Cheer) continue;
            for (const int other : slotsOf(otherSide(sideOf(scorer))))
                crowded = crowded || distance(play.man(frame, other), play.man(frame, scorer)) < 1.5f;
        }
        ++goals;
        throughRoof += high;
        // The ball should come to rest well behind the line, so less than 0.4 m beyond it still
        // counts as lying on it.
        onLine += std::abs(play.ball(last).x) < halfLength + 0.4f;
        // A dive that begins in frame 50 is early if the ball comes nearest in frame 70 or later,
        // but not in frame 69.
        liesEarly += passes - dives >= lies;
        throughKeeper += nearest < 0.5f;
        besideBall += distance(play.man(last, keeper), play.ball(last)) < 2;
        besideScorer += crowded;
    }
};

// Gathers the course of play over many matches. The samples take values by match, segment, frame
// or event, and the plain numbers are counters that the report turns into shares.
struct Figures {
    Sample millis, length, segments, runs, ball, carrier, backToMiddle, depth, width, attackers, passes, arrived, reach,
        held, goals;
    double outside = 0, pairs = 0, close = 0, headed = 0, assisted = 0, forwards = 0;

    void watch(const Record& record) {
        double seconds = 0, passed = 0;
        // The places are fetched for each match, because the formations change from one to the
        // next.
        const Places places = placesOf(record.terms.teams);
        for (const Segment& segment : record.segments) {
            seconds += double(segment.frameCount) / frameRate;
            segments.add(double(segment.frameCount) / frameRate);
            watchFrames(Watched{segment}, places);
            passed += watchTouches(segment, places);
        }
        length.add(seconds);
        passes.add(passed);
    }

private:
    void watchFrames(const Watched& play, const Places& places) {
        std::size_t next = 0;
        int holder = nobody;
        // Speeds are measured over two frames, so the first two have nothing to be compared with.
        for (int frame = 2; frame < play.segment.frameCount; ++frame) {
            // Takes in all events up to this frame, and the last of them decides who has the ball.
            // After a pass or shot nobody has it until the next event. The index only moves
            // forwards, so the events must be in order of their frames.
            for (const auto& events = play.segment.events; next < events.size() && events[next].frame <= frame; ++next)
                holder = events[next].is(Event::Pass | Event::Shot) ? nobody : events[next].slot;
            ball.add(distance(play.ball(frame), play.ball(frame - 2)) / stepTime);
            if (holder != nobody && places[holder].line != Place::Keeper)
                carrier.add(distance(play.man(frame, holder), play.ball(frame)));
            // Men and team shape change slowly and cost more to measure, so they are sampled only
            // every 6th and 15th frame.
            if (frame % 6 == 0) watchMen(play, frame);
            if (frame % 15 == 0 && holder != nobody) watchShape(play, frame, places, sideOf(holder));
        }
    }

    void watchMen(const Watched& play, int frame) {
        for (int slot = 0; slot < playerSlots; ++slot) {
            const Vec at = play.man(frame, slot);
            runs.add(distance(at, play.man(frame - 2, slot)) / stepTime);
            // A tenth of a metre beyond the lines is still accepted.
            outside += std::abs(at.x) > halfLength + 0.1f || std::abs(at.z) > halfWidth + 0.1f;
            // Starting after the current man counts each pair once. The number of pairs is kept
            // too, because the report prints how many pairs there are for one that is too close.
            for (int other = slot + 1; other < playerSlots; ++other, ++pairs)
                close += distance(at, play.man(frame, other)) < 0.6f;
        }
    }

    // Measures the block of the side without the ball and the width of the side with it. The
    // defenders are seen in their own view, so that their lines can be compared whichever way they
    // play.
    void watchShape(const Watched& play, int frame, const Places& places, int attacks) {
        std::array<double, 4> line{}, count{};
        // The limits start far off on the wrong side, so the first man replaces them.
        Vec low{99, 99}, high{-99, -99};
        float left = -99, right = 99;
        for (const int slot : fieldOf(otherSide(attacks))) {
            const Vec at = own(otherSide(attacks), play.man(frame, slot));
            const std::size_t group = places[slot].line;
            line[group] += at.x;
            ++count[group];
            low = {std::min(low.x, at.x), std::min(low.z, at.z)};
            high = {std::max(high.x, at.x), std::max(high.z, at.z)};
        }
        for (const int slot : fieldOf(attacks)) {
            const float z = play.man(frame, slot).z;
            // The attackers' positions needn't be turned into their own view, since only the
            // spread across the pitch is used.
            left = std::max(left, z);
            right = std::min(right, z);
        }
        // The difference between the mean positions of the two lines. Each line needs at least one
        // man, or this would divide by zero.
        backToMiddle.add(line[Place::Middle] / count[Place::Middle] - line[Place::Back] / count[Place::Back]);
        depth.add(high.x - low.x);
        width.add(high.z - low.z);
        attackers.add(left - right);
    }

    // Returns the number of passes and notes what happened at each event. The last event of a
    // segment isn't counted as a pass, because the length of a pass is measured to the place of
    // the next event, whoever has the ball there.
    int watchTouches(const Segment& segment, const Places& places) {
        int count = 0;
        for (std::size_t i = 0; i < segment.events.size(); ++i) {
            const Event& event = segment.events[i];
            const bool last = i + 1 == segment.events.size();
            if (event.is(Event::Pass) && !last) {
                ++count;
                arrived.add(event.is(Event::Arrived));
                reach.add(distance({event.x, event.z}, {segment.events[i + 1].x, segment.events[i + 1].z}));
            }
            if (event.is(Event::Pass | Event::Shot) && i > 0 && !last) {
                const Event& before = segment.events[i - 1];
                // The time on the ball runs from the player's own event before. If that event
                // belongs to another man, the ball was played at once and the time is 0.
                held.add(before.slot == event.slot ? double(event.frame - before.frame) / frameRate : 0);
            }
            assisted += event.is(Event::Assist);
            if (!event.is(Event::Goal)) continue;
            // In the scorer's own view the goal attacked lies at positive x, so its middle is at
            // (halfLength, 0).
            goals.add(distance(own(sideOf(event.slot), {event.x, event.z}), {halfLength, 0}));
            // Heights are recorded in centimetres, so this means more than 0.6 m above the ground.
            headed += segment.frames[event.frame].ballHeight > 60;
            forwards += places[event.slot].line == Place::Front;
        }
        return count;
    }
};

void row(const char* what, const std::string& ours, const char* wanted) {
    fmt::print("  {:<44} {:>22}   {}\n", what, ours, wanted);
}

void showFaults(Faults& f) {
    // At least one goal is assumed, so that a run without goals prints 0 % instead of dividing by
    // zero.
    const auto share = [&](double part) { return fmt::format("{:.0f} %", 100 * part / std::max(f.goals, 1.0)); };
    row("goals through the roof; on the line at the end", fmt::format("{}; {}", share(f.throughRoof), share(f.onLine)),
        "0; 1 %");
    row("keeper lies before the ball comes", share(f.liesEarly), "0 %");
    row("goals through the keeper", share(f.throughKeeper), "0 %");
    row("by the ball in the net: the keeper", share(f.besideBall), "0 %");
    row("by the man who cheers: an opponent", share(f.besideScorer), "0 %");
    row("loudness of kicks: middle", fmt::format("{:.2f}", f.loudness.at(0.5)), "1");
}

void showEqualSides() {
    Figures f;
    Faults faults;
    for (int number = 1; number <= matchesCounted; ++number) {
        const double start = threadMillis();
        const Record record = playOne(number, 1);
        // The time is taken before the statistics are gathered, so it covers only the playing of
        // the match.
        f.millis.add(threadMillis() - start);
        f.watch(record);
        faults.watch(record);
    }
    const auto share = [&](double part) { return 100 * part / double(std::max<std::size_t>(f.goals.size(), 1)); };
    row("equal sides", "ours", "wanted");
    row("ms a match; 95 %; worst",
        fmt::format("{:.0f}; {:.0f}; {:.0f}", f.millis.mean(), f.millis.at(0.95), f.millis.at(1)), "7; 15; 38");
    row("seconds a match; a segment; 10 to 17",
        fmt::format("{:.0f}; {:.0f}; {:.0f} %", f.length.mean(), f.segments.mean(), f.segments.percent(10, 17)),
        "63; 13; 90 %");
    row("men, m/s: most; mean", fmt::format("{:.1f}; {:.1f}", f.runs.at(1), f.runs.mean()), "8.7; 3.9");
    // If no pair was ever too close, the number printed is that of all pairs looked at.
    row("men outside; two within 0.6, one pair in",
        fmt::format("{:.0f}; {:.0f}", f.outside, f.pairs / std::max(f.close, 1.0)), "0; 250000");
    row("ball, m/s at most; from its carrier, most",
        fmt::format("{:.0f}; {:.2f}, {:.2f}", f.ball.at(1), f.carrier.mean(), f.carrier.at(0.999)), "32; 0.58, 0.95");
    row("back to middle line; block deep; wide",
        fmt::format("{:.1f}; {:.0f}; {:.0f}", f.backToMiddle.mean(), f.depth.mean(), f.width.mean()), "10.6; 24; 39");
    row("attackers wide", fmt::format("{:.0f}", f.attackers.mean()), "50");
    // Each pass adds 1 if it arrived and 0 if not, so the mean times 100 is the percentage.
    row("passes; arrive; median; above 29 m",
        fmt::format("{:.0f}; {:.1f} %; {:.0f}; {:.0f} %", f.passes.mean(), 100 * f.arrived.mean(), f.reach.at(0.5),
                    f.reach.percent(29, 1e9)),
        "24; 85 %; 13; 10 %");
    row("seconds on the ball: middle; 95 %", fmt::format("{:.1f}; {:.1f}", f.held.at(0.5), f.held.at(0.95)),
        "0.5; 1.7");
    row("goals from below 11 m; 16.5 m; beyond",
        fmt::format("{:.0f}; {:.0f}; {:.0f} %", f.goals.percent(0, 11), f.goals.percent(11, 16.5),
                    f.goals.percent(16.5, 99)),
        "43; 41; 16 %");
    row("headers and volleys; assisted; by forwards",
        fmt::format("{:.0f}; {:.0f}; {:.0f} %", share(f.headed), share(f.assisted), share(f.forwards)), "16; 83; 78 %");
    showFaults(faults);
}

// Prints how often a team of this power fulfils the conditions of tasks.
void showPower(double power, const char* wanted) {
    // The order of these sums is that of the columns in the printed heading. A new condition has
    // to be added in both places and in the wanted lines.
    std::array<double, 12> sums{};
    Faults faults;
    for (int number = 1; number <= matchesCounted; ++number) {
        const Record record = playOne(number, power);
        faults.watch(record);
        const Counts home = record.total(homeSide), away = record.total(awaySide);
        // Conditions count 100 or 0 and the other values count as they are. Divided by the 1000
        // matches, the first kind becomes a percentage and the second a mean: 360 wins add up to
        // 36.
        const std::array<double, 12> one{double(home.goals > away.goals) * 100,
                                         double(home.goals == away.goals) * 100,
                                         double(home.goals),
                                         double(away.goals),
                                         double(home.shots),
                                         double(away.shots),
                                         double(home.goals >= 3) * 100,
                                         double(home.goals - away.goals >= 2) * 100,
                                         double(record.goals(homeSide, 0) > record.goals(awaySide, 0)) * 100,
                                         double(home.onTarget >= 5) * 100,
                                         double(record.possession(homeSide) > 55) * 100,
                                         double(away.goals == 0) * 100};
        for (std::size_t i = 0; i < one.size(); ++i) sums[i] += one[i] / matchesCounted;
    }
    // The first six sums are printed as results, goals and shots. The remaining six are the
    // conditions and follow in the loop.
    fmt::print("  {:.1f}  {:4.0f} {:4.0f}  {:.1f}:{:.1f}  {:2.0f}:{:2.0f} ", power, sums[0], sums[1], sums[2], sums[3],
               sums[4], sums[5]);
    for (std::size_t i = 6; i < 12; ++i) fmt::print(" {:4.0f}", sums[i]);
    fmt::print("\n       {}\n       matches with the same blunder twice running: {:.0f} %\n", wanted,
               100 * faults.repeated / faults.matches);
}

const Area course("course of matches", [] {
    showEqualSides();
    fmt::print(
        "\n  power won drawn goals shots  3 goals, by 2, lead at half-time, 5 on target, ball > 55, none against; "
        "below: wanted\n");
    showPower(0.8, "  12   17  0.8:2.2  10:15     4    2   12   44    0   10");
    // With a power of 1 these are the same matches that showEqualSides() has already played.
    showPower(1.0, "  36   28  1.4:1.3  12:12    16   18   28   60    4   26");
    showPower(1.2, "  67   18  2.1:0.8  14:10    38   42   46   79   35   42");
    showPower(1.5, "  90    9  3.4:0.5  17: 9    65   76   69   92   72   60");
});

}  // namespace
}  // namespace korvale::bench
