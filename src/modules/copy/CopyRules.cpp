#include "modules/copy/CopyRules.h"

#include "data/tables/league/LeagueConfig.h"
#include "data/tables/league/OpponentConfig.h"

#include <algorithm>

namespace korvale {

namespace {

void addAwards(ChallengeTicket& ticket, const std::vector<GoodsInfo>& awards) {
    for (const GoodsInfo& award : awards)
        if (award.srcID == goods::Euro)
            ticket.euro = award.num;
        else if (award.srcID == goods::UserExp)
            ticket.exp = award.num;
        else
            ticket.awards.push_back(award);
}

// Things come in their number, cards and pieces of them one by one; the rest isn't shown.
void addChances(ChallengeTicket& ticket, const std::vector<ConsumeVo>& chances) {
    for (const ConsumeVo& chance : chances) {
        const auto kind = static_cast<GoodsKind>(chance.itemType);
        if (kind == GoodsKind::Item || kind == GoodsKind::Player || kind == GoodsKind::PlayerChip ||
            kind == GoodsKind::Equip)
            ticket.awards.emplace_back(chance.id, kind == GoodsKind::Equip ? std::uint32_t(chance.count) : 1u);
    }
}

}  // namespace

std::int32_t passedClubs(const LeagueVo& league) {
    const auto open = std::clamp(league.passed, 0, std::int32_t(league.clubs.size()));
    return open > 0 && league.clubs[std::size_t(open - 1)].stars == 0 ? open - 1 : open;
}

std::string formationText(const std::string& formation) {
    std::string text;
    for (const char line : formation.substr(0, 3)) text += (text.empty() ? "" : "-") + std::string(1, line);
    return text;
}

ChallengeTicket ticketOf(const CopyClub& club) {
    ChallengeTicket ticket;
    const auto fill = [&](const auto& record) {
        ticket.power = record.fightingCapacity;
        ticket.energy = club.energy;
        ticket.describe = record.describe;
        ticket.formation = formationText(record.formation);
        ticket.stars = record.stars;
        addAwards(ticket, record.awards);
    };
    if (const ExcellentClubVo* elite =
            club.kind == CopyKind::Elite ? ExcellentConfig::instance().getExcellent(club.id) : nullptr) {
        fill(*elite);
        ticket.title = elite->name;
        ticket.canSweep = elite->stars >= starsToSweep;
        ticket.left = elite->leftCount;
    } else if (const LeagueClubVo* career = LeagueConfig::instance().getClub(club.id)) {
        fill(*career);
        addChances(ticket, career->randomAward);
        ticket.title = career->title;
        ticket.conditions = {career->mession1, career->mession2, career->mession3};
        ticket.canSweep = career->stars >= career->maxStars();
        ticket.left = career->challengeCount - career->challengeTimes;
    }
    return ticket;
}

}  // namespace korvale
