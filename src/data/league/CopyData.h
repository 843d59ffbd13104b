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

// A club of the tables, whichever it stands in.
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

// The player's way through these clubs: his stars, the challenges that are left, what is open. Matches are asked for,
// paid and booked here.
class CopyData : public Model<CopyData> {
public:
    CopyData();  // hears of career clubs that open, whatever screen is up

    std::int32_t stars(CopyKind kind, std::int32_t clubId) const;           // of the best match
    std::int32_t challengesLeft(CopyKind kind, std::int32_t clubId) const;  // today
    // The place of the furthest club that is open; behind the last one once that is beaten. Clubs of the elite copy and
    // of the journey open by a victory over the one before.
    std::int32_t frontier(CopyKind kind) const;

    // The challenges and stars of a kind; those of the career come with the log-in.
    void requestClubs(CopyKind kind, Done done = {});

    // A match, or a sweep that repeats a victory. `played` gets the answer in time to show it, and finish() then books
    // what the match has brought; an answer that comes too late to be shown is booked at once.
    using CareerPlayed = std::function<void(const wire::ChallengeClubRspMsg&)>;
    using CopyPlayed = std::function<void(const wire::ChallengeOtherClubRspMsg&)>;
    void playCareer(const CopyClub& club, bool sweep, CareerPlayed played);
    void playCopy(const CopyClub& club, bool sweep, CopyPlayed played);
    void finish(const wire::ChallengeClubRspMsg& answer);
    void finish(const wire::ChallengeOtherClubRspMsg& answer);

    // Three victories at once, of the career or the elite copy.
    using Sweeps = std::vector<wire::ManySweepMsg>;
    void sweepThree(const CopyClub& club, std::function<void(const Sweeps&)> swept);

    // Fresh challenges for diamonds: of one club of the career or the elite copy, or of all clubs of the other kinds.
    struct Reset {
        std::int32_t used = 0, limit = 0;  // today
        std::int32_t price = 0;
        std::int32_t nextVipLevel = 0, nextLimit = 0;  // that allows more; 0: none does
    };
    Reset resetOf(const CopyClub& club) const;
    void buyReset(const CopyClub& club, Done done = {});

    // The career. The server tells of it right after the log-in and on each new day.
    void bookCareer(const wire::LeagueClubListRspMsg& clubs);
    std::int32_t furthestLeagueId() const { return furthestLeagueId_; }  // 0: none has opened
    std::int32_t furthestLeagueIndex() const;                            // elite copies below it are open
    std::vector<const LeagueVo*> getVisibleLeagues() const;
    std::int32_t highestStarredClubId() const;
    std::int32_t stars(const LeagueVo& league) const;        // of all its clubs
    std::int32_t passedClubs(const LeagueVo& league) const;  // behind the player; the next one is open

    // The awards that its stars earn, told apart by their number.
    void requestStarAwards(bool errorBox = true);  // which ones were taken
    void takeStarAward(std::int32_t leagueId, std::int32_t starCount, Done done = {});
    bool isStarAwardTaken(std::int32_t leagueId, std::int32_t starCount) const;
    bool hasStarAward(const LeagueVo& league) const;  // one that can be taken

private:
    void open(const wire::ActivateClubRspMsg& news);
    void reachLeague(std::int32_t leagueId);  // never goes back
    void bookClub(CopyKind kind, const wire::ChallengeOtherClubMsg& entry);
    void bookResets(const wire::EuroEnergyListRspMsg& today);
    void openEliteBehind(std::int32_t clubId);
    void useCareerChallenges(std::int32_t clubId, std::int32_t count);
    void earnStars(CopyKind kind, std::int32_t clubId, std::int32_t stars);
    void setChallengesLeft(CopyKind kind, std::int32_t clubId, std::int32_t count);

    using Club = std::pair<CopyKind, std::int32_t>;
    std::map<Club, std::int32_t> stars_, challengesLeft_;  // what was told or has changed
    std::map<Club, std::int32_t> resets_;                  // bought today
    std::map<std::int32_t, std::int32_t> openClubs_;       // by league
    std::int32_t furthestLeagueId_ = 0;
    std::set<std::pair<std::int32_t, std::int32_t>> takenStarAwards_;  // league and stars
};

}  // namespace korvale
