#include "data/user/NewbieStep.h"
#include "server/features/Feature.h"

#include "team.pb.h"

// What an account has switched on and been shown once: flags in a word and in a text, which only clients read.
namespace korvale::server {
namespace {

constexpr std::int32_t soundOn = 1 << 30 | 1 << 29 | 1 << 1;
constexpr std::int32_t guidesSeen = 1 << 2 | 1 << 3 | 1 << 4;

bool knowsAll(Game& game, Account& account) {
    return game.part<wire::EnterGameRspMsg>(account).user().newbie_step() == NewbieStepEnum::Done;
}

void beginWord(Game& game, Account& account, wire::OneTimeRspMsg& word) {
    word.set_msg(knowsAll(game, account) ? soundOn | guidesSeen : soundOn);
}

void beginText(Game& game, Account& account, wire::UserGuideRspMsg& text) {
    text.set_guide_str(knowsAll(game, account) ? "1111111" : "0000000");
}

void keepWord(Visit& visit, const wire::OneTimeReqMsg& request, wire::OneTimeRspMsg& answer) {
    auto& kept = visit.part<wire::OneTimeRspMsg>();
    if (request.msg() != 0) kept.set_msg(request.msg());  // 0 asks
    answer = kept;
}

void keepText(Visit& visit, const wire::UpdateUserGuideReqMsg& request, wire::UpdateUserGuideRspMsg& answer) {
    visit.part<wire::UserGuideRspMsg>().set_guide_str(request.guide_str());
    answer.set_guide_str(request.guide_str());
}

const Feature flags([](Replies& on) {
    on.start(beginWord);
    on.start(beginText);
    on.request(keepWord);
    on.request(keepText);
});

}  // namespace
}  // namespace korvale::server
