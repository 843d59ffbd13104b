#include "server/features/Feature.h"

#include "team.pb.h"

#include <algorithm>

// Tactics: matches bring mastery of those that are played, and with it they can be raised.
namespace korvale::server {
namespace {

void tellMastery(RequestContext& visit, const wire::TacticsMasteryReqMsg&, wire::TacticsMasteryRspMsg& answer) {
    for (const wire::TacticsInfo& tactics : visit.part<wire::EnterGameRspMsg>().tactics_info()) {
        wire::TacticsMasteryInfos& told = *answer.add_tactics_infos();
        told.set_id(tactics.id());
        told.set_lv(tactics.lv());
        told.set_mastery(tactics.mastery());
    }
}

void unlockTactics(RequestContext& visit, const wire::TacticsUnLockReqMsg& request) {
    auto& state = visit.part<wire::EnterGameRspMsg>();
    const TacticsUnlockVo* unlock = TacticsConfig::instance().getUnlock(request.id());
    if (!unlock) throw Refusal{errors::NoSuchThing};
    if (std::ranges::count(state.tactics_info(), request.id(), &wire::TacticsInfo::id))
        throw Refusal{errors::TakenAlready};
    Inventory(visit).pay(unlock->consumes);
    wire::TacticsInfo& tactics = *state.add_tactics_info();
    tactics.set_id(request.id());
    tactics.set_lv(1);
}

void raiseTactics(RequestContext& visit, const wire::TacticsUpReqMsg& request) {
    Inventory own(visit);
    wire::TacticsInfo& tactics = own.tactics(request.id());
    const TacticsUpVo* next = TacticsConfig::instance().getUp(tactics.id(), tactics.lv() + 1);
    if (!next) throw Refusal{errors::AtTheTop};
    if (tactics.mastery() < next->stepTarget) throw Refusal{errors::LittlePractised};
    own.pay(next->consumes);
    tactics.set_lv(next->level);
}

void useTactics(RequestContext& visit, const wire::LineupTacticsChangeReqMsg& request) {
    visit.part<wire::EnterGameRspMsg>().set_tactics_id(Inventory(visit).tactics(request.id()).id());
}

const Feature tactics([](HandlerRegistry& on) {
    on.request(tellMastery);
    on.request(unlockTactics);
    on.request(raiseTactics);
    on.request(useTactics);
});

}  // namespace
}  // namespace korvale::server
