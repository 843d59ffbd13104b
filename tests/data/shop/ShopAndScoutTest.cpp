/*
 * Covers shop lists that expire, refreshes with free and paid limits, quick buys and scouts. The
 * tests feed in answers with serverSends() and compare the bag and the counters, which change once
 * an answer accepts the request. Times are written relative to ServerClock, since the models judge
 * them by the server's time.
 */
#include "data/ModelTest.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/shop/QuickBuys.h"
#include "data/shop/ScoutData.h"
#include "data/shop/ShopData.h"
#include "data/user/ServerClock.h"
#include "protocol/ObtainSource.h"

#include "account.pb.h"
#include "shop.pb.h"

#include <gmock/gmock.h>

#include <optional>

namespace korvale {
namespace {

using testing::ElementsAre;

struct ShopDataTest : ModelTest {
    BagData bags;
    // Created in begin(), after the tables are loaded and the diamonds are in the bag.
    std::optional<ShopData> shops;
    std::vector<Outcome> ended;
    Done done = [this](Outcome outcome) { ended.push_back(outcome); };

    // Must run first in a test. The text holds the limits from the log-in message: first the
    // number of free refreshes, then that of paid ones.
    void begin(const std::string& limits) {
        load(&AutoMaxCountConfig::loadTable, "autoMaxCounts", "<c contract='3'/>");
        load(&ItemConfig::parseList, "items", "<i id='9000001'/><i id='11'/>");
        bags.gain(GoodsKind::Base, goods::Diamonds, 500);
        shops.emplace(parseMessage<wire::EnterGameRspMsg>(limits));
        request();  // ShopData requests the times of used refreshes
    }
    // Describes one item for 10 diamonds that gets 5 dearer with each one bought, up to 30. The
    // list expires after the given seconds. Doubled braces are literal ones in the format string.
    std::string list(int type, std::int64_t seconds) const {
        return fmt::format(
            "shop_type: {} next_time: {} "
            "shops {{ shop_id: 4 item_id: 11 price: 10 price_inc: 5 price_max: 30 sell_type: {} }}",
            type, ServerClock::time() + seconds * 1000, goods::Diamonds);
    }
};

TEST_F(ShopDataTest, RequestsListsOnlyOnceTheyHaveExpired) {
    begin("limits: 3");
    shops->loadShop(ShopType::NORMAL, done);
    serverSends<wire::ShopListRspMsg>("err_code: 9");
    // The refused request has left no list, so this call asks again.
    shops->loadShop(ShopType::NORMAL, done);
    serverSends<wire::ShopListRspMsg>(list(0, 100));
    EXPECT_THAT(ended, ElementsAre(Outcome::refusal(9), Outcome::success()));
    const auto sent = asked.size();
    shops->loadShop(ShopType::NORMAL, done);
    EXPECT_EQ(ended.size(), 3u);
    serverSends<wire::ShopListRspMsg>("shop_type: 0");  // an empty list keeps the old goods
    ASSERT_EQ(shops->getShop(ShopType::NORMAL)->goods.size(), 1u);
    EXPECT_EQ(asked.size(), sent);

    shops->buy(ShopType::NORMAL, 4, 3);
    serverSends<wire::BuyShopRspMsg>();
    // The price rises within one purchase, too: 10 + 15 + 20 = 45. The next item then costs 10 + 3
    // * 5 = 25.
    EXPECT_EQ(bags.propBag.gold(), 500 - 10 - 15 - 20);
    EXPECT_EQ(shops->getShop(ShopType::NORMAL)->goods.front().payValue(), 25);
}

TEST_F(ShopDataTest, PlayerMarketLimitsRefreshes) {
    begin("limits: 3 limits: 1");
    const auto refresh = [this](int gold) {
        shops->refresh(ShopType::C_CONTRACT);
        serverSends<wire::RefreshShopRspMsg>(fmt::format("type: 8 refresh_gold: {}", gold));
    };
    // Three refreshes are free, and the fourth costs 50 diamonds and uses up the one paid refresh.
    refresh(0);
    // Due two hours after the refresh; the tolerance of a minute covers the time that the test
    // itself takes.
    EXPECT_NEAR(*shops->nextFreeRefresh(), ServerClock::time() + 7'200'000, 60'000);
    refresh(0);
    refresh(0);
    refresh(50);
    EXPECT_EQ(shops->freeRefreshTimes(), 0);
    EXPECT_EQ(shops->goldRefreshTimes(), 0);
    EXPECT_EQ(bags.propBag.gold(), 450);

    std::vector<std::string> tips;
    TipNotifier::e().onTip.connect(scope, [&](const std::string& tip) { tips.push_back(tip); });
    // With both limits used up, this ends in a tip.
    shops->refresh(ShopType::C_CONTRACT);
    EXPECT_THAT(tips, ElementsAre("剩余钻石刷新次数不足"));

    serverSends<wire::EnergyInrcTimeRspMsg>(
        fmt::format("times: 1 times: 2 times: {}", ServerClock::time() - 7'200'000));
    // Three uses were reported, but the two calls give back a single refresh.
    shops->regain();
    shops->regain();
    EXPECT_EQ(shops->freeRefreshTimes(), 1);
}

struct QuickBuysTest : ModelTest {
    BagData bags;
    UserData user;
    QuickBuys buys;
};

TEST_F(QuickBuysTest, ReportsEnergyFromALostAnswer) {
    load(&UserExpConfig::loadQuickBuys, "buys",
         "<b id='31' buyType='3' buyCount='1' obtain='[{\"id\":9000003,\"count\":24}]'/>"
         "<b id='32' buyType='3' buyCount='2' obtain='[{\"id\":9000003,\"count\":30}]'/>"
         "<b id='21' buyType='2' buyCount='1' obtain='[{\"id\":9000002,\"count\":8000}]'/>");
    std::vector<std::uint32_t> told;
    ObtainNotifier::e().onObtain.connect(scope, [&](const Obtained& obtained) {
        for (const GoodsInfo& goods : obtained.goods) told.push_back(goods.num);
    });
    // Reports how often energy was bought today. The euro count grows alike, but no euros are
    // announced in this test.
    const auto count = [&](int energy) {
        buys.requestToday();
        request();
        serverSends<wire::EuroEnergyListRspMsg>(fmt::format("energy_count: {} euro_count: {}", energy, energy));
    };
    count(1);  // bought before log-in
    const std::string goods = fmt::format("source_id: {} items {{ type: 1 src_id: {} count: 24 }}",
                                          std::int32_t(ObtainSource::BUY_EURO_ENERGY), goods::Energy);
    buys.buy(buysEnergy);
    request();
    serverSends<wire::BuyEuroEnergyRspMsg>();
    serverSends<wire::ObtainRspMsg>(goods);
    // The purchase is known from its answer and its goods, so a count of 2 brings nothing new.
    count(2);
    serverSends<wire::ObtainRspMsg>(goods);  // only the answer is lost
    // The goods of the third purchase have arrived, so the higher count is no reason to announce
    // them again.
    count(3);
    count(0);  // a new day
    EXPECT_THAT(told, testing::IsEmpty());
    // Neither an answer nor goods came for these two purchases, so their energy is added up from
    // the table: 24 + 30 = 54.
    count(2);
    EXPECT_THAT(told, ElementsAre(54));
}

struct ScoutDataTest : ModelTest {
    BagData bags;
};

TEST_F(ScoutDataTest, UsesTheCheapestPayment) {
    enum Way { Free, Ticket, Diamonds };
    struct Row {
        int type, freeIn, used;  // minutes until the scout is free, free draws used today
        bool ticket;
        Way way;
        int diamonds = 0;
    };
    // A free draw comes first, then a ticket, then diamonds. Type 0 is free up to ten times a day,
    // as 9 against 10 used draws show, while type 2 is still free after 99.
    const Row rows[] = {{0, -1, 9, true, Free},         {0, -1, 10, true, Ticket}, {0, 5, 0, false, Diamonds, 0},
                        {1, 5, 0, false, Diamonds, 80}, {2, -1, 99, true, Free},   {2, 5, 0, false, Diamonds, 280},
                        {3, -1, 0, false, Free},        {3, 5, 0, true, Ticket}};
    for (const Row& row : rows) {
        const auto scout = ScoutData::Scout(row.type);
        // The tickets of the four types have consecutive ids.
        const std::int32_t ticket = goods::NormalScoutCard + row.type;
        bags.itemBag.setItemNum(ticket, row.ticket ? 1 : 0);
        const ScoutData scouts(parseMessage<wire::EnterGameRspMsg>(
            fmt::format("scout_times {{ type_id: {} next_time: {} count: {} }} scout_times {{ type_id: 9 }}", row.type,
                        ServerClock::time() + row.freeIn * 60'000, row.used)));
        const ScoutData::Payment payment = scouts.payment(scout);
        SCOPED_TRACE(fmt::format("{} {} {}", row.type, row.freeIn, row.used));
        EXPECT_EQ(payment.isFree, row.way == Free);
        EXPECT_EQ(payment.ticket, row.way == Ticket ? ticket : 0);
        EXPECT_EQ(payment.diamonds, row.diamonds);
    }
    // Without data from the server, a scout isn't free.
    bags.itemBag.setItemNum(goods::RichScoutCard, 0);
    // Needs an empty ticket slot, since a ticket would be used before diamonds.
    EXPECT_EQ(ScoutData(wire::EnterGameRspMsg()).payment(ScoutData::SCOUT_TYPE_4).diamonds, 2520);
}

TEST_F(ScoutDataTest, AppliesTheCostsOfADraw) {
    bags.gain(GoodsKind::Base, goods::Diamonds, 500);
    ScoutData scouts(parseMessage<wire::EnterGameRspMsg>(
        fmt::format("scout_times {{ type_id: 2 next_time: {} }}", ServerClock::time() + 60'000)));
    std::vector<std::int32_t> players;
    const auto drawn = [&](Outcome, const std::vector<std::int32_t>& ids) { players = ids; };
    // The free draw is a minute away and there is no ticket, so this costs 280 of the 500
    // diamonds.
    scouts.scout(ScoutData::SCOUT_TYPE_3, drawn);
    EXPECT_EQ(request(), "ScoutReqMsg type_id: 2 is_gold: true");
    serverSends<wire::ScoutRspMsg>("player_ids: 7 player_ids: 8");
    EXPECT_THAT(players, ElementsAre(7, 8));
    EXPECT_EQ(bags.propBag.gold(), 220);
    EXPECT_EQ(scouts.highScoutCount(), 10);
    // A refused draw takes no diamonds and doesn't count.
    scouts.scout(ScoutData::SCOUT_TYPE_3, drawn);
    serverSends<wire::ScoutRspMsg>("err_code: 104");
    EXPECT_EQ(bags.propBag.gold(), 220);
    EXPECT_EQ(scouts.highScoutCount(), 10);
}

}  // namespace
}  // namespace korvale
