/*
 * Fills the whole game state of a new account in one start handler: profile, formations, squad,
 * tactics, currencies, bags and limits. The tutorial step is stored first, since later steps read
 * it to decide what the guide needs. makeSquad() then picks players from the configuration tables
 * and fills the lineup, which prepareFirstMatch() partly replaces. Owned players and pieces get
 * ids from the account, and the lineup refers to these, not to the ids in the tables. Accounts of
 * the computer take the same path with a few values of their own.
 */
#include "server/features/Feature.h"
#include "server/world/Inhabitants.h"

#include <algorithm>
#include <array>

// What a new account has when it enters the game for the first time.
namespace korvale::server {
namespace {

// The first `playing` players of a position go into the lineup, the next `reserve` ones are only
// owned.
struct Count {
    std::int32_t pos;
    int playing, reserve;  // of the reserve, one midfielder sits on the bench
};
// Makes 11 playing and 6 in reserve, 17 in all. The forwards must stay first: prepareFirstMatch()
// replaces the lineup entry with index 1 and relies on it being the second forward.
constexpr std::array squad{Count{FormationLayout::CF, 2, 1}, Count{FormationLayout::CM, 4, 2},
                           Count{FormationLayout::CB, 4, 2}, Count{FormationLayout::GK, 1, 1}};

// Adds an owned copy of a configured player and returns its new id. Two calls with the same
// playerId give two separate players.
std::string sign(Account& account, wire::EnterGameRspMsg& state, std::int32_t playerId) {
    wire::Player& player = *state.add_players();
    player.set_id(account.newId());
    player.set_srcid(playerId);
    return player.id();
}

constexpr std::int32_t otherTactics = 3;
constexpr std::int32_t replacedOnField = 991404, replacedOnBench = 991509;

// The guide's first match leads through replacing these two forwards, and through other tactics.
void prepareFirstMatch(Account& account, wire::EnterGameRspMsg& state) {
    wire::Result_Lineup& lineup = *state.mutable_lineup();
    // With too few players in the tables the lineup can be shorter than two, and then index 1 does
    // not exist.
    if (lineup.players_size() < 2) return;
    // The forward who was there leaves only the lineup; the account still owns him.
    lineup.set_players(1, sign(account, state, replacedOnField));
    // Removes the midfielder from the bench, so that the guide's forward is the only substitute.
    // The midfielder also stays in the account.
    lineup.clear_substitution_players();
    lineup.add_substitution_players(sign(account, state, replacedOnBench));
    wire::TacticsInfo& tactics = *state.add_tactics_info();
    tactics.set_id(otherTactics);
    tactics.set_lv(1);
}

// Something for every page of the bag, with pieces that are enough for a player, and all but one of a contract.
constexpr std::array<ConfigPropVo, 17> bag{{{goods::LargeEnergyDrink, 2},
                                            {goods::NormalScoutCard, 3},
                                            {goods::SeniorScoutCard, 1},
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
// Each of these becomes an entry with an id and a level of its own, while the goods in `bag` are
// stacked by count.
constexpr std::array pieces{3051111, 3051112, 3051113, 3051114, 3051121};

// All seven formations can be filled, and one player is there twice, to be developed with.
void makeSquad(Game& game, Account& account, wire::EnterGameRspMsg& state) {
    // Seeded with the account's id, so that the same account gets the same squad again as long as
    // the tables don't change.
    std::mt19937 random(std::uint32_t(account.id));
    // Candidates have a quality from 2 to 5, and ids from firstOfGuide on are left out.
    std::vector<const PlayerConfigInfo*> catalogue;
    for (const PlayerConfigInfo& player : game.tables.players.players())
        if (player.quality >= 2 && player.quality <= 5 && player.configId < firstOfGuide) catalogue.push_back(&player);
    std::shuffle(catalogue.begin(), catalogue.end(), random);
    // The stable sort keeps the shuffled order among players who are equally far from the wanted
    // quality, so inhabitants of the same quality still differ.
    if (account.computer())
        std::ranges::stable_sort(catalogue, {}, [wanted = inhabitantQuality(account.id)](const auto* player) {
            // With 4 wanted, quality 4 comes first, then 3 and 5 mixed, then 2. Other qualities
            // are used only when a position runs out of better matches.
            return std::abs(player->quality - wanted);
        });
    wire::Result_Lineup& lineup = *state.mutable_lineup();
    lineup.set_form_id(442);
    // Lineup ids follow the order of `squad`: with enough candidates, indices 0 and 1 are CF, 2 to
    // 5 CM, 6 to 9 CB and 10 is GK.
    for (const Count& count : squad) {
        int taken = 0;
        for (const PlayerConfigInfo* player : catalogue) {
            if (player->pos != count.pos) continue;
            const std::string id = sign(account, state, player->configId);
            // For CM, `taken` 0 to 3 play, 4 goes to the bench and 5 is only owned; then the loop
            // ends. If the catalogue has fewer, the position just gets fewer.
            if (taken < count.playing) lineup.add_players(id);
            if (taken == count.playing && count.pos == FormationLayout::CM) lineup.add_substitution_players(id);
            if (++taken == count.playing + count.reserve) break;
        }
    }
    // The double is the first player signed, normally a forward. Nothing is doubled when the
    // catalogue yielded nobody.
    if (state.players_size() > 0) sign(account, state, state.players(0).srcid());
}

const Feature snapshot([](Replies& on) {
    on.start([](Game& game, Account& account, wire::EnterGameRspMsg& state) {
        wire::Result_User& user = *state.mutable_user();
        user.set_nickname(account.name);
        user.set_icon(account.computer() ? inhabitantFace(account.id) : "1");
        // Step 120 skips the tutorial, so accounts of the computer get none of the guide's extras
        // below.
        user.set_newbie_step(account.computer() ? 120 : game.settings.newbieStep);
        user.set_user_id(account.id);
        user.set_level(1);

        for (const int id : FormationLayout::getFormationIds()) {
            wire::FormInfo& form = *state.add_format();
            form.set_id(id);
            form.set_lv(1);
        }
        makeSquad(game, account, state);
        // Must follow makeSquad(), because it changes the finished lineup. Steps 0 and 120 skip
        // both this and the card; step 50, for example, gets only the card.
        if (user.newbie_step() >= 10 && user.newbie_step() <= 40) prepareFirstMatch(account, state);
        // The card is stored in the list of players, as sign() does with every id.
        if (user.newbie_step() >= 10 && user.newbie_step() < 120)
            sign(account, state, goods::SmallExpCard);  // the guide trains a player with it

        wire::TacticsInfo& tactics = *state.add_tactics_info();
        tactics.set_id(1);
        tactics.set_lv(1);
        // Selects by id, so it doesn't matter that prepareFirstMatch() may have added other
        // tactics before this one.
        state.set_tactics_id(1);

        constexpr std::pair<int, int> purse[] = {
            {goods::Diamonds, 10000}, {goods::Euro, 1000000}, {goods::Energy, 120}, {goods::UserExp, 0},
            {goods::VipExp, 0},       {goods::TaskScore, 0},  {goods::Stamina, 24}};
        // Amounts of zero are stored too, so that each of these currencies has an entry from the
        // start.
        for (const auto& [id, count] : purse) {
            wire::ItemInfo& item = *state.add_prop_bag();
            item.set_id(id);
            item.set_num(count);
        }
        for (const ConfigPropVo& held : bag) {
            // Chips have two lists of their own; every other kind falls through to the item bag.
            // Only the chosen list gets a new entry.
            wire::ItemInfo& item = *(kindOf(held.id) == GoodsKind::PlayerChip ? state.add_player_chip_bag()
                                     : kindOf(held.id) == GoodsKind::AdChip   ? state.add_ad_chip_bag()
                                                                              : state.add_item_bag());
            item.set_id(held.id);
            item.set_num(held.count);
        }
        for (const std::int32_t id : pieces) {
            wire::AdditionInfo& piece = *state.add_equip_bag();
            piece.set_id(account.newId());
            piece.set_srcid(id);
            piece.set_level(1);
        }
        for (const std::int32_t kind : {0, 1, 2}) {  // of scouting; each has a free draw waiting
            wire::ScoutTime& time = *state.add_scout_times();
            time.set_type_id(kind);
            // One millisecond ago, so the waiting time is over even for a request at this very
            // moment.
            time.set_next_time(game.now() - 1);
        }
        // Runs after the squad and the bags are filled, so that it finds the players.
        if (account.computer()) trainInhabitant(game, account, state);
        wire::BagLimited& limits = *state.mutable_bag_limits();
        limits.set_player(100);
        limits.set_equip(100);
        limits.set_item(100);
        limits.set_chip(100);
        // These entries have no id and are told apart by position alone. Recovery reads and writes
        // the refreshes by index, so the order must stay.
        state.add_limits(3);  // free refreshes of the player market
        state.add_limits(20);
    });
});

}  // namespace
}  // namespace korvale::server
