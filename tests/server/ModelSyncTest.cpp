/*
 * Lets the client's data models act on a real server and then compares both views of the same
 * account. SetUp loads the tables, connects, logs in and builds the session from the server's
 * state; after that, a test triggers a model's request, steps the frames until its outcome arrives
 * and asks the server for its state again. Goods are compared as differences by id, and players as
 * lines of text with their growth and gear. The richer fixture prepares an account for squad
 * changes, which are tried one by one and then at random with disturbed answers.
 */
#include "data/PrintOutcome.h"
#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/badges/CounterManager.h"
#include "data/bags/BagData.h"
#include "data/bags/EquipResultTips.h"
#include "data/club/UnionData.h"
#include "data/league/TransferData.h"
#include "data/session/Session.h"
#include "data/shop/ScoutData.h"
#include "data/shop/ShopData.h"
#include "data/social/FriendData.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/squad/Outfits.h"
#include "data/squad/PlayerGrowth.h"
#include "data/squad/PlayerMessages.h"
#include "data/squad/Recycling.h"
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "data/tasks/TaskData.h"
#include "data/user/UserData.h"
#include "engine/TimerManager.h"
#include "protocol/TestServer.h"
#include "sdk/GameSDK.h"
#include "server/TestClient.h"
#include "server/world/Game.h"

#include "account.pb.h"
#include "club.pb.h"
#include "match.pb.h"
#include "shop.pb.h"
#include "team.pb.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <array>
#include <random>
#include <set>
#include <thread>
#include <utility>

namespace korvale {
namespace {

// Runs the client's models against the server. Both update the account by their own rules, and must agree.
class ModelSyncTest : public WireTest {
protected:
    // The order matters: the models look things up in the tables, the login needs the connection,
    // and the session is built from the answer to the entry request, which follows the login.
    void SetUp() override {
        ConfigLoader().loadAll(tablesInFolder(std::filesystem::path(rt::sourceFolder()) / "configs"),
                               [](const std::string&) {});
        frames.setRate(1000);
        server.order("clock 2024-05-01T12:00:00");  // at this time, bots have already donated to their clubs
        sockets.connect("127.0.0.1", server.port());
        ASSERT_TRUE(until([&] { return sockets.socket().connected(); }));
        wire::LoginReqMsg login;
        // Logs in over the account check first and passes on the account it returns. If the check
        // gives none, the session is empty.
        login.set_session(server::TestClient::check(server, "anna", "secret").value("account", ""));
        login.set_platform("test");
        login.set_zone(1);
        ask<wire::LoginRspMsg>(login);
        session.emplace(ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()));
    }

    // Steps the frames until the condition holds and tells whether it did. Answers are handled
    // while stepping, so a test must wait this way instead of blocking.
    template <class F>
    bool until(F holds) {
        return rt::stepUntil(frames, holds);
    }
    template <class Answer>
    Answer ask(const Message& request) {
        // Stays empty until the callback runs, which tells a missing answer from one with default
        // values. A missing answer throws, since the caller can't go on without it.
        std::optional<Answer> told;
        net.call(scope, request, [&](const Answer& answer) { told = answer; });
        if (!until([&] { return told.has_value(); })) throw std::runtime_error("no " + Answer::descriptor()->name());
        return *told;
    }
    // Sends a model's request and waits for its outcome.
    template <class F>
    Outcome outcomeOf(F act) {
        // The action gets a callback that stores the outcome. If it is never called, noAnswer is
        // returned, and a comparison with success fails instead of hanging.
        std::optional<Outcome> outcome;
        act([&](Outcome result) { outcome = result; });
        until([&] { return outcome.has_value(); });
        return outcome.value_or(Outcome::noAnswer());
    }

    using Counts = std::map<std::int32_t, std::int64_t>;
    // The goods that the client has in excess of the server's state, by id.
    Counts difference() {
        // Server goods are subtracted and client goods added, so agreement leaves zeros, which are
        // erased at the end. If the server has 5 of an item and the client 7, the entry is 2; if
        // the client has only 3, it is -2. An empty map therefore means that both agree.
        Counts counts;
        const auto state = ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg());
        for (const auto* bag : {&state.prop_bag(), &state.item_bag(), &state.player_chip_bag()})
            for (const wire::ItemInfo& item : *bag) counts[item.id()] -= item.num();
        // Players have no number of their own and count as one each, under the id of their table
        // entry.
        for (const wire::Player& player : state.players()) --counts[player.srcid()];

