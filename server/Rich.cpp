/*
 * Stocks an account by writing to its stored state, partly through Inventory. enrich first raises
 * currencies, level and limits; then a Squad signs players for the lineup and after that for the
 * bags; the career and a club come last. The steps share one EnterGameRspMsg, so what an earlier
 * one wrote, such as the level, shapes a later one. The Squad remembers whom it has picked, so the
 * lineup gets the first choice.
 */
#include "server/Rich.h"

#include "data/squad/PlayerInfo.h"
#include "data/tables/squad/FormationLayout.h"
#include "data/user/GuideFlags.h"
#include "data/user/NewbieStep.h"
#include "server/rivals/Clubs.h"
#include "server/rules/Growth.h"
#include "server/rules/Inventory.h"
#include "server/world/Refusal.h"

#include "match.pb.h"

#include <algorithm>
#include <set>

namespace korvale::server {
namespace {

constexpr std::int32_t plenty = 9'999'999, stackSize = 50, bagCapacity = 200;
// richLevel is the top of a range: fillLineup takes up to 30 levels off it.
constexpr std::int32_t richLevel = 100, formationLevel = 5;
constexpr std::int32_t reserves = 5;  // of each quality

// Adds players to the state it refers to. It holds references only, so it must not outlive the
// account or the state.
struct Squad {
    Account& account;
    wire::EnterGameRspMsg& state;
    // Config ids picked in this run; players whom the account had before aren't entered.
    std::set<std::int32_t> taken{};

