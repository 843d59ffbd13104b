/*
 * Sets the one-time word and the guide string of new accounts, and lets clients read the word and
 * replace both. Accounts at newbie step 120 start with the guide flags set, others without them.
 */
#include "server/features/Feature.h"

#include "team.pb.h"

// What clients ask for right after entering the game, where the default answer won't do.
namespace korvale::server {
namespace {

// Flags of the one-time word.
constexpr std::int32_t soundOn = 1 << 30 | 1 << 29 | 1 << 1;
// Bits 2, 3 and 4, together 28. They don't overlap with bits 1, 29 and 30 of soundOn, so both
// masks can be joined.
constexpr std::int32_t guidesSeen = 1 << 2 | 1 << 3 | 1 << 4;

const Feature afterLogIn([](Replies& on) {
    on.start([](Game& game, Account& account, wire::OneTimeRspMsg& word) {
        const bool knowsAll = game.part<wire::EnterGameRspMsg>(account).user().newbie_step() == 120;
        word.set_msg(knowsAll ? soundOn | guidesSeen : soundOn);
    });
    on.request([](Visit& visit, const wire::OneTimeReqMsg& request, wire::OneTimeRspMsg& answer) {
        auto& kept = visit.part<wire::OneTimeRspMsg>();
        // The new word replaces the old one as a whole. As 0 means a question, the word can't be
        // set to 0 this way.
        if (request.msg() != 0) kept.set_msg(request.msg());  // 0 asks
        answer = kept;
    });

    on.start([](Game& game, Account& account, wire::UserGuideRspMsg& guide) {
        const bool knowsAll = game.part<wire::EnterGameRspMsg>(account).user().newbie_step() == 120;
        guide.set_guide_str(knowsAll ? "1111111" : "0000000");
    });
    on.request([](Visit& visit, const wire::UpdateUserGuideReqMsg& request, wire::UpdateUserGuideRspMsg& answer) {
        visit.part<wire::UserGuideRspMsg>().set_guide_str(request.guide_str());
        answer.set_guide_str(request.guide_str());
    });
});

}  // namespace
}  // namespace korvale::server
