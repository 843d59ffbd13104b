/*
 * Tests how the server handles goods, money, tasks, activities and growth, using requests of a
 * real client. Orders give goods, simulate payments and move the clock; visit() reads or changes
 * the state of the running game directly where no request could. The tests usually compare amounts
 * before and after an action and repeat it to see the refusal. Log-in data is requested anew for
 * each check, so it shows what the server has stored rather than what an answer claimed.
 */
#include "data/ErrorCodes.h"
#include "data/Functions.h"
#include "data/GameDefine.h"
#include "data/Goods.h"
#include "data/activity/ActivityRecords.h"
#include "data/league/ChallengeRules.h"
#include "data/league/EndorsementRules.h"
#include "data/shop/QuickBuys.h"
#include "data/shop/ScoutData.h"
#include "data/shop/ShopData.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/user/MissionConfig.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/tasks/TaskInfo.h"
#include "server/TestClient.h"
#include "server/features/shop/ShopGoods.h"
#include "server/rules/Inventory.h"
#include "server/world/Game.h"

#include "activity.pb.h"
#include "club.pb.h"
#include "match.pb.h"
#include "shop.pb.h"
#include "social.pb.h"
#include "team.pb.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <map>
#include <set>

using namespace korvale;
using namespace korvale::server;
using std::chrono::milliseconds;

namespace {

// One account; state() returns its data as the client gets it at log-in.
class Economy : public testing::Test {
protected:
    void SetUp() override { client.logIn("anna"); }

    wire::EnterGameRspMsg state() { return client.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()); }
    // Searches the bags of props, items and pieces, but not players or equipment. Goods that
    // aren't held count as 0. Each call asks the server again, which also makes it a request that
    // can have effects, such as adding regenerated energy.
    int held(int goods) {
        const auto now = state();
        for (const auto* bag : {&now.prop_bag(), &now.item_bag(), &now.player_chip_bag()})
            for (const auto& item : *bag)
                if (item.id() == goods) return item.num();
        return 0;
    }
    int use(int item, int count) {
        wire::UserUseItemReqMsg request;
        request.set_item_id(item);
        request.set_item_num(count);
        return client.ask<wire::UserUseItemRspMsg>(request).err_code();
    }
    // Takes a single entry, identified by its unique id and not just its kind.
    int sell(const wire::UnIdGoodsMsg& goods) {
        wire::SellReqMsg request;
        *request.add_player_and_equips() = goods;
        return client.ask<wire::SellRspMsg>(request).err_code();
    }
    int compound(int pieces) {
        wire::UserCompoundPlayerReqMsg request;
        request.set_chip_id(pieces);
        return client.ask<wire::UserCompoundPlayerRspMsg>(request).err_code();
    }
    // The task must be named together with its list; 2 is the list of daily tasks.
    int take(int task, int list) {
        wire::MissionFinishReqMsg request;
        request.set_id(task);
        request.set_type(list);
        return client.ask<wire::MissionFinishRspMsg>(request).err_code();
    }
    wire::MissionRspMsg tasks() { return client.ask<wire::MissionRspMsg>(wire::MissionReqMsg()); }
    // Without diamonds the draw is free if one is due, and otherwise costs a ticket.
    wire::ScoutRspMsg scout(int kind, bool withDiamonds) {
        wire::ScoutReqMsg request;
        request.set_type_id(kind);
        request.set_is_gold(withDiamonds);
        return client.ask<wire::ScoutRspMsg>(request);
    }

    Server server;
    TestClient client{server};
};

// The two kinds of pieces differ in whether the account holds sufficient ones to combine a player.
// Opening the box uses up a key.
constexpr int universal = 2000054, enough = 39900101, few = 39900103, box = 2000016, key = 2000017;

}  // namespace

TEST_F(Economy, SellsUsesAndCombinesItems) {
    const auto before = state();
    const auto goods = [](const auto& entry, GoodsKind kind) {
        wire::UnIdGoodsMsg sold;
        sold.set_id(entry.id());
        sold.set_src_id(entry.srcid());
        sold.set_type(int(kind));
        return sold;
    };
    // The last player isn't in the line-up and can be sold, whereas the first one is in use.
    const auto& spare = *before.players().rbegin();
    EXPECT_EQ(sell(goods(before.players(0), GoodsKind::Player)), errors::InUse);
    EXPECT_EQ(sell(goods(spare, GoodsKind::Player)), 0);
    EXPECT_EQ(sell(goods(spare, GoodsKind::Player)), errors::NoSuchPlayer);
    EXPECT_EQ(sell(goods(before.equip_bag(0), GoodsKind::Equip)), 0);
    EXPECT_GT(held(goods::Euro), 1'000'000);
    EXPECT_EQ(state().players_size(), before.players_size() - 1);

    const int keys = held(key);
    EXPECT_EQ(use(box, 1), 0);
    EXPECT_EQ(held(key), keys - 1);
    EXPECT_EQ(state().equip_bag_size(), before.equip_bag_size());  // one sold, one found
    // Both refusals, for a missing box and for a negative count, must leave the keys alone. That
    // is checked two lines below.
    EXPECT_EQ(use(box, 1), errors::TooFew);
    EXPECT_EQ(use(universal, -1), errors::TooFew);
    EXPECT_EQ(held(key), keys - 1);

    EXPECT_EQ(compound(few), errors::TooFewPieces);
    EXPECT_EQ(compound(enough), 0);
    EXPECT_EQ(held(enough), 0);
    // The combination uses up the pieces of the player and leaves 20 universal ones. The new
    // player makes up for the sold one, so the number of players is the initial one again.
    EXPECT_EQ(held(universal), 20);
    EXPECT_EQ(state().players_size(), before.players_size());
}