    // Signs the best player of this quality who isn't taken yet; position 0: any.
    wire::Player& sign(std::int32_t quality, std::int32_t pos = 0) {
        // Compares players by the plain sum of their attributes. Among equals the first in the
        // table wins, because a later one has to be strictly better.
        const PlayerConfigInfo* best = nullptr;
        const auto worth = [](const PlayerConfigInfo& player) {
            double sum = 0;
            for (const Attr a : allAttributes) sum += player.property[a];
            return sum;
        };
        for (const PlayerConfigInfo& player : PlayerConfig::instance().players())
            if (player.quality == quality && player.configId < firstOfGuide && !taken.contains(player.configId) &&
                (pos == 0 || player.pos == pos) && (!best || worth(player) > worth(*best)))
                best = &player;
        // Reached when the table has no fitting player left. carryOut reports it as a failed
        // order.
        if (!best) throw Refusal{errors::NoSuchPlayer};
        taken.insert(best->configId);
        return sign(*best);
    }
    // Neither asks nor fills taken, so the same player can be added several times.
    wire::Player& sign(const PlayerConfigInfo& info) {
        wire::Player& player = *state.add_players();
        player.set_id(account.newId());
        player.set_srcid(info.configId);
        return player;
    }
};

// Gives the piece an id of its own and returns a reference into the bag, from which wear makes its
// copy.
wire::AdditionInfo& add(Account& account, google::protobuf::RepeatedPtrField<wire::AdditionInfo>& bag, std::int32_t id,
                        std::int32_t level) {
    wire::AdditionInfo& piece = *bag.Add();
    piece.set_id(account.newId());
    piece.set_srcid(id);
    piece.set_level(level);
    return piece;
}

// Takes the piece by value: the place is set on the copy, while the one in the bag stays without
// it. Both carry the same id.
void wear(wire::AdditionInfo worn, std::int32_t place, google::protobuf::RepeatedPtrField<wire::AdditionInfo>& by) {
    worn.set_pos(place);
    *by.Add() = std::move(worn);
}

// Worn gear stays in the bag.
void equip(Squad& squad, wire::Player& player, std::size_t number) {
    for (std::int32_t place = 1; place <= PlayerInfo::equipPlaces; ++place) {
        const auto& pieces = EquipConfig::instance().equips();
        // Takes the first golden piece for this place that isn't exclusive; without one the place
        // stays empty. Gear places count from 1, card places below from 0.
        const auto best = std::ranges::find_if(pieces, [&](const EquipConfigInfo& piece) {
            return piece.pos == place && piece.quality == quality::golden && !piece.isExclusive();
        });
        if (best != pieces.end())
            wear(add(squad.account, *squad.state.mutable_equip_bag(), best->srcID, 40), place,
                 *player.mutable_equips());
    }
    const auto& cards = AdCardConfig::instance().getAdCards();
    for (std::int32_t place = 0; place < PlayerInfo::cardPlaces; ++place) {
        // Deals the cards out in turn, so that neighbouring players differ. With 3 places and 10
        // cards, player number 3 would get the cards 9, 0 and 1. The remainder needs at least one
        // card in the table.
        const auto card = std::next(
            cards.begin(), std::ptrdiff_t((number * PlayerInfo::cardPlaces + std::size_t(place)) % cards.size()));
        wear(add(squad.account, *squad.state.mutable_ad_card_bag(), card->id, 20), place, *player.mutable_ad_cards());
    }
}

// Varies stars and evolution, to show all looks of the player cards.
void fillLineup(Squad& squad) {
    wire::Result_Lineup& lineup = *squad.state.mutable_lineup();
    lineup.set_form_id(FormationLayout::defaultFormation);
    lineup.clear_players();
    lineup.clear_substitution_players();
    std::size_t number = 0;
    for (const std::int32_t pos : *FormationLayout::getPositions(FormationLayout::defaultFormation)) {
        wire::Player& player = squad.sign(quality::golden, pos);
        // Repeats after four players: level 100, 90, 80 and 70. The first three have full stars
        // and evolution 0, 3 and 6; the fourth has 3 stars and keeps its evolution unset.
        const auto variety = std::int32_t(number % 4);
        train(player, richLevel - 10 * variety, variety == 3 ? 3 : PlayerConfig::getMaxStar());
        if (variety < 3) player.set_evolve(variety * 3);
        equip(squad, player, number++);
        lineup.add_players(player.id());
    }
    // The size of the bench depends on the manager's level, so the level must be set before this
    // runs.
    const std::int32_t bench = FetterConfig::instance().getBenchOpenCount(levelOf(squad.state));
    for (std::int32_t i = 0; i < bench; ++i) {
        wire::Player& player = squad.sign(quality::purple);
        train(player, 50, 2);
        lineup.add_substitution_players(player.id());
    }
}

// Fills every page of the bags. Some players come three times, as material for growth.
void fillBags(RequestContext& context, Squad& squad) {
    Inventory own(context);
    // These cards go through the overload that ignores taken, which gives several copies of each.
    for (const std::int32_t card : PlayerConfig::getExpCardIds())
        for (int i = 0; i < reserves; ++i) squad.sign(*PlayerConfig::instance().getPlayerConfig(card));
    // Signs five different players of each quality, none of whom is in the lineup, as taken still
    // holds those. The first of the five gets two more copies.
    for (std::int32_t quality = 1; quality <= quality::golden; ++quality)
        for (int i = 0; i < reserves; ++i) {
            wire::Player& player = squad.sign(quality);
            const PlayerConfigInfo& info = *PlayerConfig::instance().getPlayerConfig(player.srcid());
            if (i == 1 && quality >= quality::purple) train(player, 60, 3);  // can be reset
            if (i == 0) squad.sign(info), squad.sign(info);
        }
    for (const ItemConfigInfo& item : ItemConfig::instance().items())
        if (kindOf(item.srcID) != GoodsKind::Base) own.put(item.srcID, stackSize);
    for (const MedalVo& medal : MedalConfig::instance().medals()) own.put(medal.id, 1);
    for (const AdChipVo& chip : AdCardConfig::instance().getAdChips()) own.put(chip.id, stackSize);
    std::int32_t kinds = 0;
    // Picks every tenth chip: the 20th and 40th in the full number needed to compound, the 10th
    // and 30th with just 3.
    for (const ChipConfigInfo& chip : ChipConfig::instance().chips())
        if (++kinds % 10 == 0) own.put(chip.srcID, kinds % 20 == 0 ? chip.compoundCount : 3);
    std::int32_t number = 0;
    // Picks every fourth piece from number 4 to 116, so 29 at most. Every second of these, if blue
    // or better, is refined to 1 + number % 3: number 8 gives 3, 16 gives 2 and 24 gives 1.
    for (const EquipConfigInfo& piece : EquipConfig::instance().equips())
        if (++number % 4 == 0 && number < 4 * 30) {
            auto& spare = add(squad.account, *squad.state.mutable_equip_bag(), piece.srcID, 1);
            if (piece.quality >= quality::blue && number % 8 == 0) spare.set_refine_level(1 + number % 3);
        }
}

// With 10 leagues, all clubs of the first five get full stars, and the first club of the sixth is
// entered without any. The old list is cleared first, so a second run doesn't add entries twice.
void winHalfOfTheCareer(RequestContext& context) {
    auto& list = context.part<wire::LeagueClubListRspMsg>();
    const auto& leagues = LeagueConfig::instance().leagues();
    list.clear_league_clubs();
    // The second condition matters for an empty table, where 0 <= 0 alone would let the loop read
    // leagues[0].
    for (std::size_t i = 0; i <= leagues.size() / 2 && i < leagues.size(); ++i)
        for (const LeagueClubVo& club : leagues[i].clubs) {
            wire::LeagueClub& entry = *list.add_league_clubs();
            entry.set_league_id(leagues[i].leagueId);
            entry.set_club_id(club.clubId);
            if (i == leagues.size() / 2) return;  // the next opponent
            entry.set_star(club.maxStars());
        }
}

}  // namespace

// The level has to be set before fillLineup, which reads it for the bench, and fillLineup has to
// come before fillBags, which would otherwise take the best players.
void enrich(RequestContext& context) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    state.mutable_user()->set_newbie_step(NewbieStepEnum::Done);
    context.part<wire::UserGuideRspMsg>().set_guide_str(GuideFlags::stringOf(true));

