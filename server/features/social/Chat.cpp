#include "data/social/ChatMessageData.h"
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

void keep(Box& box, const wire::AcceptMessageInfo& info) {
    *box.add_message_infos() = info;
    if (box.message_infos_size() > kept) box.mutable_message_infos()->erase(box.message_infos().begin());
}

// What all have heard. The computer's managers were talking before anybody came.
Box& worldBox(Game& game) {
    auto& box = game.world<Box>();
    if (!box.message_infos().empty()) return box;
    constexpr std::array talk{"今晚天梯赛有人切磋吗？", "新来的经理记得先把替补席填满。", "联盟招人，天天捐献的来！",
                              "刚招到一位宗师，手都在抖。", "生涯赛第六关用352，稳过。"};
    for (std::size_t i = 0; i < talk.size(); ++i) {
        const std::int32_t id = std::int32_t(i) * 5 + 3;
        keep(box, messageOf({id, inhabitantName(id), inhabitantFace(id), id % 4}, talk[i], ChatMessageInfo::WORLD,
                            game.now() - std::int64_t(talk.size() - i) * 420'000));
    }
    return box;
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
    on.request(speak);
    on.request(tellEarlier);
});

}  // namespace
}  // namespace korvale::server
