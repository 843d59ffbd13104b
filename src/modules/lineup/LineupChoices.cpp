/*
 * Ranks players for single places and picks whole elevens for a draft. For single places, lists
 * from FormationData are filtered and sorted. For an eleven, a Squad gathers field, bench and free
 * players, FormationLayout searches on their ids, positions and powers, and pick() turns the
 * resulting indexes back into players. The draft isn't changed here: results are returned as
 * values for the caller to apply.
 */
#include "modules/lineup/LineupChoices.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "runtime/base/Contains.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace korvale::LineupChoices {
namespace {

// The player's power if he played: medals only count for field players. During the tutorial, the player chosen at the
// start always comes first.
std::int32_t powerOnField(const PlayerPtr& player) {
    // Competes with real fight powers in the same comparisons, so it has to stay above them.
    constexpr std::int32_t guaranteedFirst = 100'000'000;
    const SelfUserInfo& user = UserData::instance().userInfo;
    if (user.newbie != NewbieStepEnum::Done && player->srcID == user.selectPlayer) return guaranteedFirst;
    // With nobody else in the line-up, the rating doesn't depend on team-mates, and substitutes
    // and free players are rated as if they were on the field.
    LineupInfo alone(LineupInfo::Kind::Main);
    alone.players[0] = player;
    return FightCapacityUtil::playerFightPower(*player, alone);
}

// The candidates of a line-up, in the form that FormationLayout needs.
struct Squad {
    explicit Squad(const LineupDraft& draft, std::int32_t (*power)(const PlayerPtr&) = powerOnField)
        : Squad(FieldAndBench{draft.players(), draft.bench()}, power) {}
    explicit Squad(const FieldAndBench& lineup, std::int32_t (*power)(const PlayerPtr&) = powerOnField) {
        const auto add = [power](std::vector<LineupCandidate>& to, const PlayerPtr& player) {
            to.push_back(player ? LineupCandidate{player->srcID, player->config.pos, power(player)}
                                : LineupCandidate{});
        };
        // An empty slot still adds a default candidate and a null player, so that indexes in
        // `field` equal slots. The free players follow: with eleven slots, players[11] is free[0].
        for (const PlayerPtr& player : lineup.players) add(field, player), players.push_back(player);
        // Substitutes are candidates for the search but don't go into `players`, because pick()
        // indexes field and free players only.
        for (const PlayerPtr& player : lineup.bench) add(bench, player);
        for (const PlayerPtr& player : FormationData::instance().players()) {
            if (rt::contains(lineup.players, player) || rt::contains(lineup.bench, player)) continue;
            add(free, player), players.push_back(player);
        }
    }

    Eleven pick(const FormationLayout::Lineup& lineup) const {
        if (!lineup) return {};
        FormationLayout::Slots<PlayerPtr> eleven;
        for (std::size_t slot = 0; slot < eleven.size(); ++slot) eleven[slot] = players[(*lineup)[slot]];
        return eleven;
    }

    std::vector<LineupCandidate> field, free, bench;
    std::vector<PlayerPtr> players;  // field, then free
};

// Returns false and leaves the line-up alone if the search has no result. The bench is passed to
// the search but isn't altered.
bool improveFromReserve(FieldAndBench& lineup, std::int32_t formID) {
    Squad squad(lineup);
    // Any matching player is better than an empty slot.
    if (const auto* positions = FormationLayout::getPositions(formID))
        for (std::size_t slot = 0; slot < positions->size(); ++slot)
            if (!lineup.players[slot]) squad.field[slot] = {0, (*positions)[slot], -1};
    const Eleven eleven = squad.pick(FormationLayout::bestLineup(formID, squad.field, squad.free, squad.bench));
    if (eleven) lineup.players = *eleven;
    return eleven.has_value();
}

// Lets substitutes change places with weaker field players of the same position.
bool improveFromBench(FieldAndBench& lineup) {
    // A copy, because the loop replaces lineup.bench while it runs.
    std::vector<PlayerPtr> substitutes = lineup.bench;
    // The strongest goes first. With 50 and 60 on the field and 70 and 55 on the bench, 70
    // replaces 50, and 55 then fails against 60. In the opposite order, 55 would come on only to
    // be replaced by 70.
    std::ranges::stable_sort(substitutes, std::greater{}, powerOnField);
    bool changed = false;
    for (const PlayerPtr& in : substitutes) {
        PlayerPtr* weakest = nullptr;
        for (PlayerPtr& player : lineup.players)
            if (player && player->config.pos == in->config.pos &&
                (!weakest || powerOnField(player) < powerOnField(*weakest)))
                weakest = &player;
        // Equal power must not count as a gain: two equal players would otherwise change places on
        // each pass, and the loop in recommended() might not end.
        if (!weakest || powerOnField(in) <= powerOnField(*weakest)) continue;
        const PlayerPtr out = std::exchange(*weakest, in);
        lineup.bench = benchAfterReplace(lineup.bench, in, out);
        changed = true;
    }
    return changed;
}

}  // namespace