TEST_F(Economy, ShopsChargeTheRisingPrice) {
    wire::GetShopReqMsg open;
    open.set_shop_type(7);
    const auto offerOf = [&](int item) {
        const auto shop = client.ask<wire::ShopListRspMsg>(open);
        const auto offer = std::ranges::find(shop.shops(), item, &wire::ShopMsg::item_id);
        // An item that isn't on offer gives an empty message, whose price increase of 0 then fails
        // the assertion below.
        return offer == shop.shops().end() ? wire::ShopMsg() : *offer;
    };
    const wire::ShopMsg drink = offerOf(goods::EnergyDrink);
    ASSERT_GT(drink.price_inc(), 0);
    const int diamonds = held(goods::Diamonds), drinks = held(drink.item_id());
    wire::BuyShopReqMsg buy;
    buy.set_shop_type(7);
    buy.set_shop_id(drink.shop_id());
    buy.set_item_count(3);
    EXPECT_EQ(client.ask<wire::BuyShopRspMsg>(buy).err_code(), 0);
    // The price rises with each piece: p, p + i and p + 2i add up to 3p + 3i. A fixed price would
    // give 3p.
    EXPECT_EQ(held(goods::Diamonds), diamonds - 3 * drink.price() - 3 * drink.price_inc());
    EXPECT_EQ(held(drink.item_id()), drinks + 3 * drink.item_count());
    // The maximum alone would be allowed, but three pieces have been bought already. The refused
    // purchase mustn't count, so the number stays 3.
    buy.set_item_count(drink.max_buy_count());
    EXPECT_EQ(client.ask<wire::BuyShopRspMsg>(buy).err_code(), errors::SoldOut);
    EXPECT_EQ(offerOf(goods::EnergyDrink).now_buy_count(), 3);
    // A day later the counter starts again.
    server.order("clock +86400");
    EXPECT_EQ(offerOf(goods::EnergyDrink).now_buy_count(), 0);

    open.set_shop_type(int(ShopType::UNION));
    EXPECT_EQ(client.ask<wire::ShopListRspMsg>(open).err_code(), errors::NoClub) << "members only";
    wire::ClubApplyReqMsg join;
    join.set_club_id(1);
    join.set_action_type(1);
    EXPECT_EQ(client.ask<wire::ClubApplyRspMsg>(join).err_code(), 0);
    for (const int type : {0, 1, 3, 4, 5, 6, 8}) {
        open.set_shop_type(type);
        const auto other = client.ask<wire::ShopListRspMsg>(open);
        EXPECT_GT(other.shops_size(), 0) << type;
        for (const auto& offer : other.shops()) EXPECT_GT(offer.price_max(), 0) << type;
    }
}

TEST_F(Economy, MarketOffersEachPlayerOnce) {
    server.visit([](Game& game) {
        // The offers are drawn at random, so one draw without duplicates would prove little.
        for (int draw = 0; draw < 30; ++draw) {
            std::set<std::int32_t> players;
            for (const Offer& offer : shopOf(int(ShopType::C_CONTRACT)).draw(game)) {
                // An offer is either a player or pieces of one. Pieces are traced back to their
                // player, so that he and his pieces can't be on offer together.
                const ChipConfigInfo* pieces = game.tables.chips.getChipConfig(offer.item);
                EXPECT_TRUE(players.insert(pieces ? pieces->playerID : offer.item).second);
            }
        }
    });
}

TEST_F(Economy, ScoutsAreFreeOrCostTicketsOrDiamonds) {
    const int tickets = held(2000006), diamonds = held(goods::Diamonds);
    // The first draw is free and announces the time of the next free one. The second comes too
    // early for that and costs a ticket.
    const auto free = scout(0, false);
    EXPECT_EQ(free.player_ids_size(), 1);
    EXPECT_TRUE(free.has_next_time());
    EXPECT_EQ(held(2000006), tickets);
    EXPECT_FALSE(scout(0, false).has_next_time());
    EXPECT_EQ(held(2000006), tickets - 1);
    // Ten players are drawn for 2520 diamonds in total. Without diamonds the same draw is refused,
    // since there is no ticket for it.
    EXPECT_EQ(scout(3, true).player_ids_size(), 10);
    EXPECT_EQ(held(goods::Diamonds), diamonds - 2520);
    EXPECT_EQ(scout(3, false).err_code(), errors::TooFew);
    EXPECT_EQ(scout(0, true).err_code(), errors::TooFew);  // not for diamonds
}

TEST_F(Economy, TenfoldDrawsBringAStar) {
    constexpr int draws = 25;  // without the guarantee, all of them have a star in 0.4 % of the runs
    // The unary plus turns the constant into a plain number that fmt can print.
    server.order(fmt::format("for anna give {} {}", +goods::RichScoutCard, draws));
    server.visit([](Game& game) {
        // Makes room for all the players drawn, 10 * 25 + 50 = 300. With a full bag the later
        // draws would be refused.
        game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna"))
            .mutable_bag_limits()
            ->set_player(10 * draws + 50);
    });
    for (int i = 0; i < draws; ++i) {
        const auto found = scout(ScoutData::SCOUT_TYPE_4, false).player_ids();
        EXPECT_EQ(found.size(), 10);
        server.visit([&](Game&) {
            // Counts the golden players among the ten; one is sufficient.
            EXPECT_GT(std::ranges::count(found, int(quality::golden), PropConfigUtil::getQuality), 0) << i;
        });
    }
}

