/*
 * Serves the line-up, pairing, scores and ranking of club fights, and starts their phases by the
 * clock. Members change the line-up through SignUp, which checks positions and writes to the
 * stored list, and notifyMembers then sends the whole line-up to the club. The fights themselves
 * are run by ClubFights: runFightPhases schedules its begin and calls its finish, and an event
 * calls kickOff. These phases act as the world account, not as a player.
 */
#include "data/GameDefine.h"
#include "data/club/UnionFightInfo.h"
#include "data/club/UnionFightTimes.h"
#include "runtime/base/Numbers.h"
#include "server/features/Feature.h"
#include "server/rivals/ClubFights.h"
#include "server/rivals/Managers.h"

#include <algorithm>

// Club fights: sign-up, pairings and results.
namespace korvale::server {
namespace {
namespace times = UnionFightTimes;

// Changes positions in a club's line-up for the next fight.
class SignUp {
public:
    // Members are initialised in the order of their declaration, which has to stay as it is: club_
    // comes from clubs_, and places_ needs club_. Handlers create a SignUp first, so clubs of too
    // low a level are refused before any other check.
    explicit SignUp(RequestContext& context)
        : clubs_(context), club_(clubs_.own()), places_(ClubFights(context).places(club_)) {
        if (!ClubFights::takesPart(club_)) throw Refusal{errors::ClubLevelTooLow};
    }

    // True for the leader and for deputies.
    bool isLed() const { return clubs_.self(club_).job() != JOB_Member; }

