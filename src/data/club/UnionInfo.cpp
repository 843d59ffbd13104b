/*
 * Builds the records of clubs, members and log entries from the server's messages, along with the
 * texts that show them. UnionDetailInfo adds a member list to the club's own data; setMembers()
 * sorts that list once, and the lookups search it from the front. Log entries get their text when
 * they are constructed, by filling a template chosen by type, so the message isn't needed
 * afterwards.
 */
#include "data/club/UnionInfo.h"

#include "data/Markup.h"
#include "data/tables/league/ClubConfig.h"
#include "data/user/ServerClock.h"

#include "club.pb.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <iterator>
#include <string_view>
#include <utility>

namespace korvale {
namespace {

// The log's texts by UnionLogInfo::Type, from 1. Names and numbers of the entry replace the placeholders.
constexpr const char* logTexts[] = {"恭喜 {0} 创建了联盟",
                                    "{0} 捐献了基金 {1} 钻石",
                                    "恭喜新成员 {0} 加入了联盟",
                                    "非常遗憾 {0} 被 {1} 踢出了联盟",
                                    "非常遗憾 {0} 退出了联盟",
                                    "可喜可贺 联盟等级提示至 {0} 级",
                                    "可喜可贺 联盟任务等级提升至 {0} 级",
                                    "{0}把盟主转让给 {1}",
                                    "{0}把副盟主转让给 {1}",
                                    "{0} 把 {1} 设为副盟主",
                                    "{0} 把 {1} 设为成员",
                                    "{0} 更新了联盟公告",
                                    "{0} 捐献了基金 {1} 金币"};
// The type minus 1 is the index into the table, so a new type needs a text at the matching place.
// GaveEuro is the last type, and its value must equal the number of texts.
static_assert(std::size(logTexts) == UnionLogInfo::GaveEuro);

}  // namespace

UnionInfo::UnionInfo(const wire::ClubMsg& message)
    : rank(message.rank()),
      id(message.club_id()),
      name(message.club_name()),
      icon(message.icon()),
      creater(message.creator()),
      createrName(message.creator_name()),
      desc(message.manifesto()),
      maxMemberNum(message.max_member()),
      nowMemberNum(message.now_member()),
      exp(message.active_count()),
      isApply(message.is_apply()),
      storedLv(message.club_level()) {}

// A stored level of 0 means that there is none, so the activity points decide.
std::int32_t UnionInfo::lv() const {
    return storedLv != 0 ? storedLv : ClubConfig::instance().getClubLevel(exp);
}

std::string UnionInfo::getIconUrl(std::int32_t icon) {
    return fmt::format("imgAssets/union/lm{}.png", icon);
}

UnionMemberInfo::UnionMemberInfo(const wire::ClubMemberMsg& message)
    : UserInfo{.id = message.user_id(),
               .name = message.user_name(),
               .icon = userIcon(message.icon()),
               .fight = message.fight(),
               .lv = message.level()},
      job(message.job()),
      contribution(message.contribution()),
      lastLogin(message.last_login_time()) {}

const char* UnionMemberInfo::jobName() const {
    // The empty first name fills index 0, because jobs start at 1.
    constexpr std::array names{"", "盟主", "副盟主", "成员"};
    return job >= 0 && job < std::ssize(names) ? names[std::size_t(job)] : "";
}

void UnionDetailInfo::setMembers(std::vector<UnionMemberInfo> members) {
    members_ = std::move(members);
    // Negating the contribution puts the largest first within a job: members with 50 and 80 get
    // the keys (3, -50) and (3, -80), so the one with 80 leads. Equal members keep the order they
    // came in. addMember() appends without sorting.
    std::ranges::stable_sort(members_, {}, [](const UnionMemberInfo& m) { return std::pair(m.job, -m.contribution); });
}

void UnionDetailInfo::removeMember(std::int32_t userId) {
    std::erase_if(members_, [userId](const UnionMemberInfo& member) { return member.id == userId; });
}

// The pointer leads into the vector, so don't keep it across setMembers(), addMember() or
// removeMember().
const UnionMemberInfo* UnionDetailInfo::getMember(std::int32_t userId) const {
    const auto at = std::ranges::find(members_, userId, &UnionMemberInfo::id);
    return at == members_.end() ? nullptr : &*at;
}

std::int32_t UnionDetailInfo::count(UnionMemberInfo::Job job) const {
    return std::int32_t(std::ranges::count(members_, job, &UnionMemberInfo::job));
}

std::string UnionDetailInfo::leaderName() const {
    const auto leader = std::ranges::find(members_, UnionMemberInfo::JOB_Leader, &UnionMemberInfo::job);
    return leader == members_.end() ? "" : leader->name;
}

UnionLogInfo::UnionLogInfo(const wire::ClubLogMsg& message) : type(message.template_id()), time(message.time()) {
    // An unknown type leaves the text empty, and must return before the type is used as an index.
    if (type < 1 || type > std::ssize(logTexts)) return;
    std::string_view rest = logTexts[type - 1];
    // Each placeholder is exactly three characters with a single digit, hence the step of at + 3.
    // For "{0} 捐献了基金 {1} 钻石" with the values Ann and 50, the first round adds Ann, the second adds
    // the words between and 50, and the remainder is added after the loop.
    for (std::size_t at; (at = rest.find('{')) != rest.npos; rest.remove_prefix(at + 3)) {
        const int place = rest[at + 1] - '0';
        text += rest.substr(0, at);
        // A placeholder without a value stays visible as it is. Values are escaped before they are
        // highlighted, because the markup of the highlight itself must remain.
        if (place < message.content_size())
            text += highlight(escapeMarkup(message.content(place)));
        else
            text += rest.substr(at, 3);
    }
    text += rest;
}

std::string timeAgoText(std::int64_t moment) {
    // A very recent moment may be ahead of the client's copy of the server time.
    const std::int64_t ago = std::max<std::int64_t>(ServerClock::time() - moment, 0);
    if (ago < ServerClock::minute) return fmt::format("{}秒前", ago / 1000);
    if (ago < ServerClock::hour) return fmt::format("{}分钟前", ago / ServerClock::minute);
    if (ago < ServerClock::day) return fmt::format("{}小时前", ago / ServerClock::hour);

    struct Age {
        std::int64_t days;
        const char* text;
    };
    // The limits must ascend, since the first one above the age wins. They count periods of 24
    // hours, not calendar days: 25 hours give "昨天" and 50 hours give "前天". From 90 days on, the
    // text after the loop applies.
    constexpr Age ages[] = {{2, "昨天"},   {3, "前天"},    {4, "三天前"},    {5, "四天前"},   {6, "五天前"},
                            {7, "六天前"}, {30, "一周前"}, {60, "一个月前"}, {90, "两个月前"}};
    for (const Age& age : ages)
        if (ago < age.days * ServerClock::day) return age.text;
    return "三个月前";
}

}  // namespace korvale