        const BagData& bags = BagData::instance();
        for (const GoodsBag* bag :
             std::initializer_list<const GoodsBag*>{&bags.propBag, &bags.itemBag, &bags.playerChipBag})
            for (const GoodsInfo& goods : bag->items()) counts[goods.srcID] += goods.num;
        // The server keeps experience cards among the players, while the client has a list for
        // each, so both lists are needed to balance the server's one.
        for (const auto* players : {&FormationData::instance().players(), &FormationData::instance().expCards()})
            for (const PlayerPtr& player : *players) ++counts[player->srcID];
        std::erase_if(counts, [](const auto& entry) { return entry.second == 0; });
        return counts;
    }

    // Members are destroyed in reverse order, so the session goes first and the server last.
    server::Server server;
    GameTables tables;
    TimerManager timers{clock};
    GameSDK sdk{"windows"};
    // Optional because it can be built only after the login in SetUp has given it the account's
    // state.
    std::optional<Session> session;
};

TEST_F(ModelSyncTest, ClientAndServerAgreeAfterPurchasesAndGifts) {
    // Gives the account a payment and goods before the purchases, so that the rows below can be
    // paid for.
    server.order("for anna pay 4");
    server.order("for anna give 9000006 2000");
    server.order("for anna give 9000016 200000");
    // The shop has to be loaded before its goods can be read, so the purchase starts in the
    // callback of the load. It takes the first goods on offer, and only the purchase reports to
    // the caller.
    const auto buy = [](ShopType type, std::int32_t count) {
        return [type, count](Done done) {
            ShopData::instance().loadShop(type, [=](Outcome) {
                ShopData::instance().buy(type, ShopData::instance().getShop(type)->goods.front().id, count, done);
            });
        };
    };
    // Drops the second argument of the scout's callback, so that the action fits the same shape as
    // the others.
    const auto scout = [](ScoutData::Scout kind) {
        return
            [kind](Done done) { ScoutData::instance().scout(kind, [done](Outcome outcome, auto&) { done(outcome); }); };
    };
    struct Row {
        const char* what;
        std::function<void(Done)> act;
    };
    auto& activities = ActivityData::instance();
    auto& timed = TimedActivities::instance();
    // Rows run in this order on one account and build on each other: the fund is bought before its
    // step is taken, and the same scout is first free and then costs a ticket.
    for (const Row& row : {
             Row{"an offer whose price rises", buy(ShopType::C_NORMAL, 6)},
             Row{"an offer of the ordinary shop", buy(ShopType::NORMAL, 1)},
             Row{"a player of the market", buy(ShopType::C_CONTRACT, 1)},
             Row{"a free scout", scout(ScoutData::SCOUT_TYPE_1)},
             Row{"a scout for a ticket", scout(ScoutData::SCOUT_TYPE_1)},
             Row{"a scout for diamonds", scout(ScoutData::SCOUT_TYPE_4)},
             Row{"a level gift", [&](Done done) { activities.takeLevelGift(5, done); }},
             Row{"a red envelope", [&](Done done) { activities.robRedEnvelopes(done); }},
             Row{"the fund", [&](Done done) { timed.buyFund(done); }},
             Row{"a step of the fund", [&](Done done) { timed.takeFund(1, done); }},
             Row{"a turn of the wheel", [&](Done done) { timed.buyDial(done); }},
             Row{"the first payment's gift", [](Done done) { FirstPayData::instance().takeGift(done); }},
             Row{"the calendar", [](Done done) { SignData::instance().sign(1, done); }},
             Row{"a better formation", [](Done done) { FormationData::instance().upgradeFormation(442, done); }},
         }) {
        // Asks for the timed activities anew before each row, as a previous row may have changed
        // them.
        timed.requestAll();
        EXPECT_EQ(outcomeOf(row.act), Outcome::success()) << row.what;
        // Checked after each row and not just at the end, so that a failure names the action that
        // caused it.
        EXPECT_THAT(difference(), testing::IsEmpty()) << row.what;
    }

    EXPECT_EQ(outcomeOf([](Done done) { TaskData::instance().load(done); }), Outcome::success());
    const auto& daily = TaskData::instance().tasks(TaskInfo::TYPE_DAILY);
    // The projection turns the shared pointer into a reference, so that isComplete can be applied
    // to it. Some daily task must already be complete through the actions above.
    const auto done = std::ranges::find_if(
        daily, &TaskInfo::isComplete, [](const TaskPtr& t) -> auto& { return *t; });
    ASSERT_NE(done, daily.end());
    // The capture reads the iterator found above, whereas the parameter of the same name is the
    // callback.
    EXPECT_EQ(outcomeOf([task = *done](Done done) { TaskData::instance().takeReward(task, done); }),
              Outcome::success());

    wire::ClubApplyReqMsg apply;
    // Applies to the first club in the list; the account needs a club before it can donate.
    apply.set_club_id(ask<wire::ClubApplyListRspMsg>(wire::ClubApplyListReqMsg()).clubs(0).club_id());
    apply.set_action_type(1);
    ask<wire::ClubApplyRspMsg>(apply);
    // The answer to the application isn't enough: the client's own entry in the club must have
    // arrived before donations and their contribution can be checked.
    ASSERT_TRUE(until([] { return UnionData::instance().self() != nullptr; }));
    EXPECT_EQ(outcomeOf([](Done done) { UnionData::instance().donate(2, done); }), Outcome::success());
    EXPECT_EQ(outcomeOf([](Done done) { UnionData::instance().takeContributionAward(30, done); }), Outcome::success());
    EXPECT_THAT(difference(), testing::IsEmpty());
    // The contribution is compared as a fixed sum, because difference() counts only goods and
    // players.
    EXPECT_EQ(UnionData::instance().self()->contribution, 600);
}