std::vector<PlayerPtr> forField(const LineupDraft& draft, const PlayerInfo& target) {
    std::vector<PlayerPtr> players = FormationData::instance().freePlayers(true, draft.isSuperLeague(), &target);
    // Substitutes come after the free players, and the stable sort keeps them there when fame and
    // power are equal.
    players.insert(players.end(), draft.bench().begin(), draft.bench().end());
    std::erase_if(players, [&](const PlayerPtr& player) { return player->config.pos != target.config.pos; });
    // Fame counts as yes or no here and beats power: a famous player with 10 comes before another
    // with 900. forBench() compares the value of `famous` instead.
    std::ranges::stable_sort(players, std::greater{}, [&](const PlayerPtr& player) {
        return std::pair(player->config.famous != 0,
                         FightCapacityUtil::playerFightPower(*player, draft.serverLineup()));
    });
    return players;
}

std::vector<PlayerPtr> forBench(const LineupDraft& draft, const PlayerInfo* target) {
    std::vector<PlayerPtr> players = FormationData::instance().freePlayers(true, draft.isSuperLeague(), target);
    std::erase_if(players, [](const PlayerPtr& player) { return player->config.quality < 1; });
    std::ranges::stable_sort(players, std::greater{}, [](const PlayerPtr& player) {
        return std::tuple(player->config.famous, player->lv(), player->config.quality);
    });
    return players;
}

PlayerPtr betterThan(const PlayerInfo* other, const std::vector<PlayerPtr>& players, const LineupInfo& lineup) {
    const auto power = [&](const PlayerInfo& player) {
        // With a factor of 0.8, a player of 1000 counts as 800 and loses to one of 900 whose
        // factor is 1.
        const double condition = lineup.isSuperLeague() ? FightCapacityUtil::conditionFactor(player.vit) : 1;
        return FightCapacityUtil::playerFightPower(player, lineup) * condition;
    };
    const auto best = std::ranges::max_element(players, {}, [&](const PlayerPtr& player) { return power(*player); });
    // An empty list gives null, and so does a tie with `other`.
    const bool isBetter = best != players.end() && (!other || power(**best) > power(*other));
    return isBetter ? *best : nullptr;
}

std::vector<PlayerPtr> benchAfterReplace(std::vector<PlayerPtr> bench, const PlayerPtr& in, const PlayerPtr& out) {
    // `out` joins the bench, at its end, only if `in` came from there. If `in` was a free player,
    // nothing is erased and the bench stays as it was.
    if (std::erase(bench, in) > 0) bench.push_back(out);
    return bench;
}

// Copies of substitutes can't play. After a change from the bench, the reserve may thus have other candidates.
std::optional<FieldAndBench> recommended(const LineupDraft& draft) {
    FieldAndBench lineup{draft.players(), draft.bench()};
    bool changed = improveFromReserve(lineup, draft.formID());
    // The bench is tried even if the reserve had nothing to offer. After that, both take turns
    // until one of them finds no improvement.
    while (improveFromBench(lineup)) {
        changed = true;
        if (!improveFromReserve(lineup, draft.formID())) break;
    }
    return changed ? std::optional(lineup) : std::nullopt;
}

Eleven strongest(const LineupDraft& draft, std::int32_t formID) {
    const Squad squad(draft);
    return squad.pick(FormationLayout::newLineup(formID, squad.field, squad.free, squad.bench));
}

bool canFill(const LineupDraft& draft, std::int32_t formID) {
    // Saves a rating for each candidate, which matters because FormItemData::all() calls this once
    // per formation.
    const Squad squad(draft, [](const PlayerPtr&) { return 0; });  // power doesn't matter here
    return FormationLayout::canFillFormation(formID, squad.field, squad.free, squad.bench);
}

}  // namespace korvale::LineupChoices
