#pragma once

#include "modules/league/LeaguePanel.h"
#include "modules/league/SuperLeagueEnergyPop.h"

#include <functional>
#include <string>

namespace korvale {

// Plays matches of the super league: shows the match, its result, then how much it has tired the eleven.
class LeagueMatch {
public:
    // `played` is called after the match has been shown, or when the request has failed.
    void challenge(SuperLeague::Challenge kind, std::int32_t opponent, std::function<void()> played);
    void replay(const std::string& battleId);

private:
    void showCondition();

    SuperLeagueEnergyPop energy_;
    rt::Scope scope_;
};

}  // namespace korvale
