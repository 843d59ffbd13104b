#include "data/Functions.h"
#include "data/user/GuideFlags.h"
#include "data/user/NewbieStep.h"
#include "server/features/Feature.h"

// Stores the client's settings and one-time hints: a bit mask and a string of flags.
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

// Clients set the "renamed" flag before their request, which may fail. So the server's own state decides.
std::int32_t withRename(RequestContext& context, std::int32_t word) {
    const auto renamed = std::int32_t(GuideFlags::wordOf({flags::renamed}) & ~GuideFlags::wordOf({}));
    return context.part<wire::UpdateUserNameRspMsg>().is_first() ? word & ~renamed : word | renamed;
}

void keepWord(RequestContext& context, const wire::OneTimeReqMsg& request, wire::OneTimeRspMsg& answer) {
    auto& kept = context.part<wire::OneTimeRspMsg>();
    kept.set_msg(request.msg() != 0 ? request.msg() : withRename(context, kept.msg()));  // 0: only reads
    answer = kept;
}

void keepText(RequestContext& context, const wire::UpdateUserGuideReqMsg& request,
              wire::UpdateUserGuideRspMsg& answer) {
    context.part<wire::UserGuideRspMsg>().set_guide_str(request.guide_str());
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
