/*
 * Stores the chat histories of the world and of each club, and lets bots talk in them. Bots add
 * lines once a day and whenever an empty history is first asked for, and they answer in a club
 * whose chat was silent. All messages pass through messageOf, which builds them, and keep, which
 * adds them and trims the history. Histories are held oldest first: trimming and the test for
 * silence both rely on this order.
 */
#include "server/features/social/ChatHistory.h"

#include "data/social/ChatMessageData.h"
#include "data/user/ServerClock.h"
#include "server/features/Feature.h"
#include "server/world/Bots.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <numeric>
#include <span>
#include <vector>

namespace korvale::server {
namespace {

// Messages per channel in one history.
constexpr int kept = 30;
constexpr std::size_t maxBytes = 30'000;  // per history; a client gets two in one frame

// Texts of bots: in the world chat, in club chats, and as replies there.
constexpr std::array worldTalk{"刚从天梯上掉了十位，谁干的，站出来。",
                               "替补席坐满八个人，战力真的会涨，别空着。",
                               "铁桥卫士摆五后卫，用433打穿。",
                               "高级球探招了十次，第十一次才来S级，我就知道。",
                               "谁抢了我的老街海报？还我！",
                               "代言就差一支金笔，今晚不睡了。",
                               "联盟战巨星赛还缺一位，战力两万以上的来！",
                               "菜市场联队的大叔是真能跑。",
                               "刚到50级，超级联赛报哪个国家好？",
                               "大巴开走的时候，我跟老队员挥了挥手。",
                               "装备精炼到十级，属性漂亮，钱包不漂亮。",
                               "体力用不完的送我，我天天回礼。",
                               "中午十二点，记得回来领体力。",
                               "门将四十级，后卫四级，我们踢的是信任。",
                               "输了六个，截图留着，三个月后来对比。",
                               "亚冠之旅第六站卡了三天，求个阵型。",
                               "今天抢红包又是倒数第一。",
                               "谁家联盟有空位？我每天都捐献。",
                               "战术熟练度终于满了，今晚升级。",
                               "新来的，先把第一章的宝箱开了再说。",
                               "球探说他有潜力，我已经信了三次。",
                               "王者盛宴天天开席，别再问了。",
                               "缺图纸的，去巅峰对决，天天开。",
                               "赢了！赢了！没人看见，我自己喊两声。"};

constexpr std::array clubTalk{"周一到周四晚上八点，别约饭。",       "今天的捐献还差几位，宝箱就在眼前。",
                              "任务板上那三件事，谁顺手办了？",     "明星赛还有空位，别光在看台上喊。",
                              "昨晚那场，我嗓子还哑着。",           "捐一万金币，喷泉就响一声，挺解压的。",
                              "新来的先去大厅认认人，盟主不咬人。", "谁拿了我的水壶？蓝色那个。",
                              "升星卡换回来了，今晚就给中卫用上。", "替补席缺人，带零食的优先。"};
constexpr std::array clubAnswers{"在呢，刚踢完一场。", "来了来了，鞋带还没系好。", "在，今天捐献了没有？",
                                 "看到了，先去热个身。", "在看台上呢，声音大点。"};

// Bots talk at this hour, and their choice of lines also changes then instead of at midnight.
constexpr int talkHour = 12;
constexpr std::int64_t silenceBeforeReply = 5 * ServerClock::minute, replyDelay = 6'000;
// Must be the same for scheduling and for the handler, which are connected by this name alone.
constexpr const char* replyEvent = "club answer";

Speaker speakerOf(std::int32_t manager) {
    return {manager, botName(manager), botFace(manager), botVipLevel(manager)};
}

// Adds messages of bots, different ones each day. `first` varies them between chats.
void addBotTalk(const Game& game, ChatHistory& box, std::int32_t channel, const std::vector<std::int32_t>& managers,
                std::span<const char* const> lines, std::int64_t count, std::int64_t first = 0) {
    // A club may have no bots; the remainder by the number of managers would then divide by zero.
    if (managers.empty()) return;
    constexpr std::int64_t pause = 7 * ServerClock::minute;
    // Shifted by the talk hour, so a history filled at 11:00 still uses the lines of the previous
    // day, and the daily run at 12:00 starts new ones.
    const std::int64_t day = dayOf(game.now() - talkHour * ServerClock::hour);
    for (std::int64_t i = 0; i < count; ++i) {
        // Numbers continue from day to day: with a count of 10, day 3 uses 30 to 39 and day 4 uses
        // 40 to 49. Of the 24 world lines, these are 6 to 15, then 16 to 23 and 0 to 1. The factor
        // 37 spreads neighbouring lines over distant managers.
        const auto line = std::size_t(day * count + i + first);
        // Dates the messages back at even intervals: a count of 3 gives 21, 14 and 7 minutes ago.
        keep(box, messageOf(speakerOf(managers[line * 37 % managers.size()]), lines[line % lines.size()], channel,
                            game.now() - (count - i) * pause));
    }
    // The dated-back messages were added at the end but may be older than messages already there,
    // so the order by time is restored.
    std::ranges::stable_sort(*box.mutable_message_infos(), {}, &wire::AcceptMessageInfo::send_time);
}

// Uses the history directly, since worldBox calls this function for an empty one and would
// recurse.
void addWorldTalk(Game& game) {
    std::vector<std::int32_t> all(botCount);
    std::iota(all.begin(), all.end(), 1);
    addBotTalk(game, game.world<ChatHistory>(), ChatMessageInfo::WORLD, all, worldTalk, 10);
}

// Bots have the ids below firstHumanId.
std::vector<std::int32_t> botsIn(const Clubs& clubs, const wire::ClubMsg& club) {
    std::vector<std::int32_t> ids;
    for (const wire::ClubMemberMsg& member : clubs.members(club))
        if (member.user_id() < firstHumanId) ids.push_back(member.user_id());
    return ids;
}

// The club id shifts the starting line, so that clubs differ on the same day.
void addClubTalk(Game& game, const Clubs& clubs, const wire::ClubMsg& club) {
    addBotTalk(game, game.world<ChatHistory>(club.club_id()), ChatMessageInfo::UNION, botsIn(clubs, club), clubTalk, 3,
               club.club_id());
}

// Clubs needs a request context, which a timed event lacks, so the work runs in the name of
// account 1, a bot.
void addDailyTalk(Game& game) {
    addWorldTalk(game);
    game.act(*game.accounts.byId(1), [&](RequestContext& context) {
        Clubs clubs(context);
        for (const wire::ClubMsg& club : clubs.all()) addClubTalk(game, clubs, club);
    });
}

// Looks the club up again by its id, because it may be gone or without bots by the time the event
// runs.
void sendBotReply(Game& game, std::int32_t clubId) {
    game.act(*game.accounts.byId(1), [&](RequestContext& context) {
        Clubs clubs(context);
        const wire::ClubMsg* club = clubs.find(clubId);
        const std::vector<std::int32_t> managers = club ? botsIn(clubs, *club) : std::vector<std::int32_t>();
        if (managers.empty()) return;
        // The current minute serves as the random number, so replies within one minute have the
        // same speaker and text for the same bots.
        const auto chance = std::size_t(game.now() / ServerClock::minute);
        wire::AcceptMessageRspMsg push;
        *push.mutable_message_info() =
            messageOf(speakerOf(managers[chance % managers.size()]), clubAnswers[chance % clubAnswers.size()],
                      ChatMessageInfo::UNION, game.now());
        keep(game.world<ChatHistory>(clubId), push.message_info());
        clubs.broadcast(*club, push);
    });
}

const Feature talk([](HandlerRegistry& on) {
    on.every(Recurrence::daily(talkHour), addDailyTalk);
    on.event(replyEvent, sendBotReply);
});

}  // namespace

// The message is a JSON text that carries the sender as well. Names and text must be valid UTF-8,
// or dump() throws.
wire::AcceptMessageInfo messageOf(const Speaker& speaker, const std::string& text, std::int32_t channel,
                                  std::int64_t time) {
    const nlohmann::json said{{"sendId", speaker.id},
                              {"sendName", speaker.name},
                              {"sendIcon", speaker.icon},
                              {"vipLv", speaker.vipLevel},
                              {"text", text}};
    wire::AcceptMessageInfo info;
    info.set_message_type(channel);
    info.set_send_time(time);
    info.set_message(said.dump());
    return info;
}

// Limits each channel separately, so that messages of a busy one don't displace others.
void keep(ChatHistory& box, const wire::AcceptMessageInfo& info) {
    auto& all = *box.mutable_message_infos();
    *all.Add() = info;
    const auto isSuch = [&](const wire::AcceptMessageInfo& other) {
        return other.message_type() == info.message_type();
    };
    // Counts the new message too, so a 31st one removes the oldest of its channel. The byte limit
    // covers the whole history, but only messages of this channel make way for it. The newest one
    // stays even if the history is still too large.
    for (auto such = std::ranges::count_if(all, isSuch); such > kept || (such > 1 && box.ByteSizeLong() > maxBytes);
         --such)
        all.erase(std::ranges::find_if(all, isSuch));
}

ChatHistory& worldBox(Game& game) {
    if (game.world<ChatHistory>().message_infos().empty()) addWorldTalk(game);
    return game.world<ChatHistory>();
}

// The history of a club without bots stays empty.
ChatHistory& clubBox(Game& game, const Clubs& clubs, const wire::ClubMsg& club) {
    auto& box = game.world<ChatHistory>(club.club_id());
    if (box.message_infos().empty()) addClubTalk(game, clubs, club);
    return box;
}

// Call this before keeping the new message, or the chat would never seem silent. An empty history
// counts as silent, and so does one just filled by bots, whose last line is 7 minutes old.
void scheduleBotReply(Game& game, const ChatHistory& box, std::int32_t clubId) {
    const std::int64_t last = box.message_infos().empty() ? 0 : box.message_infos().rbegin()->send_time();
    if (game.now() - last > silenceBeforeReply) game.scheduler.scheduleAt(game.now() + replyDelay, replyEvent, clubId);
}

}  // namespace korvale::server
