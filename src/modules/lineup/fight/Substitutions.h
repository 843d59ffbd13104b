#pragma once

#include "data/squad/LineupInfo.h"

#include <cstdint>
#include <vector>

namespace korvale {

// A man on the bench of a running match.
struct BenchInfo {
    PlayerPtr player;
    bool isWill = false;  // he is stronger than somebody of his line on the pitch
    bool isRest = false;  // he was taken off in this match, and doesn't come back

    friend bool operator==(const BenchInfo&, const BenchInfo&) = default;
};

// The substitutions of a running match, up to three. What is changed during a visit can be changed back until it is
// confirmed; from then on who went off rests.
class Substitutions {
public:
    static constexpr std::int32_t most = 3;

    explicit Substitutions(const LineupInfo& lineup);

    std::int32_t formID() const { return formID_; }
    const FormationLayout::Slots<PlayerPtr>& players() const { return players_; }
    const std::vector<BenchInfo>& bench() const { return bench_; }  // the strongest first
    std::int32_t remaining() const;

    enum class Outcome { Changed, Impossible, NoneLeft };
    Outcome substitute(const PlayerPtr& in, std::size_t slot);

    struct Change {
        std::vector<PlayerPtr> in, out;  // of as many men
    };
    Change confirm();

private:
    void rate();

    std::int32_t formID_;
    FormationLayout::Slots<PlayerPtr> players_, confirmed_;
    std::vector<BenchInfo> bench_;
};

}  // namespace korvale
