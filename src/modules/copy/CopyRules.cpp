/*
 * Gathers the contents of a match panel from the player's progress in CopyData and the club's
 * configuration record. ticketOf() tries the elite table for elite clubs and the league table
 * otherwise, and both branches share one lambda for the fields their records have in common.
 */
#include "modules/copy/CopyRules.h"

#include "data/tables/league/LeagueConfig.h"
#include "data/tables/league/OpponentConfig.h"

namespace korvale {
namespace {

// Euro and experience have fields of their own and are set, not summed, so the last entry of each
// counts.
void addAwards(ChallengeTicket& ticket, const std::vector<GoodsInfo>& awards) {
    for (const GoodsInfo& award : awards)
        if (award.srcID == goods::Euro)
            ticket.euro = award.num;
        else if (award.srcID == goods::UserExp)
            ticket.exp = award.num;
        else
            ticket.awards.push_back(award);
}

// Adds possible awards. Equipment is shown with its number, items, players and their pieces as one each. Other kinds
// are skipped.
void addChances(ChallengeTicket& ticket, const std::vector<ConsumeVo>& chances) {
    for (const ConsumeVo& chance : chances) {
        const auto kind = GoodsKind(chance.itemType);
        if (kind == GoodsKind::Item || kind == GoodsKind::Player || kind == GoodsKind::PlayerChip ||
            kind == GoodsKind::Equip)
            ticket.awards.emplace_back(chance.id, kind == GoodsKind::Equip ? std::uint32_t(chance.count) : 1u);
    }
}

}  // namespace

std::string formationText(const std::string& formation) {
    std::string text;
    // Takes at most three characters; a shorter text gives fewer parts and an empty one stays
    // empty.
    for (const char line : formation.substr(0, 3)) text += (text.empty() ? "" : "-") + std::string(1, line);
    return text;
}

ChallengeTicket ticketOf(const CopyClub& club) {
    const CopyData& copies = CopyData::instance();
    ChallengeTicket ticket;
    ticket.stars = copies.stars(club.kind, club.id);
    ticket.left = copies.challengesLeft(club.kind, club.id);
    // Works for both record types because their fields have the same names. The energy is taken
    // from the club passed in, not from the record.
    const auto fill = [&](const auto& record) {
        ticket.power = record.fightingCapacity;
        ticket.energy = club.energy;
        ticket.describe = record.describe;
        ticket.formation = formationText(record.formation);
        addAwards(ticket, record.awards);
    };
    // An elite id missing from its table is looked up among the league clubs. If that fails too,
    // the ticket has only its stars and remaining challenges, and can't be swept.
    if (const ExcellentClubVo* elite =
            club.kind == CopyKind::Elite ? ExcellentConfig::instance().getExcellent(club.id) : nullptr) {
        fill(*elite);
        ticket.title = elite->name;
        ticket.canSweep = ticket.stars >= starsToSweep;
    } else if (const LeagueClubVo* career = LeagueConfig::instance().getClub(club.id)) {
        fill(*career);
        addChances(ticket, career->randomAward);
        ticket.title = career->title;
        ticket.conditions = {career->mession1, career->mession2, career->mession3};
        // A career club must have all the stars it offers, whereas elite clubs share one fixed
        // threshold.
        ticket.canSweep = ticket.stars >= career->maxStars();
    }
    return ticket;
}

}  // namespace korvale