TEST_F(Economy, ThirdScoutGuaranteesTheMasterOfTheWeek) {
    server.order("for anna give 9000001 10000");
    // Returns a reference into the stored state, so that set_count() changes the account and not a
    // copy.
    const auto count = [this](Game& game) -> wire::ScoutTime& {
        auto& times = *game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna")).mutable_scout_times();
        return *std::ranges::find(times, int(ScoutData::SCOUT_TYPE_3), &wire::ScoutTime::type_id);
    };
    for (int i = 0; i < 5; ++i) {  // a single draw may be golden by chance
        // Puts the counter just before the guaranteed draw, so that each pass needs a single draw.
        // The draw must set it back to 0.
        server.visit([&](Game& game) { count(game).set_count(1); });
        const std::int32_t found = scout(ScoutData::SCOUT_TYPE_3, true).player_ids(0);
        server.visit([&](Game& game) {
            EXPECT_EQ(found, game.world<wire::LimitTimeMasterRspMsg>().player_id());
            EXPECT_EQ(PropConfigUtil::getQuality(found), quality::golden);
            EXPECT_EQ(count(game).count(), 0);
        });
    }
}

TEST_F(Economy, ScoutDrawsEarnMasterPoints) {
    // Reads a pushed message. Each draw sends one, so calls have to match the draws, or a later
    // check would see an older state.
    const auto told = [this] { return client.receive<wire::LimitTimeMasterCoreRankRspMsg>(); };
    const auto own = [&] {
        // The answer itself isn't needed: the request makes the server send the ranking, which
        // told() then reads.
        client.ask<wire::ActivityOneYuanInfoRspMsg>(wire::ActivityOneYuanInfoReqMsg());
        return told().self_rank();
    };
    server.order("for anna give 2000009 1");
    EXPECT_EQ(own().core(), 0);
    const std::int32_t master = client.receive<wire::LimitTimeMasterRspMsg>().player_id();
    // The master is read on the server, where the tables are available.
    server.visit([=](Game& game) { EXPECT_EQ(game.tables.players.getPlayerConfig(master)->famous, 4); });
    EXPECT_EQ(scout(3, false).player_ids_size(), 10);
    auto state = told();
    EXPECT_EQ(state.ref_count(), 1);
    // After the ten draws the next guaranteed master is 11 draws away. The free single draw
    // reduces that to 10.
    EXPECT_EQ(state.will_refed_count(), 11);
    scout(2, false);  // the free one
    state = told();
    EXPECT_EQ(state.ref_count(), 0);
    EXPECT_EQ(state.will_refed_count(), 10);
    // Ten draws and one more, each worth 10 points.
    EXPECT_EQ(own().core(), 110);
    server.order("for anna give 2000008 10");
    // One ticket is used per step. The number falls by one each time but goes from 2 straight to
    // 0, and the draw after that starts again at 11.
    for (const int left : {9, 8, 7, 6, 5, 4, 3, 2, 0, 11}) {
        scout(2, false);
        EXPECT_EQ(told().will_refed_count(), left);
    }
    // With 5000 points in the first row nobody else can be ahead. Anna is told rank 1, so this row
    // is hers.
    server.visit(
        [](Game& game) { game.world<wire::LimitTimeMasterCoreRankRspMsg>().mutable_ranks(0)->set_core(5000); });
    EXPECT_EQ(own().rank(), 1);
    // After a week the ranking is closed: the winner gets a mail and the points start at 0.
    server.order("clock +604800");
    std::string mail;
    while (mail != "限时宗师：第一名") mail = client.receive<wire::MailPushRspMsg>().mail_info().title();
    EXPECT_EQ(own().core(), 0);
}

TEST_F(Economy, UnclaimedActivityRewardsArriveByMail) {
    // Two equal payments tell rewards per payment from those for the total. Neither is claimed
    // before the activities end a week later.
    for (int i = 0; i < 2; ++i) server.order("for anna pay 3");
    server.order("clock +604800");
    wire::MailListReqMsg list;
    list.set_start_index(0);
    list.set_end_index(100);
    const auto box = client.ask<wire::MailListRspMsg>(list);
    // The goods may be spread over several mails, so they are added up by kind.
    std::map<std::int32_t, std::uint32_t> owed;
    for (const wire::MailInfoMsg& mail : box.mail_infos())
        if (mail.title().starts_with("活动奖励"))
            for (const GoodsInfo& goods : readGoods(mail.accessory())) owed[goods.srcID] += goods.num;
    EXPECT_EQ(owed[goods::SuperScoutCard], 2u) << "one for each payment";
    EXPECT_EQ(owed[goods::StageCard], 20u) << "for the total";
}

TEST_F(Economy, RedEnvelopesHaveDifferentFinders) {
    // The finders are chosen at random and change with time. Twelve steps of 15000 seconds cover a
    // little more than two days.
    for (int i = 0; i < 12; ++i) {
        server.order("clock +15000");
        std::set<std::string> finders;
        const auto finds = client.ask<wire::RedEnvelopesHistoryRspMsg>(wire::RedEnvelopesHistoryReqMsg());
        // The set drops repeated names, so eight names mean eight different finders.
        for (const wire::RedEnvelopesRankMsg& find : finds.ranks()) finders.insert(find.user_name());
        EXPECT_EQ(finders.size(), 8u) << i;
    }
}

