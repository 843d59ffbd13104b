/*
 * Checks the transfer market and the fight ranking, two models that keep what the server last sent
 * and decide from it whether a call needs another message. Answers are fed in by serverSends(),
 * and the size of asked shows whether a request was sent.
 */
#include "data/ModelTest.h"
#include "data/bags/BagData.h"
#include "data/league/RankBoardData.h"
#include "data/league/TransferData.h"

#include "match.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;

struct LeagueModelsTest : ModelTest {
    BagData bags;
};

TEST_F(LeagueModelsTest, TransferOffersCostMoneyOnlyIfAccepted) {
    TransferData market;
    std::vector<Outcome> ended;
    const Done done = [&](Outcome outcome) { ended.push_back(outcome); };
    market.refresh(done);
    serverSends<wire::TransfeInfoRspMsg>("refresh_count: 0");
    // Ends without an answer from the server: the free refresh is used, and the bag holds no
    // transfer gold yet.
    market.refresh(done);
    EXPECT_THAT(ended, ElementsAre(Outcome::success(), Outcome::refusal())) << "only the first refresh is free";

    bags.gain(GoodsKind::Base, goods::TransferGold, 100);
    market.requestInfo();
    serverSends<wire::TransfeInfoRspMsg>("refresh_count: 1 shop_info { grid: 1 } shop_info { grid: 2 }");
    market.offer(1, 30);
    market.offer(2, 40);
    serverSends<wire::TransfeOfferRspMsg>("grid: 1 gold: 30");
    // The answer with a cool_time is the refusal. Its 40 gold stay in the bag, so 100 - 30 = 70
    // remain.
    serverSends<wire::TransfeOfferRspMsg>("grid: 2 gold: 40 cool_time: 3600000");
    EXPECT_EQ(bags.propBag.getItemNum(goods::TransferGold), 70u);
    EXPECT_EQ(market.info()->shop_info(0).statu(), TransferData::Agreed);
    EXPECT_EQ(market.info()->shop_info(1).statu(), TransferData::Refused);
    // Reopening changes the refused offer, while the agreed one stays as it is.
    market.reopen(1);
    market.reopen(2);
    EXPECT_EQ(market.info()->shop_info(0).statu(), TransferData::Agreed);
    EXPECT_EQ(market.info()->shop_info(1).statu(), TransferData::Open);
}

TEST_F(LeagueModelsTest, RankingsAreRequestedOnceUntilTheyExpire) {
    RankBoardData ranks;
    ranks.loadFightRanks();
    serverSends<wire::FightingCapacityRankRspMsg>("user_ranks { rank: 1 }");
    const auto sent = asked.size();
    bool ready = false;
    // The callback must run inside the call, since no answer follows.
    ranks.loadFightRanks([&](Outcome) { ready = true; });
    EXPECT_TRUE(ready);
    EXPECT_EQ(asked.size(), sent);
    ranks.expireAll();
    EXPECT_EQ(ranks.fightRanks(), nullptr);
}

}  // namespace
}  // namespace korvale