    Inventory own(context);
    for (const std::int32_t currency :
         {goods::Diamonds, goods::Euro, goods::ScoutScore, goods::LadderScore, goods::UnionContribution,
          goods::ContractGold, goods::TransferGold, goods::VipExp})
        own.put(currency, plenty);
    // Energy and stamina have maximums of their own, so they don't get plenty.
    own.put(goods::Energy, UserExpConfig::ENERGY_MAXNUM);
    own.put(goods::Stamina, UserExpConfig::STAMINA_MAXNUM);
    setLevel(state, UserExpConfig::instance().levels().topLevel());

    wire::BagLimited& limits = *state.mutable_bag_limits();
    limits.set_player(bagCapacity);
    limits.set_equip(bagCapacity);
    limits.set_item(bagCapacity);
    limits.set_chip(bagCapacity);
    for (wire::FormInfo& formation : *state.mutable_format()) formation.set_lv(formationLevel);
    // Rebuilt from the table, so that each unlock has exactly one entry, also after a second run.
    state.clear_tactics_info();
    for (const TacticsUnlockVo& tactics : TacticsConfig::instance().getUnlocks()) {
        wire::TacticsInfo& entry = *state.add_tactics_info();
        entry.set_id(tactics.id);
        entry.set_lv(1);
        entry.set_mastery(tactics.id == 1 ? 600 : 0);  // enough to raise the tactics in use
    }

    Squad squad{context.account, state};
    fillLineup(squad);
    fillBags(context, squad);
    winHalfOfTheCareer(context);
    Clubs clubs(context);
    // An account that is in a club stays there; others join the first one listed.
    if (!clubs.of(context.account)) clubs.join(*clubs.all().begin(), context.account);
}

}  // namespace korvale::server