TEST_F(Economy, TasksCountProgressAndPayOnce) {
    const auto isScouting = [](const wire::MissionMsg& task) { return task.parent_type() == 3; };
    auto before = tasks();
    // The same draw counts for a daily task and for a main task, which are claimed in different
    // ways below.
    const auto daily = std::ranges::find_if(before.day_mission(), isScouting)->id();
    const auto line = std::ranges::find_if(before.main_mission(), isScouting)->id();
    EXPECT_EQ(take(daily, 2), errors::NotEarnedYet);
    scout(0, false);
    // The progress is pushed without a request.
    EXPECT_EQ(client.receive<wire::MissionNowStepRspMsg>().now_step(), 1);
    EXPECT_EQ(take(daily, 2), 0);
    EXPECT_EQ(take(daily, 2), errors::TakenAlready);
    // The second claim above was refused, so the score was added once.
    EXPECT_EQ(held(goods::TaskScore), 20);
    EXPECT_EQ(take(1, 1), errors::NotEarnedYet);

    wire::OneKeyFinishReqMsg all;
    all.add_id(line);
    const int diamonds = held(goods::Diamonds);
    // The answer to claiming a main task contains its successor. It starts with the progress made
    // so far, 1, and not with 0.
    const auto next = client.ask<wire::OneKeyFinishRspMsg>(all).missions(0);
    EXPECT_GT(held(goods::Diamonds), diamonds);
    EXPECT_NE(next.id(), line);
    EXPECT_EQ(next.now_step(), 1);  // counting continues

    server.order("clock +86400");
    // The new day brings a full list of daily tasks again and clears the score that they have
    // earned.
    EXPECT_EQ(tasks().day_mission_size(), before.day_mission_size());
    EXPECT_EQ(held(goods::TaskScore), 0);
}

TEST_F(Economy, AllDailyGiftsAreInReachAtTheLevelThatOpensDailyTasks) {
    const wire::MissionRspMsg today = tasks();
    server.visit([&](Game&) {
        const ModuleOpenConfig& functions = ModuleOpenConfig::instance();
        std::uint32_t points = 0;
        for (const wire::MissionMsg& message : today.day_mission()) {
            const TaskInfo task(message, TaskInfo::TYPE_DAILY);
            const auto function = GameDefine::taskFunction(task.parentType);
            // Counts just the tasks whose function opens no later than the daily tasks themselves.
            // Others would be out of reach for a player at that level.
            if (functions.getOpenLevel(function) <= functions.getOpenLevel(functions::dailyTasks))
                points += task.scoreReward();
        }
        // The last gift has the highest target. If the points suffice for it, they do for the
        // earlier ones.
        EXPECT_GE(int(points), today.day_mission_exchange().rbegin()->finish_target());
    });
}

TEST_F(Economy, EliteVictoriesCountForEliteTasks) {
    server.order("for anna rich");
    // The account is changed while anna is online, so she logs in again before playing.
    client.reconnect();
    client.logIn("anna");
    wire::ChallengeOtherClubReqMsg match;
    match.set_league_type(eliteLeague);
    match.set_club_id(12000);
    // Sweeping requires a match with all stars, hence the assertion: without it the rest would
    // test nothing.
    ASSERT_EQ(client.ask<wire::ChallengeOtherClubRspMsg>(match).star_count(), starsToSweep);
    wire::ClubManySweepReqMsg sweeps;
    sweeps.set_league_id(eliteLeague);
    sweeps.set_club_id(match.club_id());
    // The match itself has used one of the day's challenges, so the sweep can do one fewer than
    // the limit.
    EXPECT_EQ(client.ask<wire::ClubManySweepRspMsg>(sweeps).result_size(), eliteChallenges - 1);
    const wire::MissionRspMsg after = tasks();
    // Swept matches count like played ones. Tasks of other kinds must stay at 0, so an elite
    // victory isn't counted twice.
    for (const wire::MissionMsg& task : after.day_mission())
        EXPECT_EQ(task.now_step(), task.parent_type() == TaskInfo::Elite ? eliteChallenges : 0) << task.name();
}

// The page shows four main tasks. Any other could be completed and light the badge, but its reward couldn't be claimed.
TEST_F(Economy, EveryMainTaskFollowsFromOneOfTheFirstFour) {
    EXPECT_EQ(tasks().main_mission_size(), 4);
    std::multiset<int> met;
    // The list is requested in the capture, before visit() starts, and is kept there for the
    // lambda.
    server.visit([&, begun = tasks().main_mission()](Game&) {
        const MissionConfig& rows = MissionConfig::instance();
        // Follows each of the four chains to its end. The comma expression inserts the id and then
        // requires that it is there once, which detects chains that meet. The assertion also
        // leaves the lambda, so that a chain that leads back to itself can't loop forever.
        for (const wire::MissionMsg& first : begun)
            for (const MissionVo* row = rows.getMission(first.id()); row; row = rows.getMission(row->nextId))
                ASSERT_EQ((met.insert(row->id), met.count(row->id)), 1u) << row->name;
        // Conversely, a row that no chain has reached is counted 0 times and fails.
        for (const MissionVo& row : rows.missions()) EXPECT_EQ(met.count(row.id), 1u) << row.name;
    });
}

