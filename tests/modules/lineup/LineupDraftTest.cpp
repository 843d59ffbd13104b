/*
 * Drives a line-up draft against a simulated server and checks that the draft, the client's model
 * and the server's copy end up equal although some changes are refused. The fixture generates the
 * footballers, seats a 442 line-up and puts its own handler in front of the peer's earlier one, so
 * that formation requests change or keep the server's copy. The first test sends overlapping
 * random changes and compares after the last answer. The others check which players are offered,
 * recommended or held to be better.
 */
#include "data/Account.h"
#include "data/squad/FightCapacityUtil.h"
#include "modules/lineup/LineupChoices.h"
#include "modules/lineup/LineupDraft.h"
#include "protocol/CommandIds.h"

#include "team.pb.h"

#include <algorithm>
#include <random>

namespace korvale {
namespace {

using Names = std::vector<std::string>;

// A club with thirty footballers and some duplicates, and a server that stores the line-up and refuses some changes.
struct LineupDraftTest : AccountTest {
    // Line-ups are reduced to player ids and compared member by member, so the same eleven in
    // other slots counts as a difference.
    struct Kept {
        std::int32_t formID = 442;
        Names field, bench;
        friend bool operator==(const Kept&, const Kept&) = default;
    } server;
    // The seed is fixed. The moves and the server's refusals draw from this one sequence, so the
    // moment at which a request is handled also affects the moves after it.
    std::mt19937 dice{7};
    // With 3, a request is refused when the drawn number is divisible by 3. Zero turns refusals
    // off, and is tested first because the modulo would otherwise divide by zero.
    int refuseOneOf = 3;
    std::int32_t tacticsId = 0;  // of the last request

    void SetUp() override {
        AccountTest::SetUp();
        std::string rows;
        // Rows 0, 10 and 20 get place 4, and the others share places 1 to 3, nine each. The speeds
        // are all different, so the strongest player of a place is unambiguous: row 1 gets 1000 +
        // 97 * 100 = 10700, row 7 gets 1000 + 79 * 100 = 8900.
        for (int i = 0; i < 30; ++i)
            rows += fmt::format("<p id='{}' quality='3' place='{}' speed='{}'/>", 100 + i, i % 10 == 0 ? 4 : i % 3 + 1,
                                1000 + i * 997 % 100 * 100);
        load(&PlayerConfig::parseList, "playerses", rows);

        wire::EnterGameRspMsg state;
        const auto& places = *FormationLayout::getPositions(442);
        // An entry is 0 while the player is free and 1 once he has a slot.
        std::vector<std::int32_t> left(34);
        for (std::size_t i = 0; i < left.size(); ++i) {
            wire::Player& player = *state.add_players();
            player.set_id(fmt::format("p{}", i));
            player.set_srcid(100 + std::int32_t(i) % 30);  // the last four are duplicates
        }
        // Finds the first free player for a position and marks him as taken. It looks at the first
        // 30 only, so no duplicate starts in the line-up. When nobody is free, the id is empty.
        const auto take = [&](std::int32_t pos) {
            for (int i = 0; i < 30; ++i)
                if (left[std::size_t(i)] == 0 && PlayerConfig::instance().getPlayerConfig(100 + i)->pos == pos) {
                    left[std::size_t(i)] = 1;
                    return fmt::format("p{}", i);
                }
            return std::string();
        };
        // Field and bench draw from the same pool, so the field is filled first and the bench gets
        // players from the rest.
        for (const std::int32_t pos : places) server.field.push_back(take(pos));
        for (const std::int32_t pos : {1, 2, 4}) server.bench.push_back(take(pos));
        state.mutable_lineup()->set_form_id(442);
        for (const std::string& id : server.field) state.mutable_lineup()->add_players(id);
        for (const std::string& id : server.bench) state.mutable_lineup()->add_substitution_players(id);
        session.emplace(state);

        // The earlier handler is copied into the capture before the assignment replaces it, and
        // still gets every package that isn't a formation request.
        peer.received = [this, others = peer.received](PackageIn& package) {
            if (package.code() != RequestCmd::FORMATION_PLAYER_REQ) return others(package);
            wire::FormationPlayerReqMsg request;
            package.readBody(request);
            // Recorded before the answer is drawn, so a refused request counts too.
            tacticsId = request.tactics_id();
            wire::FormationPlayerRspMsg answer;
            answer.set_err_code(refuseOneOf > 0 && dice() % unsigned(refuseOneOf) == 0 ? 7 : 0);
            if (answer.err_code() == 0) {
                // An accepted request replaces the whole line-up, while a refused one leaves it as
                // it was.
                server = {request.formation_id(), {}, {}};
                for (const auto& entry : request.player_ids()) server.field.push_back(entry.player_id());
                for (const std::string& id : request.fetter_player_ids()) server.bench.push_back(id);
            }
            peer.send(package.code(), std::move(answer));
        };
    }

