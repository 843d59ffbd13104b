/*
 * Keeps the men on the pitch and on the bench during a match and applies the limit on exchanges.
 * substitute() changes players_ and bench_ at once, while confirmed_ holds the pitch as of the
 * last confirm(), which reports the difference. rate() runs after each change to renew the marks
 * and the order of the bench.
 */
#include "modules/lineup/fight/Substitutions.h"

#include "data/match/MatchRules.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "runtime/base/Contains.h"

#include <algorithm>
#include <functional>

namespace korvale {
namespace {

std::int32_t power(const PlayerPtr& player) {
    return FightCapacityUtil::playerFightPower(*player, FormationData::instance().lineup());
}

}  // namespace

Substitutions::Substitutions(const LineupInfo& lineup)
    : formID_(lineup.formID), players_(lineup.players), confirmed_(lineup.players) {
    for (const PlayerPtr& player : lineup.benchPlayers) bench_.push_back({player});
    rate();
}

std::int32_t Substitutions::remaining() const {
    // Counts the bench men who were on the pitch before. An open exchange counts through
    // confirmed_, a confirmed one through isRest, so confirm() doesn't alter the number.
    return maxSubstitutions - std::int32_t(std::ranges::count_if(bench_, [this](const BenchInfo& man) {
               return man.isRest || rt::contains(confirmed_, man.player);
           }));
}

Substitutions::Outcome Substitutions::substitute(const PlayerPtr& in, std::size_t slot) {
    const auto row = std::ranges::find(bench_, in, &BenchInfo::player);
    if (row == bench_.end()) return Outcome::Impossible;
    if (remaining() < 1 && !rt::contains(confirmed_, in))
        return Outcome::NoneLeft;  // players who were on the pitch at the last confirmation may return
    if (row->isRest || !players_[slot] || players_[slot]->config.pos != in->config.pos) return Outcome::Impossible;
    // The row takes the man who leaves; rate() then sorts the bench, so row no longer points to
    // him for certain.
    std::swap(players_[slot], row->player);
    rate();
    return Outcome::Changed;
}

Substitutions::Change Substitutions::confirm() {
    Change change;
    for (std::size_t slot = 0; slot < players_.size(); ++slot) {
        if (players_[slot] && !rt::contains(confirmed_, players_[slot])) change.in.push_back(players_[slot]);
        if (confirmed_[slot] && !rt::contains(players_, confirmed_[slot])) change.out.push_back(confirmed_[slot]);
    }
    // Has to run before confirmed_ is overwritten, which still tells who has left the pitch.
    for (BenchInfo& man : bench_) man.isRest |= rt::contains(confirmed_, man.player);
    confirmed_ = players_;
    rate();
    return change;
}

void Substitutions::rate() {
    for (BenchInfo& man : bench_)
        man.isWill = !man.isRest && std::ranges::any_of(players_, [&](const PlayerPtr& player) {
            return player && player->config.pos == man.player->config.pos && power(player) < power(man.player);
        });
    // The strongest come first, and men of equal power keep their order.
    std::ranges::stable_sort(bench_, std::greater{}, [](const BenchInfo& man) { return power(man.player); });
}

}  // namespace korvale