TEST_F(Economy, DailyGiftsAreClaimedOncePerDay) {
    wire::SignReqMsg sign;
    sign.set_date(1);
    EXPECT_EQ(client.ask<wire::SignRspMsg>(sign).err_code(), 0);
    EXPECT_EQ(client.ask<wire::SignRspMsg>(sign).err_code(), errors::SignedToday);
    wire::NewSSignReqMsg gift;
    gift.set_sign_day(1);
    // The gift for the first day can't be claimed before the next day, unlike the daily signature
    // above.
    EXPECT_EQ(client.ask<wire::NewSSignRspMsg>(gift).err_code(), errors::NotEarnedYet);
    server.order("clock +86400");
    EXPECT_EQ(client.ask<wire::NewSSignRspMsg>(gift).err_code(), 0);
    EXPECT_EQ(client.ask<wire::NewSSignStatusRspMsg>(wire::NewSSignStatusReqMsg()).sign_mark(), "1200000");
    // The day has to match the date in the game, which the order has moved on by one.
    sign.set_date(2);
    EXPECT_EQ(client.ask<wire::SignRspMsg>(sign).err_code(), 0);
    EXPECT_EQ(client.ask<wire::SignListRspMsg>(wire::SignListReqMsg()).dates_size(), 2);
}

TEST_F(Economy, PaymentsUnlockTheirGifts) {
    // Refused before the first payment. The same request succeeds below, so the payment alone
    // makes the difference.
    EXPECT_EQ(client.ask<wire::ActivityTakeFPRspMsg>(wire::ActivityTakeFPReqMsg()).err_code(), errors::NotEarnedYet);
    const int diamonds = held(goods::Diamonds);
    server.order("for anna pay 3");
    EXPECT_EQ(client.receive<wire::PayRMBResultRspMsg>().shop_id(), 3);
    EXPECT_EQ(held(goods::Diamonds), diamonds + 600);  // doubled for the first purchase
    EXPECT_EQ(client.ask<wire::ActivityTakeFPRspMsg>(wire::ActivityTakeFPReqMsg()).err_code(), 0);
    wire::TakePayTotalAwardReqMsg total;
    total.set_total_id(3);
    for (const int payment : {4, 2, 2}) {  // 60 and twice 6 yuan, so that only the sum is sufficient
        // Checked before each payment, so the last of the three is what reaches the target.
        EXPECT_EQ(client.ask<wire::TakePayTotalAwardRspMsg>(total).err_code(), errors::NotEarnedYet);
        server.order(fmt::format("for anna pay {}", payment));
    }
    EXPECT_EQ(client.ask<wire::TakePayTotalAwardRspMsg>(total).err_code(), 0);
    wire::ActivityGetAwardReqMsg award;
    award.set_type(12);
    award.set_id(1);
    award.set_count(1);
    EXPECT_EQ(client.ask<wire::ActivityGetAwardRspMsg>(award).err_code(), 0);
    // The reward was earned once by the payments and can't be taken a second time.
    EXPECT_EQ(client.ask<wire::ActivityGetAwardRspMsg>(award).err_code(), errors::TakenAlready);

    EXPECT_EQ(client.ask<wire::ActivityTakeMonthCardRspMsg>(wire::ActivityTakeMonthCardReqMsg()).err_code(),
              errors::NotEarnedYet);
    // The card is an offer of its own: the larger payments above don't include it.
    server.order("for anna pay 1");
    EXPECT_EQ(client.ask<wire::ActivityTakeMonthCardRspMsg>(wire::ActivityTakeMonthCardReqMsg()).err_code(), 0);
    for (const int days : {30, 60}) {  // including today
        const std::int64_t cardsEnd = client.receive<wire::NewBuffPushMsg>().buff().timeout();
        // A second card extends the first instead of replacing it. As today counts, 30 days end on
        // today + 29 and 60 days on today + 59.
        server.visit([=](Game& game) { EXPECT_EQ(dayOf(cardsEnd), game.today() + days - 1); });
        // The payment for the next pass, which reads its message. After the last pass nothing
        // reads it.
        server.order("for anna pay 1");
    }
}

TEST_F(Economy, EachPaymentUnlocksItsOwnGift) {
    // The row with index 1 is the one for this payment. It has the id 2, which the claim below
    // uses.
    const auto row = [this] { return client.receive<wire::SingleChargeFeedBackRspMsg>().items(1); };
    for (int payment = 0; payment < 2; ++payment) {
        server.order("for anna pay 3");
        EXPECT_EQ(row().state(), ActivityRow::Ready);
    }
    wire::ActivityGetAwardReqMsg award;
    award.set_type(int(ActivityType::SINGLE_CHARGE_FEEDBACK));
    award.set_id(2);
    award.set_count(1);
    // Two payments allow two claims. The row is still ready after the first and closed after the
    // second; a simple "taken" mark would lose one gift.
    for (const int state : {ActivityRow::Ready, ActivityRow::Missed}) {
        EXPECT_EQ(client.ask<wire::ActivityGetAwardRspMsg>(award).err_code(), 0);
        EXPECT_EQ(row().state(), state);
    }
}

TEST_F(Economy, FundStepsAreReadyAfterThePurchase) {
    const auto ready = [this] {
        const auto fund = client.ask<wire::ActivityFundInfoRspMsg>(wire::ActivityFundInfoReqMsg());
        return std::ranges::count(fund.items(), int(ActivityRow::Ready), &wire::ActivityFundInfo::state);
    };
    server.order("for anna rich");
    client.reconnect();
    client.logIn("anna");
    // The level alone isn't sufficient for the steps of the fund. They become ready at the
    // purchase, without having to level up again.
    EXPECT_EQ(ready(), 0);
    EXPECT_EQ(client.ask<wire::ActivityFundBuyRspMsg>(wire::ActivityFundBuyReqMsg()).err_code(), 0);
    EXPECT_GT(ready(), 0);
}

