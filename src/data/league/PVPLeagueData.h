#pragma once

#include "data/Model.h"
#include "data/league/SuperLeague.h"

#include "league.pb.h"

#include <cstdint>
#include <string>

namespace korvale {

// A club's place in the season.
struct LeaguePlace {
    std::int32_t jobs = -1;        // division: 0 professional, 1 semi-professional, -1 none
    std::int32_t leagueType = -1;  // a SuperLeague::Competition
    std::int32_t teamId = 0;       // index of its group

    bool isIn() const { return jobs >= 0; }
    bool isChampions() const { return SuperLeague::isChampions(leagueType); }
    bool isCup() const { return SuperLeague::isCup(leagueType); }
    bool isKnockout() const { return SuperLeague::isKnockOut(leagueType); }
    bool isFinal() const { return SuperLeague::isFinal(leagueType); }

    static std::string divisionName(std::int32_t jobs);
    static std::string competitionName(std::int32_t leagueType);
    static std::string groupName(std::int32_t teamId);
    std::string title() const {  // "职业西班牙联赛A组"
        return divisionName(jobs) + competitionName(leagueType) + groupName(teamId);
    }
};

// The state of the super league that several screens use.
class PVPLeagueData : public Model<PVPLeagueData> {
public:
    PVPLeagueData();

    const LeaguePlace& place() const { return place_; }
    LeaguePhase phase() const;
    void requestPlace(Done done = {});

    // Plays a match, which tires the eleven; see askForResult().
    using Played = std::function<void(Outcome outcome, const wire::PVPLeaguePreChallengeRspMsg* match)>;
    void challenge(SuperLeague::Challenge kind, std::int32_t opponent, Played played);

    // The last answers of the server: the player's next or last match, his national league, and the clubs that have
    // signed up.
    const wire::PVPLeagueCurrentMatchRspMsg& currentMatch() const { return currentMatch_; }
    const wire::PVPLeagueFiveInfoRspMsg& league() const { return league_; }
    const wire::PVPLeagueSignInfoRspMsg& signInfo() const { return signInfo_; }
    bool isSigned() const { return signedLeague() != nullptr; }

private:
    const wire::LeagueInfoMsg* signedLeague() const;  // that the player's club has signed up for

    LeaguePlace place_;
    wire::PVPLeagueCurrentMatchRspMsg currentMatch_;
    wire::PVPLeagueFiveInfoRspMsg league_;
    wire::PVPLeagueSignInfoRspMsg signInfo_;
};

}  // namespace korvale