class RichModelSyncTest : public ModelSyncTest {
protected:
    // Prepares the account before the base class logs in, so that the client gets the result with
    // its first state. Done after the login, the direct changes to the state would exist on the
    // server alone.
    void SetUp() override {
        server.order("for anna rich");
        // Each gift is an id and a number, appended to the same order.
        for (const char* gift :
             {"2000057 9000", "2000058 9000", "6001 2", "9010 9", "9020 9", "9030 9", "9040 9", "9050 9"})
            server.order(std::string("quietly for anna give ") + gift);
        server.visit([](server::Game& game) {  // makes one player ready to evolve
            auto& state = game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna"));
            state.mutable_bag_limits()->set_player(5000);  // a reset refunds experience as cards
            auto& players = *state.mutable_players();
            // Searches for a player of quality 5 with a famous value who hasn't evolved yet. The
            // result is used without a check, so the rich account must contain one.
            wire::Player& ready = *std::ranges::find_if(players, [](const wire::Player& player) {
                const auto* info = PlayerConfig::instance().getPlayerConfig(player.srcid());
                return info->quality == 5 && info->famous > 0 && player.evolve() == 0;
            });
            // Star, stage and experience are raised together, so that the row for the evolution
            // finds somebody without taking the steps before it.
            ready.set_star(5);
            ready.set_stage(3);
            ready.set_exp(500'000'000);
        });
        ModelSyncTest::SetUp();
    }

    // Returns false if no player can take this step.
    static bool growAnybody(GrowthStep step, const Done& done) {
        // Takes the first player who has no obstacle and enough materials. The rules come from the
        // client, so a step that they allow and the server refuses shows up as a failed row.
        for (const PlayerPtr& player : FormationData::instance().players()) {
            if (GrowthRules::obstacle(step, *player)) continue;
            // A breakthrough is only tried with somebody who has evolved, which is why the
            // evolution comes earlier in the table of actions.
            if (step == GrowthStep::Surmount && player->evolve == 0) continue;
            std::vector<PlayerPtr> materials = GrowthRules::materials(step, *player);
            // For a level, one material is enough; the other steps name their number of players in
            // the rules.
            const auto needed = step == GrowthStep::Level ? 1 : std::size_t(GrowthRules::needs(step, *player).players);
            if (materials.size() < needed) continue;
            // Hands over exactly the number needed: with two needed and five candidates, the first
            // two are used and the rest stay.
            materials.resize(needed);
            PlayerGrowth::instance().take(step, player, materials, done);
            return true;
        }
        // The callback hasn't been called here, so the caller must finish the action itself.
        return false;
    }