    // Null if the user has no place. The methods are const but can still change places, because
    // places_ refers to the stored list.
    kept::FightPlace* of(std::int32_t user) const {
        const auto at = std::ranges::find(places_, user, &kept::FightPlace::user);
        return at == places_.end() ? nullptr : &*at;
    }
    // Returns null for a free position and throws for one that doesn't exist. Callers rely on this
    // as their range check before take.
    kept::FightPlace* at(std::int32_t type, std::int32_t position) const {
        const bool fights = type >= 0 && type < std::ssize(unionFightPlaces);
        // Fighting types have a fixed number of positions, and substitutes have one for each
        // member the club can hold. Other types get 0, so that no position is valid for them.
        const std::int32_t count = fights                                        ? unionFightPlaces[std::size_t(type)]
                                   : type == GameDefine::UNION_FIGHT_SUBSTITUTES ? club_.max_member()
                                                                                 : 0;
        if (position < 0 || position >= count) throw Refusal{errors::NoSuchThing};
        const auto place = std::ranges::find_if(places_, [=](const kept::FightPlace& entry) {
            return entry.type() == type && entry.position() == position;
        });
        return place == places_.end() ? nullptr : &*place;
    }
    // Moves the user's entry or adds a new one, so that a user has at most one place. It doesn't
    // check that the position exists or is free; callers do this with at().
    void take(std::int32_t user, std::int32_t type, std::int32_t position) const {
        kept::FightPlace* place = of(user);
        if (!place) place = places_.Add();
        place->set_user(user);
        place->set_type(type);
        place->set_position(position);
    }

private:
    Clubs clubs_;
    wire::ClubMsg& club_;
    ClubFights::Places& places_;
};

wire::ClubSignupInfoRspMsg placesOf(RequestContext& context, const wire::ClubMsg& club) {
    wire::ClubSignupInfoRspMsg info;
    info.set_err_code(0);
    // The type of a place is the index into these lists, so their order has to follow the type
    // numbers. The call of at() below throws for a type above 3 instead of reading past the end.
    const std::array lists{info.mutable_master(), info.mutable_huge_star(), info.mutable_star(),
                           info.mutable_substitute()};
    for (const kept::FightPlace& place : ClubFights(context).places(club)) {
        const Manager manager = Managers(context.game).describe(*context.game.accounts.byId(place.user()));
        wire::ClubSignupMember& member = *lists.at(std::size_t(place.type()))->Add();
        member.set_user_id(manager.id);
        member.set_user_name(manager.name);
        member.set_level(manager.level);
        member.set_fight(manager.power);
        // Takes the number at the start of the icon's text, or 0 if there is none.
        member.set_icon(rt::parseIntPrefix(manager.icon).value_or(0));
        member.set_position(place.position());
    }
    return info;
}

void sendPlaces(RequestContext& context, const wire::ClubSignupInfoReqMsg&, wire::ClubSignupInfoRspMsg& answer) {
    answer = placesOf(context, Clubs(context).own());
}

// Sends the new line-up to all members.
void notifyMembers(RequestContext& context) {
    Clubs clubs(context);
    const wire::ClubMsg& club = clubs.own();
    clubs.broadcast(club, placesOf(context, club));
}

void sendFight(RequestContext& context, const wire::ClubFightRstReqMsg&, wire::ClubFightRstRspMsg& answer) {
    Clubs clubs(context);
    const wire::ClubMsg& club = clubs.own();
    const ClubFights fights(context);
    const kept::FightPair* pair = fights.fightOf(club);
    answer.set_self_id(club.club_id());
    answer.set_self_name(club.club_name());
    answer.set_self_icon(club.icon());
    // Without a fight the answer holds only the club's own data.
    if (!pair) return;
    // The account's club can be on either side of the pair, so the enemy is whichever side has
    // another id.
    const kept::FightClub& enemy = pair->home().id() == club.club_id() ? pair->away() : pair->home();
    answer.set_enemy_id(enemy.id());
    answer.set_enemy_name(enemy.name());
    answer.set_enemy_icon(enemy.icon());
    // Indexed by type as in placesOf, but without a list for substitutes.
    const std::array lists{answer.mutable_master(), answer.mutable_huge(), answer.mutable_star()};
    for (const kept::FightMatch& match : pair->matches()) {
        const wire::ClubFightInfoMsg seen = ClubFights::seenBy(*pair, club.club_id(), match);
        *lists.at(std::size_t(seen.type()))->Add() = seen;
    }
    UnionFightResultInfo result;  // computed with the client's code
    // Works on the matches in the answer, so it has to come after the loop that adds them.
    result.fill(answer);
    const auto own = result.selfScore(context.game.now()), other = result.enemyScore(context.game.now());
    answer.set_self_core(own.core);
    answer.set_self_win(own.win);
    answer.set_self_tied(own.tied);
    answer.set_self_fail(own.fail);
    answer.set_enemy_core(other.core);
    answer.set_enemy_win(other.win);
    answer.set_enemy_tied(other.tied);
    answer.set_enemy_fail(other.fail);
}

void sendState(RequestContext& context, const wire::ClubRealTimeReqMsg&, wire::ClubRealTimeRspMsg& answer) {
    Clubs clubs(context);
    const wire::ClubMsg& club = clubs.own();
    ClubFights fights(context);
    const auto ranking = fights.ranking();
    // The position in the ranking, counted from 0 as in rankByFights. A club that isn't ranked
    // gets the number of ranked clubs.
    answer.set_rank(
        std::int32_t(std::ranges::find(ranking, club.club_id(), &wire::ClubMsg::club_id) - ranking.begin()));
    answer.set_score(fights.score(club));
    // Despite its name, evening is the start of the fight day; ends and begins are added to it as
    // offsets.
    const std::int64_t now = context.game.now(), evening = startOfDay(times::nextFight(now));
    answer.set_sign_time(evening + times::ends);
    answer.set_start_time(evening + times::begins);
    answer.set_sign_state(times::isSignupOpen(now) ? UnionSignupStateInfo::SIGN_Open
                                                   : UnionSignupStateInfo::SIGN_Waiting);
    // Reads the start time set above. From then until isOver the state is Fighting, which needs
    // nextFight to give the current day while a fight is on.
    answer.set_start_state(now < answer.start_time() ? UnionSignupStateInfo::START_Waiting
                           : ClubFights::isOver(now) ? UnionSignupStateInfo::START_Over
                                                     : UnionSignupStateInfo::START_Fighting);
}

void sendNext(RequestContext& context, const wire::ClubPreparationReqMsg&, wire::ClubPreparationRspMsg& answer) {
    Clubs clubs(context);
    const wire::ClubMsg& club = clubs.own();
    ClubFights fights(context);
    answer.set_left_name(club.club_name());
    answer.set_left_icon(club.icon());
    answer.set_left_score(fights.score(club));
    const std::int64_t day = times::nextFight(context.game.now());
    answer.set_start_time(startOfDay(day) + times::begins);
    for (const auto& [home, away] : fights.pairs(day)) {
        // Addresses are compared, which works because own() and pairs() refer to the same stored
        // clubs. If no pair has this club, the right side of the answer stays empty.
        const wire::ClubMsg* enemy = home == &club ? away : away == &club ? home : nullptr;
        if (!enemy) continue;
        answer.set_right_name(enemy->club_name());
        answer.set_right_icon(enemy->icon());
        answer.set_right_score(fights.score(*enemy));
    }
}

void rankByFights(RequestContext& context, const wire::ClubScoreRankReqMsg&, wire::ClubScoreRankRspMsg& answer) {
    ClubFights fights(context);
    for (const wire::ClubMsg* club : fights.ranking()) {
        wire::ClubScoreRank& entry = *answer.add_ranks();
        entry.set_club_id(club->club_id());
        entry.set_club_name(club->club_name());
        // The new entry is already in the list, so its size minus 1 gives 0 for the first club.
        entry.set_rank(answer.ranks_size() - 1);
        entry.set_score(fights.score(*club));
        entry.set_icon(club->icon());
        entry.set_level(club->club_level());
    }
}

void takePlace(RequestContext& context, const wire::ClubSignupReqMsg& request) {
    const SignUp signUp(context);
    if (!times::isSignupOpen(context.game.now())) throw Refusal{errors::SignUpOver};
    // Members with a place have to use changePlace, which in turn refuses those without one.
    if (signUp.of(context.account.id)) throw Refusal{errors::SignedUp};
    if (signUp.at(request.type(), request.position())) throw Refusal{errors::PlaceTaken};
    signUp.take(context.account.id, request.type(), request.position());
    notifyMembers(context);
}

void changePlace(RequestContext& context, const wire::ClubSignupMoveReqMsg& request) {
    const SignUp signUp(context);
    if (!times::isSignupOpen(context.game.now())) throw Refusal{errors::SignUpOver};
    if (!signUp.of(context.account.id)) throw Refusal{errors::Fault};
    // The member's present position counts as taken too, so a move to it is refused.
    if (signUp.at(request.type(), request.position())) throw Refusal{errors::PlaceTaken};
    signUp.take(context.account.id, request.type(), request.position());
    notifyMembers(context);
}

// If the new position is taken, both members swap.
void moveMember(RequestContext& context, const wire::ClubSignupChangeReqMsg& request) {
    const SignUp signUp(context);
    if (!signUp.isLed()) throw Refusal{errors::NoRight};
    // The leader and deputies can still rearrange the line-up after sign-up has closed, but not
    // during the fight.
    if (times::isFightTime(context.game.now())) throw Refusal{errors::FightIsOn};
    const kept::FightPlace* member = signUp.of(request.user_id());
    if (!member) throw Refusal{errors::NoSuchUser};
    const kept::FightPlace from = *member;
    // The other member gets the old place first. For a moment both have it, which take allows.
    // With the member at type 0, position 1 and the other at type 2, position 0, they end up with
    // each other's place. A move to the member's own place changes nothing.
    if (const kept::FightPlace* other = signUp.at(request.type(), request.position()))
        signUp.take(other->user(), from.type(), from.position());
    signUp.take(request.user_id(), request.type(), request.position());
    notifyMembers(context);
}

void runFightPhases(Game& game) {
    const std::int64_t now = game.now();
    // Adds the length of the window to the current time, so a run at eightPm schedules the fight
    // for begins exactly. A later run would shift the fight by the same delay.
    if (times::isWithin(now, times::eightPm, times::begins))
        game.scheduler.scheduleAt(now + times::begins - times::eightPm, "club fight");
    // The comparison is exact, so finish is called only by a run whose game.now() is precisely the
    // end time. That means ends has to fall on one of this job's half-hourly runs.
    if (times::isFightDay(dayOf(now)) && now == startOfDay(dayOf(now)) + times::ends)
        game.act(game.accounts.world, [](RequestContext& context) { ClubFights(context).finish(); });
}

const Feature clubFight([](HandlerRegistry& on) {
    on.every(Recurrence::eachMinutes(30), runFightPhases);
    // The name has to match the one that runFightPhases schedules.
    on.event("club fight", [](Game& game, std::int32_t) {
        game.act(game.accounts.world, [](RequestContext& context) { ClubFights(context).begin(); });
    });
    // The number set for the event is passed on to kickOff.
    on.event("club kick-off", [](Game& game, std::int32_t number) {
        game.act(game.accounts.world,
                 [=](RequestContext& context) { ClubFights(context).kickOff(std::size_t(number)); });
    });

    on.request(takePlace);
    on.request(changePlace);
    on.request(moveMember);

    on.request(sendPlaces);
    on.request(sendNext);
    on.request(sendState);
    on.request(sendFight);
    on.request(rankByFights);
});

}  // namespace
}  // namespace korvale::server
