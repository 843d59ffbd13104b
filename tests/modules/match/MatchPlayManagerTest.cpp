/*
 * Asks for the recording of a battle, answers with different server messages and checks the
 * outcome. Whatever the answer, the callback must run once, the held gains must be released and
 * the manager must be idle again. One manager serves all cases, so a failed battle also has to
 * clear the scores of the one before.
 */
#include "data/ModelTest.h"
#include "data/user/UserData.h"
#include "modules/match/MatchPlayManager.h"

#include "match.pb.h"

namespace korvale {
namespace {

using MatchPlay = ModelTest;

const std::string teams =
    "err_code: 0 left_user { user_id: 1 name: 'A' icon: '3' } right_user { user_id: 2 name: 'B' icon: '4' } ";

// `battleJson` is JSON inside a JSON string inside a quoted protobuf text, hence the double
// escapes: \\" in a case becomes \" when the message is parsed, and a plain quote once the outer
// JSON is read.
std::string course(const std::string& battleJson) {
    return teams + "battle_url: '{\"pvp\":true,\"battleJson\":" + battleJson + "}'";
}

TEST_F(MatchPlay, EachOutcomeReleasesTheRewardsAndCallsBackOnce) {
    const struct {
        const char* what;
        std::string answer;
        // `self` is the home score even for the away user: 0:2 seen by user 2 gives self 0, target
        // 2 and two stars.
        std::int32_t ownId, self, target, stars;
    } cases[] = {
        {"won at home", course(R"("{\\"homeScore\\":5,\\"awayScore\\":1}")"), 1, 5, 1, 3},
        {"won away", course(R"("{\\"homeScore\\":0,\\"awayScore\\":2}")"), 2, 0, 2, 2},
        {"drawn", course(R"("{\\"homeScore\\":1,\\"awayScore\\":1}")"), 1, 1, 1, 0},
        {"recording deleted", course("\"40104\""), 1, 0, 0, 0},
        {"without a recording", teams + "battle_url: '{}'", 1, 0, 0, 0},
        {"no JSON", teams + "battle_url: 'gone'", 1, 0, 0, 0},
        {"no teams", "err_code: 0 battle_url: '{}'", 1, 0, 0, 0},
        {"refused", "err_code: 101", 1, 0, 0, 0},
    };
    UserData user;
    Gains gains;
    MatchPlayManager matches;
    for (const auto& match : cases) {
        SCOPED_TRACE(match.what);
        user.userInfo.id = match.ownId;
        int told = 0;
        // The last argument is handed back to the callback, and `told` counts just the calls that
        // bring it unchanged.
        matches.playBattle(
            "7", [&](const std::string& answer) { told += answer == "mine"; }, std::string("mine"));
        EXPECT_EQ(request(), "BattleProcessReqMsg battle_id: \"7\"");
        EXPECT_TRUE(gains.isHeld());
        serverSends<wire::BattleProcessRspMsg>(match.answer);
        EXPECT_EQ(told, 1);
        EXPECT_FALSE(gains.isHeld());
        EXPECT_FALSE(matches.isPlaying());
        EXPECT_EQ(matches.result().selfScore, match.self);
        EXPECT_EQ(matches.result().targetScore, match.target);
        EXPECT_EQ(matches.result().starCount, match.stars);
    }
}

}  // namespace
}  // namespace korvale
