#include "data/league/EndorsementRules.h"
#include "data/league/FlipRewards.h"
#include "runtime/base/Contains.h"
#include "server/features/Feature.h"
#include "server/rivals/Managers.h"
#include "server/rivals/Opponents.h"
#include "server/rules/Power.h"

#include "kept/loot.pb.h"

#include <algorithm>

// Talks in which managers win pieces of contracts from each other. They may protect themselves for a while.
namespace korvale::server {
namespace {

constexpr int targetCount = 5, theftsKept = 20, piecePercent = 45;
constexpr std::size_t easyTarget = 3;  // where the guide leads to
constexpr std::int64_t safetyTime = 2 * ServerClock::hour;

// The chance to win a piece, in percent.
double chance(double own, double other) {
    return own <= 0 ? 0 : piecePercent * own / (own + other);
}

bool isProtected(Game& game, Account& account) {
    return game.part<wire::LootSafeRspMsg>(account).safe_time() > game.now();
}

// The last theft of this piece that hasn't been settled; null: there is none.
const wire::LootRecordMsg* theftOf(Game& game, Account& account, std::int32_t piece) {
    const auto& records = game.part<wire::LootRecordRspMsg>(account).loot_record();
    const auto& settled = game.part<kept::SettledThefts>(account).matches();
    for (auto record = records.rbegin(); record != records.rend(); ++record)
        if (record->lost_debris() == piece && !std::ranges::count(settled, record->video_id())) return &*record;
    return nullptr;
}

// The manager who took this piece from the account last; null: nobody did.
Account* thiefOf(Game& game, Account& account, std::int32_t piece) {
    const wire::LootRecordMsg* theft = theftOf(game, account, piece);
    return theft ? game.accounts.byId(theft->target_id()) : nullptr;
}

void settle(Game& game, Account& account, const wire::LootRecordMsg& theft) {
    auto& settled = *game.part<kept::SettledThefts>(account).mutable_matches();
    *settled.Add() = theft.video_id();
    if (settled.size() > theftsKept) settled.erase(settled.begin());
}

void record(Game& game, Account& account, Account& other, const Result& result, bool attacked, std::int32_t lost,
            bool revenge = false) {
    auto& records = *game.part<wire::LootRecordRspMsg>(account).mutable_loot_record();
    const auto& user = game.readPart<wire::EnterGameRspMsg>(other).user();
    wire::LootRecordMsg& entry = *records.Add();
    entry.set_self_score((attacked ? result.away : result.home).goals);
    entry.set_target_score((attacked ? result.home : result.away).goals);
    entry.set_target_id(other.id);
    entry.set_target_name(user.nickname());
    entry.set_target_icon(user.icon());
    entry.set_is_revenge(revenge);
    entry.set_lost_debris(lost);
    entry.set_video_id(result.battleId);
    wire::LootRecordPushRspMsg news;
    *news.mutable_loot_record() = entry;
    if (attacked) game.push(account, news);
    if (records.size() > theftsKept) records.erase(records.begin());
}

bool hasContract(const wire::EnterGameRspMsg& state) {
    return state.ad_card_bag_size() > 0 ||
           std::ranges::any_of(state.players(), [](const wire::Player& player) { return player.ad_cards_size() > 0; });
}

// Takes a piece out of a player's bag. The computer's managers have of all.
std::int32_t rob(Game& game, Account& account, std::int32_t piece) {
    if (account.isBot()) return piece;
    std::int32_t taken = 0;
    game.act(account, [&](RequestContext& visit) {
        Inventory own(visit);
        if (own.count(piece) <= 0) return;
        own.pay(piece, 1);
        taken = piece;
    });
    return taken;
}

// At night somebody tries to win a piece of each player who isn't protected: one of which there are most.
void robPlayers(Game& game) {
    for (const auto& [id, account] : game.accounts.all()) {
        if (account->isBot() || isProtected(game, *account)) continue;
        const auto rivals = Managers(game).similarInPower(*account, 1, [](Account& other) { return other.isBot(); });
        const auto& pieces = game.readPart<wire::EnterGameRspMsg>(*account).ad_chip_bag();
        if (rivals.empty() || pieces.empty()) continue;
        const auto most = std::ranges::max_element(pieces, {}, [](const wire::ItemInfo& piece) { return piece.num(); });
        Account& thief = *rivals.front().account;
        const Result result = game.battles.play(sideOf(game, thief), offlineSideOf(game, *account));
        const std::int32_t lost = result.won() ? rob(game, *account, most->id()) : 0;
        record(game, *account, thief, result, true, lost);
    }
}

void buySafety(RequestContext& visit, const wire::LootBuySafeReqMsg&, wire::LootBuySafeRspMsg& answer) {
    auto& safety = visit.part<wire::LootSafeRspMsg>();
    Inventory(visit).pay(goods::Diamonds, safetyPrice);
    safety.set_safe_time(std::max(safety.safe_time(), visit.game.now()) + safetyTime);
    answer.set_safe_time(safety.safe_time());
}

void requirePiece(std::int32_t id) {
    if (!AdCardConfig::instance().getAdChip(id)) throw Refusal{errors::NoSuchThing};
}

// Managers to talk with. First comes who took such a piece from the player; who has no contract yet gets an easy one.
std::vector<Manager> targetsFor(RequestContext& visit, Account* thief) {
    Game& game = visit.game;
    const auto unprotected = [&](Account& other) { return !isProtected(game, other); };
    std::vector<Manager> targets = Managers(game).similarInPower(visit.account, targetCount, unprotected);
    if (!hasContract(visit.part<wire::EnterGameRspMsg>()) && targets.size() > easyTarget) {
        const std::vector<Manager> all = Managers(game).strongest();
        const auto fits = [&](const Manager& other) {
            return other.account != &visit.account && unprotected(*other.account) &&
                   !rt::contains(targets, other.id, &Manager::id);
        };
        const auto weakest = std::ranges::find_if(all.rbegin(), all.rend(), fits);
        if (weakest != all.rend()) targets[easyTarget] = *weakest;
    }
    if (thief && unprotected(*thief)) {
        std::erase_if(targets, [&](const Manager& target) { return target.account == thief; });
        targets.insert(targets.begin(), Managers(game).describe(*thief));
    }
    return targets;
}

void listTargets(RequestContext& visit, const wire::LootListReqMsg& request, wire::LootListRspMsg& answer) {
    requirePiece(request.debris_id());
    const double own = powerOf(visit.part<wire::EnterGameRspMsg>());
    Account* thief = thiefOf(visit.game, visit.account, request.debris_id());
    for (const Manager& target : targetsFor(visit, thief)) {
        wire::LootUserInfoMsg& entry = *answer.add_loot_user_infos();
        target.copyTo(entry);
        entry.set_probability(target.account == thief ? 100 : chance(own, target.power));  // he surely has it
    }
    answer.set_safe_time(visit.part<wire::LootSafeRspMsg>().safe_time());
}

void describeEleven(const wire::EnterGameRspMsg& state, wire::LootBattleRspMsg& answer) {
    for (const std::string& id : state.lineup().players())
        if (const wire::Player* player = findPlayer(state, id)) {
            wire::LootPlayerMsg& told = *answer.add_players();
            told.set_src_id(player->srcid());
            told.set_star(player->star());
            told.set_exp(player->exp());
            told.set_stage(player->stage());
        }
    answer.mutable_form()->set_id(state.lineup().form_id());
    answer.mutable_form()->set_lv(1);
}

// The reward that the player turns up.
GoodsInfo underTheCard(Game& game) {
    std::vector<Drop> drops;
    for (const FlipReward& reward : flipRewards())
        drops.push_back({reward.id, reward.least, reward.most, reward.weight});
    return rollOne(drops, game.random);
}

void listRecords(RequestContext& visit, const wire::LootRecordReqMsg&, wire::LootRecordRspMsg& answer) {
    answer = visit.part<wire::LootRecordRspMsg>();
    std::ranges::reverse(*answer.mutable_loot_record());
}

// Who wins talks for his first contract gets the piece, and so does who takes it back.
void talk(RequestContext& visit, const wire::LootBattleReqMsg& request, wire::LootBattleRspMsg& answer) {
    Game& game = visit.game;
    Account* target = game.accounts.byId(request.user_id());
    if (!target || target == &visit.account) throw Refusal{errors::NoSuchUser};
    requirePiece(request.debris_id());
    if (isProtected(game, *target)) throw Refusal{errors::Protected};
    Inventory own(visit);
    own.pay(goods::Stamina, talkStamina);
    const Result result = game.battles.play(sideOf(game, visit.account), sideOf(game, *target));

    const GoodsInfo flipped = underTheCard(game);
    std::vector<ConfigPropVo> goods{{flipped.srcID, std::int32_t(flipped.num)}};
    answer.mutable_obtain()->set_src_id(goods[0].id);
    answer.mutable_obtain()->set_count(goods[0].count);
    answer.set_is_succeed(result.won());
    const wire::LootRecordMsg* theft = theftOf(game, visit.account, request.debris_id());
    const bool revenge = theft && theft->target_id() == target->id;
    if (revenge && result.won()) settle(game, visit.account, *theft);
    const bool first = !hasContract(visit.part<wire::EnterGameRspMsg>());
    const bool lucky = result.won() && (revenge || first || game.succeeds(piecePercent));
    if (const std::int32_t won = lucky ? rob(game, *target, request.debris_id()) : 0; won != 0) {
        answer.set_ad_chip(won);
        goods.push_back({won, 1});
    }
    describeEleven(game.readPart<wire::EnterGameRspMsg>(*target), answer);
    record(game, visit.account, *target, result, false, 0, revenge);
    record(game, *target, visit.account, result, true, answer.ad_chip());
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
