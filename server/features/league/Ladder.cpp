/*
 * Keeps one ranking of all accounts and lets managers climb it by beating those above them. The
 * ranking is simply the order of the entries in the world account's RankingListRspMsg part: a rank
 * is the position plus one, and a challenger's victory swaps two entries. Players challenge on
 * request, within a daily number or with tickets; bots do so at 12, and rewards are mailed at 21.
 * The code reaches the order through ranking(), which first appends accounts that are not listed
 * yet, so that rankOf finds them.
 */
#include "data/Functions.h"
#include "data/tables/league/RankAwardConfig.h"
#include "runtime/base/Contains.h"
#include "server/features/Feature.h"
#include "server/rivals/Managers.h"
#include "server/rivals/Opponents.h"
#include "server/rules/Mail.h"
#include "server/rules/Power.h"

#include <algorithm>
#include <array>
#include <limits>
#include <string>
#include <utility>

// The ladder, a ranking of all managers.
namespace korvale::server {
namespace {

constexpr int challengesADay = 10, recordsKept = 20, rivals = 5;

using Ranking = google::protobuf::RepeatedPtrField<wire::RankUserMsg>;

// All managers, the first rank first; new ones start at the end.
Ranking& ranking(Game& game) {
    Ranking& all = *game.part<wire::RankingListRspMsg>(game.accounts.world).mutable_rank_lists();
    // Equal sizes are taken to mean that nobody is missing, which saves the search below on most
    // calls. That relies on entries and accounts staying in step: whoever removes an account must
    // remove its entry too.
    if (std::size_t(all.size()) == game.accounts.all().size()) return all;
    for (const auto& [id, account] : game.accounts.all())
        if (!rt::contains(all, id, &wire::RankUserMsg::id)) all.Add()->set_id(id);
    return all;
}

int rankOf(Game& game, const Account& account) {
    Ranking& all = ranking(game);
    return int(std::ranges::find(all, account.id, &wire::RankUserMsg::id) - all.begin()) + 1;
}

// The difference in rank between two opponents on offer; it gets smaller near the top.
int stepFrom(int rank) {
    // Rank 237 gives 23, and ranks below 20 give 1. The lower bound matters under rank 10, where
    // the division gives 0 and the opponents on offer would all be the manager himself.
    return std::max(1, rank / 10);
}

wire::RankUserMsg entryAt(Game& game, int rank) {
    // The rank must lie between 1 and the size of the ranking; the callers see to that, as it is
    // not checked here.
    const Manager manager = Managers(game).describe(*game.accounts.byId(ranking(game)[rank - 1].id()));
    wire::RankUserMsg entry;
    manager.copyTo(entry);
    entry.set_rank(rank);
    entry.set_formation(manager.formation);
    return entry;
}

void record(Game& game, Account& account, const Side& other, const TeamResult& own, const TeamResult& others,
            bool initiative) {
    auto& records = *game.part<wire::RankRecordRspMsg>(account).mutable_records();
    wire::RankRecordMsg& entry = *records.Add();
    entry.set_self_score(own.goals);
    entry.set_target_score(others.goals);
    entry.set_target_name(other.name);
    entry.set_target_icon(other.icon);
    entry.set_is_initiative(initiative);
    // Reads the rank as it stands now, so a match has to be recorded after its swap.
    entry.set_self_rank(rankOf(game, account));
    // The newest record is last, and one is added at a time, so dropping the first is enough to
    // keep to the limit.
    if (records.size() > recordsKept) records.erase(records.begin());
}

// The evening mails, by the lowest rank that gets them.
constexpr const char* eveningTitle = "今晚的天梯奖金";
// Must stay sorted by the first number, which is the last rank that a mail covers, because
// payAwards searches it by halves. The final entry covers every remaining rank, so the search
// cannot run off the end. The texts for rank 1 need no placeholder for the rank.
constexpr std::array<std::pair<int, MailTemplate>, 4> mails{{
    {1,
     {"榜首的灯亮着",
      {"第1名！今晚全城都在念你的名字。守住榜首比登上去更难，奖金先收好。",
       "还是第1名。楼下有人在搬梯子，明晚见分晓。奖金附上。",
       "榜首还写着你的名字。今晚睡个好觉，明天又有人来敲门。奖金附上。"}}},
    {10,
     {eveningTitle,
      {"第{}名，从你的窗口已经看得见榜首。奖金附上，明晚再上一级。", "第{}名。前面那几位开始打听你的阵容了。奖金附上。",
       "第{}名。榜首的灯就在头顶，伸手试试。奖金附上。"}}},
    {100,
     {eveningTitle,
      {"第{}名。天梯一级一级上，今晚这几级算数。奖金附上。", "天黑收梯子，你停在第{}名。奖金附上，早点休息。",
       "第{}名。往下看有点高，往上看还有路。奖金附上。"}}},
    {std::numeric_limits<int>::max(),
     {eveningTitle,
      {"第{}名。大家都是从这里往上爬的。奖金附上，明天继续。", "第{}名，风景一般，奖金照发。往上走走看。",
       "第{}名。今晚先数奖金，明天再数台阶。"}}},
}};

// Mails the evening's rewards to players who have unlocked the ladder.
void payAwards(Game& game) {
    const std::int32_t opens = ModuleOpenConfig::instance().getOpenLevel(functions::ladder);
    for (const auto& [id, account] : game.accounts.all()) {
        // Those skipped here still hold their places, so the others are paid by their rank among
        // everyone.
        if (account->isBot() || levelOf(game.readPart<wire::EnterGameRspMsg>(*account)) < opens) continue;
        const int rank = rankOf(game, *account);
        const RankAward* award = RankAwardConfig::instance().bandOf(rank);
        if (!award) continue;
        const GoodsInfo goods[] = {GoodsInfo(goods::Diamonds, std::uint32_t(award->gold)),
                                   GoodsInfo(goods::Euro, std::uint32_t(award->euro)),
                                   GoodsInfo(goods::LadderScore, std::uint32_t(award->rankIntegral))};
        const MailTemplate& mail =
            std::ranges::lower_bound(mails, rank, {}, &std::pair<int, MailTemplate>::first)->second;
        sendMail(game, *account, mail, std::to_string(rank), goods);
    }
}

// The bot right below each player challenges him.
void challengePlayers(Game& game) {
    for (const auto& [id, account] : game.accounts.all()) {
        // Read anew for each account, as a swap earlier in this run may have moved it.
        const int rank = rankOf(game, *account);
        if (account->isBot() || rank >= ranking(game).size()) continue;
        // The rank counts from 1 and the list from 0, so index `rank` is the place just below. A
        // player at rank 4 has index 3, and the rival index 4. The last rank has nobody below and
        // was left out above.
        Account& rival = *game.accounts.byId(ranking(game)[rank].id());
        if (!rival.isBot()) continue;
        const Side home = sideOf(game, rival), away = offlineSideOf(game, *account);
        const Result result = simulateScore(game, home, away);
        // The bot plays as the home side, so a victory here is his, and the player falls by one
        // rank. The record below therefore passes the away result as the player's own, and only
        // the player gets one.
        if (result.won()) ranking(game).SwapElements(rank - 1, rank);
        record(game, *account, home, result.away, result.home, false);
    }
}

// Every second bot challenges the bot right above it, alternating by day, so that the ladder follows their growth.
void challengeEachOther(Game& game) {
    Ranking& all = ranking(game);
    // On even days the pairs are ranks 1 and 2, 3 and 4, and so on; on odd days 2 and 3, 4 and 5.
    // Pairs never overlap, so a bot moves by at most one rank in a run.
    for (int above = int(game.today() % 2); above + 1 < all.size(); above += 2) {
        Account &defender = *game.accounts.byId(all[above].id()), &rival = *game.accounts.byId(all[above + 1].id());
        if (!defender.isBot() || !rival.isBot()) continue;
        const std::int32_t own = powerOf(game, rival), other = powerOf(game, defender);
        // A draw changes nothing; the lower bot must score more to move up.
        if (game.battles.quickGoals(own, other) > game.battles.quickGoals(other, own))
            all.SwapElements(above, above + 1);
    }
}

void beginAtTheEnd(Game& game, Account& account, wire::RankChallengeListRspMsg& state) {
    state.set_challenge_count(challengesADay);
    state.set_max_challenge_count(challengesADay);
    state.set_self_max_rank(rankOf(game, account));
    state.set_next_challenge_time(0);
}

void sendTargets(RequestContext& context, const wire::RankChallengeListReqMsg&, wire::RankChallengeListRspMsg& answer) {
    answer = context.part<wire::RankChallengeListRspMsg>();
    const int own = rankOf(context.game, context.account);
    // From rank 50 the step is 5, which offers ranks 25, 30, 35, 40 and 45. From rank 3 the step
    // is 1 and only ranks 1 and 2 remain, as the others would fall below 1.
    for (int i = rivals; i > 0; --i)
        if (const int rank = own - i * stepFrom(own); rank > 0) *answer.add_rank_lists() = entryAt(context.game, rank);
    *answer.mutable_self_rank() = entryAt(context.game, own);
}

void sendLadder(RequestContext& context, const wire::RankingListReqMsg& request, wire::RankingListRspMsg& answer) {
    // The requested range is cut to the ranks that exist. If nothing is left of it, the answer
    // still carries the manager's own row.
    const int last = std::min(request.end_index(), ranking(context.game).size());
    for (int rank = std::max(1, request.start_index()); rank <= last; ++rank)
        *answer.add_rank_lists() = entryAt(context.game, rank);
    *answer.mutable_self_rank() = entryAt(context.game, rankOf(context.game, context.account));
}

void payChallenge(RequestContext& context) {
    auto& state = context.part<wire::RankChallengeListRspMsg>();
    Inventory own(context);
    // The free challenges of the day go first, and a ticket is used only when they have run out.
    if (state.challenge_count() > 0)
        state.set_challenge_count(state.challenge_count() - 1);
    else if (own.count(goods::LadderDareTicket) > 0)
        own.pay(goods::LadderDareTicket, 1);
    else
        throw Refusal{errors::NoChallengeLeft};
}

void climb(RequestContext& context, const wire::RankStartReqMsg& request, wire::RankStartRspMsg& answer) {
    Game& game = context.game;
    const int own = rankOf(game, context.account), target = request.target_rank();
    if (target == own) throw Refusal{errors::OwnPlace};
    // Ranks may have changed since the targets were sent, so the range is checked against the
    // present rank. From rank 50 it allows 25 to 49, not just the five on offer.
    if (target < 1 || target > own || target < own - rivals * stepFrom(own)) throw Refusal{errors::RankHasMoved};
    // Paid after the checks and before the match, so a refused target costs nothing and a defeat
    // costs a challenge.
    payChallenge(context);

    // Looked up before the swap, since afterwards the target rank belongs to the challenger. The
    // reference is to the account and stays right.
    Account& opponent = *game.accounts.byId(ranking(game)[target - 1].id());
    const Side home = sideOf(game, context.account), away = sideOf(game, opponent);
    const Result result = game.battles.play(home, away);
    if (result.won()) {
        ranking(game).SwapElements(own - 1, target - 1);
        auto& state = context.part<wire::RankChallengeListRspMsg>();
        // The best rank is the smallest number, hence the minimum.
        state.set_self_max_rank(std::min(state.self_max_rank(), target));
    }
    // Both managers get a record from their own point of view, with the goals the other way round.
    // After a victory from rank 25 over rank 20, the challenger's record says 20 and the
    // opponent's 25.
    record(game, context.account, away, result.home, result.away, true);
    record(game, opponent, home, result.away, result.home, false);
    answer.set_self_score(result.home.goals);
    answer.set_target_score(result.away.goals);
    answer.set_star_count(result.stars());
    answer.set_battle_id(result.battleId);
    answer.set_target_id(opponent.id);
    answer.set_icon(away.icon);
    answer.set_name(away.name);
}

const Feature ladder([](HandlerRegistry& on) {
    on.every(Recurrence::daily(12), challengePlayers);
    on.every(Recurrence::daily(12), challengeEachOther);
    on.every(Recurrence::daily(21), payAwards);
    on.start(beginAtTheEnd);
    // Sets the number rather than adding to it, so challenges left over from the day before are
    // not saved up.
    on.newDay([](Game& game, Account& account) {
        game.part<wire::RankChallengeListRspMsg>(account).set_challenge_count(challengesADay);
    });
    on.start([](Game&, Account&, wire::RankRecordRspMsg&) {});
    on.request(sendTargets);
    on.request(sendLadder);
    on.request(climb);
});

}  // namespace
}  // namespace korvale::server
