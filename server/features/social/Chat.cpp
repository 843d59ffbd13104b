#include "data/social/ChatMessageData.h"
#include "runtime/base/Utf8.h"
#include "server/features/Feature.h"
#include "server/features/social/ChatHistory.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <optional>

// Chat between all who are online, or within a club.
namespace korvale::server {
namespace {

constexpr std::size_t longest = 300;

// The words of a request; nothing for what isn't said in the chat.
std::optional<std::string> wordsOf(const wire::SendMessageInfo& message) {
    const auto said = nlohmann::json::parse(message.message(), nullptr, false);
    if (!said.is_object() || !std::ranges::count(ChatMessageData::channels, message.message_type())) return {};
    const auto text = said.find("text");
    if (text == said.end() || !text->is_string()) return {};
    return rt::utf8::cut(text->get<std::string>(), longest);
}

// The speaker hears himself by the answer. Who speaks is for the server to say.
void speak(RequestContext& visit, const wire::SendMessageReqMsg& request, wire::AcceptMessageRspMsg& heard) {
    Game& game = visit.game;
    wire::AcceptMessageInfo& info = *heard.mutable_message_info();
    info.set_message("{}");  // a client reads it in any case
    const auto words = wordsOf(request.message_info());
    const std::int32_t channel = request.message_info().message_type();
    Clubs clubs(visit);
    const wire::ClubMsg* club = clubs.of(visit.account);
    if (!words || (channel == ChatMessageInfo::UNION && !club)) return;

    const wire::Result_User& user = visit.part<wire::EnterGameRspMsg>().user();
    info = messageOf({visit.account.id, user.nickname(), user.icon(), Inventory(visit).vipLevel()}, *words, channel,
                     game.now());
    const auto tell = [&](const Account& account) {
        if (account.id != visit.account.id) game.push(account, heard);
    };
    if (channel == ChatMessageInfo::UNION) {
        for (const wire::ClubMemberMsg& member : clubs.members(*club)) tell(*game.accounts.byId(member.user_id()));
        ChatHistory& box = clubBox(game, clubs, *club);
        scheduleBotReply(game, box, club->club_id());
        return keep(box, info);
    }
    for (const auto& [id, account] : game.accounts.all()) tell(*account);
    keep(worldBox(game), info);
}

void tellEarlier(RequestContext& visit, const wire::OffOnlineMessageReqMsg&, ChatHistory& answer) {
    answer = worldBox(visit.game);
    Clubs clubs(visit);
    if (const wire::ClubMsg* club = clubs.of(visit.account)) answer.MergeFrom(clubBox(visit.game, clubs, *club));
}

const Feature chat([](HandlerRegistry& on) {
    on.request(speak);
    on.request(tellEarlier);
});

}  // namespace
}  // namespace korvale::server