    // Growth and gear of all players, as the client and as the server know them.
    std::pair<std::set<std::string>, std::set<std::string>> players() {
        // Sets make the comparison independent of the order in which each side lists its players.
        std::set<std::string> own, told;
        for (const PlayerPtr& player : FormationData::instance().players()) {
            std::string line =
                fmt::format("{} {} {} {} {}", player->id, player->rawExp, player->star, player->stage, player->evolve);
            // An empty place is written as a dash, so a piece in the wrong place makes the lines
            // differ.
            for (const auto& equip : player->equips) line += equip ? " " + equip->id : " -";
            for (const auto& card : player->cards) line += card ? " " + card->id : " -";
            own.insert(line);
        }
        const auto state = ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg());
        for (const wire::Player& player : state.players()) {
            // Position 0 marks the entries that the client keeps as experience cards, outside its
            // players.
            if (PlayerConfig::instance().getPlayerConfig(player.srcid())->pos == 0) continue;
            std::string line = fmt::format("{} {} {} {} {}", player.id(), player.exp(), player.star(), player.stage(),
                                           player.evolve());
            // The server lists worn pieces with their place, so each place is looked up by number.
            // With a single piece e7 at place 2, the four places from 1 give " - e7 - -", the same
            // text as on the client's side.
            const auto wear = [&](const auto& worn, int first, int places) {
                for (int place = first; place < first + places; ++place) {
                    const auto at = std::ranges::find(worn, place, &wire::AdditionInfo::pos);
                    line += at == worn.end() ? " -" : " " + at->id();
                }
            };
            wear(player.equips(), 1, 4);
            // Equipment is counted from 1, cards from 0.
            wear(player.ad_cards(), 0, 2);
            told.insert(line);
        }
        return {own, told};
    }
};

TEST_F(RichModelSyncTest, ClientAndServerAgreeAfterSquadChanges) {
    // Reports a missing candidate as a failure of its own and still calls the callback, so that
    // the test doesn't wait for a request that was never sent.
    const auto grow = [](GrowthStep step) {
        return [step](Done done) {
            if (growAnybody(step, done)) return;
            ADD_FAILURE() << "no player can take step " << int(step);
            done(Outcome::refusal());
        };
    };
    // A function and not a value, because the lineup may be another one when a later row runs.
    const auto first = [] { return FormationData::instance().lineup().players.front(); };
    // Leaves at most one player outside the lineup who hasn't evolved: with stars if grown is
    // true, without them otherwise. The list may be empty, in which case at(0) in the rows below
    // throws.
    const auto free = [](bool grown) {
        std::vector<PlayerPtr> players = FormationData::instance().freePlayers();
        std::erase_if(players, [&](auto& player) { return player->evolve > 0 || (player->star > 0) != grown; });
        players.resize(std::min<std::size_t>(players.size(), 1));
        return players;
    };
    const auto bid = [](Done done) {
        // Uses the first offer that is still open, so the market must have been requested by an
        // earlier row. The bid stays 10 below the maximum price.
        const auto& offers = TransferData::instance().info()->shop_info();
        const auto open = std::ranges::find(offers, TransferData::Open, &wire::TransfeShopMsg::statu);
        TransferData::instance().offer(open->grid(), open->max_price() - 10, done);
    };
    struct Row {
        const char* what;
        std::function<void(Done)> act;
        // Rows that are meant to fail set this to 0. Even then the request itself succeeds; what
        // fails is the attempt, and both sides must agree on what it cost.
        int luck = 100;
    };
    for (const Row& row : {
             Row{"a level", grow(GrowthStep::Level)},
             Row{"a star", grow(GrowthStep::Star)},
             Row{"a star that fails", grow(GrowthStep::Star), 0},
             Row{"a stage", grow(GrowthStep::Stage)},
             Row{"an evolution", grow(GrowthStep::Evolve)},
             Row{"a breakthrough", grow(GrowthStep::Surmount)},
             Row{"shoes taken off",
                 [&](Done done) {
                     // The three values are the place, the piece to put on and the piece to take
                     // off; an empty id puts nothing on.
                     Outfits::instance().change(Outfits::Kind::Equip, first(), {4, "", first()->getEquipAt(4)->id},
                                                done);
                 }},
             Row{"the best equipment",
                 [&](Done done) {
                     Outfits::instance().changeAll(Outfits::Kind::Equip, first(),
                                                   Outfits::best(*first(), Outfits::Kind::Equip), done);
                 }},
             Row{"another one's card",
                 [&](Done done) {
                     // Moves a card between two players: the one worn by the last man goes to the
                     // second place of the first man, whose own card there comes off.
                     const PlayerPtr other = FormationData::instance().lineup().players.back();
                     Outfits::instance().change(Outfits::Kind::AdCard, first(),
                                                {1, other->cards[0]->id, first()->cards[1]->id}, done);
                 }},
             Row{"a player who leaves", [&](Done done) { Recycling::instance().recycle(free(false), done); }},
             Row{"somebody who plays in the super league alone",
                 [&](Done done) {
                     // Puts a free player with stars in the place of the first man with the same
                     // position, which keeps the formation valid. The last argument sets the
                     // lineup apart from the ordinary one.
                     FormationData& squad = FormationData::instance();
                     const PlayerPtr player = free(true).at(0);
                     auto eleven = squad.lineup().players;
                     *std::ranges::find(eleven, player->config.pos, [](auto& each) { return each->config.pos; }) =
                         player;
                     squad.changeLineup(eleven, {}, squad.lineup().formID, done, true);
                 }},
             Row{"a player who begins anew", [&](Done done) { Recycling::instance().retrain(free(true).at(0), done); }},
             Row{"the market", [](Done done) { TransferData::instance().requestInfo(done); }},
             Row{"new offers", [](Done done) { TransferData::instance().refresh(done); }},
             Row{"a bid", bid},
             Row{"a bid that fails", bid, 0},
         }) {
        // Set for each row, so that the 0 of a failing row doesn't carry over to the next.
        server.order(fmt::format("luck {}", row.luck));
        EXPECT_EQ(outcomeOf(row.act), Outcome::success()) << row.what;
        EXPECT_THAT(difference(), testing::IsEmpty()) << row.what;
        // Goods alone wouldn't show a piece worn by the wrong player or a step that only one side
        // has counted.
        const auto [own, told] = players();
        EXPECT_EQ(own, told) << row.what;
    }
}

