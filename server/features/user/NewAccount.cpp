/*
 * Builds the state of a new account in a single start handler, beginState. The order of its steps
 * matters: introduce sets the tutorial step that later decides on squad, purse and bags, makeSquad
 * fills the lineup that prepareGuide then alters, and bots are trained last, on the finished
 * state. Random choices are seeded with the account's id, so the same id draws the same players
 * from the same tables.
 */
#include "data/shop/ScoutData.h"
#include "data/shop/ShopData.h"
#include "data/tables/squad/FormationLayout.h"
#include "data/user/NewbieStep.h"
#include "server/features/Feature.h"
#include "server/rules/Growth.h"
#include "server/world/Bots.h"
#include "server/world/Kits.h"

#include <algorithm>
#include <array>
#include <span>

// The initial state of new accounts.
namespace korvale::server {
namespace {

using State = wire::EnterGameRspMsg;

// Accounts that start with the founding of a club get few goods, others something for every screen.
bool foundsClub(const State& state) {
    // Reads the tutorial step, so it gives the right answer only after introduce has run.
    return state.user().newbie_step() == NewbieStepEnum::Plot;
}

// Bots get a face by id and a kit by name, and count as done with the tutorial. Other accounts
// start at the step given in the settings.
void introduce(Game& game, const Account& account, wire::Result_User& user) {
    user.set_nickname(account.name);
    user.set_icon(account.isBot() ? botFace(account.id) : "1");
    user.set_current_skin_id(account.isBot() ? kitOfClub(account.name) : 0);
    user.set_newbie_step(account.isBot() ? NewbieStepEnum::Done : game.settings.newbieStep);
    user.set_user_id(account.id);
    user.set_level(1);
}

// Adds a player under a fresh id and returns that id, because lineups refer to players by id. It
// serves for experience cards too, which are kept among the players.
std::string sign(Account& account, State& state, std::int32_t playerId) {
    wire::Player& player = *state.add_players();
    player.set_id(account.newId());
    player.set_srcid(playerId);
    return player.id();
}

using Candidates = std::vector<const PlayerConfigInfo*>;

// Puts players near `grade` first. A fraction mixes both neighbouring qualities, so that bots with close ids are about
// as strong.
void preferGrade(Candidates& players, double grade, std::mt19937& random) {
    // Draws a new fraction between 0 and 1 for each player. With grade 2.3, the sum is cut to 2
    // below 0.7 and to 3 from there on, so about 70 percent of the players of quality 2 and 30
    // percent of those of quality 3 come first.
    const auto others = std::ranges::stable_partition(players, [&](const auto* player) {
        return player->quality == std::int32_t(grade + double(random()) / double(std::mt19937::max()));
    });
    // The rest follow by distance from the grade, as a reserve for positions the first group can't
    // fill. For 2.3 that is quality 2, then 3, then 1. The stable sort keeps the shuffled order
    // among equals.
    std::ranges::stable_sort(others, {}, [=](const auto* player) { return std::abs(player->quality - grade); });
}

// The players that can be signed, in order of preference.
Candidates candidates(const Game& game, const Account& account, bool isNewClub) {
    // New clubs choose from qualities 1 and 2, other accounts from 2 up to golden. Ids from
    // firstOfGuide on are left out for both.
    const std::int32_t lowest = isNewClub ? 1 : 2, highest = isNewClub ? 2 : quality::golden;
    Candidates players;
    for (const PlayerConfigInfo& player : game.tables.players.players())
        if (player.quality >= lowest && player.quality <= highest && player.configId < firstOfGuide)
            players.push_back(&player);
    std::mt19937 random{std::uint32_t(account.id)};
    std::ranges::shuffle(players, random);
    // Comes after the shuffle, whose order remains within each group of equal preference.
    if (account.isBot()) preferGrade(players, botQuality(account.id), random);
    return players;
}

// The number of players per position in a new squad.
struct Count {
    std::int32_t pos;
    // Includes reserves, so it can exceed the number on the field.
    int players;
};
// Makes 17 players, or 18 with the duplicate. Forwards stand first, which also puts them first in
// the lineup; prepareFirstMatch relies on this.
constexpr std::array squad{Count{FormationLayout::CF, 3}, Count{FormationLayout::CM, 6}, Count{FormationLayout::CB, 6},
                           Count{FormationLayout::GK, 2}};

// Signs enough players for all seven formations, with a midfielder on the bench, and a duplicate as material for
// growth.
void makeSquad(Game& game, Account& account, State& state) {
    const auto players = candidates(game, account, foundsClub(state));
    const std::int32_t formation = account.isBot() ? botFormation(account.id) : FormationLayout::defaultFormation;
    wire::Result_Lineup& lineup = *state.mutable_lineup();
    lineup.set_form_id(formation);
    for (const Count& count : squad) {
        // The formation decides how many of the signed players start. If it has four midfielders,
        // the first four of six play, the fifth goes to the bench and the sixth stays in the squad
        // without a place.
        const int playing = FormationLayout::countPosition(formation, count.pos);
        int taken = 0;
        for (const PlayerConfigInfo* player : players) {
            if (player->pos != count.pos) continue;
            const std::string id = sign(account, state, player->configId);
            if (taken < playing) lineup.add_players(id);
            if (taken == playing && count.pos == FormationLayout::CM) lineup.add_substitution_players(id);
            // If the candidates run out before the count is reached, the position simply gets
            // fewer players.
            if (++taken == count.players) break;
        }
    }
    // The copy has its own id and stays out of the lineup. An empty squad has nothing to copy.
    if (state.players_size() > 0) sign(account, state, state.players(0).srcid());
}

void learnTactics(State& state, std::int32_t id) {
    wire::TacticsInfo& tactics = *state.add_tactics_info();
    tactics.set_id(id);
    tactics.set_lv(1);
}

// The tutorial's first match substitutes these two forwards and changes the tactics.
void prepareFirstMatch(Account& account, State& state) {
    constexpr std::int32_t replacedOnField = 991404, replacedOnBench = 991509, otherTactics = 3;
    wire::Result_Lineup& lineup = *state.mutable_lineup();
    // Index 1 is replaced below, so the lineup needs at least two players.
    if (lineup.players_size() < 2) return;
    // Forwards were lined up first, so index 1 is the second forward if the formation has two. The
    // player who makes way leaves the field but stays in the squad.
    lineup.set_players(1, sign(account, state, replacedOnField));
    // The midfielder from makeSquad gives way, which leaves the tutorial's forward as the sole
    // substitute.
    lineup.clear_substitution_players();
    lineup.add_substitution_players(sign(account, state, replacedOnBench));
    // These are extra tactics. beginState still adds the chosen ones, number 1 for accounts in the
    // tutorial, so the client has two to switch between.
    learnTactics(state, otherTactics);
}

void prepareGuide(Account& account, State& state) {
    const std::int32_t step = state.user().newbie_step();
    // Accounts before the plot or past the tutorial, bots among them, need no preparation.
    if (step < NewbieStepEnum::Plot || step == NewbieStepEnum::Done) return;
    // Later steps no longer play the first match, so they get just the card.
    if (step <= NewbieStepEnum::SecondHalf) prepareFirstMatch(account, state);
    sign(account, state, goods::SmallExpCard);  // for the tutorial's training step
}

void fillPurse(State& state) {
    const bool isNewClub = foundsClub(state);
    const ConfigPropVo purse[] = {{goods::Diamonds, isNewClub ? NewbieStepEnum::foundingFund : 10000},
                                  {goods::Euro, isNewClub ? 50000 : 1000000},
                                  {goods::Energy, UserExpConfig::ENERGY_MAXNUM},
                                  {goods::UserExp, 0},
                                  {goods::VipExp, 0},
                                  {goods::TaskScore, 0},
                                  {goods::Stamina, UserExpConfig::STAMINA_MAXNUM}};
    // Amounts of 0 are added too, so that the purse has an entry for each of its seven ids from
    // the start.
    for (const ConfigPropVo& held : purse) {
        wire::ItemInfo& item = *state.add_prop_bag();
        item.set_id(held.id);
        item.set_num(held.count);
    }
}

// Goods for every page of the bag, among them enough pieces for a player, and two of three pieces for a contract.
constexpr std::array<ConfigPropVo, 17> things{{{goods::LargeEnergyDrink, 2},
                                               {goods::NormalScoutCard, 3},
                                               {goods::SuperScoutCard, 1},
                                               {goods::EuroPurse, 2},
                                               {goods::BronzeEquipBox, 1},
                                               {goods::LockedEquipBox, 1},
                                               {goods::ChestKey, 2},
                                               {goods::UniversalChip, 20},
                                               {goods::StarCard, 20},
                                               {goods::StageCard, 20},
                                               {goods::FormationPlan, 5},
                                               {goods::TrainingBook, 10},
                                               {goods::TacticsBook, 10},
                                               {39900101, 30},
                                               {39900103, 12},
                                               {1080001, 1},
                                               {1080002, 1}}};
constexpr std::array<ConfigPropVo, 3> firstThings{{{goods::JourneyTicket, 1}, {1080001, 1}, {1080002, 1}}};
constexpr std::array equipment{3051111, 3051112, 3051113, 3051114, 3051121};

void fillBags(Account& account, State& state) {
    const bool isNewClub = foundsClub(state);
    for (const ConfigPropVo& held : isNewClub ? std::span<const ConfigPropVo>(firstThings) : things) {
        // The kind of an id decides on its bag: pieces of players and of endorsement cards have
        // their own, and whatever else is listed goes to the items.
        wire::ItemInfo& item = *(kindOf(held.id) == GoodsKind::PlayerChip ? state.add_player_chip_bag()
                                 : kindOf(held.id) == GoodsKind::AdChip   ? state.add_ad_chip_bag()
                                                                          : state.add_item_bag());
        item.set_id(held.id);
        item.set_num(held.count);
    }
    // An empty span lets new clubs start without equipment.
    for (const std::int32_t id : isNewClub ? std::span<const std::int32_t>() : equipment) {
        wire::AdditionInfo& piece = *state.add_equip_bag();
        piece.set_id(account.newId());
        piece.set_srcid(id);
        piece.set_level(1);
    }
    // The first step of the table is the size of a bag that has not been extended.
    const BagCapacityVo& room = BagCapacityConfig::instance().steps().front();
    wire::BagLimited& limits = *state.mutable_bag_limits();
    limits.set_player(room.player);
    limits.set_equip(room.equip);
    limits.set_item(room.item);
    limits.set_chip(room.chip);
}

// All scouts with free searches start with one.
void sendScouts(Game& game, State& state) {
    for (const auto scout : {ScoutData::SCOUT_TYPE_1, ScoutData::SCOUT_TYPE_2, ScoutData::SCOUT_TYPE_3}) {
        wire::ScoutTime& time = *state.add_scout_times();
        time.set_type_id(scout);
        // A time just past means that the free search is due at once.
        time.set_next_time(game.now() - 1);
    }
}

void beginState(Game& game, Account& account, State& state) {
    introduce(game, account, *state.mutable_user());
    for (const int id : FormationLayout::getFormationIds()) {
        wire::FormInfo& form = *state.add_format();
        form.set_id(id);
        form.set_lv(1);
    }
    makeSquad(game, account, state);
    prepareGuide(account, state);
    state.set_tactics_id(account.isBot() ? botTactics(account.id) : 1);
    // The chosen tactics need an entry in the list as well, since later lookups go through it.
    learnTactics(state, state.tactics_id());
    fillPurse(state);
    fillBags(account, state);
    sendScouts(game, state);
    state.add_limits(AutoMaxCountConfig::instance().maxContract());  // in the order of ShopData::Allowance
    state.add_limits(ShopData::goldRefreshesADay);
    // Must stay last: training works on the squad, purse and bags filled above.
    if (account.isBot()) trainBot(game, account, state);
}

const Feature newAccount([](HandlerRegistry& on) { on.start(beginState); });

}  // namespace
}  // namespace korvale::server
