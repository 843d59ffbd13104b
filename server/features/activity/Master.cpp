/*
 * Runs a weekly ranking in which scout draws earn points. The event and the scores of the players
 * are shared world state, while the bots are added only when a ranking is computed. There is no
 * request handler: a hook that runs after other requests counts the draws and pushes the event.
 * Code that needs the current week goes through masterOf, which closes an expired week first, and
 * a daily timer calls it too, so a week also ends when nobody plays.
 */
#include "data/shop/ScoutData.h"
#include "data/user/ServerClock.h"
#include "server/features/Feature.h"
#include "server/rules/Activities.h"
#include "server/rules/Mail.h"

#include "activity.pb.h"

#include <algorithm>
#include <array>
#include <vector>

// The weekly master event: scout draws earn points, and the best managers get rewards by mail.
namespace korvale::server {
namespace {

using Master = wire::LimitTimeMasterRspMsg;
using Ranks = wire::LimitTimeMasterCoreRankRspMsg;
using Rank = wire::LimitTimeMasterCoreRankItemRspMsg;

// The value of ranked has two uses: it is the number of bots, with ids 1 to 10, and the last rank
// that is listed for the client.
constexpr std::int32_t masterTitle = 4, pointsForADraw = 10, ranked = 10;
// Ranks from first to last, both included, that share one award and one mail. payRanks compares
// only with last, so the bands must stay sorted by rank and leave no gap.
struct Band {
    std::int32_t first, last;
    ConfigPropVo award;
    MailTemplate mail;
};
constexpr std::array bands{
    Band{1,
         1,
         {goods::StageCard, 50},
         {"限时宗师：第一名",
          {"这一期的头名是你。奖励附上，庆功的汽水自己买。", "最上面那一行写着你的名字。奖励附上，今晚早点睡。",
           "头名！球探们说你的门铃最响。奖励附上，下一期再来。"}}},
    Band{2,
         3,
         {goods::StageCard, 30},
         {"限时宗师：领奖台",
          {"领奖台给你留了一级。奖励附上，下一期去抢最高的那级。", "第{}名，离头名只差几步。奖励附上，记住这有多近。",
           "第{}名，合影站在旁边。奖励附上，下一期往中间挪。"}}},
    Band{4,
         10,
         {goods::StageCard, 10},
         {"限时宗师奖励",
          {"前十名里有你的名字。奖励附上，下一期见。", "第{}名，榜上有名。奖励附上，下一期再往上挤一挤。",
           "第{}名。前排的座位你坐稳了，奖励附上，下一期往前换。"}}}};

// The ranking at a given time. Bots gain points steadily over the week.
std::vector<Rank> standings(Game& game, const Master& master, std::int64_t time) {
    // This is a copy, so the bots, ranks and names added below never reach the stored scores.
    std::vector<Rank> all(game.world<Ranks>().ranks().begin(), game.world<Ranks>().ranks().end());
    for (std::int32_t id = 1; id <= ranked; ++id) {
        Rank& rank = all.emplace_back();
        rank.set_user_id(id);
        // Bot 1 reaches 138 draws by the end of the week and bot 10 reaches 30. Halfway through,
        // bot 1 has 69 draws and so 690 points. Multiplying before the division matters, because
        // elapsed time divided by a week would be 0 until the week is over.
        const std::int64_t draws = (150 - 12 * id) * (time - master.start_time()) / ServerClock::week;
        rank.set_core(std::int32_t(draws) * pointsForADraw);
    }
    // The sort is stable, so at equal points a player stays ahead of a bot, and of two players the
    // one who drew first this week stays ahead.
    std::ranges::stable_sort(all, std::greater{}, &Rank::core);
    for (std::size_t i = 0; i < all.size(); ++i) {
        all[i].set_rank(std::int32_t(i) + 1);
        // Every id in the list must belong to an account, since the result is dereferenced at
        // once.
        Account& account = *game.accounts.byId(all[i].user_id());
        all[i].set_nick_name(game.readPart<wire::EnterGameRspMsg>(account).user().nickname());
    }
    return all;
}

void payRanks(Game& game, const Master& master) {
    // The ranking is taken at the end of the event, not at the present time. A late payout
    // therefore gives the bots exactly their points for a full week.
    for (const Rank& rank : standings(game, master, master.end_time())) {
        Account& account = *game.accounts.byId(rank.user_id());
        // Finds the first band that reaches down to this rank: rank 3 passes the first band and
        // stops at the second, and rank 11 finds none.
        const auto band = std::ranges::find_if(bands, [&](const Band& b) { return rank.rank() <= b.last; });
        // Bots get no mail but keep their ranks, so a player behind one bot is paid for rank 2.
        if (account.isBot() || band == bands.end()) continue;
        const std::array award{GoodsInfo(band->award.id, std::uint32_t(band->award.count))};
        sendMail(game, account, band->mail, std::to_string(rank.rank()), award);
    }
}

// Selects a different player each week.
std::int32_t playerOfTheWeek(Game& game) {
    std::vector<std::int32_t> masters;
    for (const PlayerConfigInfo& player : game.tables.players.players())
        if (player.open && player.famous == masterTitle) masters.push_back(player.configId);
    // The quotient grows by one every seven days and walks through the candidates in table order.
    // On day 84 with 5 candidates it is 12, which picks index 2. At least one open player must
    // have the title, because the size of the list is the divisor.
    return masters.at(std::size_t(game.today() / 7) % masters.size());
}

void beginWeek(Game& game, Master& master) {
    master.set_player_id(playerOfTheWeek(game));
    setCurrentWeek(game, master);
}

// Returns this week's event. When a new week begins, it first pays the rewards of the last one.
const Master& masterOf(Game& game) {
    auto& master = game.world<Master>();
    if (master.end_time() >= game.now()) return master;
    // The order matters: the payout needs the old end time and the old scores, which the next two
    // steps replace. After several idle weeks there is still just one payout, and the event jumps
    // straight to the current week.
    payRanks(game, master);
    game.world<Ranks>().Clear();
    beginWeek(game, master);
    return master;
}

void countDraws(RequestContext& context, std::int32_t draws) {
    // Closes an expired week before the points are added. Otherwise they would count for the old
    // week and then be cleared with it.
    masterOf(context.game);
    auto& ranks = *context.game.world<Ranks>().mutable_ranks();
    auto own = std::ranges::find(ranks, context.account.id, &Rank::user_id);
    if (own == ranks.end()) {
        // A new entry starts at 0 points, the default of the message, and gets its first points
        // below.
        ranks.Add()->set_user_id(context.account.id);
        own = std::prev(ranks.end());
    }
    own->set_core(own->core() + draws * pointsForADraw);
}

void sendMaster(RequestContext& context) {
    const Master& master = masterOf(context.game);
    context.push(master);
    Ranks ranks;
    ranks.mutable_self_rank()->set_user_id(context.account.id);
    ranks.mutable_self_rank()->set_nick_name(context.part<wire::EnterGameRspMsg>().user().nickname());
    const std::vector<Rank> all = standings(context.game, master, context.game.now());
    // Assumes at first that the account has no points and puts it behind everyone: with 10 bots
    // and 3 players it gets rank 14. The loop replaces this entry if the account is in the
    // ranking.
    ranks.mutable_self_rank()->set_rank(std::int32_t(all.size()) + 1);
    for (const Rank& rank : all) {
        // The list ends at rank 10, but the account's own rank is sent however low it is.
        if (rank.rank() <= ranked) *ranks.add_ranks() = rank;
        if (rank.user_id() == context.account.id) *ranks.mutable_self_rank() = rank;
    }
    for (const Band& band : bands) {
        wire::LimitTimeMasterRankAwardItemRspMsg& entry = *ranks.add_rank_awards();
        entry.set_start_rank(band.first);
        entry.set_end_rank(band.last);
        addItem(*entry.mutable_items(), band.award);
    }
    // The state of the third scout, which the client offers here.
    for (const wire::ScoutTime& scout : context.part<wire::EnterGameRspMsg>().scout_times()) {
        if (scout.type_id() != ScoutData::SCOUT_TYPE_3) continue;
        ranks.set_ref_next_time(scout.next_time());
        const bool isFree =
            ScoutData::isFree(ScoutData::SCOUT_TYPE_3, scout.next_time(), scout.count(), context.game.now());
        ranks.set_ref_count(isFree ? 1 : 0);
        // 0 means that the next draw finds a star.
        const std::int32_t left = scout.count() == 0 ? ScoutData::pityInterval + 1 : scout.count();
        // The count is sent as it is, with two exceptions: 1 is sent as 0, and a stored 0 is sent
        // as pityInterval + 1.
        ranks.set_will_refed_count(left == 1 ? 0 : left);
    }
    context.push(std::move(ranks));
}

// Clients never request this event. It is pushed after draws, and after the last activity that they request.
void follow(RequestContext& context, const google::protobuf::Message& request,
            const google::protobuf::Message* answer) {
    // A cast of a null answer gives null, so requests without an answer pass through here too.
    const auto* found = dynamic_cast<const wire::ScoutRspMsg*>(answer);
    // Points are added before the push, so the ranking already contains this draw. Each player in
    // the answer counts as one draw: ten players earn 100 points.
    if (found) countDraws(context, found->player_ids_size());
    if (found || request.GetDescriptor() == wire::ActivityOneYuanInfoReqMsg::descriptor()) sendMaster(context);
}

const Feature master([](HandlerRegistry& on) {
    on.start([](Game& game, Account&, Master& master) { beginWeek(game, master); });
    on.every(Recurrence::daily(0), [](Game& game) { masterOf(game); });
    on.after(follow);
});

}  // namespace
}  // namespace korvale::server
