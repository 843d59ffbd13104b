/*
 * Manages the list of tactics in the account's EnterGameRspMsg. Unlocking adds an entry at level
 * 1, upgrading raises it one level at a time, and using stores its id as the chosen one. Costs and
 * mastery targets come from TacticsConfig, and the conditions are checked before anything is paid.
 */
#include "server/features/Feature.h"

#include "team.pb.h"

#include <algorithm>

// Unlocking, using and upgrading tactics. Upgrades require mastery, which grows with each match.
namespace korvale::server {
namespace {

void sendMastery(RequestContext& context, const wire::TacticsMasteryReqMsg&, wire::TacticsMasteryRspMsg& answer) {
    for (const wire::TacticsInfo& tactics : context.part<wire::EnterGameRspMsg>().tactics_info()) {
        wire::TacticsMasteryInfos& entry = *answer.add_tactics_infos();
        entry.set_id(tactics.id());
        entry.set_lv(tactics.lv());
        entry.set_mastery(tactics.mastery());
    }
}

void unlockTactics(RequestContext& context, const wire::TacticsUnLockReqMsg& request) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    const TacticsUnlockVo* unlock = TacticsConfig::instance().getUnlock(request.id());
    if (!unlock) throw Refusal{errors::NoSuchThing};
    // A second entry with the same id would be ambiguous for lookups by id, so it is refused
    // before the payment.
    if (std::ranges::count(state.tactics_info(), request.id(), &wire::TacticsInfo::id))
        throw Refusal{errors::TakenAlready};
    Inventory(context).pay(unlock->consumes);
    wire::TacticsInfo& tactics = *state.add_tactics_info();
    tactics.set_id(request.id());
    tactics.set_lv(1);
}

void raiseTactics(RequestContext& context, const wire::TacticsUpReqMsg& request) {
    Inventory own(context);
    wire::TacticsInfo& tactics = own.tactics(request.id());
    // The row of the next level holds its price and target. At level 3 this looks up row 4; if
    // there is none, level 3 is the last.
    const TacticsUpVo* next = TacticsConfig::instance().getUp(tactics.id(), tactics.lv() + 1);
    if (!next) throw Refusal{errors::AtTheTop};
    // Mastery is compared but not spent. With a target of 50, 49 is refused and 50 passes, and the
    // upgrade leaves the 50 in place.
    if (tactics.mastery() < next->stepTarget) throw Refusal{errors::LittlePractised};
    own.pay(next->consumes);
    tactics.set_lv(next->level);
}

void useTactics(RequestContext& context, const wire::LineupTacticsChangeReqMsg& request) {
    context.part<wire::EnterGameRspMsg>().set_tactics_id(Inventory(context).tactics(request.id()).id());
}

const Feature tactics([](HandlerRegistry& on) {
    on.request(sendMastery);
    on.request(unlockTactics);
    on.request(raiseTactics);
    on.request(useTactics);
});

}  // namespace
}  // namespace korvale::server