    // Every slot must hold a player, because the pointers are dereferenced without a check.
    static Kept kept(std::int32_t formID, const FormationLayout::Slots<PlayerPtr>& field,
                     const std::vector<PlayerPtr>& bench) {
        Kept all{formID, {}, {}};
        for (const PlayerPtr& player : field) all.field.push_back(player->id);
        for (const PlayerPtr& player : bench) all.bench.push_back(player->id);
        return all;
    }
};

TEST_F(LineupDraftTest, OverlappingChangesKeepDraftModelAndServerEqual) {
    LineupDraft draft;
    int moves = 0, answers = 0;
    const auto done = [&](Outcome) { ++answers; };
    // A continue inside the switch goes on with this loop, so a draw that sends no change isn't
    // counted as a move.
    while (moves < 100) {
        auto players = draft.players();
        const std::size_t slot = dice() % players.size();
        switch (dice() % 4) {
            case 0: {
                const std::size_t other = dice() % players.size();
                // Only players of the same position may trade slots, and a slot can't be swapped
                // with itself.
                if (other == slot || players[slot]->config.pos != players[other]->config.pos) continue;
                std::swap(players[slot], players[other]);
                draft.change(players, draft.bench(), draft.formID(), done);
                break;
            }
            case 1: {
                const auto offered = LineupChoices::forField(draft, *players[slot]);
                if (offered.empty()) continue;
                // The first variable is initialized before the second, so the exchange can already
                // put the new player into the slot while it returns the old one.
                const PlayerPtr in = offered[dice() % offered.size()], out = std::exchange(players[slot], in);
                draft.change(players, LineupChoices::benchAfterReplace(draft.bench(), in, out), draft.formID(), done);
                break;
            }
            case 2: {
                // Needs at least seven formations in the list.
                const std::int32_t formID = FormationLayout::getFormationIds()[dice() % 7];
                const auto eleven = LineupChoices::strongest(draft, formID);
                if (!eleven) continue;
                draft.change(*eleven, draft.bench(), formID, done);
                break;
            }
            // The allowance of 0 to 2 open answers is drawn again at each check. After 10 moves, 8
            // answers are enough as soon as a 2 is drawn.
            default:
                // Some answers arrive before the next change, some don't.
                ASSERT_TRUE(until([&] { return answers + int(dice() % 3) >= moves; }));
                continue;
        }
        ++moves;
    }
    // Refused changes are answered as well, so the counts meet. Comparing earlier could find a
    // draft that is still ahead of the server.
    ASSERT_TRUE(until([&] { return answers == moves; }));
    const LineupInfo& model = FormationData::instance().lineup();
    EXPECT_EQ(kept(model.formID, model.players, model.benchPlayers), server);
    EXPECT_EQ(kept(draft.formID(), draft.players(), draft.bench()), server);

    // The changes above left out the last argument and were sent with tactics 1. The next one
    // passes 5 explicitly.
    EXPECT_EQ(tacticsId, 1);
    draft.change(draft.players(), draft.bench(), draft.formID(), done, 5);
    ASSERT_TRUE(until([&] { return answers > moves; }));
    EXPECT_EQ(tacticsId, 5);
}

TEST_F(LineupDraftTest, OffersMatchingPositionsAndRecommendsTheStrongest) {
    // The recommended change below has to be accepted.
    refuseOneOf = 0;
    LineupDraft draft;
    const PlayerPtr target = draft.players()[0];
    for (const PlayerPtr& player : LineupChoices::forField(draft, *target)) {
        EXPECT_EQ(player->config.pos, target->config.pos);
        EXPECT_EQ(std::ranges::count(draft.players(), player), 0);
        // A duplicate of the replaced player may come in for him, but not one of a footballer who
        // stays on the field.
        EXPECT_TRUE(player->srcID == target->srcID || !draft.serverLineup().isFieldSrcID(player->srcID));
    }
    const auto best = LineupChoices::recommended(draft);
    ASSERT_TRUE(best);
    for (std::size_t i = 0; i < best->players.size(); ++i)
        EXPECT_EQ(best->players[i]->config.pos, draft.players()[i]->config.pos);
    // No substitute is better than a field player of his position.
    EXPECT_EQ(best->bench.size(), draft.bench().size());
    // Speed is enough for the comparison, because the generated rows of one position differ in no
    // other attribute.
    for (const PlayerPtr& substitute : best->bench)
        for (const PlayerPtr& player : best->players) {
            if (player->config.pos != substitute->config.pos) continue;
            EXPECT_LE(substitute->config.property[Attr::Speed], player->config.property[Attr::Speed]);
        }
    // Set by success only, so a refused change would fail the wait below.
    bool answered = false;
    draft.change(best->players, best->bench, draft.formID(), [&](Outcome outcome) { answered = outcome.succeeded(); });
    ASSERT_TRUE(until([&] { return answered; }));
    EXPECT_FALSE(LineupChoices::recommended(draft)) << "already the best eleven";
}

TEST_F(LineupDraftTest, TiredPlayersAreOnlyWeakerInTheSuperLeague) {
    const auto& squad = FormationData::instance();
    // Both have place 2, with speeds 10700 and 8900, so only tiredness can turn the order round.
    const PlayerPtr strong = squad.findPlayer("p1"), weak = squad.findPlayer("p7");
    ASSERT_GT(strong->config.property[Attr::Speed], weak->config.property[Attr::Speed]);
    strong->vit = FightCapacityUtil::exhausted;
    const LineupInfo main(LineupInfo::Kind::Main), league(LineupInfo::Kind::SuperLeague);
    EXPECT_EQ(LineupChoices::betterThan(weak.get(), {strong}, main), strong);
    EXPECT_EQ(LineupChoices::betterThan(weak.get(), {strong}, league), nullptr);
    // Without a player to beat, the best candidate is returned, and in the league the exhausted
    // one falls behind.
    EXPECT_EQ(LineupChoices::betterThan(nullptr, {strong, weak}, league), weak);
}

}  // namespace
}  // namespace korvale
