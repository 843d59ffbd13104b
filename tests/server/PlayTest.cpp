/*
 * Plays through game requests with a test client and checks the replies together with what the
 * server has stored. The fixture logs in as anna and keeps the first game entry in `state`. That
 * copy doesn't follow later changes, so tests call enter() again and compare the two. To set up a
 * case they change the account's data directly through server.visit, or send commands such as
 * moving the clock through server.order. Founding a club is tested on a server of its own, because
 * an order has to come before the first login there.
 */
#include "data/ErrorCodes.h"
#include "data/Goods.h"
#include "data/league/ChallengeRules.h"
#include "data/tables/squad/FormationLayout.h"
#include "server/TestClient.h"
#include "server/world/Game.h"

#include "match.pb.h"
#include "shop.pb.h"
#include "team.pb.h"

#include <gtest/gtest.h>

using namespace korvale;
using namespace korvale::server;

namespace {

// One account that has entered the game.
class Play : public testing::Test {
protected:
    void SetUp() override {
        client.logIn("anna");
        state = enter();
    }
    wire::EnterGameRspMsg enter() { return client.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()); }

    // Looks only in prop_bag and takes the first entry with this id. Goods without an entry count
    // as 0.
    static int count(const wire::EnterGameRspMsg& state, int goods) {
        for (const auto& item : state.prop_bag())
            if (item.id() == goods) return item.num();
        return 0;
    }

    // Repeats the lineup from `state` as a save request. Tests spoil one detail of a fresh copy
    // each time, so a refusal can be traced to that detail.
    wire::FormationPlayerReqMsg lineup() const {
        wire::FormationPlayerReqMsg request;
        for (const auto& id : state.lineup().players()) request.add_player_ids()->set_player_id(id);
        request.set_formation_id(state.lineup().form_id());
        request.set_tactics_id(1);
        for (const auto& id : state.lineup().substitution_players()) request.add_fetter_player_ids(id);
        return request;
    }
    int save(const wire::FormationPlayerReqMsg& request) {
        return client.ask<wire::FormationPlayerRspMsg>(request).err_code();
    }

    // Must stand before `client`, which is built from it and, as the later member, is destroyed
    // first.
    Server server;
    TestClient client{server};
    wire::EnterGameRspMsg state;
};

}  // namespace

TEST_F(Play, NewAccountsCanFillEveryFormation) {
    ASSERT_EQ(state.lineup().players_size(), 11);
    server.visit([&](Game&) {
        std::vector<LineupCandidate> all;
        for (const auto& player : state.players())
            all.push_back({player.srcid(), PlayerConfig::instance().getPlayerConfig(player.srcid())->pos, 0});
        // More than the eleven in the lineup, so formations may also draw on players outside it.
        EXPECT_GE(all.size(), 18u);
        for (const auto& form : state.format()) EXPECT_TRUE(FormationLayout::canFillFormation(form.id(), {}, all, {}));
    });
}

TEST_F(Play, SavesOnlyValidLineups) {
    EXPECT_EQ(save(lineup()), 0);

    auto short_ = lineup();
    short_.mutable_player_ids()->RemoveLast();
    EXPECT_EQ(save(short_), errors::LineupIncomplete);

    auto twice = lineup();
    // Still eleven entries but only ten different players, so counting entries would not be
    // enough.
    twice.mutable_player_ids(1)->set_player_id(twice.player_ids(0).player_id());
    EXPECT_EQ(save(twice), errors::LineupIncomplete);

    auto keeperInFront = lineup();
    // The same eleven players in another order: a lineup can also be refused for who stands where.
    keeperInFront.mutable_player_ids()->SwapElements(0, 10);
    EXPECT_EQ(save(keeperInFront), errors::LineupIncomplete);

    auto strange = lineup();
    strange.mutable_player_ids(0)->set_player_id("nobody");
    EXPECT_EQ(save(strange), errors::NoSuchPlayer);

    auto swapped = lineup();
    // Unlike the swap of 0 and 10, this one is allowed. `state` still has the order from before
    // the save, so its second player must now come first.
    swapped.mutable_player_ids()->SwapElements(0, 1);
    EXPECT_EQ(save(swapped), 0);
    EXPECT_EQ(enter().lineup().players(0), state.lineup().players(1));
}

