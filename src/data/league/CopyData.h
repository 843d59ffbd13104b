#pragma once

#include "data/Model.h"
#include "data/league/ChallengeRules.h"

#include "match.pb.h"

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace wire {
class EuroEnergyListRspMsg;
}

namespace korvale {

struct EquipmentMatchVo;
struct ExcellentClubVo;
struct KingClubVo;
struct LeagueClubVo;
struct LeagueVo;

// A club from any of the tables.
struct CopyClub {
    CopyKind kind = CopyKind::Career;
    std::int32_t id = 0;
    std::string name{}, icon{};
    std::int32_t energy = 0;

    static CopyClub of(const LeagueClubVo& club);
    static CopyClub of(const ExcellentClubVo& club);
    static CopyClub of(const KingClubVo& club, CopyKind kind);
    static CopyClub of(const EquipmentMatchVo& match);
};

// The player's progress against the clubs of all copies: stars, remaining challenges, open clubs. Requests matches,
// pays for them and applies their results.
class CopyData : public Model<CopyData> {
public:
    CopyData();  // listens for new career clubs, whichever screen is open

    std::int32_t stars(CopyKind kind, std::int32_t clubId) const;           // of the best match
    std::int32_t challengesLeft(CopyKind kind, std::int32_t clubId) const;  // today
    // Returns the index of the furthest open club in the elite copy or the journey; the number of clubs once all are
    // beaten. Beating a club opens the next one.
    std::int32_t frontier(CopyKind kind) const;

    // Requests the challenges and stars of a kind; those of the career arrive after the log-in.
    void requestClubs(CopyKind kind, Done done = {});

    // Plays a match, or a sweep that repeats a victory. `played` gets the answer to show it, or null if the request
    // hasn't succeeded; finish() then applies the result.
    template <class Answer>
    using Played = std::function<void(Outcome outcome, const Answer* answer)>;
    void playCareer(const CopyClub& club, bool sweep, Played<wire::ChallengeClubRspMsg> played);
    void playCopy(const CopyClub& club, bool sweep, Played<wire::ChallengeOtherClubRspMsg> played);
    void finish(const wire::ChallengeClubRspMsg& answer);
    void finish(const wire::ChallengeOtherClubRspMsg& answer);

    // Sweeps a club of the career or the elite copy three times at once.
    void sweepThree(const CopyClub& club, Played<wire::ClubManySweepRspMsg> swept);

    // New challenges for diamonds: for one club of the career or the elite copy, or for all clubs of another kind.
    struct Reset {
        std::int32_t used = 0, limit = 0;  // today
        std::int32_t price = 0;
        std::int32_t nextVipLevel = 0, nextLimit = 0;  // the next VIP level that allows more resets; 0: none
    };
    Reset resetOf(const CopyClub& club) const;
    void buyReset(const CopyClub& club, Done done = {});

    // The career. The server sends its clubs after the log-in and on each new day.
    void applyCareer(const wire::LeagueClubListRspMsg& clubs);
    std::int32_t furthestLeagueId() const { return furthestLeagueId_; }  // 0: none is open
    std::int32_t furthestLeagueIndex() const;                            // elite copies below this index are open
    std::vector<const LeagueVo*> getVisibleLeagues() const;
    std::int32_t highestStarredClubId() const;
    std::int32_t stars(const LeagueVo& league) const;        // the sum over its clubs
    std::int32_t passedClubs(const LeagueVo& league) const;  // the number of beaten clubs

    // Awards for a league's stars. Each is identified by the number of stars that it needs.
    void requestStarAwards(bool errorBox = true);  // requests those already taken
    void takeStarAward(std::int32_t leagueId, std::int32_t starCount, Done done = {});
    bool isStarAwardTaken(std::int32_t leagueId, std::int32_t starCount) const;
    bool hasStarAward(const LeagueVo& league) const;  // whether one can be taken

private:
    template <class Answer>
    void askForMatches(const Message& request, const CopyClub& club, std::int32_t count,
                       std::function<void(const Answer&)> apply, Played<Answer> played);
    void open(const wire::ActivateClubRspMsg& push);
    void reachLeague(std::int32_t leagueId);  // never decreases
    void applyClub(CopyKind kind, const wire::ChallengeOtherClubMsg& entry);
    void applyResets(const wire::EuroEnergyListRspMsg& today);
    void openEliteBehind(std::int32_t clubId);
    void useCareerChallenges(std::int32_t clubId, std::int32_t count);
    void earnStars(CopyKind kind, std::int32_t clubId, std::int32_t stars);
    void setChallengesLeft(CopyKind kind, std::int32_t clubId, std::int32_t count);

    using Club = std::pair<CopyKind, std::int32_t>;
    std::map<Club, std::int32_t> stars_, challengesLeft_;  // as reported by the server or changed since
    std::map<Club, std::int32_t> resets_;                  // bought today
    std::map<std::int32_t, std::int32_t> openClubs_;       // by league id
    std::int32_t furthestLeagueId_ = 0;
    std::set<std::pair<std::int32_t, std::int32_t>> takenStarAwards_;  // league id and stars
};

}  // namespace korvale
