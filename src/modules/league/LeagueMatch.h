#pragma once

#include "modules/league/LeaguePanel.h"
#include "modules/league/SuperLeagueEnergyPop.h"

#include <functional>
#include <string>

namespace korvale {

// Plays matches of the super league. The player sees the match, its result, and then how much it has tired his eleven.
class LeagueMatch {
public:
    // `played` is told when the match has been seen.
    void challenge(SuperLeague::Challenge kind, std::int32_t opponent, const Rival& rival,
                   std::function<void()> played);
    void replay(const std::string& battleId);

private:
    void tellCondition();

    SuperLeagueEnergyPop energy_;
    rt::Scope scope_;
};

}  // namespace korvale
