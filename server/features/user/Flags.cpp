#include "data/Functions.h"
#include "data/user/GuideFlags.h"
#include "data/user/NewbieStep.h"
#include "server/features/Feature.h"

#include "team.pb.h"

// What an account has switched on and been shown once: flags in a word and in a text, which only clients read.
namespace korvale::server {
namespace {

bool knowsAll(Game& game, Account& account) {
    return game.part<wire::EnterGameRspMsg>(account).user().newbie_step() == NewbieStepEnum::Done;
}

void beginWord(Game& game, Account& account, wire::OneTimeRspMsg& word) {
    std::uint32_t set = GuideFlags::wordOf({flags::sound, flags::highDefinition});
    if (knowsAll(game, account))
        set |= GuideFlags::wordOf({functions::bench, functions::eliteCopies, functions::formations});
    word.set_msg(std::int32_t(set));
}

void beginText(Game& game, Account& account, wire::UserGuideRspMsg& text) {
    text.set_guide_str(GuideFlags::stringOf(knowsAll(game, account)));
}

// Clients mark the free rename before they ask for it, and may not get so far.
std::int32_t withRename(RequestContext& visit, std::int32_t word) {
    const auto renamed = std::int32_t(GuideFlags::wordOf({flags::renamed}) & ~GuideFlags::wordOf({}));
    return visit.part<wire::UpdateUserNameRspMsg>().is_first() ? word & ~renamed : word | renamed;
}

void keepWord(RequestContext& visit, const wire::OneTimeReqMsg& request, wire::OneTimeRspMsg& answer) {
    auto& kept = visit.part<wire::OneTimeRspMsg>();
    kept.set_msg(request.msg() != 0 ? request.msg() : withRename(visit, kept.msg()));  // 0 asks
    answer = kept;
}

void keepText(RequestContext& visit, const wire::UpdateUserGuideReqMsg& request, wire::UpdateUserGuideRspMsg& answer) {
    visit.part<wire::UserGuideRspMsg>().set_guide_str(request.guide_str());
    answer.set_guide_str(request.guide_str());
}

const Feature accountFlags([](HandlerRegistry& on) {
    on.start(beginWord);
    on.start(beginText);
    on.request(keepWord);
    on.request(keepText);
});

}  // namespace
}  // namespace korvale::server
