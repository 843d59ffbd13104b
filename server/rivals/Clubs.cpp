/*
 * Keeps the clubs in one list and, under each club's id, its members, applicants and log, all as
 * parts of the world's data. Changes to a club follow one path: alter the member list or the
 * points, broadcast a push to the members, and let rank() derive order, level, capacity and member
 * count anew. Those derived fields are only right after rank() has run, so code that alters
 * members or active_count has to call it. Managers supplies the public data that is copied into
 * member entries, and upToDate() refreshes such copies.
 */
#include "server/rivals/Clubs.h"

#include "data/tables/GameTables.h"
#include "data/user/ServerClock.h"
#include "server/rivals/Managers.h"
#include "server/world/Refusal.h"

#include "kept/clubfight.pb.h"
#include "social.pb.h"

#include <algorithm>
#include <array>

namespace korvale::server {
namespace {

constexpr int maxLogEntries = 50, firstClubSize = 15;

struct FirstClub {
    const char *name, *manifesto;
    std::int32_t points;
};
constexpr std::array firstClubs{FirstClub{"北境联盟", "每晚八点集合，迟到的请全队喝汽水。", 190'000},
                                FirstClub{"星火足球会", "一点星火，也能照亮看台。欢迎新人！", 88'000},
                                FirstClub{"老友记", "不求冠军，只求开心。", 41'000},
                                FirstClub{"追风少年", "跑起来，风会记住我们。", 7'500},
                                FirstClub{"周末俱乐部", "工作日潜水，周末冒泡。", 900}};

// The pointer leads into the stored list, so writing through it changes the stored entry. Don't
// keep it across a removal from the list.
wire::ClubMemberMsg* findIn(Clubs::Members& list, std::int32_t userId) {
    const auto at = std::ranges::find(list, userId, &wire::ClubMemberMsg::user_id);
    return at == list.end() ? nullptr : &*at;
}

// Level 1 gives 20 + 5 * 1 = 25 places, level 4 gives 40.
std::int32_t capacityAt(std::int32_t level) {
    return 20 + 5 * level;
}

template <class... Parts>
void clear(Game& game, std::int32_t number) {
    (game.world<Parts>(number).Clear(), ...);
}

}  // namespace

Clubs::Clubs(RequestContext& context)
    : context_(context), list_(context.game.part<wire::ClubRankListRspMsg>(context.game.accounts.world)) {
    // An empty list is the only condition, so the first clubs also return after the last club has
    // been dissolved.
    if (list_.clubs().empty()) foundFirst();
}

void Clubs::foundFirst() {
    for (std::size_t i = 0; i < firstClubs.size(); ++i) {
        // Deals the accounts out in turn: club i gets the ids i + 1, i + 6, i + 11 and so on, so
        // no bot lands in two clubs. With 5 clubs of 15 members, the ids 1 to 75 must exist.
        const auto manager = [&](int n) -> Account& {
            return *context_.game.accounts.byId(std::int32_t(i) + 1 + n * std::int32_t(firstClubs.size()));
        };
        wire::ClubMsg& club = found(firstClubs[i].name, firstClubs[i].manifesto, std::int32_t(i) * 2, manager(0));
        // Starts at 1, because found() has already let manager 0 join as the leader.
        for (int n = 1; n < firstClubSize; ++n) join(club, manager(n));
        // Earlier members give more. In the last club, the leader gives 900 / 15 + 40 * 15 = 660
        // points and the last member 60 + 40 = 100, which makes 5700 for the club.
        for (int n = 0; n < firstClubSize; ++n)
            contribute(club, manager(n), firstClubs[i].points / firstClubSize + 40 * (firstClubSize - n));
    }
}

wire::ClubMsg* Clubs::find(std::int32_t clubId) {
    const auto at = std::ranges::find(all(), clubId, &wire::ClubMsg::club_id);
    return at == all().end() ? nullptr : &*at;
}

// Searches the member lists club by club, so the cost grows with the number of clubs and members.
wire::ClubMsg* Clubs::of(const Account& account) {
    const auto at = std::ranges::find_if(all(), [&](const auto& club) { return member(club, account.id) != nullptr; });
    return at == all().end() ? nullptr : &*at;
}

wire::ClubMsg& Clubs::own() {
    wire::ClubMsg* club = of(context_.account);
    if (!club) throw Refusal{errors::NoClub};
    return *club;
}

Clubs::Members& Clubs::members(const wire::ClubMsg& club) const {
    return *context_.game.part<wire::ClubMemberListRspMsg>(context_.game.accounts.world, club.club_id())
                .mutable_club_members();
}

Clubs::Members& Clubs::applicants(const wire::ClubMsg& club) const {
    return *context_.game.part<wire::ClubCheckApplyRspMsg>(context_.game.accounts.world, club.club_id())
                .mutable_applys();
}

wire::ClubMemberMsg* Clubs::member(const wire::ClubMsg& club, std::int32_t userId) const {
    return findIn(members(club), userId);
}

const wire::ClubMemberMsg* Clubs::applicant(const wire::ClubMsg& club, std::int32_t userId) const {
    return findIn(applicants(club), userId);
}

// Needs a member with the leader's job; join() gives it to the first member of a club.
Account& Clubs::chairman(const wire::ClubMsg& club) const {
    const auto at = std::ranges::find(members(club), std::int32_t(JOB_Leader), &wire::ClubMemberMsg::job);
    return *context_.game.accounts.byId(at->user_id());
}

Clubs::Members Clubs::upToDate(const Members& entries) const {
    Members list;
    for (const wire::ClubMemberMsg& entry : entries) {
        // describe() starts with a plain member without contribution, so the job and the points
        // are carried over from the old entry. The stored entries stay as they are.
        wire::ClubMemberMsg& now = *list.Add() = describe(*context_.game.accounts.byId(entry.user_id()));
        now.set_job(entry.job());
        now.set_contribution(entry.contribution());
    }
    return list;
}

wire::ClubMemberMsg Clubs::describe(Account& account) const {
    wire::ClubMemberMsg entry;
    Managers(context_.game).describe(account).copyTo(entry);
    entry.set_job(JOB_Member);
    entry.set_contribution(0);
    const bool here = context_.game.online(account);
    // Bots get an absence from their id, in twelfths of a day: id 31 gives 2 hours, id 59 gives
    // 58. For players only the day of the last visit is known, so theirs counts whole days.
    const std::int64_t away = account.isBot() ? account.id % 30 * ServerClock::day / 12
                                              : (context_.game.today() - account.lastDay) * ServerClock::day;
    // Someone offline was last seen at least a minute ago, even if the absence is 0, as for id 30
    // or a player who was here today.
    entry.set_last_login_time(context_.game.now() - (here ? 0 : std::max(away, ServerClock::minute)));
    return entry;
}

void Clubs::remove(Members& from, std::int32_t userId) {
    const auto at = std::ranges::find(from, userId, &wire::ClubMemberMsg::user_id);
    if (at != from.end()) from.erase(at);
}

wire::ClubMsg& Clubs::found(const std::string& name, const std::string& manifesto, std::int32_t icon,
                            Account& chairman) {
    wire::ClubMsg& club = *all().Add();
    club.set_club_id(++context_.game.accounts.world.lastId);
    club.set_club_name(name);
    club.set_manifesto(manifesto);
    club.set_icon(icon);
    club.set_vice_chairman(0);
    club.set_creator(chairman.id);
    club.set_active_count(0);
    // Logged before the chairman joins, so the push reaches nobody, but the entry is kept.
    log(club, UnionLogInfo::Founded, {Managers(context_.game).describe(chairman).name});
    join(club, chairman);
    return club;
}

void Clubs::join(wire::ClubMsg& club, Account& account) {
    // A new member's applications to all clubs lapse, including the one to this club.
    for (const wire::ClubMsg& other : all()) remove(applicants(other), account.id);
    wire::ClubMemberMsg entry = describe(account);
    if (members(club).empty())
        entry.set_job(JOB_Leader);
    else
        log(club, UnionLogInfo::Joined, {entry.user_name()});
    wire::ClubMemberActionPushRspMsg push;
    *push.add_members() = entry;
    // The newcomer is added after the broadcasts, so only the previous members get the log entry
    // and this push.
    broadcast(club, push);
    *members(club).Add() = entry;
    rank();
}

// Also clears the data that is stored under the club's id.
void Clubs::dissolve(const wire::ClubMsg& club) {
    clear<wire::ClubMemberListRspMsg, wire::ClubCheckApplyRspMsg, wire::ClubLogRspMsg,
          wire::ClubDayContributionInfoRspMsg, wire::OffOnlineMessageRspMsg, kept::FightTeam>(context_.game,
                                                                                              club.club_id());
    all().erase(std::ranges::find(all(), club.club_id(), &wire::ClubMsg::club_id));
}

void Clubs::leave(wire::ClubMsg& club, std::int32_t userId) {
    wire::ClubMemberActionPushRspMsg push;
    push.set_is_out(true);
    *push.add_members() = *member(club, userId);
    // Sent before the removal, so that the leaving member is told too.
    broadcast(club, push);
    remove(members(club), userId);
    // Ends the life of `club`; the reference must not be used after this.
    if (members(club).empty()) dissolve(club);
    rank();
}

void Clubs::contribute(wire::ClubMsg& club, Account& account, std::int32_t points) {
    wire::ClubMemberMsg& giver = *member(club, account.id);
    giver.set_contribution(giver.contribution() + points);
    // The old level has to be read here, because rank() overwrites it below; comparing the two
    // shows whether the points raised the club.
    const std::int32_t level = club.club_level();
    club.set_active_count(club.active_count() + points);
    wire::ClubOtherChannelContributionPushRspMsg push;
    push.set_user_id(account.id);
    push.set_contribution(points);
    broadcast(club, push);
    rank();
    if (club.club_level() > level) log(club, UnionLogInfo::ClubLevel, {std::to_string(club.club_level())});
}

void Clubs::log(const wire::ClubMsg& club, UnionLogInfo::Type type, std::initializer_list<std::string> words) {
    auto& logs =
        *context_.game.part<wire::ClubLogRspMsg>(context_.game.accounts.world, club.club_id()).mutable_club_logs();
    wire::ClubLogMsg& entry = *logs.Add();
    entry.set_template_id(type);
    for (const std::string& word : words) entry.add_content(word);
    entry.set_time(context_.game.now());
    wire::ClubLogPushRspMsg push;
    *push.mutable_club_logs() = entry;
    broadcast(club, push);
    // The new entry is already in, so at 51 entries the oldest one goes and 50 remain.
    if (logs.size() > maxLogEntries) logs.erase(logs.begin());
}

void Clubs::rank() {
    // Sorts the pointers and leaves the messages in place, which keeps references to clubs valid.
    // Clubs with equal points keep their order.
    std::stable_sort(all().pointer_begin(), all().pointer_end(), [](const wire::ClubMsg* a, const wire::ClubMsg* b) {
        return a->active_count() > b->active_count();
    });
    std::int32_t place = 0;
    for (wire::ClubMsg& club : all()) {
        // Ranks count from 0.
        club.set_rank(place++);
        // The level comes first, as the capacity on the next line is derived from it.
        club.set_club_level(ClubConfig::instance().getClubLevel(club.active_count()));
        club.set_max_member(capacityAt(club.club_level()));
        club.set_now_member(members(club).size());
        for (const wire::ClubMemberMsg& member : members(club))
            if (member.job() == JOB_Leader) club.set_creator_name(member.user_name());
    }
}

}  // namespace korvale::server
