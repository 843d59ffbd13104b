/*
 * Takes one sponsor contract from locked through free, running and over back to free. Answers are
 * fed in by serverSends(), so a state results from the loaded table, the latest messages and the
 * clock, which the test moves itself. The stamina paid and the busy player are checked along the
 * way.
 */
#include "data/ModelTest.h"
#include "data/bags/BagData.h"
#include "data/league/EndorsementData.h"
#include "data/squad/PlayerInfo.h"
#include "data/user/ServerClock.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;

struct EndorsementDataTest : ModelTest {};

TEST_F(EndorsementDataTest, SponsorContractsExpire) {
    // Holds the equals sign, the quotes and the trailing space too, so it can directly follow an
    // attribute name in the format string below.
    const std::string price = R"(='[{"id":9000013,"count":4}]' )";
    std::string rows;
    // The ids aren't sorted, yet the states below begin with sponsor 1.
    for (const char* id : {"2", "1", "3"})
        rows += fmt::format("<a adCardId='{}' firstTimeConsume{}secondTimeConsume{}thirdTimeConsume{}/>", id, price,
                            price, price);
    load(&AdCardMatchConfig::loadAdCardMatches, "adCardMatches", rows);
    load(&PlayerConfig::parseList, "playerses", "<p id='7' quality='5' place='1'/>");
    BagData bags;
    bags.gain(GoodsKind::Base, goods::Stamina, 10);
    EndorsementData endorsements;
    const auto states = [&] {
        std::vector<std::int32_t> all;
        for (const Sponsor& sponsor : endorsements.sponsors()) all.push_back(sponsor.state());
        return all;
    };
    EXPECT_THAT(states(), ElementsAre(SponsorLocked, SponsorLocked, SponsorLocked));

    endorsements.requestSponsors();
    // Club 9 has no row in the table, so there are still three states.
    serverSends<wire::AdCardProcessRspMsg>(
        "index: 0 count: 15 infos { club_id: 1 state: 1 } infos { club_id: 9 state: 1 }");
    EXPECT_THAT(states(), ElementsAre(SponsorFree, SponsorOpen, SponsorLocked));
    endorsements.represent(1, PlayerInfo(7, "a"), 0);
    // left_time is a moment on the server's clock, not a duration.
    serverSends<wire::AdCardRepresentRspMsg>(
        fmt::format("time_type: 60000 left_time: {}", ServerClock::time() + 60'000));
    EXPECT_THAT(states(), ElementsAre(SponsorRunning, SponsorOpen, SponsorLocked));
    EXPECT_EQ(bags.propBag.stamina(), 6);
    // No message arrives here: 61 s lead past the end after 60 s, and the state follows from the
    // time alone.
    clock.leap += std::chrono::seconds(61);
    EXPECT_THAT(states(), ElementsAre(SponsorOver, SponsorOpen, SponsorLocked));
    EXPECT_TRUE(endorsements.isBusy(7)) << "busy until the reward is taken";
    endorsements.takeReward(1, false);
    serverSends<wire::AdCardTakeRewardRspMsg>();
    EXPECT_THAT(states(), ElementsAre(SponsorFree, SponsorOpen, SponsorLocked));
    EXPECT_FALSE(endorsements.isBusy(7));
}

}  // namespace
}  // namespace korvale
