/*
 * Runs the matches for contract pieces, both those that a player starts and the nightly ones of
 * bots. A player lists targets for a piece, then talk plays the match, moves the piece and logs
 * the attack with the account that was attacked. That log drives the revenge: theftOf looks in it
 * for a piece's last thief, who heads the next list of targets, and a won revenge goes into the
 * settled thefts so that it counts once. Protection is one time stamp per account, checked before
 * a target is listed, challenged or robbed at night.
 */
#include "data/Functions.h"
#include "data/league/EndorsementRules.h"
#include "data/league/FlipRewards.h"
#include "runtime/base/Contains.h"
#include "server/features/Feature.h"
#include "server/rivals/Managers.h"
#include "server/rivals/Opponents.h"
#include "server/rules/Power.h"

#include "kept/loot.pb.h"

#include <algorithm>
#include <cmath>

// Talks: matches in which managers win contract pieces from each other. Managers can buy protection for some hours.
namespace korvale::server {
namespace {

constexpr int targetCount = 5, theftsKept = 20, piecePercent = 45;
// Counted from 0, so it's the fourth target of the list.
constexpr std::size_t easyTarget = 3;  // the target that the tutorial points at
constexpr std::int64_t safetyTime = 2 * ServerClock::hour;

// Returns the chance to win a piece, in percent. `afterVictory` is the chance once the match is won. The chance of a
// victory is a curve fitted to the results of many matches.
double chance(double own, double other, int afterVictory) {
    // Equal powers give 1 / 2.7 of afterVictory: about 37 for 100, about 17 for 45. Against 1.2
    // times the own power, the 37 falls to about 15. An own power of 0 or less returns early,
    // since the ratio divides by it.
    return own <= 0 ? 0 : afterVictory / (1 + 1.7 * std::pow(other / own, 6.5));
}

bool isProtected(Game& game, Account& account) {
    return game.readPart<wire::LootSafeRspMsg>(account).safe_time() > game.now();
}

// The last theft of this piece that hasn't been avenged; null: none.
const wire::LootRecordMsg* theftOf(Game& game, Account& account, std::int32_t piece) {
    // Searched from the newest record back, since new ones are appended. Records of attacks that
    // took nothing hold 0 instead of a piece.
    const auto& records = game.part<wire::LootRecordRspMsg>(account).loot_record();
    const auto& settled = game.part<kept::SettledThefts>(account).matches();
    for (auto record = records.rbegin(); record != records.rend(); ++record)
        if (record->lost_debris() == piece && !std::ranges::count(settled, record->video_id())) return &*record;
    return nullptr;
}

// The manager who committed that theft; null: none.
Account* thiefOf(Game& game, Account& account, std::int32_t piece) {
    const wire::LootRecordMsg* theft = theftOf(game, account, piece);
    return theft ? game.accounts.byId(theft->target_id()) : nullptr;
}

void settle(Game& game, Account& account, const wire::LootRecordMsg& theft) {
    auto& settled = *game.part<kept::SettledThefts>(account).mutable_matches();
    *settled.Add() = theft.video_id();
    if (settled.size() > theftsKept) settled.erase(settled.begin());
}

// Records an attack in the log of the account that was attacked.
void record(Game& game, Account& account, Account& attacker, const Result& result, std::int32_t lost,
            bool revenge = false) {
    auto& records = *game.part<wire::LootRecordRspMsg>(account).mutable_loot_record();
    const auto& user = game.readPart<wire::EnterGameRspMsg>(attacker).user();
    wire::LootRecordMsg& entry = *records.Add();
    // The attacker plays at home, so the log's owner is the away side: an attack won 3:1 is stored
    // as 1 for self and 3 for target.
    entry.set_self_score(result.away.goals);
    entry.set_target_score(result.home.goals);
    entry.set_target_id(attacker.id);
    entry.set_target_name(user.nickname());
    entry.set_target_icon(user.icon());
    entry.set_is_revenge(revenge);
    entry.set_lost_debris(lost);
    entry.set_video_id(result.battleId);
    wire::LootRecordPushRspMsg push;
    *push.mutable_loot_record() = entry;
    game.push(account, push);
    if (records.size() > theftsKept) records.erase(records.begin());
}

bool hasContract(const wire::EnterGameRspMsg& state) {
    return state.ad_card_bag_size() > 0 ||
           std::ranges::any_of(state.players(), [](const wire::Player& player) { return player.ad_cards_size() > 0; });
}

// Takes a piece from an account; returns 0 if it has none. Bots have every piece.
std::int32_t rob(Game& game, Account& account, std::int32_t piece) {
    if (account.isBot()) return piece;
    std::int32_t taken = 0;
    // The piece leaves through a context of the robbed account, not of the one that attacks.
    // `taken` is read right after, so the callback must have run by then.
    game.act(account, [&](RequestContext& context) {
        Inventory own(context);
        if (own.count(piece) <= 0) return;
        own.pay(piece, 1);
        taken = piece;
    });
    return taken;
}

// Players who can't talk yet or were away yesterday keep their pieces.
bool canBeRobbed(Game& game, Account& account) {
    // A last day of today or yesterday will do: on day 100, an account seen on day 99 can be
    // robbed, one seen on day 98 can't.
    return !account.isBot() && !isProtected(game, account) && account.lastDay >= game.today() - 1 &&
           levelOf(game.readPart<wire::EnterGameRspMsg>(account)) >=
               ModuleOpenConfig::instance().getOpenLevel(functions::sponsorTalks);
}

// Each night, a bot of similar power tries to win a piece from each player: the one that the player has most of.
void robPlayers(Game& game) {
    std::vector<Manager> bots = Managers(game).strongest();
    // Keeps the order by falling power, which the binary search below needs.
    std::erase_if(bots, [](const Manager& manager) { return !manager.account->isBot(); });
    for (const auto& [id, account] : game.accounts.all()) {
        if (!canBeRobbed(game, *account)) continue;
        const auto& pieces = game.readPart<wire::EnterGameRspMsg>(*account).ad_chip_bag();
        const auto most = std::ranges::max_element(pieces, {}, [](const wire::ItemInfo& piece) { return piece.num(); });
        // Covers an empty bag, too, for which max_element returns the end.
        if (most == pieces.end() || most->num() <= 0) continue;
        const auto weaker =
            std::ranges::lower_bound(bots, powerOf(game, *account), std::ranges::greater(), &Manager::power);
        // Picks the first bot that isn't stronger than the player, or one of its neighbours. With
        // 10 bots and a player weaker than all, the search ends at 10, and the clamp turns 9, 10
        // or 11 into 9. The random number becomes signed before 1 is subtracted, or 0 would wrap
        // around.
        const std::ptrdiff_t near = weaker - bots.begin() + std::ptrdiff_t(game.random() % 3) - 1;
        Account& thief = *bots[std::size_t(std::clamp(near, std::ptrdiff_t(0), std::ssize(bots) - 1))].account;
        const Result result = simulateScore(game, sideOf(game, thief), offlineSideOf(game, *account));
        // Bots need no luck after a victory, unlike players in talk(). A failed attempt is logged
        // as well, with 0 as the lost piece.
        const std::int32_t lost = result.won() ? rob(game, *account, most->id()) : 0;
        record(game, *account, thief, result, lost);
    }
}

void buySafety(RequestContext& context, const wire::LootBuySafeReqMsg&, wire::LootBuySafeRspMsg& answer) {
    auto& safety = context.part<wire::LootSafeRspMsg>();
    Inventory(context).pay(goods::Diamonds, safetyPrice);
    // Adds to protection that is still running: 30 minutes left become 2 h 30 min. Once it has run
    // out, the 2 hours start now.
    safety.set_safe_time(std::max(safety.safe_time(), context.game.now()) + safetyTime);
    answer.set_safe_time(safety.safe_time());
}

// Bots count as owners of any id, so an unknown one must be stopped before targets are listed or
// robbed for it.
void requirePiece(std::int32_t id) {
    if (!AdCardConfig::instance().getAdChip(id)) throw Refusal{errors::NoSuchThing};
}

bool hasPiece(Game& game, Account& account, std::int32_t piece) {
    return account.isBot() ||
           std::ranges::any_of(game.readPart<wire::EnterGameRspMsg>(account).ad_chip_bag(),
                               [piece](const wire::ItemInfo& held) { return held.id() == piece && held.num() > 0; });
}

// Managers to challenge for a piece, its thief first. Accounts without a contract get an easy one.
std::vector<Manager> targetsFor(RequestContext& context, std::int32_t piece, Account* thief) {
    Game& game = context.game;
    const auto isOffered = [&](Account& other) { return !isProtected(game, other) && hasPiece(game, other, piece); };
    std::vector<Manager> targets = Managers(game).similarInPower(context.account, targetCount, isOffered);
    if (!hasContract(context.part<wire::EnterGameRspMsg>()) && targets.size() > easyTarget) {
        const std::vector<Manager> all = Managers(game).strongest();
        const auto fits = [&](const Manager& other) {
            return other.account != &context.account && isOffered(*other.account) &&
                   !rt::contains(targets, other.id, &Manager::id);
        };
        const auto weakest = std::ranges::find_if(all.rbegin(), all.rend(), fits);
        if (weakest != all.rend()) targets[easyTarget] = *weakest;
    }
    if (thief && isOffered(*thief)) {
        // Similar power may have put the thief in the list already; removing that entry first
        // avoids a second one. Otherwise the list grows by one.
        std::erase_if(targets, [&](const Manager& target) { return target.account == thief; });
        targets.insert(targets.begin(), Managers(game).describe(*thief));
    }
    return targets;
}

void listTargets(RequestContext& context, const wire::LootListReqMsg& request, wire::LootListRspMsg& answer) {
    requirePiece(request.debris_id());
    const auto& state = context.part<wire::EnterGameRspMsg>();
    const double own = powerOf(state);
    Account* thief = thiefOf(context.game, context.account, request.debris_id());
    for (const Manager& target : targetsFor(context, request.debris_id(), thief)) {
        wire::LootUserInfoMsg& entry = *answer.add_loot_user_infos();
        target.copyTo(entry);
        // Must match the rule in talk(): revenge and the first contract skip the 45 percent draw,
        // so winning the match is enough.
        const bool isVictoryEnough = target.account == thief || !hasContract(state);
        entry.set_probability(chance(own, target.power, isVictoryEnough ? 100 : piecePercent));
    }
    answer.set_safe_time(context.part<wire::LootSafeRspMsg>().safe_time());
}

void describeEleven(const wire::EnterGameRspMsg& state, wire::LootBattleRspMsg& answer) {
    for (const std::string& id : state.lineup().players())
        if (const wire::Player* player = findPlayer(state, id)) {
            wire::LootPlayerMsg& entry = *answer.add_players();
            entry.set_src_id(player->srcid());
            entry.set_star(player->star());
            entry.set_exp(player->exp());
            entry.set_stage(player->stage());
        }
    answer.mutable_form()->set_id(state.lineup().form_id());
    answer.mutable_form()->set_lv(1);
}

// Draws the reward of the card that the player flips.
GoodsInfo underTheCard(Game& game) {
    std::vector<Drop> drops;
    for (const FlipReward& reward : flipRewards())
        drops.push_back({reward.id, reward.least, reward.most, reward.weight});
    return rollOne(drops, game.random);
}

void listRecords(RequestContext& context, const wire::LootRecordReqMsg&, wire::LootRecordRspMsg& answer) {
    answer = context.part<wire::LootRecordRspMsg>();
    // Only the answer is turned newest first. The stored log must stay oldest first for theftOf
    // and for dropping old records.
    std::ranges::reverse(*answer.mutable_loot_record());
}

// A victory needs no luck to win the piece before the first contract, or in revenge for its theft.
void talk(RequestContext& context, const wire::LootBattleReqMsg& request, wire::LootBattleRspMsg& answer) {
    Game& game = context.game;
    Account* target = game.accounts.byId(request.user_id());
    if (!target || target == &context.account) throw Refusal{errors::NoSuchUser};
    requirePiece(request.debris_id());
    if (isProtected(game, *target)) throw Refusal{errors::Protected};
    Inventory own(context);
    // Paid after the refusals above, so a request for a wrong or protected target costs no
    // stamina.
    own.pay(goods::Stamina, talkStamina);
    const Result result = game.battles.play(sideOf(game, context.account), sideOf(game, *target));

    const GoodsInfo flipped = underTheCard(game);
    std::vector<ConfigPropVo> goods{{flipped.srcID, std::int32_t(flipped.num)}};
    answer.mutable_obtain()->set_src_id(goods[0].id);
    answer.mutable_obtain()->set_count(goods[0].count);
    answer.set_is_succeed(result.won());
    const wire::LootRecordMsg* theft = theftOf(game, context.account, request.debris_id());
    // Only the thief of the last theft still open counts; beating an earlier one is no revenge.
    const bool revenge = theft && theft->target_id() == target->id;
    // A lost revenge stays open for another try. A won one is settled even if the target no longer
    // has the piece.
    if (revenge && result.won()) settle(game, context.account, *theft);
    const bool first = !hasContract(context.part<wire::EnterGameRspMsg>());
    const bool lucky = result.won() && (revenge || first || game.succeeds(piecePercent));
    // rob() returns 0 if the target has run out of the piece; then only the flipped card is won.
    if (const std::int32_t won = lucky ? rob(game, *target, request.debris_id()) : 0; won != 0) {
        answer.set_ad_chip(won);
        goods.push_back({won, 1});
    }
    describeEleven(game.readPart<wire::EnterGameRspMsg>(*target), answer);
    record(game, *target, context.account, result, answer.ad_chip(), revenge);
    // The flipped card is paid out after a defeat, too.
    own.gain(goods, ObtainSource::FETCH_TREASURE_LEAGUE);
}

const Feature loot([](HandlerRegistry& on) {
    on.every(Recurrence::daily(4), robPlayers);
    on.start([](Game&, Account&, wire::LootRecordRspMsg&) {});
    on.start([](Game&, Account&, wire::LootSafeRspMsg& safety) { safety.set_safe_time(0); });
    on.request(buySafety);
    on.request(listTargets);
    on.request(listRecords);
    on.request(talk);
});

}  // namespace
}  // namespace korvale::server