TEST_F(Play, UnaffordableUpgradeChangesNothing) {
    wire::FormationUpReqMsg up;
    up.set_formation_id(442);
    server.visit([](Game& game) {
        // A reference to the server's own data, not to the fixture's copy. With both bags empty,
        // nothing a new account starts with can pay for the upgrade.
        auto& state = game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna"));
        state.clear_item_bag();
        state.clear_prop_bag();
    });
    EXPECT_NE(client.ask<wire::FormationUpRspMsg>(up).err_code(), 0);
    EXPECT_EQ(enter().format(0).lv(), 1);
    server.visit([](Game& game) {
        auto& state = game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna"));
        for (const ConsumeVo& part : *FormationConfig::instance().getUpConsume(2)) {
            // Ids from 9000000 up go into prop_bag, lower ones into item_bag: 9000006 belongs in
            // the first, 2000081 in the second.
            auto& item = *(part.id >= 9000000 ? state.add_prop_bag() : state.add_item_bag());
            item.set_id(part.id);
            item.set_num(part.count);
        }
    });
    EXPECT_EQ(client.ask<wire::FormationUpRspMsg>(up).err_code(), 0);
    // The first upgrade has used up the goods, so a second one must fail and leave the level at 2.
    EXPECT_NE(client.ask<wire::FormationUpRspMsg>(up).err_code(), 0);
    EXPECT_EQ(enter().format(0).lv(), 2);
}

TEST_F(Play, CareerVictoryUnlocksTheNextClub) {
    const auto clubs = client.receive<wire::LeagueClubListRspMsg>();
    wire::ChallengeClubReqMsg request;
    request.set_league_id(clubs.league_clubs(0).league_id());
    request.set_club_id(clubs.league_clubs(0).club_id());
    const int exp = count(state, goods::UserExp);

    wire::ChallengeClubRspMsg result;
    do {  // the first opponent is weak, but can win
        // Moves on by a day (86400 seconds) before each try, because repeated challenges run out
        // without it, as shown further down.
        server.order("clock +86400");
        result = client.ask<wire::ChallengeClubRspMsg>(request);
        // Ends the test on a refusal, which could otherwise keep the loop running without stars
        // forever.
        ASSERT_EQ(result.err_code(), 0);
    } while (result.star_count() == 0);
    EXPECT_GT(client.receive<wire::ObtainRspMsg>().items_size(), 0);
    EXPECT_NE(client.receive<wire::ActivateClubRspMsg>().club_id(), request.club_id());
    EXPECT_GT(count(enter(), goods::UserExp), exp);

    wire::BattleProcessReqMsg replay;
    replay.set_battle_id(result.battle_id());
    const auto battle = client.ask<wire::BattleProcessRspMsg>(replay);
    EXPECT_EQ(battle.left_user().player_info_size(), 11);
    EXPECT_EQ(battle.right_user().player_info_size(), 11);
    EXPECT_EQ(battle.goal_a_size(), result.self_score());
    // battle_url holds JSON whose battleJson is a string with JSON of its own, so it has to be
    // parsed twice.
    const auto course =
        nlohmann::json::parse(nlohmann::json::parse(battle.battle_url())["battleJson"].get<std::string>());
    EXPECT_EQ(course["homeScore"], result.self_score());

    // A worse result takes no stars away.
    constexpr std::int32_t stars = 4;  // more than a match can bring
    const auto club = [](Game& game) -> wire::LeagueClub& {
        return *game.part<wire::LeagueClubListRspMsg>(*game.accounts.byName("anna")).mutable_league_clubs(0);
    };
    // Plays on without moving the clock until a challenge is refused. `result` still holds the
    // accepted victory, so the loop runs at least once.
    server.visit([&](Game& game) { club(game).set_star(stars); });
    while (result.err_code() == 0) result = client.ask<wire::ChallengeClubRspMsg>(request);
    EXPECT_EQ(result.err_code(), errors::NoChallengeLeft);
    server.visit([&](Game& game) { EXPECT_EQ(club(game).star(), stars); });

    server.order("clock +86400");
    enter();  // energy has regenerated
    // Has to follow enter(), or the energy regenerated over the day would be added after the bag
    // was emptied.
    server.visit([](Game& game) {
        for (auto& item : *game.part<wire::EnterGameRspMsg>(*game.accounts.byName("anna")).mutable_prop_bag())
            if (item.id() == goods::Energy) item.set_num(0);
    });
    EXPECT_EQ(client.ask<wire::ChallengeClubRspMsg>(request).err_code(), 115);
}

