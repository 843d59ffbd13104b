#include "runtime/base/Utf8.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rules/Tell.h"
#include "server/world/Inhabitants.h"

#include "social.pb.h"

#include <nlohmann/json.hpp>

#include <array>

// Chat between all who are online, or within a club.
namespace korvale::server {
namespace {

constexpr int worldChannel = 1, clubChannel = 2, helpChannel = 5;
constexpr int kept = 30;
constexpr std::size_t longest = 300;

void keep(wire::OffOnlineMessageRspMsg& box, const wire::AcceptMessageInfo& info) {
    *box.add_message_infos() = info;
    if (box.message_infos_size() > kept) box.mutable_message_infos()->erase(box.message_infos().begin());
}

// What all have heard. The computer's managers were talking before anybody came.
wire::OffOnlineMessageRspMsg& worldBox(Game& game) {
    auto& box = game.part<wire::OffOnlineMessageRspMsg>(game.accounts.world);
    if (!box.message_infos().empty()) return box;
    constexpr std::array talk{"今晚天梯赛有人切磋吗？", "新来的经理记得先把替补席填满。", "联盟招人，天天捐献的来！",
                              "刚招到一位宗师，手都在抖。", "生涯赛第六关用352，稳过。"};
    for (std::size_t i = 0; i < talk.size(); ++i) {
        const Account& speaker = *game.accounts.byId(std::int32_t(i) * 5 + 3);
        wire::AcceptMessageInfo info;
        info.set_message_type(worldChannel);
        info.set_send_time(game.now() - std::int64_t(talk.size() - i) * 420'000);
        info.set_message(nlohmann::json{
            {"sendId", speaker.id},
            {"sendName", speaker.name},
            {"sendIcon", inhabitantFace(speaker.id)},
            {"vipLv", speaker.id % 4},
            {"text",
             talk[i]}}.dump());
        keep(box, info);
    }
    return box;
}

const Feature chat([](Replies& on) {
    // The speaker hears himself by the answer. Who speaks is for the server to say.
    on.request([](Visit& visit, const wire::SendMessageReqMsg& request, wire::AcceptMessageRspMsg& heard) {
        Game& game = visit.game;
        wire::AcceptMessageInfo& info = *heard.mutable_message_info();
        info.set_message("{}");  // a client reads it in any case
        const int channel = request.message_info().message_type();
        const auto said = nlohmann::json::parse(request.message_info().message(), nullptr, false);
        if ((channel != worldChannel && channel != clubChannel && channel != helpChannel) || !said.is_object()) return;
        const auto text = said.find("text");
        if (text == said.end() || !text->is_string()) return;

        Clubs clubs(visit);
        const wire::ClubMsg* club = clubs.of(visit.account);
        if (channel == clubChannel && !club) return;

        const wire::Result_User& user = visit.part<wire::EnterGameRspMsg>().user();
        const nlohmann::json body{{"sendId", visit.account.id},
                                  {"sendName", user.nickname()},
                                  {"sendIcon", user.icon()},
                                  {"vipLv", Belongings(visit).vipLevel()},
                                  {"text", rt::utf8::cut(text->get<std::string>(), longest)}};
        info.set_message_type(channel);
        info.set_message(body.dump());
        info.set_send_time(game.now());
        const auto tell = [&](const Account& account) {
            if (account.id != visit.account.id) game.push(account, heard);
        };
        if (channel == clubChannel) {
            for (const wire::ClubMemberMsg& member : clubs.members(*club)) tell(*game.accounts.byId(member.user_id()));
            return keep(game.part<wire::OffOnlineMessageRspMsg>(game.accounts.world, club->club_id()), info);
        }
        for (const auto& [id, account] : game.accounts.all()) tell(*account);
        keep(worldBox(game), info);
    });
    on.request([](Visit& visit, const wire::OffOnlineMessageReqMsg&, wire::OffOnlineMessageRspMsg& answer) {
        answer = worldBox(visit.game);
        if (const wire::ClubMsg* club = Clubs(visit).of(visit.account))
            answer.MergeFrom(visit.game.part<wire::OffOnlineMessageRspMsg>(visit.game.accounts.world, club->club_id()));
    });
});

}  // namespace

}  // namespace korvale::server
