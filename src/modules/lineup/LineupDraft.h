#pragma once

#include "data/squad/FormationData.h"

#include <optional>
#include <vector>

namespace korvale {

// A local copy of a line-up with optimistic updates: each change is sent at once, without waiting for earlier answers.
// After the last answer it is reset to the server's line-up.
class LineupDraft {
public:
    explicit LineupDraft(bool superLeague = false);

    bool isSuperLeague() const { return superLeague_; }
    std::int32_t formID() const { return formID_; }
    const FormationLayout::Slots<PlayerPtr>& players() const { return players_; }
    const std::vector<PlayerPtr>& bench() const { return bench_; }
    // The last line-up confirmed by the server. Ratings are computed from it.
    const LineupInfo& serverLineup() const;

    void renew();  // resets the draft to the server's line-up, unless an answer is pending

    // `done` gets the result of the request, after the draft has been updated. Without a tactic, the first one is sent
    // for the main line-up, and the current one for the super league.
    void change(const FormationLayout::Slots<PlayerPtr>& players, const std::vector<PlayerPtr>& bench,
                std::int32_t formID, Done done = {}, std::optional<std::int32_t> tacticsId = {});
    void change(const FormationLayout::Slots<PlayerPtr>& players) { change(players, bench_, formID_); }

    rt::Signal<> changed;  // by the player, by an answer or by a server push

private:
    const bool superLeague_;
    std::int32_t formID_ = 0;
    FormationLayout::Slots<PlayerPtr> players_;
    std::vector<PlayerPtr> bench_;
    int awaited_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
