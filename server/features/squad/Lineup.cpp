#include "server/features/Feature.h"

#include "team.pb.h"

#include <algorithm>
#include <set>

// The line-up with its bench, formations and tactics.
namespace korvale::server {
namespace {

constexpr int superLeague = 178;  // the command that saves the second line-up

// Each player once, no two copies of one footballer, everybody at a place of his line.
void check(Visit& visit, const wire::FormationPlayerReqMsg& lineup) {
    Belongings own(visit);
    const auto* slots = FormationLayout::getPositions(lineup.formation_id());
    if (!slots || std::size_t(lineup.player_ids_size()) != slots->size()) throw Refusal{errors::LineupIncomplete};
    if (lineup.fetter_player_ids_size() > FetterConfig::instance().getBenchOpenCount(own.level()))
        throw Refusal{errors::LineupIncomplete};
    std::set<std::int32_t> footballers;
    const auto place = [&](const std::string& id, std::int32_t pos) {
        const wire::Player* player = findPlayer(visit.part<wire::EnterGameRspMsg>(), id);
        const auto* info = player ? PlayerConfig::instance().getPlayerConfig(player->srcid()) : nullptr;
        if (!info) throw Refusal{errors::NoSuchPlayer};
        if ((pos && info->pos != pos) || !footballers.insert(player->srcid()).second)
            throw Refusal{errors::LineupIncomplete};
    };
    for (std::size_t i = 0; i < slots->size(); ++i) place(lineup.player_ids(int(i)).player_id(), (*slots)[i]);
    for (const std::string& id : lineup.fetter_player_ids()) place(id, 0);
}

template <class Entries>
auto findId(Entries& entries, std::int32_t id) {
    const auto at = std::ranges::find(entries, id, [](const auto& entry) { return entry.id(); });
    return at == entries.end() ? nullptr : &*at;
}

wire::TacticsInfo& ownTactics(Visit& visit, std::int32_t id) {
    auto* tactics = findId(*visit.part<wire::EnterGameRspMsg>().mutable_tactics_info(), id);
    if (!tactics) throw Refusal{errors::NotReachedYet};
    return *tactics;
}

void save(Visit& visit, const wire::FormationPlayerReqMsg& request) {
    check(visit, request);
    const auto fill = [&](auto& players, auto& bench) {
        players.Clear();
        for (const auto& entry : request.player_ids()) *players.Add() = entry.player_id();
        bench.CopyFrom(request.fetter_player_ids());
    };
    auto& state = visit.part<wire::EnterGameRspMsg>();
    if (visit.id != superLeague) {
        state.mutable_lineup()->set_form_id(request.formation_id());
        return fill(*state.mutable_lineup()->mutable_players(),
                    *state.mutable_lineup()->mutable_substitution_players());
    }
    const wire::TacticsInfo& tactics = ownTactics(visit, request.tactics_id());
    auto& lineup = visit.part<wire::GetSuperLeagueFormationInfoRspMsg>();
    lineup.set_formation_id(request.formation_id());
    lineup.set_formation_level(findId(state.format(), request.formation_id())->lv());
    lineup.set_tactics_id(tactics.id());
    lineup.set_tactics_level(tactics.lv());
    fill(*lineup.mutable_online_player(), *lineup.mutable_substitution_player());
}

const Feature lineup([](Replies& on) {
    on.request([](Visit& visit, const wire::FormationPlayerReqMsg& request, wire::FormationPlayerRspMsg&) {
        save(visit, request);
    });

    on.request([](Visit& visit, const wire::FormationUpReqMsg& request, wire::FormationUpRspMsg&) {
        auto* form = findId(*visit.part<wire::EnterGameRspMsg>().mutable_format(), request.formation_id());
        if (!form) throw Refusal{errors::NoSuchThing};
        const auto* price = FormationConfig::instance().getUpConsume(form->lv() + 1);
        if (!price) throw Refusal{errors::AtTheTop};
        Belongings(visit).pay(*price);
        form->set_lv(form->lv() + 1);
    });

    on.request([](Visit& visit, const wire::TacticsMasteryReqMsg&, wire::TacticsMasteryRspMsg& answer) {
        for (const wire::TacticsInfo& tactics : visit.part<wire::EnterGameRspMsg>().tactics_info()) {
            wire::TacticsMasteryInfos& told = *answer.add_tactics_infos();
            told.set_id(tactics.id());
            told.set_lv(tactics.lv());
            told.set_mastery(tactics.mastery());
        }
    });
    on.request([](Visit& visit, const wire::TacticsUnLockReqMsg& request, wire::TacticsUnLockRspMsg&) {
        auto& state = visit.part<wire::EnterGameRspMsg>();
        const TacticsUnlockVo* unlock = TacticsConfig::instance().getUnlock(request.id());
        if (!unlock) throw Refusal{errors::NoSuchThing};
        if (findId(state.tactics_info(), request.id())) throw Refusal{errors::TakenAlready};
        Belongings(visit).pay(unlock->consumes);
        wire::TacticsInfo& tactics = *state.add_tactics_info();
        tactics.set_id(request.id());
        tactics.set_lv(1);
    });
    on.request([](Visit& visit, const wire::TacticsUpReqMsg& request, wire::TacticsUpRspMsg&) {
        wire::TacticsInfo& tactics = ownTactics(visit, request.id());
        const TacticsUpVo* next = TacticsConfig::instance().getUp(tactics.id(), tactics.lv() + 1);
        if (!next) throw Refusal{errors::AtTheTop};
        if (tactics.mastery() < next->stepTarget) throw Refusal{errors::NotEarnedYet};
        Belongings(visit).pay(next->consumes);
        tactics.set_lv(next->level);
    });
    on.request([](Visit& visit, const wire::LineupTacticsChangeReqMsg& request, wire::LineupTacticsChangeRspMsg&) {
        visit.part<wire::EnterGameRspMsg>().set_tactics_id(ownTactics(visit, request.id()).id());
    });
});

}  // namespace
}  // namespace korvale::server
