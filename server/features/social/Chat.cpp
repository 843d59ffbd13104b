#include "data/social/ChatMessageData.h"
#include "runtime/base/Utf8.h"
#include "server/features/Feature.h"
#include "server/features/social/ChatHistory.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <optional>

// Chat between all online accounts, or within a club.
namespace korvale::server {
namespace {

constexpr std::size_t maxLength = 300;

// The text of a message; empty if the message or its channel is invalid.
std::optional<std::string> wordsOf(const wire::SendMessageInfo& message) {
    const auto said = nlohmann::json::parse(message.message(), nullptr, false);
    if (!said.is_object() || !std::ranges::count(ChatMessageData::channels, message.message_type())) return {};
    const auto text = said.find("text");
    if (text == said.end() || !text->is_string()) return {};
    return rt::utf8::cut(text->get<std::string>(), maxLength);
}

// Sends a chat message. The sender's name comes from the server, not from the request; the sender gets the message as
// the answer.
void speak(RequestContext& context, const wire::SendMessageReqMsg& request, wire::AcceptMessageRspMsg& answer) {
    Game& game = context.game;
    wire::AcceptMessageInfo& info = *answer.mutable_message_info();
    info.set_message("{}");  // clients parse it even after a refusal
    const auto words = wordsOf(request.message_info());
    const std::int32_t channel = request.message_info().message_type();
    Clubs clubs(context);
    const wire::ClubMsg* club = clubs.of(context.account);
    if (!words || (channel == ChatMessageInfo::UNION && !club)) return;

    const wire::Result_User& user = context.part<wire::EnterGameRspMsg>().user();
    info = messageOf({context.account.id, user.nickname(), user.icon(), Inventory(context).vipLevel()}, *words, channel,
                     game.now());
    const auto forward = [&](const Account& account) {
        if (account.id != context.account.id) game.push(account, answer);
    };
    if (channel == ChatMessageInfo::UNION) {
        for (const wire::ClubMemberMsg& member : clubs.members(*club)) forward(*game.accounts.byId(member.user_id()));
        ChatHistory& box = clubBox(game, clubs, *club);
        scheduleBotReply(game, box, club->club_id());
        return keep(box, info);
    }
    for (const auto& [id, account] : game.accounts.all()) forward(*account);
    keep(worldBox(game), info);
}

void sendEarlier(RequestContext& context, const wire::OffOnlineMessageReqMsg&, ChatHistory& answer) {
    answer = worldBox(context.game);
    Clubs clubs(context);
    if (const wire::ClubMsg* club = clubs.of(context.account)) answer.MergeFrom(clubBox(context.game, clubs, *club));
}

const Feature chat([](HandlerRegistry& on) {
    on.request(speak);
    on.request(sendEarlier);
});

}  // namespace
}  // namespace korvale::server
