#pragma once

#include "data/Model.h"
#include "data/league/ChallengeRules.h"

#include "match.pb.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace korvale {

struct EquipmentMatchVo;
struct ExcellentClubVo;
struct KingClubVo;
struct LeagueClubVo;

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

// How far the player has come against them. What he reached stands in the tables' records; here it is asked for, paid
// and booked.
class CopyData : public Model<CopyData> {
public:
    CopyData();  // hears of career clubs that open, whatever screen is up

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

    void takeStarAward(std::int32_t leagueId, std::int32_t starCount, Done done = {});

    // Fresh challenges for diamonds: of one club of the career or the elite copy, or of all clubs of the other kinds.
    struct Reset {
        std::int32_t used = 0, limit = 0;  // today
        std::int32_t price = 0;
        std::int32_t nextVipLevel = 0, nextLimit = 0;  // that allows more; 0: none does
    };
    Reset resetOf(const CopyClub& club) const;
    void buyReset(const CopyClub& club, Done done = {});

private:
    void open(const wire::ActivateClubRspMsg& news);
};

}  // namespace korvale
