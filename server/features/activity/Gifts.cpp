/*
 * Serves four kinds of gift on one pattern: check the claim, refuse with an error, note in the
 * account's part that it was taken, then credit the goods. Level and VIP gifts keep a list of ids
 * taken, energy keeps the time it was last taken, and envelopes keep a count that a new day sets
 * to 0. The envelopes found go into one list stored with the world, which uses the same message
 * type as the account's count.
 */
#include "server/features/Feature.h"

#include "activity.pb.h"

#include <algorithm>
#include <array>
#include <ctime>

// The lasting activities: gifts for levels and VIP levels, energy at noon and in the evening, red envelopes.
namespace korvale::server {
namespace {

constexpr int activities = 17, energy = 50, envelopesShown = 30, dearestEnvelope = 88;
constexpr std::array mealtimes{12, 18};  // energy waits for two hours from then

// Since when energy has been waiting; 0 outside the two hours. Client and server go by the same clock on the wall.
std::int64_t mealtime(std::int64_t now) {
    const std::time_t seconds = now / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    for (const int hour : mealtimes) {
        // At 13:30:00 this is 5400 for the hour 12, so the meal began at 12:00:00. Before the hour
        // it is negative.
        const std::int64_t since = ((local.tm_hour - hour) * 60 + local.tm_min) * 60 + local.tm_sec;
        // Both ends count, so 14:00:00 still belongs to the noon meal. The start is returned in
        // milliseconds, like now.
        if (since >= 0 && since <= 7200) return (seconds - since) * 1000;
    }
    return 0;
}

void throwEnvelope(Game& game, const std::string& finder, std::int32_t money, std::int64_t time) {
    auto& ranks = *game.part<wire::RedEnvelopesHistoryRspMsg>(game.accounts.world).mutable_ranks();
    wire::RedEnvelopesRankMsg& entry = *ranks.Add();
    entry.set_user_name(finder);
    entry.set_money(money);
    entry.set_create_time(time);
    // The first entry in the list goes when a 31st is added.
    if (ranks.size() > envelopesShown) ranks.erase(ranks.begin());
}

void takeOnce(google::protobuf::RepeatedField<std::int32_t>& taken, std::int32_t id) {
    // Throws before anything is noted, so callers can rely on the id being new when this returns.
    if (std::ranges::count(taken, id)) throw Refusal{errors::TakenAlready};
    taken.Add(id);
}

const Feature gifts([](Replies& on) {
    on.start([](Game&, Account&, wire::ActivityIdListRspMsg& open) {
        for (int id = 1; id <= activities; ++id) open.add_activity_ids(id);
    });

    on.start([](Game&, Account&, wire::LevelGiftHistoryRspMsg&) {});
    on.request([](Visit& visit, const wire::TakeLevelGiftReqMsg& request, wire::TakeLevelGiftRspMsg&) {
        const auto& gifts = GiftConfig::instance().levelGifts();
        // The id in the request is the level itself, not a position in the table.
        const auto gift = std::ranges::find(gifts, request.level_id(), &LvGiftData::lv);
        if (gift == gifts.end()) throw Refusal{errors::NoSuchThing};
        Belongings own(visit);
        if (own.level() < gift->lv) throw Refusal{errors::LevelTooLow};
        takeOnce(*visit.part<wire::LevelGiftHistoryRspMsg>().mutable_level_ids(), gift->lv);
        own.gain(gift->rewards, ObtainSource::LEVEL_GIFT);
    });

    on.start([](Game&, Account&, wire::VipLvGiftHistoryRspMsg&) {});
    on.request([](Visit& visit, const wire::BuyVipLvGiftReqMsg& request, wire::BuyVipLvGiftRspMsg&) {
        const VipConfig& vips = VipConfig::instance();
        const std::int32_t level = request.vip_lv_id();
        if (level < 0 || level > vips.maxVipLevel()) throw Refusal{errors::NoSuchThing};
        Belongings own(visit);
        if (own.vipLevel() < level) throw Refusal{errors::VipTooLow};
        takeOnce(*visit.part<wire::VipLvGiftHistoryRspMsg>().mutable_vip_lv_ids(), level);
        own.pay(goods::Diamonds, vips.getGiftPrice(level));
        own.gain(vips.getGiftGoods(level), ObtainSource::VIP_GIFT);
    });

    on.start([](Game&, Account&, wire::ActivityEnergyHistoryRspMsg& last) { last.set_last_take_time(0); });
    on.request([](Visit& visit, const wire::TakeActivityEnergyReqMsg&, wire::TakeActivityEnergyRspMsg&) {
        auto& last = visit.part<wire::ActivityEnergyHistoryRspMsg>();
        const std::int64_t now = visit.game.now(), since = mealtime(now);
        if (since == 0) throw Refusal{errors::NotEarnedYet};
        // Energy taken at 12:10 lies before 18:00, so the evening is open again; a second try at
        // 12:20 finds 12:10 past the start at 12:00 and is refused. The initial 0 lies before any
        // meal.
        if (last.last_take_time() >= since) throw Refusal{errors::TakenAlready};
        last.set_last_take_time(now);
        Belongings(visit).gain(goods::Energy, energy, ObtainSource::TAKE_ENERGY);
    });

    on.newDay(
        [](Game& game, Account& account) { game.part<wire::RedEnvelopesHistoryRspMsg>(account).set_rob_count(0); });
    on.request([](Visit& visit, const wire::RedEnvelopesHistoryReqMsg&, wire::RedEnvelopesHistoryRspMsg& answer) {
        Game& game = visit.game;
        auto& finds = game.part<wire::RedEnvelopesHistoryRspMsg>(game.accounts.world);
        // Fills the list up to 8 entries and adds nothing once they are there. Manager 1 gets 5 +
        // 37 = 42, dated 1,700,000 ms ago; manager 2 gets 5 + 74 % 60 = 19.
        for (int id = 1; finds.ranks_size() < 8; ++id)  // the computer's managers were here before
            throwEnvelope(game, game.accounts.byId(id)->name, 5 + id * 37 % 60, game.now() - id * 1'700'000);
        *answer.mutable_ranks() = finds.ranks();
        // The count comes from the asker's own record, the finds from the world's.
        answer.set_rob_count(visit.part<wire::RedEnvelopesHistoryRspMsg>().rob_count());
    });
    on.request([](Visit& visit, const wire::RobRedEnvelopesReqMsg&, wire::RobRedEnvelopesRspMsg&) {
        Belongings own(visit);
        auto& robbed = visit.part<wire::RedEnvelopesHistoryRspMsg>();
        if (robbed.rob_count() >= VipConfig::instance().getVip(own.vipLevel())->robRedEnvelopesCount)
            throw Refusal{errors::NoEnvelopeLeft};
        robbed.set_rob_count(robbed.rob_count() + 1);
        // From 1 to 88: a random number of 175 leaves 87 and pays 88.
        const auto money = std::int32_t(1 + visit.game.random() % dearestEnvelope);
        throwEnvelope(visit.game, visit.part<wire::EnterGameRspMsg>().user().nickname(), money, visit.game.now());
        own.gain(goods::Diamonds, money, ObtainSource::GRAB_RED_PACKETS);
    });
});

}  // namespace
}  // namespace korvale::server
