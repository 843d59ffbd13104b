/*
 * Checks line-up rules that need no answer from a server: substitutions in a match, the seating of
 * the bench, the bonds between players and the texts of a formation's levels. The fixture builds a
 * squad of sixteen from generated rows, with an empty session. Each test then loads the further
 * tables that it needs and calls the rule directly.
 */
#include "data/Account.h"
#include "modules/lineup/BenchSlots.h"
#include "modules/lineup/FetterView.h"
#include "modules/lineup/FormationUpgrade.h"
#include "modules/lineup/fight/Substitutions.h"

#include "account.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;
using Outcome = Substitutions::Outcome;

struct LineupRules : AccountTest {
    std::vector<PlayerPtr> squad;  // 0 to 10 on the field, then the bench: a forward and four midfielders

    void SetUp() override {
        AccountTest::SetUp();
        std::string rows;
        // The first eleven fill the slots of a 442 in order, and the last five are the bench.
        // Speed grows with the index, from 1000 to 2500, so squad[15] is the strongest substitute.
        const std::vector places{1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 4, 1, 2, 2, 2, 2};
        for (std::size_t i = 0; i < places.size(); ++i)
            rows += fmt::format("<p id='{}' quality='3' place='{}' speed='{}'/>", i + 1, places[i], 1000 + 100 * i);
        load(&PlayerConfig::parseList, "playerses", rows);
        session.emplace(wire::EnterGameRspMsg());
        // The config id is one higher than the index: squad[0] has config id 1 and player id "0".
        for (std::size_t i = 0; i < places.size(); ++i)
            squad.push_back(std::make_shared<PlayerInfo>(std::int32_t(i + 1), std::to_string(i)));
    }
    // The line-up is built anew for each call, so a match starts with all its substitutions.
    Substitutions match() const {
        LineupInfo lineup(LineupInfo::Kind::Main);
        lineup.formID = 442;
        std::copy_n(squad.begin(), 11, lineup.players.begin());
        lineup.benchPlayers.assign(squad.begin() + 11, squad.end());
        return Substitutions(lineup);
    }
};

TEST_F(LineupRules, AllowsThreeSubstitutionsAndNoReturn) {
    Substitutions match = this->match();
    EXPECT_EQ(match.bench().front().player, squad[15]) << "the strongest first";
    // A refused attempt costs nothing, as the three changes after it still succeed.
    EXPECT_EQ(match.substitute(squad[12], 0), Outcome::Impossible) << "a midfielder for a forward";
    EXPECT_EQ(match.substitute(squad[12], 2), Outcome::Changed);
    EXPECT_EQ(match.substitute(squad[13], 3), Outcome::Changed);
    EXPECT_EQ(match.substitute(squad[14], 4), Outcome::Changed);
    EXPECT_EQ(match.remaining(), 0);
    EXPECT_EQ(match.substitute(squad[15], 5), Outcome::NoneLeft);
    EXPECT_EQ(match.substitute(squad[15], 0), Outcome::NoneLeft) << "whatever the position";
    // Putting the original player back into slot 4 cancels that change and gives one substitution
    // back, even though none was left.
    EXPECT_EQ(match.substitute(squad[4], 4), Outcome::Changed) << "undone before it was confirmed";
    EXPECT_EQ(match.remaining(), 1);

    // Returns the changes made since the last confirmation, with in and out in matching order.
    // From then on they are final: squad[2] can't come back, and a second confirmation has nothing
    // to report.
    const Substitutions::Change change = match.confirm();
    EXPECT_THAT(change.in, ElementsAre(squad[12], squad[13]));
    EXPECT_THAT(change.out, ElementsAre(squad[2], squad[3]));
    EXPECT_EQ(match.remaining(), 1);
    EXPECT_EQ(match.substitute(squad[2], 4), Outcome::Impossible) << "already substituted";
    EXPECT_TRUE(match.confirm().in.empty());
}

TEST_F(LineupRules, NewBenchPlayersTakeTheTappedSlot) {
    // At level 15 the first two slots are open, and the third reports the level 25 that it waits
    // for.
    load(&FetterConfig::loadOpenConditions, "f",
         "<f count='1' level='1'/><f count='2' level='15'/><f count='3' level='25'/>");
    BenchSlots bench;
    // Brings the list to exactly four entries, so that empty slots compare as null pointers.
    const auto seated = [&] {
        std::vector<PlayerPtr> players;
        for (const BenchSlotData& slot : bench.slots(15, false)) players.push_back(slot.player);
        players.resize(4);
        return players;
    };
    bench.take({squad[0], squad[1]});
    EXPECT_EQ(bench.slots(15, false)[2].openLevel, 25);
    // The tapped slot 0 goes to the newcomer squad[5], while squad[1] keeps slot 1 although he is
    // now first in the list.
    bench.prefer(0);
    bench.take({squad[1], squad[5]});  // the new player is the last one in the line-up's bench
    EXPECT_THAT(seated(), ElementsAre(squad[5], squad[1], nullptr, nullptr));
    // No slot is tapped this time. squad[0] fills the gap that squad[5] leaves, and squad[1] stays
    // where he is again.
    bench.take({squad[1], squad[0]});
    EXPECT_THAT(seated(), ElementsAre(squad[0], squad[1], nullptr, nullptr));
}

TEST_F(LineupRules, BondsListMissingMembers) {
    load(&FetterConfig::loadFetters, "f",
         "<f id='1' groups='1-2-3' hitPlayers='1-2'/><f id='2' groups='1-4' hitPlayers='1'/>"
         "<f id='3' groups='1-5' hitPlayers='5'/>");
    // Player 1 is viewed in a line-up of 1 and 4. The first bond lacks 2 and 3, the second is
    // complete, and the third lists only player 5 in hitPlayers, so it is left out.
    const std::vector<FetterInfo> bonds = FetterInfo::of(1, std::array{1, 4});
    ASSERT_EQ(bonds.size(), 2U) << "the third gives him no bonus";
    EXPECT_THAT(bonds[0].missing, ElementsAre(2, 3));
    EXPECT_EQ(bonds[0].status, FetterInfo::Inactive);
    EXPECT_EQ(bonds[0].wants(), "还差2人");
    EXPECT_EQ(bonds[1].status, FetterInfo::Active);
}

TEST_F(LineupRules, FormationTextsShowTheNextLevel) {
    load(&FormationConfig::loadAdditions, "f",
         "<f id='352' level='1' shooting='0.03' pass='0.05' power='0.03' help='0.01' inter='0.01' steal='0.01' "
         "capacity='0.05' speed='0.03' mentality='0.29'/>"
         "<f id='352' level='14' shooting='0.5'/>");
    // Level 14 is the highest one loaded, and level 0 has no row at all. An addition of 0.01 is
    // shown as 1%.
    const FormationTexts first(352, 1), last(352, 14), none(352, 0);
    EXPECT_EQ(first.name.now, "初级阵型");
    EXPECT_EQ(first.additions[0].now, "扑救、拦截、断球  1%");
    EXPECT_EQ(last.name.next, "最大");
    EXPECT_EQ(last.additions[2].next, "最大");
    EXPECT_EQ(none.additions[0].now, "射门、传球、力量  0%") << "a formation that the club doesn't own";
}

}  // namespace
}  // namespace korvale
