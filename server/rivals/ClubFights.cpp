#include "server/rivals/ClubFights.h"

#include "data/GameDefine.h"
#include "data/club/UnionFightInfo.h"
#include "data/club/UnionFightTimes.h"
#include "runtime/base/Numbers.h"
#include "server/rivals/Managers.h"
#include "server/rivals/Opponents.h"
#include "server/rules/Mail.h"

#include <algorithm>
#include <array>
#include <ranges>

namespace korvale::server {
namespace {
namespace times = UnionFightTimes;
using enum GameDefine::UnionFight;

constexpr int pastEvenings = 8;
constexpr std::array points{10, 6, 2};  // for a victory, by battlefield

// An entry of the evening's schedule: one position of both clubs, or a round of all star positions. `minute` counts
// from 20:00.
struct KickOff {
    std::int32_t type, position, round, minute;  // position -1: all
};
constexpr std::array schedule{KickOff{UNION_FIGHT_STAR, -1, 0, 2}, KickOff{UNION_FIGHT_STAR, -1, 1, 7},
                              KickOff{UNION_FIGHT_HUGE, 0, 0, 12}, KickOff{UNION_FIGHT_HUGE, 1, 0, 16},
                              KickOff{UNION_FIGHT_HUGE, 2, 0, 20}, KickOff{UNION_FIGHT_MASTER, 0, 0, 24}};
constexpr std::int64_t fightEnd = times::eightPm + 26 * ServerClock::minute;
constexpr std::int64_t headStart = 5'000;  // ms; clients receive a match before they show it

std::int64_t timeOf(std::int64_t day, const KickOff& kickOff) {
    return startOfDay(day) + times::eightPm + kickOff.minute * ServerClock::minute;
}

std::int64_t fightBefore(std::int64_t day) {
    while (!times::isFightDay(--day)) {
    }
    return day;
}

// All positions, the most valuable battlefield first.
std::vector<std::pair<std::int32_t, std::int32_t>> allPlaces(const wire::ClubMsg& club) {
    std::vector<std::pair<std::int32_t, std::int32_t>> all;
    for (std::int32_t type = 0; type < std::ssize(unionFightPlaces); ++type)
        for (std::int32_t i = 0; i < unionFightPlaces[std::size_t(type)]; ++i) all.emplace_back(type, i);
    for (std::int32_t i = 0; i < club.max_member(); ++i) all.emplace_back(UNION_FIGHT_SUBSTITUTES, i);
    return all;
}

std::int32_t userAt(const ClubFights::Places& places, std::int32_t type, std::int32_t position) {
    const auto at = std::ranges::find_if(
        places, [=](const kept::FightPlace& place) { return place.type() == type && place.position() == position; });
    return at == places.end() ? 0 : at->user();
}

std::vector<std::int32_t> starsOf(const ClubFights::Places& places) {
    std::vector<std::int32_t> stars;
    for (std::int32_t i = 0; i < unionFightPlaces[UNION_FIGHT_STAR]; ++i)
        if (const std::int32_t user = userAt(places, UNION_FIGHT_STAR, i)) stars.push_back(user);
    return stars;
}

ClubFights::Pairings pairingsOf(const KickOff& kickOff, const ClubFights::Places& home,
                                const ClubFights::Places& away) {
    if (kickOff.position < 0) return ClubFights::pairStars(starsOf(home), starsOf(away), kickOff.round);
    return {{userAt(home, kickOff.type, kickOff.position), userAt(away, kickOff.type, kickOff.position)}};
}

void describe(const wire::ClubMsg& club, kept::FightClub& entry) {
    entry.set_id(club.club_id());
    entry.set_name(club.club_name());
    entry.set_icon(club.icon());
}

// Describes a match before it is played. Without an opponent, the points are awarded at once.
wire::ClubFightInfoMsg matchOf(const Manager& one, const Manager& other, std::int32_t worth) {
    wire::ClubFightInfoMsg match;
    match.set_battlefield("");
    match.set_self_name(one.name);
    match.set_self_icon(rt::parseIntPrefix(one.icon).value_or(0));
    match.set_self_fight(one.power);
    match.set_self_core(other.id == 0 ? worth : 0);
    match.set_self_fight_core(0);
    match.set_enemy_name(other.name);
    match.set_enemy_icon(rt::parseIntPrefix(other.icon).value_or(0));
    match.set_enemy_fight(other.power);
    match.set_enemy_core(one.id == 0 ? worth : 0);
    match.set_enemy_fight_core(0);
    return match;
}

}  // namespace

ClubFights::Pairings ClubFights::pairStars(const std::vector<std::int32_t>& home, const std::vector<std::int32_t>& away,
                                           std::int32_t round) {
    const bool homeIsLarger = home.size() >= away.size();
    std::vector<std::int32_t> larger = homeIsLarger ? home : away;
    const std::vector<std::int32_t>& smaller = homeIsLarger ? away : home;
    std::ranges::stable_partition(larger, [](std::int32_t user) { return user < firstHumanId; });
    const std::size_t unpaired = larger.size() - smaller.size();
    Pairings pairs;
    for (std::size_t i = 0; i < larger.size(); ++i) {
        const std::int32_t other = i < unpaired ? 0 : smaller[(i - unpaired + std::size_t(round)) % smaller.size()];
        homeIsLarger ? pairs.emplace_back(larger[i], other) : pairs.emplace_back(other, larger[i]);
    }
    return pairs;
}

ClubFights::ClubFights(RequestContext& context)
    : context_(context), clubs_(context), evening_(context.game.world<kept::FightEvening>()) {
    if (!evening_.has_day()) createPastFights();
}

bool ClubFights::takesPart(const wire::ClubMsg& club) {
    return club.club_level() >= unionFightLevel;
}

kept::FightTeam& ClubFights::team(std::int32_t clubId) const {
    return context_.game.world<kept::FightTeam>(clubId);
}

ClubFights::Places& ClubFights::places(const wire::ClubMsg& club) const {
    kept::FightTeam& own = team(club.club_id());
    const std::int64_t evening = times::nextFight(context_.game.now());
    if (own.evening() != evening) own.clear_places();
    own.set_evening(evening);
    auto& places = *own.mutable_places();
    places.erase(std::remove_if(places.begin(), places.end(),
                                [&](const kept::FightPlace& place) { return !clubs_.member(club, place.user()); }),
                 places.end());
    if (takesPart(club)) signUpBots(club, own, context_.game.now());
    return places;
}

void ClubFights::signUpBots(const wire::ClubMsg& club, kept::FightTeam& team, std::int64_t time) const {
    constexpr std::int64_t within = 18 * 60;  // minutes after the sign-up has begun
    const std::int64_t opened = startOfDay(fightBefore(team.evening())) + times::ends;
    std::vector<Manager> bots;
    for (const wire::ClubMemberMsg& member : clubs_.members(club))
        if (member.user_id() < firstHumanId)
            bots.push_back(Managers(context_.game).describe(*context_.game.accounts.byId(member.user_id())));
    std::ranges::stable_sort(bots, std::greater{}, &Manager::power);

    const auto all = allPlaces(club);
    for (std::size_t rank = 0; rank < bots.size(); ++rank) {
        const std::int32_t id = bots[rank].id;
        const std::int64_t comes = opened + ((id * 7919 + team.evening() * 613) % within + 1) * ServerClock::minute;
        if (comes > time || std::ranges::count(team.places(), id, &kept::FightPlace::user)) continue;
        const auto isFree = [&](const auto& place) { return userAt(team.places(), place.first, place.second) == 0; };
        auto free = std::find_if(all.begin() + std::ptrdiff_t(std::min(rank, all.size())), all.end(), isFree);
        if (free == all.end()) free = std::ranges::find_if(all, isFree);
        if (free == all.end()) return;
        kept::FightPlace& place = *team.add_places();
        place.set_user(id);
        place.set_type(free->first);
        place.set_position(free->second);
    }
}

// Moves substitutes to the free positions, players before bots.
void ClubFights::fieldSubstitutes(const wire::ClubMsg& club) const {
    Places& all = places(club);
    std::vector<kept::FightPlace*> substitutes;
    for (kept::FightPlace& place : all)
        if (place.type() == UNION_FIGHT_SUBSTITUTES) substitutes.push_back(&place);
    std::ranges::stable_partition(substitutes,
                                  [](const kept::FightPlace* place) { return place->user() >= firstHumanId; });
    auto next = substitutes.begin();
    for (const auto& [type, position] : allPlaces(club)) {
        if (type == UNION_FIGHT_SUBSTITUTES || next == substitutes.end()) return;
        if (userAt(all, type, position) != 0) continue;
        (*next)->set_type(type);
        (*next++)->set_position(position);
    }
}

// Returns the clubs that meet on a day, by a round-robin over all clubs.
std::vector<std::pair<const wire::ClubMsg*, const wire::ClubMsg*>> ClubFights::pairs(std::int64_t day) {
    std::vector<const wire::ClubMsg*> clubs;
    for (const wire::ClubMsg& club : clubs_.all())
        if (takesPart(club)) clubs.push_back(&club);
    std::ranges::sort(clubs, {}, &wire::ClubMsg::club_id);
    if (clubs.size() % 2 != 0) clubs.push_back(nullptr);
    if (clubs.empty()) return {};
    const std::int64_t fights = (day + 3) / 7 * 4 + (day + 3) % 7;  // weeks begin on Mondays
    std::rotate(clubs.begin() + 1, clubs.begin() + 1 + fights % std::int64_t(clubs.size() - 1), clubs.end());
    std::vector<std::pair<const wire::ClubMsg*, const wire::ClubMsg*>> pairs;
    for (std::size_t i = 0; i < clubs.size() / 2; ++i) {
        const auto &one = clubs[i], &other = clubs[clubs.size() - 1 - i];
        pairs.emplace_back(one ? one : other, one ? other : nullptr);
    }
    return pairs;
}

const kept::FightPair* ClubFights::fightOf(const wire::ClubMsg& club) const {
    for (const kept::FightPair& pair : evening_.pairs())
        if (pair.home().id() == club.club_id() || pair.away().id() == club.club_id()) return &pair;
    return nullptr;
}

wire::ClubFightInfoMsg ClubFights::seenBy(const kept::FightPair& pair, std::int32_t clubId,
                                          const kept::FightMatch& match) {
    wire::ClubFightInfoMsg seen = match.told();
    if (pair.home().id() == clubId) return seen;
    const wire::ClubFightInfoMsg& info = match.told();
    seen.set_self_core(info.enemy_core());
    seen.set_self_icon(info.enemy_icon());
    seen.set_self_fight(info.enemy_fight());
    seen.set_self_name(info.enemy_name());
    seen.set_self_fight_core(info.enemy_fight_core());
    seen.set_enemy_core(info.self_core());
    seen.set_enemy_icon(info.self_icon());
    seen.set_enemy_fight(info.self_fight());
    seen.set_enemy_name(info.self_name());
    seen.set_enemy_fight_core(info.self_fight_core());
    return seen;
}

std::vector<const wire::ClubMsg*> ClubFights::ranking() {
    std::vector<const wire::ClubMsg*> clubs;
    for (const wire::ClubMsg& club : clubs_.all()) clubs.push_back(&club);
    std::ranges::stable_sort(clubs, std::greater{}, [this](const wire::ClubMsg* club) { return score(*club); });
    return clubs;
}

// Simulates fights from before the world was created, so that the ranking isn't empty.
void ClubFights::createPastFights() {
    std::vector<std::int64_t> days{fightBefore(times::nextFight(context_.game.now()))};
    while (days.size() < pastEvenings) days.push_back(fightBefore(days.back()));
    for (const std::int64_t day : std::ranges::reverse_view(days)) {
        for (const wire::ClubMsg& club : clubs_.all()) {
            kept::FightTeam& own = team(club.club_id());
            own.set_evening(day);
            own.clear_places();
            if (takesPart(club)) signUpBots(club, own, startOfDay(day) + times::begins);
        }
        draw(day);
        for (kept::FightPair& pair : *evening_.mutable_pairs())
            for (kept::FightMatch& match : *pair.mutable_matches()) play(match, false);
        count();
    }
}

void ClubFights::draw(std::int64_t day) {
    evening_.Clear();
    evening_.set_day(day);
    for (const auto& [home, away] : pairs(day)) {
        kept::FightPair& pair = *evening_.add_pairs();
        describe(*home, *pair.mutable_home());
        if (away) describe(*away, *pair.mutable_away());
        addMatches(pair, team(home->club_id()).places(), away ? team(away->club_id()).places() : Places());
    }
}

void ClubFights::addMatches(kept::FightPair& pair, const Places& home, const Places& away) const {
    const auto manager = [this](std::int32_t id) {
        return id == 0 ? Manager{} : Managers(context_.game).describe(*context_.game.accounts.byId(id));
    };
    for (const KickOff& kickOff : schedule) {
        std::int32_t position = std::max(kickOff.position, 0);
        for (const auto& [one, other] : pairingsOf(kickOff, home, away)) {
            if (one == 0 && other == 0) continue;
            kept::FightMatch& match = *pair.add_matches();
            match.set_home(one);
            match.set_away(other);
            wire::ClubFightInfoMsg& info = *match.mutable_told() =
                matchOf(manager(one), manager(other), points[std::size_t(kickOff.type)]);
            info.set_type(kickOff.type);
            info.set_position(position++);
            info.set_sub_type(kickOff.round);
            info.set_time(timeOf(evening_.day(), kickOff));
        }
    }
}

void ClubFights::play(kept::FightMatch& match, bool watched) const {
    if (match.home() == 0 || match.away() == 0) return;
    wire::ClubFightInfoMsg& info = *match.mutable_told();
    Battles& battles = context_.game.battles;
    if (watched) {
        const auto side = [this](std::int32_t id) { return sideOf(context_.game, *context_.game.accounts.byId(id)); };
        const Result result = simulateScore(context_.game, side(match.home()), side(match.away()));
        info.set_battlefield(result.battleId);
        info.set_self_fight_core(result.home.goals);
        info.set_enemy_fight_core(result.away.goals);
    } else {
        info.set_self_fight_core(battles.quickGoals(info.self_fight(), info.enemy_fight()));
        info.set_enemy_fight_core(battles.quickGoals(info.enemy_fight(), info.self_fight()));
    }
    const std::int32_t worth = points[std::size_t(info.type())];
    const std::int32_t ahead = info.self_fight_core() - info.enemy_fight_core();
    info.set_self_core(ahead > 0 ? worth : ahead == 0 ? worth / 2 : 0);
    info.set_enemy_core(ahead < 0 ? worth : ahead == 0 ? worth / 2 : 0);
}

void ClubFights::begin() {
    for (const wire::ClubMsg& club : clubs_.all()) fieldSubstitutes(club);
    draw(dayOf(context_.game.now()));
    for (std::size_t i = 0; i < schedule.size(); ++i)
        context_.game.scheduler.scheduleAt(timeOf(evening_.day(), schedule[i]) - headStart, "club kick-off",
                                           std::int32_t(i));
}

// Plays the matches of a schedule entry. Matches between clubs without players get a random score only.
void ClubFights::kickOff(std::size_t number) {
    const KickOff& now = schedule.at(number);
    for (kept::FightPair& pair : *evening_.mutable_pairs()) {
        std::vector<const wire::ClubMsg*> players;
        for (const std::int32_t id : {pair.home().id(), pair.away().id()})
            if (const wire::ClubMsg* club = clubs_.find(id))
                if (std::ranges::any_of(clubs_.members(*club),
                                        [](const auto& member) { return member.user_id() >= firstHumanId; }))
                    players.push_back(club);
        std::vector<const kept::FightMatch*> played;
        for (kept::FightMatch& match : *pair.mutable_matches())
            if (match.told().time() == timeOf(evening_.day(), now)) {
                play(match, !players.empty());
                played.push_back(&match);
            }
        for (const wire::ClubMsg* club : players) {
            wire::ClubFightPushInfoRspMsg push;
            for (const kept::FightMatch* match : played) *push.add_fight_info() = seenBy(pair, club->club_id(), *match);
            clubs_.broadcast(*club, push);
        }
    }
}

void ClubFights::count() {
    for (const kept::FightPair& pair : evening_.pairs())
        for (const kept::FightMatch& match : pair.matches()) {
            kept::FightTeam& home = team(pair.home().id());
            home.set_score(home.score() + match.told().self_core());
            if (!pair.has_away()) continue;
            kept::FightTeam& away = team(pair.away().id());
            away.set_score(away.score() + match.told().enemy_core());
        }
    evening_.set_over(true);
}

void ClubFights::finish() {
    if (evening_.over()) return;
    count();
    payAwards();
}

// Rewards all participants, those of the winning club twice as much.
void ClubFights::payAwards() {
    static constexpr MailTemplate victory{
        "联盟战：赢了！",
        {"联盟战胜了{}！你上场的每一分钟都算数，贡献翻倍附上。", "拿下{}！更衣室在唱歌，你的那份贡献附上，记得翻倍。",
         "{}输得服气。今晚联盟的灯不关，翻倍的贡献附上。"}};
    static constexpr MailTemplate draw{
        "联盟战：平局",
        {"和{}战平，谁也不服谁。贡献附上，下次再分高下。", "{}没赢，我们也没输。贡献附上，回去把那一球练出来。",
         "和{}踢了一晚上，记分牌还是不肯选边。贡献附上。"}};
    static constexpr MailTemplate defeat{
        "联盟战：下次赢回来",
        {"今晚输给了{}。更衣室很安静，但没有人先走。贡献附上。", "{}这次高了一点。记住今晚，下次赢回来。贡献附上。",
         "今晚的歌是{}唱的。贡献附上，下一场换我们唱。"}};
    static constexpr MailTemplate bye{"联盟战：轮空",
                                      {"对手那一栏是空的，这一轮直接获胜。贡献附上，养足精神。",
                                       "客队更衣室没有人，这一轮算我们赢。贡献附上，早点休息。",
                                       "这一轮没有对手，直接获胜。贡献附上，力气留给下一场。"}};
    constexpr std::uint32_t forAll = 100, forVictory = 100;
    for (const kept::FightPair& pair : evening_.pairs()) {
        std::int32_t ahead = 0;
        std::vector<std::pair<std::int32_t, bool>> fighters;  // user id, and whether of the home club
        for (const kept::FightMatch& match : pair.matches()) {
            ahead += match.told().self_core() - match.told().enemy_core();
            fighters.emplace_back(match.home(), true);
            fighters.emplace_back(match.away(), false);
        }
        std::ranges::sort(fighters);
        fighters.erase(std::unique(fighters.begin(), fighters.end()), fighters.end());
        for (const auto& [id, home] : fighters) {
            if (id < firstHumanId) continue;
            const bool won = home ? ahead > 0 : ahead < 0;
            const std::array award{GoodsInfo(goods::UnionContribution, forAll + (won ? forVictory : 0))};
            const std::string& enemy = home ? pair.away().name() : pair.home().name();
            const MailTemplate& mail = enemy.empty() ? bye : won ? victory : ahead == 0 ? draw : defeat;
            sendMail(context_.game, *context_.game.accounts.byId(id), mail, enemy, award);
        }
    }
}

bool ClubFights::isOver(std::int64_t now) {
    return times::isWithin(now, fightEnd, times::ends);
}

std::optional<std::int64_t> ClubFights::next(const std::string& phase, std::int64_t now) {
    struct Part {
        const char* name;
        std::int64_t from, to;
    };
    constexpr std::array parts{Part{"fight.closed", times::signupEnds, times::begins},
                               Part{"fight.on", times::begins, fightEnd}, Part{"fight.over", fightEnd, times::ends}};
    if (phase == "fight.signup") return times::isSignupOpen(now) ? now : startOfDay(dayOf(now)) + times::ends;
    const auto part = std::ranges::find(parts, phase, &Part::name);
    if (part == parts.end()) return {};
    if (times::isWithin(now, part->from, part->to)) return now;
    std::int64_t evening = times::nextFight(now);
    while (!times::isFightDay(evening) || now >= startOfDay(evening) + part->to) ++evening;
    return startOfDay(evening) + part->from;
}

}  // namespace korvale::server
