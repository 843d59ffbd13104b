/*
 * Turns the server's messages about club fights into records, and works out from the matches and a
 * given time what to show. fill() replaces the whole list of matches, while update() changes or
 * adds a single one; battlesOf(), starRound() and the scores then read that list. Neither the
 * phase of a match nor a score is stored: they are computed on each call from the time that is
 * passed in. Calls whose results should agree therefore need the same time.
 */
#include "data/club/UnionFightInfo.h"

#include "data/Entries.h"
#include "data/user/ServerClock.h"

#include "club.pb.h"

#include <algorithm>

namespace korvale {
namespace {

constexpr std::int64_t playTime = ServerClock::minute;

UnionBattleInfo::Side sideOf(const std::string& name, std::int32_t icon, std::int32_t fight, std::int32_t core,
                             std::int32_t fightCore) {
    return {.name = name, .icon = std::to_string(icon), .fight = fight, .core = core, .fightCore = fightCore};
}

}  // namespace

UnionBattleInfo::UnionBattleInfo(const wire::ClubFightInfoMsg& message)
    : type(message.type()),
      position(message.position()),
      subType(message.sub_type()),
      time(message.time()),
      self(sideOf(message.self_name(), message.self_icon(), message.self_fight(), message.self_core(),
                  message.self_fight_core())),
      enemy(sideOf(message.enemy_name(), message.enemy_icon(), message.enemy_fight(), message.enemy_core(),
                   message.enemy_fight_core())),
      battlefield(message.battlefield()) {
    // The type is tested first because it is the index into the table of places. battlesOf() uses
    // the position as an index without testing it again, so it must be in range here: battlefield
    // 1 has 3 places, so position 2 passes and 3 throws.
    if (type < 0 || type >= std::ssize(unionFightPlaces) || position < 0 ||
        position >= unionFightPlaces[std::size_t(type)])
        throw BadEntry(fmt::format("battlefield {} has no slot {}", type, position));
}

// The last moment still counts as play: a match that starts at t is over only after t + playTime.
UnionBattleInfo::Phase UnionBattleInfo::phaseAt(std::int64_t now) const {
    return time == 0 ? Phase::None : now < time ? Phase::ToCome : now - time <= playTime ? Phase::InPlay : Phase::Over;
}

void UnionFightResultInfo::fill(const wire::ClubFightRstRspMsg& message) {
    self = {message.self_id(), message.self_name(), message.self_icon()};
    enemy = {message.enemy_id(), message.enemy_name(), message.enemy_icon()};
    battles_.clear();
    for (const auto* matches : {&message.master(), &message.huge(), &message.star()})
        readEntries(*matches, [this](const wire::ClubFightInfoMsg& match) { battles_.emplace_back(match); });
}

void UnionFightResultInfo::update(const wire::ClubFightInfoMsg& match) {
    // Built before the search, so that a bad entry throws while the list is still unchanged.
    UnionBattleInfo updated(match);
    const auto known = std::ranges::find_if(battles_, [&](const UnionBattleInfo& battle) {
        return battle.type == updated.type && battle.position == updated.position && battle.subType == updated.subType;
    });
    if (known == battles_.end())
        battles_.push_back(std::move(updated));
    else
        *known = std::move(updated);
}

// Depends on the order of the list, as a later match that has started replaces the one found
// before. If rounds 1, 2 and 3 start at 100, 200 and 300, the result is 2 at 250, and 1 at 50,
// because the first star match is taken whatever its time.
std::int32_t UnionFightResultInfo::starRound(std::int64_t now) const {
    const UnionBattleInfo* shown = nullptr;
    for (const UnionBattleInfo& battle : battles_)
        if (battle.type == GameDefine::UNION_FIGHT_STAR && (!shown || battle.time < now)) shown = &battle;
    return shown ? shown->subType : -1;
}

// Throws std::out_of_range for an unknown type. The entries made first have time 0, which
// phaseAt() reports as None; if two matches share a position, the later one in the list is
// returned.
std::vector<UnionBattleInfo> UnionFightResultInfo::battlesOf(std::int32_t type, std::int64_t now) const {
    std::vector<UnionBattleInfo> places;
    for (std::int32_t i = 0; i < unionFightPlaces.at(std::size_t(type)); ++i) places.emplace_back(type, i);
    const std::int32_t round = starRound(now);
    for (const UnionBattleInfo& battle : battles_)
        if (battle.type == type && (type != GameDefine::UNION_FIGHT_STAR || battle.subType == round))
            places[std::size_t(battle.position)] = battle;
    return places;
}

UnionFightResultInfo::Score UnionFightResultInfo::score(std::int64_t now, bool ofSelf) const {
    Score sum;
    for (const UnionBattleInfo& battle : battles_) {
        // Swapping the references lets the same code count for either club, so a win in one score
        // is a fail in the other.
        const auto& [own, other] = ofSelf ? std::tie(battle.self, battle.enemy) : std::tie(battle.enemy, battle.self);
        if (battle.phaseAt(now) != UnionBattleInfo::Phase::Over || (!own.isThere() && !other.isThere())) continue;
        sum.core += own.core;
        // Goals decide only if both sides have a player. A side without an opponent wins, even
        // with 0 goals.
        const bool both = own.isThere() && other.isThere();
        if (both && own.fightCore == other.fightCore)
            ++sum.tied;
        else if (both ? own.fightCore > other.fightCore : own.isThere())
            ++sum.win;
        else
            ++sum.fail;
    }
    return sum;
}

UnionFightRankInfo::UnionFightRankInfo(const wire::ClubScoreRank& message)
    : clubId(message.club_id()),
      clubName(message.club_name()),
      rank(message.rank()),
      score(message.score()),
      lv(message.level()),
      icon(message.icon()) {}

UnionSignupStateInfo::UnionSignupStateInfo(const wire::ClubRealTimeRspMsg& message)
    : rank(message.rank()),
      score(message.score()),
      signTime(message.sign_time()),
      startTime(message.start_time()),
      signState(message.sign_state()),
      startState(message.start_state()) {}

UnionFightTrailerInfo::UnionFightTrailerInfo(const wire::ClubPreparationRspMsg& message)
    : left{message.left_name(), message.left_icon(), message.left_score()},
      right{message.right_name(), message.right_icon(), message.right_score()},
      startTime(message.start_time()) {}

}  // namespace korvale