TEST_F(Economy, PaymentsOfOfflinePlayersCountForTheCurrentDay) {
    // Ben has not logged in so far, so the payment has to be stored without a connection and show
    // up when he arrives.
    server.order("for ben pay 7");
    TestClient ben(server);
    ben.logIn("ben");
    EXPECT_EQ(ben.ask<wire::ActivityOneYuanInfoRspMsg>(wire::ActivityOneYuanInfoReqMsg()).buy_status(), 1);
}

TEST_F(Economy, PaymentsCountForTheCurrentDay) {
    // Each payment sends the list of the days, which is returned here.
    const auto paid = [this] {
        server.order("for anna pay 2");
        return client.receive<wire::EveryDayRechargeRspMsg>();
    };
    // Today's payment must not unlock the row that belongs to another day.
    EXPECT_EQ(paid().items(1).state(), ActivityRow::Missed);
    std::int64_t untilMidnight = 0;
    server.visit([&](Game& game) { untilMidnight = startOfDay(game.today() + 1) - game.now(); });
    // The game's time is in milliseconds. The division rounds down, so the additional second
    // ensures that midnight has passed: 1500 ms give 2 s.
    server.order(fmt::format("clock +{}", untilMidnight / 1000 + 1));
    EXPECT_EQ(paid().items(1).state(), ActivityRow::Ready);
}

