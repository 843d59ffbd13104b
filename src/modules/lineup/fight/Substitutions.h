#pragma once

#include "data/squad/LineupInfo.h"

#include <cstdint>
#include <vector>

namespace korvale {

// A player on the bench of a running match.
struct BenchInfo {
    PlayerPtr player;
    bool isWill = false;  // stronger than a player on the pitch in the same position
    bool isRest = false;  // was taken off in this match and can't return

    friend bool operator==(const BenchInfo&, const BenchInfo&) = default;
};

// The substitutions of a running match, at most maxSubstitutions. Changes can be undone until they are confirmed;
// after that, substituted players can't return.
class Substitutions {
public:
    explicit Substitutions(const LineupInfo& lineup);

    std::int32_t formID() const { return formID_; }
    const FormationLayout::Slots<PlayerPtr>& players() const { return players_; }
    const std::vector<BenchInfo>& bench() const { return bench_; }  // strongest first
    std::int32_t remaining() const;

    enum class Outcome { Changed, Impossible, NoneLeft };
    Outcome substitute(const PlayerPtr& in, std::size_t slot);

    struct Change {
        std::vector<PlayerPtr> in, out;  // of equal length
    };
    Change confirm();

private:
    void rate();

    std::int32_t formID_;
    FormationLayout::Slots<PlayerPtr> players_, confirmed_;
    std::vector<BenchInfo> bench_;
};

}  // namespace korvale
