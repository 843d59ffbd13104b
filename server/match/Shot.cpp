#include "server/match/Shot.h"

#include <algorithm>

namespace korvale::server::match {
namespace {

// Whether a player blocks the shot.
bool isBlocked(const MatchState& w, const Flight& flight, int end) {
    const int keeper = keeperOf(otherSide(w.side));
    for (int slot = 0; slot < playerSlots; ++slot) {
        if (slot == keeper || slot == w.holder) continue;
        const Man& man = w.men[slot];
        for (int f = 0; f < end; ++f)
            if (flight.at(f).height < 2 &&
                distance(man.at + man.speed * (float(f) * frameTime), flight.at(f).at) < 0.45f)
                return true;
    }
    return false;
}

// The point at which a shot passes the keeper. The longer it flies, the further he can reach.
struct Passing {
    float gap = 1e9f;
    int frame = 0;
    bool saved = false;

    Passing(const Flight& flight, int end, Vec keeper) {
        for (int f = 0; f < end; ++f)
            if (const float now = distance(keeper, flight.at(f).at); now < gap) gap = now, frame = f;
        const float height = flight.at(frame).height, time = float(frame) * frameTime;
        const float reach = std::clamp(0.55f + 5.2f * (time - 0.24f), 0.45f, 2.75f) - (height > 1.5f ? 0.3f : 0);
        saved = gap < reach && height < 2.6f;
    }
    bool atHim() const { return gap < atHisBody; }
};

}  // namespace

std::optional<Shot> findShot(MatchState& w, float least, float most) {
    constexpr int tries = 14, soonest = 3;  // `soonest`: frames until a keeper can hold it
    const Vec from = w.ball, keeper = stopsAt(w.men[keeperOf(otherSide(w.side))]);
    for (int i = 0; i < tries; ++i) {
        // First two shots on target, since a save looks better than a miss.
        const bool goal = w.task.goal, atGoal = goal || i < 2;
        const Vec at = own(w.side, {halfLength, w.dice.about(atGoal ? 3.4f : 6.5f)});
        const float height = w.dice.between(0.15f, atGoal ? 2.2f : 3.2f), speed = w.dice.between(least, most);
        const float d = distance(from, at), time = (std::exp(0.0133f * d) - 1) / (0.0133f * speed);
        const float curl = d > 14 ? w.dice.about(4.5f) : 0;
        const Kick kick = lob(from, w.height, at, std::max(height, ballRadius), time, curl);
        const Flight flight(from, w.height, kick);
        const int end = std::min(flight.goal, flight.out);
        if (end >= Flight::framesAhead || isBlocked(w, flight, end)) continue;

        const Passing by(flight, end, keeper);
        const float pace = flight.speedAt(by.frame);
        const bool holds = pace < 15 || (by.atHim() && pace < 27) || w.dice.chance(0.25f);
        const bool scores = flight.goal < Flight::never && !by.saved && by.gap > atHisBody + ballRadius;
        const bool misses = by.saved ? holds && by.frame > soonest : flight.goal == Flight::never;
        if (goal ? !scores : !misses) continue;
        Shot shot{kick, by.saved ? by.frame : Flight::never};
        // A shot straight at the keeper is held in front of his body.
        while (by.saved && by.atHim() && shot.savedAt > soonest &&
               distance(keeper, flight.at(shot.savedAt - 1).at) < atHisBody)
            --shot.savedAt;
        return shot;
    }
    return {};
}

}  // namespace korvale::server::match
