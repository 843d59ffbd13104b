#pragma once

#include "data/squad/FormationData.h"

#include <vector>

namespace korvale {

// A line-up in the player's hands. Each change is sent at once, and the next one builds on it though the answer is
// still awaited. With the last answer the draft is what the server has.
class LineupDraft {
public:
    explicit LineupDraft(bool superLeague = false);

    bool isSuperLeague() const { return superLeague_; }
    std::int32_t formID() const { return formID_; }
    const FormationLayout::Slots<PlayerPtr>& players() const { return players_; }
    const std::vector<PlayerPtr>& bench() const { return bench_; }
    // The line-up as it is booked, for what is counted from it.
    const LineupInfo& serverLineup() const;

    void renew();  // from what is booked, unless an answer is awaited

    // `done` hears how the request ended, after the draft.
    void change(const FormationLayout::Slots<PlayerPtr>& players, const std::vector<PlayerPtr>& bench,
                std::int32_t formID, Done done = {});
    void change(const FormationLayout::Slots<PlayerPtr>& players) { change(players, bench_, formID_); }

    rt::Signal<> changed;  // by the player, by an answer, or by news from elsewhere

private:
    const bool superLeague_;
    std::int32_t formID_ = 0;
    FormationLayout::Slots<PlayerPtr> players_;
    std::vector<PlayerPtr> bench_;
    int awaited_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