TEST_F(Play, ResetsAreRefusedWhileChallengesAreLeft) {
    server.order("for anna pay 3");  // resets of the other copies need a VIP level
    wire::ChallengeOtherClubListReqMsg elite;
    elite.set_league_type(int(CopyKind::Elite));
    client.ask<wire::ChallengeOtherClubListRspMsg>(elite);
    // Sets how many challenges the first club of this kind has left and returns the request to
    // reset that club.
    const auto setLeft = [&](CopyKind kind, int challenges) {
        wire::BuyEuroEnergyReqMsg reset;
        server.visit([&](Game& game) {
            Account& anna = *game.accounts.byName("anna");
            reset.set_type(VipConfig::instance().getTimeBuy(termsOfReset(kind).prices, 1)->type);
            if (kind == CopyKind::Career) {
                auto& club = *game.part<wire::LeagueClubListRspMsg>(anna).mutable_league_clubs(0);
                reset.set_id(club.club_id());
                // Career clubs count the challenges used, while fire_count below holds those left.
                // With a challengeCount of 5, one left is stored as 4 and none left as 5.
                club.set_challenge_times(LeagueConfig::instance().getClub(club.club_id())->challengeCount - challenges);
            } else {
                auto& club = *game.part<wire::ChallengeOtherClubListRspMsg>(anna, int(kind)).mutable_other_clubs(0);
                reset.set_id(club.club_id());
                club.set_fire_count(challenges);
            }
        });
        return reset;
    };
    for (const CopyKind kind : {CopyKind::Career, CopyKind::Elite}) {
        // Serves both checks: a refused reset costs nothing, so the accepted one starts from the
        // same amount.
        const int diamonds = count(enter(), goods::Diamonds);
        EXPECT_NE(client.ask<wire::BuyEuroEnergyRspMsg>(setLeft(kind, 1)).err_code(), 0) << int(kind);
        EXPECT_EQ(count(enter(), goods::Diamonds), diamonds) << int(kind);
        EXPECT_EQ(client.ask<wire::BuyEuroEnergyRspMsg>(setLeft(kind, 0)).err_code(), 0) << int(kind);
        EXPECT_LT(count(enter(), goods::Diamonds), diamonds) << int(kind);
    }
}

TEST_F(Play, CopiesRequireTheirLevel) {
    const std::pair<CopyKind, int> locked[]{{CopyKind::King, 0}, {CopyKind::Journey, 1}};  // kind and index of the club
    std::vector<wire::ChallengeOtherClubReqMsg> requests;
    for (const auto& [kind, index] : locked) {
        wire::ChallengeOtherClubListReqMsg clubs;
        clubs.set_league_type(int(kind));
        wire::ChallengeOtherClubReqMsg& request = requests.emplace_back();
        request.set_league_type(int(kind));
        request.set_club_id(client.ask<wire::ChallengeOtherClubListRspMsg>(clubs).other_clubs(index).club_id());
        server.visit([&](Game& game) {  // the clubs before it are beaten
            auto& list = game.part<wire::ChallengeOtherClubListRspMsg>(*game.accounts.byName("anna"), int(kind));
            // Does nothing for index 0. For the journey, club 0 gets a star, so club 1 is refused
            // for the level and not for an unbeaten club before it.
            for (int i = 0; i < index; ++i) list.mutable_other_clubs(i)->set_star_count(1);
        });
        EXPECT_EQ(client.ask<wire::ChallengeOtherClubRspMsg>(request).err_code(), errors::LevelTooLow);
    }
    server.order("for anna give 9000006 9000");
    server.order("for anna give 2000081 1");  // a ticket for the journey
    // Repeats the refused requests unchanged, so the gifts make the difference.
    for (const auto& request : requests) EXPECT_EQ(client.ask<wire::ChallengeOtherClubRspMsg>(request).err_code(), 0);
}

TEST(NewClub, RetriedFoundingReturnsTheSameStar) {
    Server server;
    server.order("newbie 10");
    TestClient client(server), other(server);
    client.logIn("anna");
    other.logIn("bert");
    const auto provinces = client.ask<wire::GetProvincesInfoRspMsg>(wire::GetProvincesInfoReqMsg());
    ASSERT_GT(provinces.privince_info_size(), 0);

    wire::RegisterUserReqMsg club;
    club.set_icon("3");
    club.set_name("bert");  // the other account's name
    club.set_province_id(provinces.privince_info(0).id());
    // Runs inside a visit like the other table lookups in this file, although the Game isn't used.
    server.visit([&](Game&) { club.set_player_id(PlayerSignConfig::instance().entries().begin()->id); });
    EXPECT_EQ(client.ask<wire::RegisterUserRspMsg>(club).err_code(), errors::NameTaken);
    club.set_name("晨星");
    // Only the name has changed: a refused founding must not stand in the way of the next try.
    EXPECT_EQ(client.ask<wire::RegisterUserRspMsg>(club).err_code(), 0);
    const auto star = client.receive<wire::ObtainRspMsg>().player_and_equips(0);
    EXPECT_EQ(star.src_id(), club.player_id());

    // A retry returns the same star.
    EXPECT_EQ(client.ask<wire::RegisterUserRspMsg>(club).err_code(), 0);
    // Compares id, because src_id only names the chosen table entry and would also match a second
    // copy of the star.
    EXPECT_EQ(client.receive<wire::ObtainRspMsg>().player_and_equips(0).id(), star.id());

    wire::FinishNewbieStepReqMsg step;
    step.set_step_id(20);
    // No reply is read here. The game entry that follows shows the effect: step 20 is sent and 40
    // is reported.
    client.send(step);
    const auto user = client.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()).user();
    EXPECT_EQ(user.nickname(), "晨星");
    EXPECT_EQ(user.newbie_step(), 40);
}
