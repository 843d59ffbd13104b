#include "data/social/ChatMessageData.h"
#include "data/user/ServerClock.h"
#include "runtime/base/Utf8.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/world/Inhabitants.h"

#include "social.pb.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <optional>

// Chat between all who are online, or within a club.
namespace korvale::server {
namespace {

using Box = wire::OffOnlineMessageRspMsg;

constexpr int kept = 30;
constexpr std::size_t mostBytes = 30'000;  // of a box; a client gets two in one frame
constexpr std::size_t longest = 300;

struct Speaker {
    std::int32_t id;
    std::string name, icon;
    std::int32_t vipLevel;
};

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

// Each channel keeps its own latest: talk doesn't push out calls for help.
void keep(Box& box, const wire::AcceptMessageInfo& info) {
    auto& all = *box.mutable_message_infos();
    *all.Add() = info;
    const auto isSuch = [&](const wire::AcceptMessageInfo& other) {
        return other.message_type() == info.message_type();
    };
    for (auto such = std::ranges::count_if(all, isSuch); such > kept || (such > 1 && box.ByteSizeLong() > mostBytes);
         --such)
        all.erase(std::ranges::find_if(all, isSuch));
}

// What the computer's managers talk about.
constexpr std::array talk{"刚从天梯上掉了十位，谁干的，站出来。",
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
                          "王者盛宴是一三五日，别再问了。",
                          "缺图纸的，巅峰对决二四六日。",
                          "赢了！赢了！没人看见，我自己喊两声。"};

constexpr int talkHour = 12;

// Ten of them say something, each day something else.
void chatter(Game& game) {
    constexpr std::int64_t voices = 10, pause = 7 * ServerClock::minute;
    const std::int64_t day = dayOf(game.now() - talkHour * ServerClock::hour);
    Box& box = game.world<Box>();
    for (std::int64_t i = 0; i < voices; ++i) {
        const std::int64_t line = day * voices + i;
        const std::int32_t id = std::int32_t(line * 37 % computers) + 1;
        keep(box, messageOf({id, inhabitantName(id), inhabitantFace(id), id % 4}, talk[std::size_t(line) % talk.size()],
                            ChatMessageInfo::WORLD, game.now() - (voices - i) * pause));
    }
    std::ranges::stable_sort(*box.mutable_message_infos(), {}, &wire::AcceptMessageInfo::send_time);
}

// What all have heard. The computer's managers were talking before anybody came.
Box& worldBox(Game& game) {
    if (game.world<Box>().message_infos().empty()) chatter(game);
    return game.world<Box>();
}

// The words of a request; nothing for what isn't said in the chat.
std::optional<std::string> wordsOf(const wire::SendMessageInfo& message) {
    const auto said = nlohmann::json::parse(message.message(), nullptr, false);
    if (!said.is_object() || !std::ranges::count(ChatMessageData::channels, message.message_type())) return {};
    const auto text = said.find("text");
    if (text == said.end() || !text->is_string()) return {};
    return rt::utf8::cut(text->get<std::string>(), longest);
}

// The speaker hears himself by the answer. Who speaks is for the server to say.
void speak(Visit& visit, const wire::SendMessageReqMsg& request, wire::AcceptMessageRspMsg& heard) {
    Game& game = visit.game;
    wire::AcceptMessageInfo& info = *heard.mutable_message_info();
    info.set_message("{}");  // a client reads it in any case
    const auto words = wordsOf(request.message_info());
    const std::int32_t channel = request.message_info().message_type();
    Clubs clubs(visit);
    const wire::ClubMsg* club = clubs.of(visit.account);
    if (!words || (channel == ChatMessageInfo::UNION && !club)) return;

    const wire::Result_User& user = visit.part<wire::EnterGameRspMsg>().user();
    info = messageOf({visit.account.id, user.nickname(), user.icon(), Belongings(visit).vipLevel()}, *words, channel,
                     game.now());
    const auto tell = [&](const Account& account) {
        if (account.id != visit.account.id) game.push(account, heard);
    };
    if (channel == ChatMessageInfo::UNION) {
        for (const wire::ClubMemberMsg& member : clubs.members(*club)) tell(*game.accounts.byId(member.user_id()));
        return keep(game.world<Box>(club->club_id()), info);
    }
    for (const auto& [id, account] : game.accounts.all()) tell(*account);
    keep(worldBox(game), info);
}

void tellEarlier(Visit& visit, const wire::OffOnlineMessageReqMsg&, Box& answer) {
    answer = worldBox(visit.game);
    if (const wire::ClubMsg* club = Clubs(visit).of(visit.account))
        answer.MergeFrom(visit.game.world<Box>(club->club_id()));
}

const Feature chat([](Replies& on) {
    on.every(Times::daily(talkHour), chatter);
    on.request(speak);
    on.request(tellEarlier);
});

}  // namespace
}  // namespace korvale::server