// A strengthened card may be better than a new one of a higher grade.
TEST_F(RichModelSyncTest, BestCardsAreChosenByThePlayersPower) {
    using Kind = Outfits::Kind;
    const PlayerPtr player = FormationData::instance().lineup().players.front();
    // The power of the whole lineup, computed anew at each call, so that it can be compared before
    // and after the change.
    const auto power = [&] { return FormationData::instance().lineup().fightPower(); };
    const auto wearBest = [&] {
        const auto changes = Outfits::best(*player, Kind::AdCard);
        return outcomeOf([&](Done done) { Outfits::instance().changeAll(Kind::AdCard, player, changes, done); });
    };
    constexpr std::int32_t common = 3052003, rare = 3054003, level = 50;
    server.order(fmt::format("quietly for anna give {} 2", common));
    server.order(fmt::format("quietly for anna give {} 2", rare));
    const auto& bag = BagData::instance().adCardBag;
    // Copies the free cards and drops those with other ids; the bag itself stays as it is.
    const auto free = [&](std::int32_t id) {
        auto cards = bag.getFree();
        std::erase_if(cards, [id](const auto& card) { return card->srcID != id; });
        return cards;
    };
    // The gifts reach the client as messages after the login, so their arrival has to be awaited.
    // Two of each would fill both places with either kind.
    ASSERT_TRUE(until([&] { return free(common).size() >= 2 && free(rare).size() >= 2; }));
    // Levels are set in the client's models only. With all cards in the bag at 1 and a single
    // common one at 50, the trained card must be chosen although its grade is lower.
    for (const auto& card : bag.items()) card->level = 1;
    const auto trained = free(common).front();
    trained->level = level;

    const std::int32_t before = power();
    EXPECT_TRUE(Outfits::hasBetter(*player, Kind::AdCard, 0));
    EXPECT_TRUE(wearBest().succeeded());
    EXPECT_GT(power(), before);
    // Tells the trained card from its untrained twin, which has the same source id.
    EXPECT_TRUE(player->wears(*trained));
    EXPECT_THAT(Outfits::best(*player, Kind::AdCard), testing::IsEmpty());  // equal cards stay in the bag
    for (const std::int32_t place : {0, 1}) EXPECT_FALSE(Outfits::hasBetter(*player, Kind::AdCard, place)) << place;
}