TEST_F(Economy, EnergyRegeneratesUpToTheLimit) {
    server.visit([](Game& game) {
        // Sets the energy far below the limit, which would otherwise stop the regeneration.
        for (auto& item : *game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna")).mutable_prop_bag())
            if (item.id() == goods::Energy) item.set_num(20);
    });
    const int energy = held(goods::Energy);
    server.order("clock +3600");
    // The energy is added when a request arrives, not by a timer. An hour brings 10.
    client.ask<wire::LeagueSystemTimeRspMsg>(wire::LeagueSystemTimeReqMsg());
    EXPECT_EQ(held(goods::Energy), energy + 10);

    // If a request is refused, the energy arrives with the next one.
    while (client.receive(11, milliseconds(0))) {
    }
    server.order("clock +3600");
    // A refused request must not lose the energy that is due. It is credited and announced with
    // the next successful one, and just once, as the last check of this block shows.
    EXPECT_EQ(take(1, 1), errors::NotEarnedYet);
    client.ask<wire::LeagueSystemTimeRspMsg>(wire::LeagueSystemTimeReqMsg());
    EXPECT_EQ(client.receive<wire::ObtainRspMsg>().items(0).count(), 10);
    EXPECT_EQ(held(goods::Energy), energy + 20);
    EXPECT_FALSE(client.receive(11, milliseconds(0)));

    // The gift raises the level, and the new level brings 10 energy at once.
    server.order("for anna give 9000006 60");
    EXPECT_EQ(held(goods::Energy), energy + 30) << "10 for the new level";
    // Ten days would bring 2400 at 10 per hour, but the energy stops at 120.
    server.order("clock +864000");
    EXPECT_EQ(held(goods::Energy), 120);
}

TEST_F(Economy, DailyLimitsAreRenewedTheNextDay) {
    // Ample means, so that the purchases of energy end at the daily limit and not for lack of
    // diamonds.
    server.order("for anna give 9000001 100000");
    // Counts the purchases of the day, since each has its own row and price in the table. A
    // refusal ends the day, so it sets the counter back for the first purchase of the next.
    int energyBought = 0;
    const struct {
        const char* name;
        std::function<int()> use;  // returns the error code
    } limits[] = {
        {"energy for diamonds",
         [&] {
             wire::BuyEuroEnergyReqMsg buy;
             buy.set_type(buysEnergy.type);
             server.visit(
                 [&](Game& game) { buy.set_id(game.tables.userExp.getQuickBuy(buysEnergy.type, energyBought)->id); });
             const int error = client.ask<wire::BuyEuroEnergyRspMsg>(buy).err_code();
             energyBought = error == 0 ? energyBought + 1 : 0;
             return error;
         }},
        {"ladder",
         [&] {
             const auto ladder = client.ask<wire::RankChallengeListRspMsg>(wire::RankChallengeListReqMsg());
             wire::RankStartReqMsg challenge;
             challenge.set_target_rank(ladder.rank_lists(0).rank());
             return client.ask<wire::RankStartRspMsg>(challenge).err_code();
         }},
        {"red envelopes",
         [&] { return client.ask<wire::RobRedEnvelopesRspMsg>(wire::RobRedEnvelopesReqMsg()).err_code(); }},
        {"one-yuan gift",
         [&] {
             // The status is read before paying: 0 if the gift can still be bought. The payment
             // then makes the next call return another value, which ends the loop.
             const auto gift = client.ask<wire::ActivityOneYuanInfoRspMsg>(wire::ActivityOneYuanInfoReqMsg());
             server.order("for anna pay 7");
             return gift.buy_status();
         }},
    };
    for (int day = 0; day < 2; ++day) {
        for (const auto& limit : limits) {
            // The first use must succeed on both days; on the second this shows that the limit was
            // renewed.
            EXPECT_EQ(limit.use(), 0) << limit.name << ", day " << day;
            int uses = 1;
            while (uses < 100 && limit.use() == 0) ++uses;
            // The bound of 100 stops the loop if there is no limit at all, and the test fails
            // instead of hanging.
            EXPECT_LT(uses, 100) << limit.name;
        }
        server.order("clock +86400");
    }
}

TEST_F(Economy, GrowthUpdatesPlayersAndWornEquipment) {
    server.order("for anna give 6001 2");
    const auto before = state();
    wire::PlayerLevelReqMsg request;
    // The first player receives the experience. The two new players with the source id 6001 are
    // spent as cards for it.
    request.set_player_id(before.players(0).id());
    for (const auto& player : before.players())
        if (player.srcid() == 6001) request.add_exp_cards(player.id());
    // Without both cards the counts below would be meaningless.
    ASSERT_EQ(request.exp_cards_size(), 2);
    const auto answer = client.ask<wire::PlayerLevelRspMsg>(request);
    EXPECT_GT(answer.exp(), 0);
    EXPECT_EQ(state().players(0).exp(), answer.exp());
    EXPECT_EQ(state().players_size(), before.players_size() - 2);
    // The cards no longer exist, so the same request can't be paid twice.
    EXPECT_EQ(client.ask<wire::PlayerLevelRspMsg>(request).err_code(), errors::NoSuchPlayer);

    wire::PlayerAdditionGoodsReqMsg wear;
    auto& change = *wear.add_un_id_goods();
    change.set_player_id(before.players(0).id());
    change.set_up(before.equip_bag(0).id());
    change.set_down("");
    change.set_place(1);
    EXPECT_EQ(client.ask<wire::PlayerAdditionGoodsRspMsg>(wear).err_code(), 0);
    wire::UpdateLevelReqMsg strengthen;
    strengthen.add_uuids(before.equip_bag(0).id());
    strengthen.set_times(1);
    client.ask<wire::UpdateLevelRspMsg>(strengthen);
    // The level of worn equipment is stored twice, with the player and in the bag. Strengthening
    // has to update both.
    EXPECT_EQ(state().players(0).equips(0).level(), state().equip_bag(0).level());
}

// Limited euro is spread over all equipment, not spent on the first piece.
TEST_F(Economy, StrengtheningSpreadsLimitedEuro) {
    // Raises the account's level, so that money is the limit and not the level.
    server.order("for anna give 9000006 3500");
    server.visit([](Game& game) {
        auto& purse = *game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna")).mutable_prop_bag();
        // Sets the money directly: too little to bring either piece to the top.
        std::ranges::find(purse, goods::Euro, &wire::ItemInfo::id)->set_num(5000);
    });
    wire::UpdateLevelReqMsg strengthen;
    for (int piece : {0, 1}) strengthen.add_uuids(state().equip_bag(piece).id());
    strengthen.set_times(0);
    EXPECT_EQ(client.ask<wire::UpdateLevelRspMsg>(strengthen).err_code(), 0);
    const std::int32_t first = state().equip_bag(0).level(), second = state().equip_bag(1).level();
    EXPECT_GT(second, 1);
    // If all the money went into the first piece, the second would stay behind by many levels.
    // Taking turns leaves a difference of one at most.
    EXPECT_LE(first - second, 1);

    // The refusal names what the player can change, if anything. Euro is only missing if it would help.
    std::int32_t top = 0;
    server.visit([&, piece = state().equip_bag(0).srcid()](Game&) {
        top = EquipStrengthenConfig::instance().getConfig(piece)->levelMax;
    });
    // With one piece at the top the other still decides: at its low level money would help, at top
    // - 1 the account's level is in the way. Only if both are at the top is nothing left to do.
    // The first row spells out the pair types, from which the braces of the others are understood.
    for (const auto& [levels, refusal] : {std::pair(std::pair(first, top), errors::NoEuro),
                                          {{first, top - 1}, errors::NoEuro},
                                          {{top - 1, top}, errors::LevelTooLow},
                                          {{top, top}, errors::AtTheTop}}) {
        // The levels are written directly into the state, since reaching them by requests would
        // need the money that is missing.
        server.visit([&levels](Game& game) {
            auto& state = game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna"));
            state.mutable_equip_bag(0)->set_level(levels.first);
            state.mutable_equip_bag(1)->set_level(levels.second);
        });
        EXPECT_EQ(client.ask<wire::UpdateLevelRspMsg>(strengthen).err_code(), refusal) << levels.second;
    }
}

TEST_F(Economy, RefusesRefiningAtLowLevelAndNeedlessReset) {
    server.order("for anna give 9000002 1000000");
    server.visit([](Game& game) {
        auto& state = game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna"));
        // Turns the first piece into another kind, because the initial one might be refused for a
        // different reason than its level.
        state.mutable_equip_bag(0)->set_srcid(3051141);  // one that can be refined
        state.mutable_equip_bag(0)->set_level(5);
    });
    const std::string piece = state().equip_bag(0).id();
    wire::RefineLevelReqMsg refine;
    refine.add_uuids(piece);
    refine.set_times(1);
    refine.set_flag(0);
    EXPECT_EQ(client.ask<wire::RefineLevelRspMsg>(refine).err_code(), errors::LevelTooLow);
    wire::EquipResetReqMsg reset;
    reset.add_uuids(piece);
    EXPECT_NE(client.ask<wire::EquipResetRspMsg>(reset).err_code(), 0);  // nothing was refined
    // The refused reset must not take away the normal levels either.
    EXPECT_EQ(state().equip_bag(0).level(), 5);
}

TEST_F(Economy, RecyclingRefundsPlayersAndEquipment) {
    const auto before = state();
    const auto grow = [this](std::int32_t stars) {
        server.visit([stars](Game& game) {
            auto& state = game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna"));
            // The experience is what the recycling has to refund; the stars decide whether it is
            // allowed.
            state.mutable_players()->rbegin()->set_exp(700);
            state.mutable_players()->rbegin()->set_star(stars);
        });
    };
    wire::RecycleCardReqMsg players;
    players.add_uuids(before.players().rbegin()->id());
    grow(1);
    // A player with a star is refused. Without stars the same request succeeds.
    EXPECT_EQ(client.ask<wire::RecycleCardRspMsg>(players).err_code(), errors::Fault);
    grow(0);
    EXPECT_EQ(client.ask<wire::RecycleCardRspMsg>(players).err_code(), 0);
    EXPECT_EQ(client.ask<wire::RecycleCardRspMsg>(players).err_code(), errors::NoSuchPlayer);
    EXPECT_GT(held(goods::ContractGold), 0);
    // The 700 experience points come back as 700 euro on top of the initial million.
    EXPECT_EQ(held(goods::Euro), 1'000'700);
    // Players of the line-up can't be recycled, as they can't be sold.
    players.set_uuids(0, before.lineup().players(0));
    EXPECT_EQ(client.ask<wire::RecycleCardRspMsg>(players).err_code(), errors::InUse);
    wire::RecycleGoodsReqMsg pieces;
    pieces.add_equips(before.equip_bag(0).id());
    EXPECT_EQ(client.ask<wire::RecycleGoodsRspMsg>(pieces).err_code(), 0);
    EXPECT_GT(held(2000093), 0);

    // Refined endorsement cards have to be reset first.
    constexpr std::int32_t card = 3053001, material = 2000094;
    server.order(fmt::format("for anna give {} 1", card));
    const auto refine = [this](std::int32_t level) {
        server.visit([level](Game& game) {
            auto& state = game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna"));
            // The card given above is the last in the bag, so the end of the list is changed.
            state.mutable_ad_card_bag()->rbegin()->set_refine_level(level);
        });
    };
    refine(1);
    wire::RecycleGoodsReqMsg cards;
    cards.add_daiyans(state().ad_card_bag().rbegin()->id());
    EXPECT_EQ(client.ask<wire::RecycleGoodsRspMsg>(cards).err_code(), errors::Fault);
    refine(0);
    EXPECT_EQ(client.ask<wire::RecycleGoodsRspMsg>(cards).err_code(), 0);
    // The refused attempt paid nothing, so there is the material for one card.
    EXPECT_EQ(held(material), 1);
}

TEST_F(Economy, SponsorContractsPayWhenTheyEnd) {
    server.order("for anna give 9000006 9000");
    server.order("for anna give 5028 1");
    server.visit([](Game& game) {  // a team that can't lose
        auto& state = game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna"));
        for (auto& player : *state.mutable_players()) player.set_exp(50'000'000);
    });
    const auto cards = client.ask<wire::AdCardProcessRspMsg>(wire::AdCardProcessReqMsg()).infos();
    wire::AdCardFightReqMsg fight;
    fight.set_club_id(cards[1].club_id());
    // The sponsors open one after another: the second can't be challenged before the first is
    // beaten.
    EXPECT_EQ(client.ask<wire::AdCardFightRspMsg>(fight).err_code(), errors::NotReachedYet);
    fight.set_club_id(cards[0].club_id());
    wire::AdCardFightRspMsg match;
    // Even the strong team may end a match without a star, so it is repeated. An error ends the
    // loop as well, which would otherwise never stop.
    do match = client.ask<wire::AdCardFightRspMsg>(fight);
    while (match.err_code() == 0 && match.star_count() == 0);
    wire::BattleProcessReqMsg replay;
    replay.set_battle_id(match.battle_id());
    EXPECT_EQ(client.ask<wire::BattleProcessRspMsg>(replay).right_user().player_info_size(), 11);

    wire::AdCardRepresentReqMsg sign;
    sign.set_club_id(fight.club_id());
    sign.set_time_type(1);  // eight hours
    sign.set_player_id(5028);
    // The player given above is the last of the list. The request needs both his source id and his
    // unique id, and they must belong together.
    sign.set_player_str_id(state().players().rbegin()->id());
    EXPECT_EQ(client.ask<wire::AdCardRepresentRspMsg>(sign).err_code(), 0);
    wire::AdCardTakeRewardReqMsg take;
    take.set_club_id(fight.club_id());
    take.set_take_type(1);
    EXPECT_EQ(client.ask<wire::AdCardTakeRewardRspMsg>(take).err_code(), errors::NotEarnedYet);
    // Eight hours are 28800 seconds; one more puts the clock past the end of the contract.
    server.order("clock +28801");
    constexpr int piecesOfStar = 39900028;
    const int pieces = held(piecesOfStar);
    EXPECT_EQ(client.ask<wire::AdCardTakeRewardRspMsg>(take).err_code(), 0);
    EXPECT_EQ(held(piecesOfStar), pieces + 2) << "one for each four hours";
    EXPECT_EQ(client.ask<wire::AdCardProcessRspMsg>(wire::AdCardProcessReqMsg()).infos(1).state(), 0);

    // A player can't sign with a second sponsor before the first contract is paid out.
    EXPECT_EQ(client.ask<wire::AdCardRepresentRspMsg>(sign).err_code(), 0);
    server.order("clock +28801");
    server.visit([](Game& game) {
        // Opens the second sponsor without a match. The refusal below can then only come from the
        // player, whose first contract has ended but isn't paid out.
        game.part<wire::AdCardProcessRspMsg>(*game.accounts.byName("anna")).mutable_infos(1)->set_state(SponsorFree);
    });
    sign.set_club_id(cards[1].club_id());
    EXPECT_EQ(client.ask<wire::AdCardRepresentRspMsg>(sign).err_code(), errors::InUse);
}