TEST_F(RichModelSyncTest, RankedPlayerHasThePowerOfHisCard) {
    const auto rank = ask<wire::PlayerRankRspMsg>(wire::PlayerRankReqMsg()).self_player_rank();
    FormationData& squad = FormationData::instance();
    const auto power = [&](const PlayerPtr& player) {
        return FightCapacityUtil::playerFightPower(*player, squad.lineup());
    };
    // Finds the strongest player by the client's own formula, with the current lineup taken into
    // account; the server must have ranked the same one.
    const PlayerPtr best = *std::ranges::max_element(squad.players(), {}, power);
    EXPECT_EQ(rank.fight(), power(best));
    EXPECT_EQ(rank.rank_players().id(), best->id);
    // Builds a player from the ranking's message, as when somebody looks at another one's card.
    // Gear and card values must survive the way through the message.
    const PlayerPtr shown = readPlayer(rank.rank_players());
    EXPECT_EQ(shown->equipProp(), best->equipProp());
    EXPECT_EQ(shown->cardBaseProp(), best->cardBaseProp());
}

// A fifth of the answers is refused, lost or late.
TEST_F(RichModelSyncTest, ClientAndServerAgreeAfterRandomActionsAndErrors) {
    // The fixed seed repeats the same sequence of numbers. With 300 moves and a check after each
    // 50, the states are compared six times.
    constexpr int moves = 300, checkedEach = 50, seed = 33;
    std::mt19937 dice(seed);
    // Uses the remainder instead of a distribution, whose results may differ between standard
    // libraries. The count must not be 0.
    const auto below = [&dice](std::size_t count) { return dice() % count; };
    const auto anybody = [&] {
        const auto& players = FormationData::instance().players();
        return players[below(players.size())];
    };
    const auto anyPiece = [&] {
        const auto& pieces = BagData::instance().playerEquipBag.items();
        return EquipResultTips::Ids{pieces[below(pieces.size())]->id};
    };
    using Equip = EquipResultTips;
    // The descriptor names the request that the action sends, so that an error can be ordered for
    // exactly that command.
    struct Move {
        const google::protobuf::Descriptor* request;
        std::function<void(const Done&)> act;
    };
    const Move all[]{
        {wire::TransfeRefreshReqMsg::descriptor(), [](auto& done) { TransferData::instance().refresh(done); }},
        {wire::TransfeOfferReqMsg::descriptor(),
         [&](auto& done) {
             const wire::TransfeInfoRspMsg* market = TransferData::instance().info();
             // Without the market's data there is nothing to bid for, so the first such move only
             // requests it.
             if (!market) return TransferData::instance().requestInfo(done);
             const auto& offer = market->shop_info(int(below(std::size_t(market->shop_info_size()))));
             TransferData::instance().offer(offer.grid(), offer.max_price() - 10, done);
         }},
        {wire::UpdateLevelReqMsg::descriptor(),
         [&](auto& done) {
             Equip::instance().requestStrengthen(Equip::Gear::Equip, below(2) ? 1 : 5, anyPiece(), done);
         }},
        {wire::RefineLevelReqMsg::descriptor(),
         [&](auto& done) { Equip::instance().requestRefine(Equip::Gear::Equip, 1, anyPiece(), done); }},
        {wire::PlayerAdditionGoodsReqMsg::descriptor(),
         [&](auto& done) {
             const PlayerPtr player = anybody();
             const auto place = std::int32_t(below(4)) + 1;
             const auto choices = Outfits::choices(*player, Outfits::Kind::Equip, place);
             const GearPiece worn = Outfits::worn(*player, Outfits::Kind::Equip, place);
             // Takes the piece off in one of three cases, and also if there is nothing to choose
             // from; otherwise a random choice is put on. Place and worn piece are read at this
             // moment, since earlier moves may have changed them.
             const std::string up = choices.empty() || below(3) == 0 ? "" : choices[below(choices.size())].id();
             Outfits::instance().change(Outfits::Kind::Equip, player, {place, up, worn ? worn.id() : ""}, done);
         }},
        {wire::ScoutReqMsg::descriptor(),
         [&](auto& done) {
             const auto scout = ScoutData::scouts[below(ScoutData::scouts.size())];
             ScoutData::instance().scout(scout, [done](Outcome outcome, auto&) { done(outcome); });
         }},
        {wire::PlayerLevelReqMsg::descriptor(),
         [](auto& done) {
             // Having no candidate is no failure here, unlike in the fixed rows: the move ends at
             // once with a refusal and the next one follows.
             if (!growAnybody(GrowthStep::Level, done)) done(Outcome::refusal());
         }},
        {wire::PlayerStarReqMsg::descriptor(),
         [](auto& done) {
             if (!growAnybody(GrowthStep::Star, done)) done(Outcome::refusal());
         }},
        {wire::PlayerStageReqMsg::descriptor(),
         [](auto& done) {
             if (!growAnybody(GrowthStep::Stage, done)) done(Outcome::refusal());
         }},
    };
    // Moves the clock on by 50 ms at each step until the condition holds or the given time is
    // over. 40 seconds thus take at most about 800 steps, which lets timeouts expire without
    // waiting for them.
    const auto pass = [this](rt::Millis time, const auto& holds) {  // simulated time, 1000 times as fast
        const rt::Nanos end = clock.now() + time;
        until([&] {
            clock.leap += rt::Millis{50};
            return holds() || clock.now() > end;
        });
    };

    for (int i = 1; i <= moves; ++i) {
        const Move& move = all[below(std::size(all))];
        const bool bad = below(5) == 0;
        if (bad) {
            const int command = CommandTable::requestIds(*move.request).front();
            const auto kind = below(3);
            // The three kinds share one index into both arrays: kind 0 refuses the answer with the
            // number 101, kind 1 drops it and needs no value, kind 2 delays it by 50.
            server.order(fmt::format("once {} {} {}", std::array{"refuse", "drop", "delay"}[kind], command,
                                     std::array{"101", "", "50"}[kind]));
        }
        // Shared, because the callback holds its own copy and so never refers to a variable of a
        // past round.
        const auto ended = std::make_shared<bool>(false);
        move.act([ended](Outcome) { *ended = true; });
        const auto hasEnded = [ended] { return *ended; };
        // On a busy machine, the server needs more than the simulated time for the account snapshot.
        if (bad) pass(rt::Millis{40'000}, hasEnded);
        // A lost answer must still end the action, or the game would wait forever; this is checked
        // for disturbed and ordinary moves alike.
        ASSERT_TRUE(until(hasEnded)) << i << ' ' << move.request->name();
        if (i % checkedEach != 0) continue;
        // Real time, unlike the simulated time in the next line, so that the server can get on
        // with its work.
        std::this_thread::sleep_for(rt::Millis{60});
        // The condition never holds, so the full 20 seconds pass, and timers that are due in them
        // run before the comparison.
        pass(rt::Millis{20'000}, [] { return false; });
        // Asks the server again at each step, which gives the client time to catch up. The result
        // is ignored here because the next line fails with the goods that differ.
        until([this] { return difference().empty(); });
        EXPECT_THAT(difference(), testing::IsEmpty()) << i;
        const auto [own, told] = players();
        EXPECT_EQ(own, told) << i;
    }
}

// The main screen of a new account shows these badges.
TEST_F(ModelSyncTest, NewAccountHasBadges) {
    // Only the request for the gifts is awaited; the other four go out before it. No gifts are
    // ordered for the account, so the badges stem from what a new one is given.
    CounterManager badges;
    FriendData::instance().requestApplyList();
    SignData::instance().requestSignList();
    ActivityData::instance().requestSevenDay();
    ActivityData::instance().requestActivityList();
    EXPECT_EQ(outcomeOf([](Done done) { ActivityData::instance().requestGifts(done); }), Outcome::success());
    for (const Badge badge : {Badge::SCOUT, Badge::BAG, Badge::DAILY_SIGN, Badge::SEVEN_DAY, Badge::FRIEND_APPLY,
                              Badge::ACTIVITY_ROB_REDBAG, Badge::ACTIVITY_VIPLV_GIFT})
        EXPECT_TRUE(badges.hasTip(badge)) << int(badge);
}

}  // namespace
}  // namespace korvale
